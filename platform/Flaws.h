// What goes wrong without stopping the game: an error that was caught, a resource that is missing
// or damaged, a text that does not fit. A player finds errors and resources in the log, and is not
// troubled otherwise; a play script fails for each.
#pragma once

#include <set>
#include <string>
#include <vector>

namespace platform {

struct Flaw {
    enum Kind { Error, Resource, CutText };

    Kind kind;
    std::string text;
};

// Any thread. A resource is logged, once; errors of the log are reported by the log.
void reportFlaw(const std::string& text, Flaw::Kind kind = Flaw::Resource);
// Ask before looking for a flaw, or wording it, where that costs time.
bool flawsAreWatched();

// Collects the flaws for as long as it lives, each of them once. There is one at a time.
class FlawWatcher {
public:
    FlawWatcher();
    ~FlawWatcher();
    FlawWatcher(const FlawWatcher&) = delete;
    FlawWatcher& operator=(const FlawWatcher&) = delete;

    // The flaws that have come since the last call.
    std::vector<Flaw> take();

private:
    friend void reportFlaw(const std::string&, Flaw::Kind);

    std::set<std::string> known_;
    std::vector<Flaw> new_;
};

}  // namespace platform
