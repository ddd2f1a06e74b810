// dravel: the game on the desktop. Ends with 2 when the command line is wrong, with 1 when the game
// cannot run or its play script fails.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>

#include "app/GameServer.h"
#include "app/Options.h"
#include "app/PlayScript.h"
#include "app/Program.h"

namespace {

// Of a file that is built beside this program.
std::string beside(const char* name) {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
}

void run(const app::Options& options) {
    std::ifstream script;
    if (!options.playScript.empty()) {
        script.open(options.playScript);
        if (!script)
            throw app::OptionError("There is no play script \"" + options.playScript + "\".");
    }
    std::optional<app::GameServer> server;
    if (options.resources == beside("demo")) server.emplace(beside("gameserver"));
    app::Program program(options);
    if (script.is_open())
        app::play(script, program, std::cout);
    else
        program.run();
}

}  // namespace

int main(int count, char** arguments) {
    int result = 0;
    try {
        run(app::readOptions({arguments + 1, arguments + count}, beside("demo")));
    } catch (const app::OptionError& error) {
        std::cerr << error.what() << '\n';
        result = 2;
    } catch (const app::ScriptError& error) {
        std::cerr << "The play script failed in " << error.what() << ".\n";
        result = 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        result = 1;
    }
    return result;
}
