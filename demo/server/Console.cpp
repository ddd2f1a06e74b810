// The commands of game masters: a word, and up to two numbers.
#include <sstream>

#include "demo/server/BeautyHouse.h"
#include "demo/server/Goods.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"

namespace server {
namespace {

constexpr int MostItems = 500;

// These are text numbers for notices and refusals. NoSuchCommand follows Done, so it is 875.
enum Texts { Maintenance = 606, Done = 874, NoSuchCommand };

struct Numbers {
    int first = 0;
    int second = 0;
};
using Command = void (*)(Player&, Numbers);

// The currency is a template parameter so that each instance has the plain signature of Command
// and fits in the table.
template <Currency What> void giveCurrency(Player& player, Numbers numbers) {
    give(player, What, numbers.first);
}

void giveItems(Player& player, Numbers numbers) {
    // Only the upper limit is refused: 501 fails, while zero, a missing count or a negative one
    // becomes 1 below.
    require(numbers.second <= MostItems);
    requireRoom(player);
    giveItem(player, numbers.first, std::max(numbers.second, 1));
}

void announceMaintenance(Player& player, Numbers minutes) {
    player.world.broadcast(notice(Maintenance, {std::to_wstring(minutes.first)}));
}

const std::map<std::wstring, Command> Commands = {
    {L"//gold", giveCurrency<Currency::Gold>},
    {L"//silver", giveCurrency<Currency::Silver>},
    {L"//stamina", giveCurrency<Currency::Stamina>},
    {L"//item", giveItems},
    {L"//house", [](Player& player, Numbers) { openHouseInCostume(player); }},
    {L"//maintenance", announceMaintenance},
};
const std::set<std::wstring> CommandsOfTheClient = {L"info", L"//setfps", L"//showfps"};

void obey(Player& player, const gm::CSendCommand& request) {
    // The check comes before parsing, so other players can't learn which commands exist.
    require(player.kind == Player::Master);
    std::wistringstream line(request.command);
    // A stream starts with the global locale, which could change how digits are grouped and read.
    line.imbue(std::locale::classic());
    std::wstring word;
    Numbers numbers;
    // Numbers that are left out stay 0: "//item 12" gives 12 and 0. A word in place of the first
    // number stops the reading, and both are 0.
    line >> word >> numbers.first >> numbers.second;
    // These end without a notice, where an unknown word would be refused with NoSuchCommand.
    if (CommandsOfTheClient.count(word)) return;
    const auto command = Commands.find(word);
    require(command != Commands.end(), NoSuchCommand);
    command->second(player, numbers);
    player.send(notice(Done));
}

}  // namespace

void addConsoleRules(Rules& rules) {
    rules.on(obey);
}

}  // namespace server
