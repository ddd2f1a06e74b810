// What the desktop program is told when it starts.
#pragma once

#include <chrono>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace app {

// Says in one sentence what is wrong with the command line.
struct OptionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// In pixels.
struct ScreenSize {
    int width;
    int height;
};

constexpr ScreenSize FullScreenSize{640, 960};

// The largest of that shape, and no larger than it, that fits.
ScreenSize screenWithin(int width, int height);

struct Options {
    // The folder that holds artres/ with the mount file; the demo's, unless another is given.
    std::string resources;
    std::optional<ScreenSize> screen;
    // Empty for a guest. The session comes from the environment variable DRAVEL_SESSION, since a
    // command line is open to everyone on the machine.
    std::string account;
    std::string session;
    std::string playScript;
    bool headless = false;
    bool help = false;
    // How long the messages of the own server are on their way.
    std::chrono::milliseconds delay{0};
    // The program of the demo's server, for a run that is to have one of its own, and settings of
    // its own, and to collect its flaws. Not of the command line.
    std::string ownServer;
};

Options readOptions(const std::vector<std::string>& arguments, const std::string& demoResources);

// The answer to --help.
extern const char* const Usage;

}  // namespace app
