#pragma once

#include <cstdint>
#include <list>
#include <memory>
#include <vector>

#include "game/role/CHero.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// An entry of the catalogue. The next list from the server deletes it, so keep its index, not a
// pointer.
struct STujianItemInfo {
    bool owned = false;  // whether the role has the hero, or has ever had it
    int index = 0;       // place in the catalogue's table, from 0
    CHero hero;          // made from the tables; not a hero of the role
};

// The catalogue of all heroes, four to a row, beginning with the role's own camp.
class CTujianDlg : public CSingletonDialog<CTujianDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tujian.layout"; }

    void Init();

    // Builds the entries and opens the dialog. `owned` has one bit for each hero, in the order of
    // the table, beginning with the highest bit of the first number.
    static void RefreshTujianInfoList(const std::list<int32_t>& owned);
    static void ClearTujianInfoList() { m_vecInfos.clear(); }
    // The hero's place, from 1, in a catalogue of `count` heroes. It depends on the role's camp.
    static int getTujianIndex(int roleCamp, int count, int heroId);

    // These return null when there is no such entry. The first entry follows the last one.
    static STujianItemInfo* FindInfo(int index) { return Neighbour(index, 0); }
    static STujianItemInfo* GetNextInfo(const STujianItemInfo* info);
    static STujianItemInfo* GetPreviousInfo(const STujianItemInfo* info);

    // Adds the role's heroes, but of each hero id only the best one.
    static void onGetOnlyHeroList(std::vector<CHero*>& heroes);

    // The entries, in the order in which they are shown.
    static inline std::vector<std::unique_ptr<STujianItemInfo>> m_vecInfos;

protected:
    void OnCreate() override;

private:
    static STujianItemInfo* Neighbour(int index, int step);
    void HandleSelectType(const GUI::WindowEventArgs& e);

    ItemUnitPane m_list;
};
