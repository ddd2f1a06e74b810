// dravel: the game on the desktop. Ends with 2 when the command line is wrong, with 1 when the game
// cannot run or its play script fails.
#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>
#include <sstream>

#include "app/GameServer.h"
#include "app/Options.h"
#include "app/PlayScript.h"
#include "app/Program.h"
#include "platform/Log.h"

namespace {

namespace fs = std::filesystem;

// Writes the output of a play script to the real standard output. Everything else that the program
// prints there is dropped, or goes to standard error if debug lines are logged.
class Answers : public std::stringbuf {
public:
    Answers() {
        if (platform::logsDebugLines())
            dup2(STDERR_FILENO, STDOUT_FILENO);
        else if (!std::freopen("/dev/null", "w", stdout))
            throw std::runtime_error("There is no /dev/null.");
        std::setvbuf(stdout, nullptr, _IOLBF, 0);
    }
    ~Answers() override { std::fclose(file_); }

private:
    int sync() override {
        const std::string text = str();
        str({});
        std::fwrite(text.data(), 1, text.size(), file_);
        return std::fflush(file_);
    }

    std::FILE* const file_ = fdopen(fcntl(STDOUT_FILENO, F_DUPFD_CLOEXEC, 0), "w");
};

// The path of a file that is built beside this program.
std::string beside(const char* name) {
    return fs::read_symlink("/proc/self/exe").parent_path() / name;
}

bool isOnDemo(const app::Options& options) {
    std::error_code ignored;
    return fs::equivalent(options.resources, beside("demo"), ignored);
}

app::PlayScript readScriptFile(const std::string& name) {
    std::ifstream file(name);
    if (!file || fs::is_directory(name))
        throw app::OptionError("There is no play script \"" + name + "\".");
    // A script from a pipe or from standard input includes files from the working folder.
    const bool isPiped = fs::is_fifo(name) || name == "/dev/stdin";
    return app::readScript(file, isPiped ? "" : name);
}

void playScript(app::Options options, std::ostream& answers) {
    const app::PlayScript script = readScriptFile(options.playScript);
    if (options.account.empty()) options.account = script.account;
    if (isOnDemo(options)) options.ownServer = beside("gameserver");
    app::Program program(options);
    try {
        app::play(script, program, answers);
    } catch (const app::ScriptError&) {
        const fs::path picture = fs::absolute("failure.png");
        if (program.isInLockstep() && program.savePicture(picture))
            std::cerr << "The last frame is " << picture.string() << '\n';
        throw;
    }
}

void run(const app::Options& options) {
    if (options.help) {
        std::cout << app::Usage;
        return;
    }
    Answers buffer;
    std::ostream answers(&buffer);
    if (!options.playScript.empty()) return playScript(options, answers);
    if (options.headless)
        throw app::OptionError("--headless shows nothing: it takes --play SCRIPT as well.");

    std::optional<app::SharedServer> server;
    if (isOnDemo(options)) server.emplace(beside("gameserver"));
    app::Program(options).run();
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
