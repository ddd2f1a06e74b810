/*
 * Reads a play script into a flat list of lines and runs them on a Player. A table gives each
 * command its range of words and the Player method that carries it out, so names and word counts
 * are checked before anything runs. Reading resolves the includes and the account, and play() then
 * calls one method per remaining line. Each line carries its place, which is put in front of the
 * reason when it fails.
 */
#include "app/PlayScript.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>

#include "app/Player.h"

namespace app {
namespace {

namespace fs = std::filesystem;
using Words = Player::Words;

struct Command {
    size_t fewestWords;
    size_t mostWords;
    void (Player::*run)(const Words&);  // null: handled while the script is read
    bool takesRest = false;             // the last word is the rest of the line, with its blanks
};

// `account` and `include` have no method, since read() handles them and never adds them to the
// lines that play() runs. The counts are a first check: `drag` with four words passes here, and
// Player::drag() refuses it.
const std::map<std::string, Command> Commands = {
    {"account", {1, 1, nullptr}},
    {"include", {1, 1, nullptr, true}},
    {"allow", {1, 1, &Player::allow, true}},
    {"until", {1, 2, &Player::until}},
    {"gone", {1, 2, &Player::gone}},
    {"expect", {1, 2, &Player::expect, true}},
    {"expect-not", {2, 2, &Player::expectNot, true}},
    {"expect-property", {2, 3, &Player::expectProperty, true}},
    {"tip", {1, 1, &Player::tip, true}},
    {"show", {1, 1, &Player::show}},
    {"keyboard", {1, 1, &Player::keyboard}},
    {"wait", {1, 1, &Player::wait}},
    {"frames", {1, 1, &Player::frames}},
    {"tap", {1, 2, &Player::tap}},
    {"tap-text", {1, 1, &Player::tapText, true}},
    {"tap-row", {2, 2, &Player::tapRow, true}},
    {"double-tap", {1, 1, &Player::doubleTap}},
    {"hold", {2, 3, &Player::hold}},
    {"drag", {2, 5, &Player::drag}},
    {"cancel", {1, 2, &Player::cancel}},
    {"rest", {2, 2, &Player::rest}},
    {"lift", {0, 0, &Player::lift}},
    {"type", {1, 1, &Player::type, true}},
    {"enter", {0, 0, &Player::enter}},
    {"back", {0, 0, &Player::back}},
    {"text", {1, 1, &Player::text}},
    {"windows", {0, 0, &Player::windows}},
    {"picture", {1, 1, &Player::picture, true}},
    {"pictures", {3, 3, &Player::pictures}},
    {"background", {0, 0, &Player::background}},
    {"foreground", {0, 0, &Player::foreground}},
    {"lose-context", {0, 0, &Player::loseContext}},
    {"surface", {2, 2, &Player::surface}},
    {"close-keyboard", {0, 0, &Player::closeKeyboard}},
    {"lose-connection", {0, 0, &Player::loseConnection}},
    {"quit", {0, 0, &Player::quit}},
    {"exit", {1, 1, &Player::exit}},
};

[[noreturn]] void fail(const std::string& place, const std::string& why) {
    throw ScriptError(place + ": " + why);
}

Words splitWords(std::istream& line, const Command& command) {
    Words words;
    std::string word;
    // True when just the last word is missing, as after NAME in `expect NAME TEXT`.
    const auto atRest = [&] { return command.takesRest && words.size() + 1 == command.mostWords; };
    while (!atRest() && line >> word && word[0] != '#') words.push_back(word);
    // The rest keeps its inner blanks and any #, so `type a # b` types "a # b". If nothing is
    // left, getline fails and no word is added.
    if (atRest() && std::getline(line >> std::ws, word)) words.push_back(word);
    return words;
}

// Returns nothing for an empty line or a comment.
std::optional<PlayScript::Line> readLine(const std::string& text, const std::string& place) {
    std::istringstream line(text);
    std::string name;
    if (!(line >> name) || name[0] == '#') return std::nullopt;

    const auto found = Commands.find(name);
    if (found == Commands.end()) fail(place, "there is no command \"" + name + "\"");
    const Command& command = found->second;
    Words words = splitWords(line, command);
    if (words.size() < command.fewestWords) fail(place, name + " needs more");
    if (words.size() > command.mostWords) fail(place, name + " takes less");
    return PlayScript::Line{place, name, std::move(words)};
}

// Returns the name of an included file, which may contain blanks and be followed by a comment.
std::string fileName(std::string text) {
    // For "common/enter.play  # log in", this leaves "common/enter.play " and the next line drops
    // the blank. Without a comment, find() returns npos and the text stays whole.
    for (const char* comment : {" #", "\t#"}) text = text.substr(0, text.find(comment));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

// The files that are being read. Each is included by the one before it.
using Chain = std::vector<fs::path>;

// Takes the chain by value, so each file extends a copy of its own. Two includes of one file side
// by side are therefore allowed, and only a file that includes itself, directly or through others,
// is refused.
void read(std::istream& input, const fs::path& file, Chain chain, PlayScript& script);

void include(const fs::path& file, const std::string& place, const Chain& chain,
             PlayScript& script) {
    std::ifstream input(file);
    // A folder may open like a file, so it is ruled out separately.
    if (!input || fs::is_directory(file)) fail(place, "there is no script " + file.string());
    std::error_code ignored;
    // Compares the files rather than their paths, so a detour through ".." does not hide a circle.
    // An error counts as different, as for the empty path of a script without a file.
    for (const fs::path& above : chain)
        if (fs::equivalent(above, file, ignored)) fail(place, "scripts include each other");
    read(input, file, chain, script);
}

void read(std::istream& input, const fs::path& file, Chain chain, PlayScript& script) {
    chain.push_back(file);
    const std::string name = file.empty() ? "" : file.filename().string() + ", ";
    std::string text;
    for (int number = 1; std::getline(input, text); ++number) {
        auto line = readLine(text, name + "line " + std::to_string(number));
        if (!line) continue;
        if (line->command == "include")
            include(file.parent_path() / fileName(line->words[0]), line->place, chain, script);
        else if (line->command != "account")
            script.lines.push_back(*std::move(line));
        else if (script.account.empty())
            script.account = line->words[0];
        else
            fail(line->place, "a script has one account");
    }
}

}  // namespace

PlayScript readScript(std::istream& text, const fs::path& file) {
    PlayScript script;
    read(text, file, {}, script);
    return script;
}

void play(const PlayScript& script, PlayedGame& game, std::ostream& output) {
    Player player(game, output);
    play(script, player);
}

void play(const PlayScript& script, Player& player) {
    for (const PlayScript::Line& line : script.lines) {
        try {
            (player.*Commands.at(line.command).run)(line.words);
            // Flaws are taken from the game once. A check after the first of two `allow` lines
            // would already fail for a flaw that the second one allows.
            if (line.command != "allow") player.checkFlaws();
        } catch (const ScriptError& error) {
            // Adds the place to a ScriptError; exceptions of other types pass through without it.
            fail(line.place, error.what());
        }
        if (player.hasQuit()) return;
    }
}

}  // namespace app
