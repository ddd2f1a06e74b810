// What the desktop program is told when it starts.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace app {

// Says in one sentence what is wrong with the command line.
struct OptionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct Options {
    // The folder that holds artres/ with the mount file; the demo's, unless another is given.
    std::string resources;
    int width = 640;
    int height = 960;
    // Empty for a guest. The session comes from the environment variable DRAVEL_SESSION, since a
    // command line is open to everyone on the machine.
    std::string account;
    std::string session;
    std::string playScript;
    bool headless = false;
};

Options readOptions(const std::vector<std::string>& arguments, const std::string& demoResources);

}  // namespace app
