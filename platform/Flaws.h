// Reports of flaws, which are faults that do not stop the game, such as an error that was caught, a
// resource that is missing or damaged, or a text that does not fit. In a player's game, caught
// errors and bad resources only appear in the log. A play script drives the program as a player
// does. With the demo's resources, it fails for each flaw that it does not allow.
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

// Passes a flaw to the FlawWatcher, if there is one. Any thread may call this. A flaw of the kind
// Resource is also logged, but the same text only once. Do not report an error that you log: log()
// does that.
void reportFlaw(const std::string& text, Flaw::Kind kind = Flaw::Resource);
// False when nobody collects flaws. Ask this before a search for flaws that takes time.
bool flawsAreWatched();

// Collects the reported flaws as long as it lives, the same text only once. There can be only one
// at a time.
class FlawWatcher {
public:
    FlawWatcher();
    ~FlawWatcher();
    FlawWatcher(const FlawWatcher&) = delete;
    FlawWatcher& operator=(const FlawWatcher&) = delete;

    // The flaws collected since the last call.
    std::vector<Flaw> take();

private:
    friend void reportFlaw(const std::string&, Flaw::Kind);

    std::set<std::string> known_;
    std::vector<Flaw> new_;
};

}  // namespace platform
