// Finds, gives and takes the items in a role's bags, and opens packs.
#include <algorithm>
#include <limits>

#include "config/chips.h"
#include "config/item.h"
#include "demo/server/Goods.h"
#include "util/ScanNumber.h"
#include "util/StringCover.h"

namespace server {
namespace {

using item::BagTypes;

// Keeps the stacks in a role's bags and reports each change to the client. giveItem() sends heroes
// to giveHero() and items to addToBag(), which fills existing stacks before it makes new ones.
// Taking goes through takeItem(), which shrinks a stack or removes it, and takeItems() spreads a
// count over several stacks. openPacks() joins both directions. The bag is not stored with an item
// but worked out from its id by bagOf(), and the level data of equipment and skills is packed into
// the item's tips.
constexpr int PackType = 2;
// A stack's count is stored in 16 bits, so this is 32767.
constexpr int MostAtOnce = std::numeric_limits<int16_t>::max();

// The last key that a player's items have got. No two items of a player ever get the same key, even
// in different bags.
struct ItemKeys {
    // Raised before use, so the first key is 1 and no item gets 0.
    int last = 0;
};

template <class Data> ZERU::Octets packed(const Data& data) {
    ZERU::Marshal::OctetsStream stream;
    stream.writeFields(data);
    return stream;
}

// The tips must have been written by packed() from the same type, since the fields are read back
// in the order in which they were written.
template <class Data> Data unpacked(const ZERU::Octets& tips) {
    Data data;
    ZERU::Marshal::OctetsStream(tips).readFields(data);
    return data;
}

// Sends the new total, not the difference. It does not remove a stack that reaches 0; takeItem()
// does that itself.
void setCount(Player& player, Item& stack, int count) {
    stack.itemNum = static_cast<int16_t>(count);
    item::SModItemNum message;
    message.bag = static_cast<int8_t>(bagOf(stack.itemId));
    message.itemKey = stack.itemKey;
    message.itemNum = count;
    player.send(message);
}

Item newStack(Player& player, int id, int count) {
    Item stack{
        static_cast<int16_t>(id), ++player.state<ItemKeys>().last, static_cast<int16_t>(count), {}};
    // Equipment and skills start at level data of their own; items for other bags keep empty tips.
    if (bagOf(id) == BagTypes::Equipment) stack.tips = tipsOf(item::EquipItemData{1, 0, 0});
    if (bagOf(id) == BagTypes::Skills) {
        // A skill that is used as material gives its experience, so a new skill already has some.
        const int experience = skillExperienceFor(player.role.camp, id, 1) / 2;
        stack.tips = tipsOf(item::SkillItemData{1, 0, experience});
    }
    return stack;
}

// Returns the key of the last stack to which items were added.
int addToBag(Player& player, const item::citemattr& record, int count) {
    // A record with a pile of 0 still gets stacks of one, which also keeps the loop below from
    // running forever.
    const int pile = std::clamp(record.maxpile, 1, MostAtOnce);
    item::SAddItem added;
    added.bag = static_cast<int8_t>(bagOf(record.id));
    // Refuses an id that belongs to no bag before the next line could create an entry for bag 0.
    require(added.bag != 0);
    std::vector<Item>& stacks = player.role.bags[added.bag].items;
    int key = 0;
    for (Item& stack : stacks) {
        const int more = stack.itemId == record.id ? std::min(count, pile - stack.itemNum) : 0;
        // Skips other items and full stacks.
        if (more <= 0) continue;
        setCount(player, stack, stack.itemNum + more);
        count -= more;
        key = stack.itemKey;
    }
    if (count == 0) return key;
    // With piles of 99, a stack of 95 and 250 new items, the old stack takes 4 and the other 246
    // become stacks of 99, 99 and 48. The count ends below 0, hence the test for more than 0.
    for (; count > 0; count -= pile)
        added.items.push_back(newStack(player, record.id, std::min(count, pile)));
    // This can move the whole vector, so references to items in this bag are no longer valid
    // afterwards.
    stacks.insert(stacks.end(), added.items.begin(), added.items.end());
    player.send(added);
    return stacks.back().itemKey;
}

// Returns copies, which lets takeItems() go through them while takeItem() erases from the bag
// itself.
std::vector<Item> spareStacks(const Player& player, int itemId) {
    std::vector<Item> spare;
    const auto bag = player.role.bags.find(bagOf(itemId));
    if (bag == player.role.bags.end()) return spare;
    for (const Item& stack : bag->second.items)
        if (stack.itemId == itemId && !isWorn(player, stack.itemKey)) spare.push_back(stack);
    return spare;
}

}  // namespace

// --- Reading

int bagOf(int itemId) {
    // Fragments are recognised by their table, whatever their number, so this must come before the
    // choice by thousands.
    if (chips::GetCChipsTableInstance().hasRecorder(itemId)) return BagTypes::Fragments;
    constexpr int ByThousands[] = {
        0, 0, 0, BagTypes::Items, BagTypes::Equipment, BagTypes::Skills, BagTypes::Souls};
    // An id of 4012 gives 4, which is equipment; 9001 gives 9, past the end of the table, and so
    // no bag. An id of -1000 or below becomes a huge unsigned number and also gets none.
    const size_t kind = static_cast<size_t>(itemId / 1000);
    return kind < std::size(ByThousands) ? ByThousands[kind] : 0;
}

std::wstring nameOf(int id) {
    return isHeroId(id) ? item::GetcheroconfigTableInstance().getRecorder(id).name
                        : item::GetcitemattrTableInstance().getRecorder(id).name;
}

Item* findItem(Player& player, int bag, int key) {
    const auto found = player.role.bags.find(bag);
    if (found == player.role.bags.end()) return nullptr;
    for (Item& stack : found->second.items)
        if (stack.itemKey == key) return &stack;
    return nullptr;
}

Item& ownItem(Player& player, int bag, int key) {
    Item* const stack = findItem(player, bag, key);
    if (!stack) refuse(refusal::NotOwned);
    return *stack;
}

// Keys start at 1, so a key of 0 never counts as worn, even if a troop has 0 in one of its places.
bool isWorn(const Player& player, int key) {
    const std::list<Troop>& troops = player.role.troops;
    return key > 0 && std::any_of(troops.begin(), troops.end(), [key](const Troop& troop) {
               return troop.weaponKey == key || troop.armourKey == key || troop.horseKey == key ||
                      std::count(troop.skillKeys.begin(), troop.skillKeys.end(), key) > 0;
           });
}

int countItems(const Player& player, int itemId) {
    int count = 0;
    for (const Item& stack : spareStacks(player, itemId)) count += stack.itemNum;
    return count;
}

void requireItems(const Player& player, int itemId, int count) {
    require(count >= 0);
    require(countItems(player, itemId) >= count, refusal::TooFew, {nameOf(itemId)});
}

void requireRoom(const Player& player) {
    // Below this size, SEnterWorld can hold the role even after 500 more heroes.
    constexpr size_t mostBytes = 48'000;
    // Packs the whole role just to measure it, so the cost grows with what the role owns.
    require(packed(player.role).size() < mostBytes, refusal::NoRoom);
}

// --- Giving and taking

item::ShowItemData giveItem(Player& player, int id, int count, int variant) {
    // The upper limit also keeps the cast of the count to 16 bits below from changing it.
    require(count >= 1 && count <= MostAtOnce);
    // Comes first because the id that is chosen here decides whether a hero or an item is given.
    id = variantFor(player.role.camp, id, variant);
    item::ShowItemData gain{0, static_cast<int16_t>(id), static_cast<int16_t>(count)};
    if (isHeroId(id))
        for (int i = 0; i < count; ++i) gain.itemKey = giveHero(player, id).heroKey;
    else
        gain.itemKey = addToBag(player, recordOf(item::GetcitemattrTableInstance(), id), count);
    return gain;
}

void takeItems(Player& player, int itemId, int count) {
    // Checks the total before the first stack is touched, so a shortage takes nothing.
    requireItems(player, itemId, count);
    for (const Item& stack : spareStacks(player, itemId)) {
        // To take 10 from stacks of 5 and 8, this takes 5 and 5 and leaves 3. Once the count is 0,
        // the remaining stacks are passed over.
        const int taken = std::min<int>(count, stack.itemNum);
        if (taken > 0) takeItem(player, bagOf(itemId), stack.itemKey, taken);
        count -= taken;
    }
}

void takeItem(Player& player, int bag, int key, int count) {
    Item& stack = ownItem(player, bag, key);
    require(count >= 1);
    require(!isWorn(player, key), refusal::InUse, {nameOf(stack.itemId)});
    require(stack.itemNum >= count, refusal::TooFew, {nameOf(stack.itemId)});
    if (stack.itemNum > count) return setCount(player, stack, stack.itemNum - count);

    std::vector<Item>& stacks = player.role.bags[bag].items;
    // The stacks lie next to each other in memory, so the difference of the addresses is the
    // index. After this line `stack` no longer refers to the item taken, and the message uses
    // `key` instead.
    stacks.erase(stacks.begin() + (&stack - stacks.data()));
    item::SRemoveItem message;
    message.bag = static_cast<int8_t>(bag);
    message.itemKeys = {key};
    player.send(message);
}

// --- Packs

std::vector<Lot> packContents(int itemId) {
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(itemId);
    std::vector<Lot> contents;
    if (record.type != PackType) return contents;
    // A text of "3001-5,4002-1" gives 5 of item 3001 and 1 of item 4002. An entry that does not
    // split into two parts is left out.
    for (const std::wstring& entry : StringCover::splitString(record.itemicons, L",")) {
        const std::vector<std::wstring> numbers = StringCover::splitString(entry, L"-");
        if (numbers.size() == 2)
            contents.push_back({ScanNumber<int>(numbers[0]), ScanNumber<int>(numbers[1])});
    }
    return contents;
}

Gains openPacks(Player& player, int key, int count) {
    // Read before the pack is taken, because takeItem() may erase the stack that holds its id.
    const std::vector<Lot> contents = packContents(ownItem(player, BagTypes::Items, key).itemId);
    require(!contents.empty());
    takeItem(player, BagTypes::Items, key, count);
    Gains gains;
    // Each lot is given in one call: three packs with 5 of an item give 15 at once.
    for (const Lot& lot : contents) gains.push_back(giveItem(player, lot.id, lot.count * count));
    return gains;
}

void showGains(const Player& player, const Gains& gains) {
    item::SShowAddItem message;
    message.items = gains;
    player.send(message);
}

// --- Levels of equipment and skills

item::EquipItemData equipDataOf(const Item& equipment) {
    return unpacked<item::EquipItemData>(equipment.tips);
}

item::SkillItemData skillDataOf(const ZERU::Octets& tips) {
    return unpacked<item::SkillItemData>(tips);
}

ZERU::Octets tipsOf(const item::EquipItemData& data) {
    return packed(data);
}

ZERU::Octets tipsOf(const item::SkillItemData& data) {
    return packed(data);
}

// The item must already have its new values. If it is worn, the troop follows, since its battle
// values are worked out again.
void refreshItem(Player& player, const Item& changed) {
    item::SRefreshItem message;
    message.bag = static_cast<int8_t>(bagOf(changed.itemId));
    message.item = changed;
    player.send(message);
    if (isWorn(player, changed.itemKey)) refreshTroops(player);
}

}  // namespace server
