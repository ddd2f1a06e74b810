#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/Table.h"
#include "game/role/CItem.h"

// The items of one bag. New ones stand at the end until Sort() is called.
class ItemColumn {
public:
    ItemColumn(int bag, const dravel::gsp::Bag& items);

    // Adds new items, and updates those that the bag already holds.
    void AddItems(const std::vector<dravel::gsp::Item>& items);
    void RemoveItem(int key);
    CItem* GetItemByKey(int key) const;
    std::vector<CItem*> GetItems() const;
    std::vector<CItem*> GetItemsByBaseID(int id) const;
    // Equipment counts only if its refine grade is `refine`; -1: any grade.
    int GetItemNumByBaseID(int id, int refine = -1) const;
    int GetItemNumByBaseIDWithoutEquiped(int id, int refine = -1) const;
    std::vector<CItem*> GetItemsSortByColor(bool descending) const;
    // Sorts BagTypes::Items by m_nSort, and other bags by colour, the highest first.
    void Sort();

private:
    std::unique_ptr<CItem> GetNewItem() const;  // null for a bag whose items are not kept
    void Append(const dravel::gsp::Item& record);
    int Count(int id, int refine, bool wornToo) const;

    int m_nBag;
    std::vector<std::unique_ptr<CItem>> m_vecItems;
};

// One T, such as an offer of a shop, for each record of a table, in the order of the records' ids.
template <class T> class OfferColumn {
public:
    template <class Record> void Init(const XMLCONFIG::CTable<Record>& table) {
        Clear();
        for (const int id : idsOf(table)) {
            const Record& record = table.getRecorder(id);
            if (record.id == -1) continue;
            m_vecItems.push_back(std::make_unique<T>());
            m_vecItems.back()->Init(record);
        }
    }
    void Clear() { m_vecItems.clear(); }

    T* GetItemByKey(int key) const {
        for (const auto& item : m_vecItems)
            if (item->m_nKey == key) return item.get();
        return nullptr;
    }
    const std::vector<std::unique_ptr<T>>& GetItems() const { return m_vecItems; }
    std::vector<T*> GetItems(int type) const {
        std::vector<T*> items;
        for (const auto& item : m_vecItems)
            if (item->GetType() == type) items.push_back(item.get());
        return items;
    }

private:
    std::vector<std::unique_ptr<T>> m_vecItems;
};

using ShopItemColumn = OfferColumn<CShopItem>;
using ChipsItemColumn = OfferColumn<CChipsItem>;

class VipShopItemColumn : public OfferColumn<CVipShopItem> {
public:
    void RefreshBuyNum(const std::map<int32_t, int8_t>& bought);
};
