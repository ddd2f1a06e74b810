/*
 * Keeps the items of one bag as objects that the column owns, built from the server's records. The
 * bag number picks the class of each object, and sorting relies on that choice later. Queries hand
 * out plain pointers, which stay valid through Sort() and updates, but not once RemoveItem() has
 * removed the item. Counting also needs CMainRoleDataManager, which knows who wears a piece of
 * equipment.
 */
#include "game/role/ItemColumn.h"

#include <algorithm>

#include "game/role/CMainRoleDataManager.h"

using namespace dravel::gsp;

namespace {

template <class Matches>
std::vector<CItem*> Select(const std::vector<std::unique_ptr<CItem>>& items, Matches matches) {
    std::vector<CItem*> selected;
    for (const auto& item : items)
        if (matches(*item)) selected.push_back(item.get());
    return selected;
}

}  // namespace

ItemColumn::ItemColumn(int bag, const Bag& items) : m_nBag(bag) {
    for (const Item& record : items.items) Append(record);
}

std::unique_ptr<CItem> ItemColumn::GetNewItem() const {
    switch (m_nBag) {
        case BagTypes::Items:
            return std::make_unique<CItem>();
        case BagTypes::Skills:
            return std::make_unique<CSkillItem>();
        case BagTypes::Equipment:
            return std::make_unique<CEquipItem>();
        case BagTypes::Souls:
            return std::make_unique<CSoulItem>();
        case BagTypes::Fragments:
            return std::make_unique<CChipsItem>();
        default:
            return nullptr;
    }
}

// Records of a bag for which GetNewItem() returns null are dropped. Keys are not compared here:
// the constructor relies on records with distinct keys, while AddItems() looks for the key first.
void ItemColumn::Append(const Item& record) {
    std::unique_ptr<CItem> item = GetNewItem();
    if (!item) return;
    item->Init(record, m_nBag);
    m_vecItems.push_back(std::move(item));
}

void ItemColumn::AddItems(const std::vector<Item>& items) {
    for (const Item& record : items) {
        // A known item is filled anew in place, so pointers to it stay valid and it keeps its
        // position.
        if (CItem* known = GetItemByKey(record.itemKey))
            known->Init(record, m_nBag);
        else
            Append(record);
    }
}

void ItemColumn::RemoveItem(int key) {
    const auto found = std::find_if(m_vecItems.begin(), m_vecItems.end(),
                                    [key](const auto& item) { return item->m_nKey == key; });
    if (found != m_vecItems.end()) m_vecItems.erase(found);
}

// --- Finding and counting items

CItem* ItemColumn::GetItemByKey(int key) const {
    for (const auto& item : m_vecItems)
        if (item->m_nKey == key) return item.get();
    return nullptr;
}

std::vector<CItem*> ItemColumn::GetItems() const {
    return Select(m_vecItems, [](const CItem&) { return true; });
}

std::vector<CItem*> ItemColumn::GetItemsByBaseID(int id) const {
    return Select(m_vecItems, [id](const CItem& item) { return item.m_nID == id; });
}

int ItemColumn::GetItemNumByBaseID(int id, int refine) const {
    return Count(id, refine, true);
}

int ItemColumn::GetItemNumByBaseIDWithoutEquiped(int id, int refine) const {
    return Count(id, refine, false);
}

int ItemColumn::Count(int id, int refine, bool wornToo) const {
    const CMainRoleDataManager& data = *CMainRoleDataManager::GetInstance();
    int count = 0;
    for (const auto& item : m_vecItems) {
        if (item->m_nID != id) continue;
        const auto* const equip = dynamic_cast<const CEquipItem*>(item.get());
        // GetEquipByWhichHero() returns 0 for a piece that nobody wears, so only worn pieces are
        // skipped.
        if (equip && !wornToo && data.GetEquipByWhichHero(equip->m_nKey)) continue;
        // With a grade given, a matching piece counts as one. Otherwise the item's own number
        // counts, but at least 1: two items with the numbers 5 and 0 add up to 6.
        if (equip && refine >= 0)
            count += equip->m_nRefine == refine;
        else
            count += std::max(item->m_nNum, 1);
    }
    return count;
}

// --- Sorting items

std::vector<CItem*> ItemColumn::GetItemsSortByColor(bool descending) const {
    std::vector<CItem*> items = GetItems();
    std::stable_sort(items.begin(), items.end(),
                     [](const CItem* a, const CItem* b) { return a->m_nColor > b->m_nColor; });
    // Reversing also turns round items of equal colour: A(3), B(5), C(3) become B, A, C when
    // descending and C, A, B when ascending.
    if (!descending) std::reverse(items.begin(), items.end());
    return items;
}

void ItemColumn::Sort() {
    const auto before = [bag = m_nBag](const auto& a, const auto& b) {
        if (bag == BagTypes::Items) return a->m_nSort < b->m_nSort;
        if (a->m_nColor != b->m_nColor) return a->m_nColor > b->m_nColor;
        // The casts hold because GetNewItem() makes each item of this bag a CSkillItem.
        if (bag == BagTypes::Skills)
            return static_cast<const CSkillItem&>(*a).m_nLevel >
                   static_cast<const CSkillItem&>(*b).m_nLevel;
        return a->m_nScore > b->m_nScore;
    };
    std::stable_sort(m_vecItems.begin(), m_vecItems.end(), before);
}

// --- The shop for VIP levels

void VipShopItemColumn::RefreshBuyNum(const std::map<int32_t, int8_t>& bought) {
    for (const auto& item : GetItems()) {
        const auto found = bought.find(item->m_nKey);
        // Offers that the map does not name keep their number.
        if (found != bought.end()) item->m_nBoughtNum = found->second;
    }
}
