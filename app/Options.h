// The command line options of the desktop program.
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

// The largest size that fits into width x height, with the proportions of FullScreenSize and no
// larger than it.
ScreenSize screenWithin(int width, int height);

struct Options {
    // The folder that holds artres/ with the mount file; the demo's, unless another is given.
    std::string resources;
    std::optional<ScreenSize> screen;
    // `account` is empty for a guest. `session` comes from the environment variable DRAVEL_SESSION,
    // since everyone on the machine can read a command line.
    std::string account;
    std::string session;
    std::string playScript;
    bool headless = false;
    bool help = false;
    // How long each message of the program's own server takes to arrive.
    std::chrono::milliseconds delay{0};
    // Path of the demo's server program; no option sets it. When it is not empty, the run has a
    // server and settings of its own, and PlayedGame::takeFlaws() reports errors and missing files.
    std::string ownServer;
};

Options readOptions(const std::vector<std::string>& arguments, const std::string& demoResources);

// The text that --help prints.
extern const char* const Usage;

}  // namespace app
