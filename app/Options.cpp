/*
 * Turns the command line into an Options value, or throws an OptionError that says what is wrong.
 * Each option with a value has a handler that stores it in the result; screen sizes and delays are
 * parsed strictly, to the last character. The resource folder is checked after all arguments are
 * read, so the last folder given is the one that counts.
 */
#include "app/Options.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>

namespace app {
namespace {

constexpr int LargestSide = 16384;

// Moves `at` past the number it reads. 0 means failure: no number, one that does not fit an int,
// or one outside 1 to LargestSide.
int readSide(const char*& at, const char* end) {
    int side = 0;
    at = std::from_chars(at, end, side).ptr;
    return side >= 1 && side <= LargestSide ? side : 0;
}

// For "640x960", the first readSide() stops at the x and the second at the end. In "640x960px"
// something is left after the height, so the text is refused.
ScreenSize readScreen(const std::string& text) {
    const char* at = text.data();
    const char* end = at + text.size();
    const int width = readSide(at, end);
    const bool cross = at != end && *at++ == 'x';
    const int height = cross ? readSide(at, end) : 0;
    if (!width || !height || at != end)
        throw OptionError("--screen takes a size such as 640x960, not \"" + text + "\".");
    return {width, height};
}

std::chrono::milliseconds readDelay(const std::string& text) {
    // Unsigned, so that from_chars refuses a minus sign.
    unsigned delay = 0;
    const char* const end = text.data() + text.size();
    const auto [at, error] = std::from_chars(text.data(), end, delay);
    if (error != std::errc() || at != end)
        throw OptionError("--delay takes milliseconds, not \"" + text + "\".");
    return std::chrono::milliseconds(delay);
}

void checkResources(const std::string& folder) {
    namespace fs = std::filesystem;
    const fs::path mountFile = fs::path(folder) / "artres/cfg/mount_ios.xml";
    std::error_code ignored;
    if (!fs::is_directory(folder, ignored))
        throw OptionError("There is no resource folder \"" + folder + "\".");
    if (!fs::is_regular_file(mountFile, ignored))
        throw OptionError("The resource folder lacks its mount file \"" + mountFile.string() +
                          "\".");
}

}  // namespace

const char* const Usage = R"(dravel [OPTION]...

  --resources DIR   the folder with artres/; the game stores its settings there. Default: the demo's
  --screen WxH      the size of the screen in pixels. Default: 640x960, or less to fit the display
  --account NAME    the account: veteran, captain, novice, master or any other. Default: a guest
  --play SCRIPT     plays a script (app/PlayScript.h lists the commands) and ends
  --delay MS        for a script on the demo: milliseconds that each message of the server takes
  --headless        plays the script without a window, and without waiting between frames
  --help            prints this text

  DRAVEL_SESSION    in the environment: the session of the account
  DRAVEL_DEBUG      in the environment: the log contains debug lines too
  DRAVEL_GUI_LOG    in the environment: a file in which the user interface logs what it loads
)";

ScreenSize screenWithin(int width, int height) {
    // A size is 2 by 3 units. For 1000 x 700 the unit is min(500, 233) = 233, which gives 466 x
    // 699. The lower bound keeps both sides above zero.
    const int unit = std::clamp(std::min(width / 2, height / 3), 1, FullScreenSize.width / 2);
    return {2 * unit, 3 * unit};
}

Options readOptions(const std::vector<std::string>& arguments, const std::string& demoResources) {
    Options options;
    options.resources = demoResources;
    if (const char* session = std::getenv("DRAVEL_SESSION")) options.session = session;

    const std::map<std::string, std::function<void(const std::string&)>> withValue = {
        {"--resources", [&](const std::string& value) { options.resources = value; }},
        {"--screen", [&](const std::string& value) { options.screen = readScreen(value); }},
        {"--account", [&](const std::string& value) { options.account = value; }},
        {"--play", [&](const std::string& value) { options.playScript = value; }},
        {"--delay", [&](const std::string& value) { options.delay = readDelay(value); }},
    };
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        // Returns before checkResources(), so the help needs no valid resource folder.
        if (name == "--help") {
            options.help = true;
            return options;
        }
        if (name == "--headless") {
            options.headless = true;
            continue;
        }
        const auto option = withValue.find(name);
        if (option == withValue.end())
            throw OptionError("\"" + name + "\" is no option; --help lists them.");
        // The next argument becomes the value whatever it looks like, even if it begins with
        // dashes.
        if (++i == arguments.size()) throw OptionError(name + " needs a value.");
        option->second(arguments[i]);
    }
    // Has to come before canonical(), which throws an error of another type for a path that does
    // not exist.
    checkResources(options.resources);
    // Makes the path absolute, since a mount refuses paths that begin with a dot.
    options.resources = std::filesystem::canonical(options.resources).string();
    return options;
}

}  // namespace app
