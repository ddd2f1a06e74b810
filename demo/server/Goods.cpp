// Money, levels, and the marks for features that have news, such as a reward to claim.
#include "demo/server/Goods.h"

#include <algorithm>
#include <limits>

#include "config/attr.h"
#include "config/main.h"
#include "protocols/Attr.h"
#include "protocols/Fight.h"
#include "protocols/Role.h"
#include "util/ScanNumber.h"

namespace server {
namespace {

// Changes a role's balances, experience and news marks, and sends the client the new totals.
// give() and take() check the amount and leave the writing to setBalance(), which caps the value
// and reports what was stored. The cap in store() has no lower bound, so callers must not pass a
// value below the field's range. giveExperience() raises levels one at a time and runs the
// gainedLevel rules after each, while the require functions refuse a request without changing
// anything.
template <class Field> void store(Field& field, int64_t value) {
    field = static_cast<Field>(std::min<int64_t>(value, std::numeric_limits<Field>::max()));
}

// Field is deduced from the member and from the value, so both must have exactly the same type.
template <class Message, class Field>
void tell(Player& player, Field Message::*field, Field value) {
    Message message;
    message.*field = value;
    player.send(message);
}

// Unlike the other balances, this one is kept in the player's state and not in RoleDetail.
struct LadderScore {
    int32_t points = 0;
};

void setBalance(Player& player, Currency currency, int64_t value) {
    RoleDetail& role = player.role;
    int32_t& score = player.state<LadderScore>().points;
    switch (currency) {
        case Currency::Silver: {
            // Silver stops at the highest number of 32 bits, as gold does.
            role.money = std::min<int64_t>(value, std::numeric_limits<int32_t>::max());
            // This message also names the kind of money, so tell(), which fills one field, does
            // not fit.
            item::SRefreshMoney message;
            message.moneyType = 1;
            message.money = role.money;
            return player.send(message);
        }
        case Currency::Gold:
            store(role.yuanbao, value);
            return tell(player, &attr::SRefreshYuanBao::yuanbao, role.yuanbao);
        case Currency::Stamina:
            store(role.tili, value);
            return tell(player, &attr::SRefreshTili::tili, role.tili);
        case Currency::Vigour:
            store(role.huoli, value);
            return tell(player, &attr::SRefreshHuoli::huoli, role.huoli);
        case Currency::Souls:
            store(role.soul, value);
            return tell(player, &attr::SRefreshSoul::soul, role.soul);
        case Currency::LadderScore:
            store(score, value);
            return tell(player, &fight::msg::SRefreshLadderScore::score, score);
    }
}

struct NewsState {
    std::set<int32_t> ids;
};

int unlockLevel(Feature feature) {
    return ScanNumber<int>(
        recordOf(main::GetCPlayUnlockConfigTableInstance(), static_cast<int>(feature)).unlockLev);
}

}  // namespace

// --- Money and strength

int64_t balance(const Player& player, Currency currency) {
    const RoleDetail& role = player.role;
    const int32_t score = player.state<LadderScore>().points;
    // The order must be that of Currency, whose value is the index: Stamina is 2 and picks
    // role.tili.
    const int64_t balances[] = {role.money, role.yuanbao, role.tili, role.huoli, role.soul, score};
    return balances[static_cast<int>(currency)];
}

void requireAmount(const Player& player, Currency currency, int64_t amount) {
    using namespace refusal;
    // Follows the order of Currency too, so that each refusal names the right balance.
    constexpr int Lacks[] = {NoSilver, NoGold, NoStamina, NoVigour, NoSouls, NoPoints};
    require(amount >= 0);
    require(balance(player, currency) >= amount, Lacks[static_cast<int>(currency)]);
}

void give(Player& player, Currency currency, int64_t amount) {
    require(amount >= 0);
    // An amount of 0 sends no message. Silver of 2'147'483'600 plus 100 ends at 2'147'483'647.
    if (amount > 0) setBalance(player, currency, balance(player, currency) + amount);
}

void take(Player& player, Currency currency, int64_t amount) {
    requireAmount(player, currency, amount);
    // Comes after the check, so a refused request does not count as spent.
    player.state<Spending>().total[currency] += amount;
    if (amount > 0) setBalance(player, currency, balance(player, currency) - amount);
}

// --- Levels

void giveExperience(Player& player, int64_t amount) {
    require(amount >= 0);
    const auto& levels = attr::GetclevelconfigTableInstance();
    RoleDetail& role = player.role;
    const int before = role.level;
    int64_t exp = role.exp + amount;
    const auto needed = [&] { return levels.getRecorder(role.level).levelexp; };
    // What is left over carries on to the next level. If level 5 needed 100 and level 6 needed
    // 150, 280 points at level 5 would end at level 7 with 30. The loop stops where the table has
    // no next level.
    while (exp >= needed() && levels.hasRecorder(role.level + 1)) {
        // Must come before the level rises, because needed() reads the current level.
        exp -= needed();
        ++role.level;
        tell(player, &attr::SRefreshLevel::level, role.level);
        // role.exp still has its old value here and is overwritten after the loop, so a rule run
        // from here must not change it.
        run(player.world.rules.gainedLevel, player);
    }
    // The limit matters at the last level, where experience stops at the full amount for that
    // level.
    store(role.exp, std::min<int64_t>(exp, needed()));
    tell(player, &attr::SRefreshRoleExp::exp, role.exp);
    // Done once after the loop, however many levels were gained.
    if (role.level != before) refreshTroops(player);
}

void requireLevel(const Player& player, int level) {
    require(player.role.level >= level, refusal::LevelTooLow, {std::to_wstring(level)});
}

bool hasFeature(const Player& player, Feature feature) {
    return player.role.level >= unlockLevel(feature);
}

void requireFeature(const Player& player, Feature feature) {
    requireLevel(player, unlockLevel(feature));
}

void requireVip(const Player& player, int level) {
    require(player.role.vipLevel >= level, refusal::VipTooLow, {std::to_wstring(level)});
}

// --- Marks for news

void setNews(Player& player, int id, bool isNew) {
    std::set<int32_t>& ids = player.state<NewsState>().ids;
    // Both branches tell whether the set really changed, so setting a mark twice sends one
    // message.
    if (isNew ? ids.insert(id).second : ids.erase(id) > 0) sendNews(player);
}

void sendNews(Player& player) {
    const std::set<int32_t>& ids = player.state<NewsState>().ids;
    SNotifyNew message;
    message.ids.assign(ids.begin(), ids.end());
    player.send(message);
}

void acknowledge(const Player& player) {
    SGameTime message;
    message.time = player.world.now();
    player.send(message);
}

}  // namespace server
