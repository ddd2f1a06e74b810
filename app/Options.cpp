#include "app/Options.h"

#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>

namespace app {
namespace {

constexpr int LargestSide = 16384;

int readSide(const char*& at, const char* end) {
    int side = 0;
    at = std::from_chars(at, end, side).ptr;
    return side >= 1 && side <= LargestSide ? side : 0;
}

void readScreen(const std::string& text, Options& options) {
    const char* at = text.data();
    const char* end = at + text.size();
    options.width = readSide(at, end);
    const bool cross = at != end && *at++ == 'x';
    options.height = cross ? readSide(at, end) : 0;
    if (!options.width || !options.height || at != end)
        throw OptionError("--screen takes a size such as 640x960, not \"" + text + "\".");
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

Options readOptions(const std::vector<std::string>& arguments, const std::string& demoResources) {
    Options options;
    options.resources = demoResources;
    if (const char* session = std::getenv("DRAVEL_SESSION")) options.session = session;

    const std::map<std::string, std::function<void(const std::string&)>> withValue = {
        {"--resources", [&](const std::string& value) { options.resources = value; }},
        {"--screen", [&](const std::string& value) { readScreen(value, options); }},
        {"--account", [&](const std::string& value) { options.account = value; }},
        {"--play", [&](const std::string& value) { options.playScript = value; }},
    };
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--headless") {
            options.headless = true;
            continue;
        }
        const auto option = withValue.find(name);
        if (option == withValue.end())
            throw OptionError("\"" + name + "\" is not one of --resources DIR, --screen WxH, " +
                              "--account NAME, --play SCRIPT and --headless.");
        if (++i == arguments.size()) throw OptionError(name + " needs a value.");
        option->second(arguments[i]);
    }
    checkResources(options.resources);
    return options;
}

}  // namespace app
