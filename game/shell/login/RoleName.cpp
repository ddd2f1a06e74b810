#include "game/shell/login/RoleName.h"

#include <algorithm>
#include <cstdlib>

#include "config/game.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"
#include "util/MessageText.h"

namespace {

constexpr uint32_t LongestName = 7;

// Returns the id of a random record of name parts. The ids begin at 1. `count` is the number of
// records, as text.
int DrawPart(const std::wstring& count) {
    return std::max<int>(lrand48() % StringCover::WStrToNum<int>(count), 1);
}

}  // namespace

void PrepareNameBox(GUI::Editbox& box) {
    box.setMaxTextLength(LongestName);
    box.setSpaceRefused(true);
}

void SetRandomName(GUI::Editbox& box) {
    const auto& names = dravel::gsp::game::GetcrannameTableInstance();
    const auto& counts = names.getRecorder(0);
    if (StringCover::WStrToNum<int>(counts.first) <= 0 ||
        StringCover::WStrToNum<int>(counts.middle) <= 0)
        return;
    const std::wstring& first = names.getRecorder(DrawPart(counts.first)).first;
    box.setText(first + names.getRecorder(DrawPart(counts.middle)).middle);
}

bool CheckRoleName(const std::wstring& name) {
    if (!name.empty()) return true;
    CGameUImanager::GetInstance()->AddMessageTip(BadNameMessage);
    return false;
}
