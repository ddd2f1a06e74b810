#include "engine/core/TimerOB.h"

#include <algorithm>
#include <vector>

namespace Vendrake {
namespace {

// The list is never destroyed, since a static observer may still detach itself when the process
// ends.
std::vector<TimerOB*>& observers() {
    static auto& all = *new std::vector<TimerOB*>;
    return all;
}

}  // namespace

void TimerOB::AttachTimer() {
    observers().push_back(this);
}

void TimerOB::DetachTimer() {
    std::vector<TimerOB*>& all = observers();
    all.erase(std::remove(all.begin(), all.end(), this), all.end());
}

void TimerOB::OnSourceTimer() {
    const std::vector<TimerOB*>& all = observers();
    for (TimerOB* observer : std::vector(all))
        if (std::find(all.begin(), all.end(), observer) != all.end()) observer->OnTimer();
}

}  // namespace Vendrake
