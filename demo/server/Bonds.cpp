#include "demo/server/Bonds.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "config/item.h"
#include "demo/server/Goods.h"
#include "util/StringCover.h"

namespace server {
namespace {

// A bonus to a single stat, which is one of RaisedStats.
Stats only(int stat, double percent) {
    const auto at = [&](int number) { return stat == number ? percent : 0; };
    return {at(RaisedStats::Army), at(RaisedStats::Attack), at(RaisedStats::Defence),
            at(RaisedStats::Wisdom), 0};
}

// Returns the ids of all heroes and items that count for the bonds of the hero in this place: the
// heroes of the troop, the vice heroes of the place, the heroes linked to these, and the place's
// equipment and skills.
std::set<int> companyOf(Player& player, const Troop& place) {
    std::set<int> heroes;
    std::list<int32_t> keys = place.viceHeroKeys;
    for (const Troop& other : player.role.troops) keys.push_back(other.heroKey);
    for (const int key : keys)
        if (const Hero* hero = findHero(player, key)) heroes.insert(hero->heroId);

    std::set<int> company = heroes;
    const auto& links = item::GetcherolinkconfigTableInstance();
    for (const int id : idsOf(links)) {
        const auto& link = links.getRecorder(id);
        if (heroes.count(link.heroid) || heroes.count(link.linkid))
            company.insert({link.heroid, link.linkid});
    }
    for (const int key : {place.weaponKey, place.armourKey, place.horseKey})
        if (const Item* worn = findItem(player, item::BagTypes::Equipment, key))
            company.insert(worn->itemId);
    for (const int key : place.skillKeys)
        if (const Item* book = findItem(player, item::BagTypes::Skills, key))
            company.insert(book->itemId);
    return company;
}

// Whether a hero of a camp other than the role's has this bond. Heroes of the colours 1 to 4 lack
// some bonds; the lower the colour, the more.
bool isOpenToStranger(int bond, int color) {
    constexpr int ClosedByColor[] = {0, 3, 3, 2, 1};
    if (color < 1 || color > 4) return true;
    return bond >= ClosedByColor[color] && !(color == 1 && bond == 5);
}

// A bond is written "stat@percent@id", or "stat@percent@id@id" when it requires two ids.
Stats bondBonus(const std::wstring& bond, const std::set<int>& company) {
    std::vector<int> numbers;
    for (const std::wstring& part : StringCover::splitString(bond, L"@"))
        numbers.push_back(_wtoi(part.c_str()));
    const auto isThere = [&](int id) { return id < 1 || company.count(id); };
    if (numbers.size() < 3 || !std::all_of(numbers.begin() + 2, numbers.end(), isThere)) return {};
    return only(numbers[0], numbers[1]);
}

Stats skillBonus(const Player& player, int skillId, const ZERU::Octets& tips) {
    const auto& skill = item::GetcskillconfigTableInstance().getRecorder(skillId);
    if (skill.aimTypes != SkillAims::Passive) return {};
    const int camp = item::GetcitemattrTableInstance().getRecorder(skillId).camp;
    const auto strength = static_cast<float>(
        skill.skillstrength + std::trunc(skill.skillstrengthgrow) * skillDataOf(tips).level);
    return only(skill.attrup, std::round(strength * shareFor(player.role.camp, camp)));
}

}  // namespace

Stats bonusOf(Player& player, const Hero& hero, const Troop& place) {
    const auto& record = item::GetcheroconfigTableInstance().getRecorder(hero.heroId);
    const std::set<int> company = companyOf(player, place);
    Stats bonus = skillBonus(player, record.bindskill, hero.skillTips);
    for (const int key : place.skillKeys)
        if (const Item* book = findItem(player, item::BagTypes::Skills, key))
            bonus.add(skillBonus(player, book->itemId, book->tips));
    for (int bond = 0; bond < int(record.qiyuanattr.size()); ++bond)
        if (record.dravel == player.role.camp || isOpenToStranger(bond, hero.baseColor))
            bonus.add(bondBonus(record.qiyuanattr[bond], company));
    return bonus;
}

}  // namespace server
