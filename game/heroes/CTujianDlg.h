#pragma once

#include <cstdint>
#include <list>
#include <memory>
#include <vector>

#include "game/role/CHero.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// An entry of the catalogue. The next list from the server replaces it: keep its index.
struct STujianItemInfo {
    bool owned = false;  // now or ever
    int index = 0;       // in the table
    CHero hero;          // from the table alone
};

// The catalogue of all heroes, four to a row, beginning with the role's own camp.
class CTujianDlg : public CSingletonDialog<CTujianDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tujian.layout"; }

    void Init();

    // Makes the entries anew and opens the dialog. One bit for each, the highest first.
    static void RefreshTujianInfoList(const std::list<int32_t>& owned);
    static void ClearTujianInfoList() { m_vecInfos.clear(); }
    // The hero's place, from 1, in a catalogue of so many, as a role of that camp sees it.
    static int getTujianIndex(int roleCamp, int count, int heroId);

    // Null when there is none. After the last entry comes the first.
    static STujianItemInfo* FindInfo(int index) { return Neighbour(index, 0); }
    static STujianItemInfo* GetNextInfo(const STujianItemInfo* info);
    static STujianItemInfo* GetPreviousInfo(const STujianItemInfo* info);

    static void onGetOnlyHeroList(std::vector<CHero*>& heroes);  // adds the role's best of each id

    static inline std::vector<std::unique_ptr<STujianItemInfo>> m_vecInfos;  // as they are shown

protected:
    void OnCreate() override;

private:
    static STujianItemInfo* Neighbour(int index, int step);
    void HandleSelectType(const GUI::WindowEventArgs& e);

    ItemUnitPane m_list;
};
