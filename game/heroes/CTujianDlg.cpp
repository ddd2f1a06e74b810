/*
 * Builds the catalogue of heroes and shows it in rows of four cells. RefreshTujianInfoList() joins
 * the config table with the server's ownership bits, sorts the entries by camp into m_vecInfos,
 * and then opens the dialog through Init(). Rows hold the indices of entries and look them up when
 * needed, so they keep no pointers into a list that may be rebuilt. A tap on an owned entry opens
 * its card, which walks through the same list with GetNextInfo() and GetPreviousInfo().
 */
#include "game/heroes/CTujianDlg.h"

#include <algorithm>
#include <set>

#include "config/Camps.h"
#include "config/game.h"
#include "game/heroes/CMilitaryinfoDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* List = "tujian/case/equiplist";
constexpr const char* Help = "tujian/case/helptext";
constexpr int HelpMessage = 284;
constexpr size_t CellsOfRow = 4;

enum Tab { Heroes, HelpTab };

// A row with up to four entries.
class CTujianitemUnit : public PaneItemUnit {
public:
    // The entries are values of STujianItemInfo::index, not places in m_vecInfos. The other
    // parameter is the number of the row.
    CTujianitemUnit(std::vector<int> entries, int64_t index)
        : PaneItemUnit(index, "tujianitem.layout"), m_entries(std::move(entries)) {}

    // In the layout, the cells are numbered from the right.
    void InitSelf() override {
        PaneItemUnit::InitSelf();
        for (size_t place = 0; place < CellsOfRow; ++place) {
            auto* const cell =
                Child<GUI::ItemCell>("tujianitem/item" + std::to_string(CellsOfRow - place));
            const STujianItemInfo* const info = InfoAt(place);
            // The last row can have fewer than four entries, and its spare cells are hidden.
            cell->setVisible(info != nullptr);
            // The ID is the place in this row, from which HandleItemCellClicked() finds the entry
            // again.
            cell->setID(static_cast<uint32_t>(place));
            if (info && info->hero.GetConfig()) ShowEntry(cell, *info);
        }
    }

private:
    STujianItemInfo* InfoAt(size_t place) const {
        return place < m_entries.size() ? CTujianDlg::FindInfo(m_entries[place]) : nullptr;
    }

    void ShowEntry(GUI::ItemCell* cell, const STujianItemInfo& info) {
        // An entry that isn't owned shows a lock and gets no click handler, so its card can't be
        // opened from here.
        if (!info.owned) {
            cell->SetBackGroundImage("newcontrol10", "lock");
            return cell->setEnabled(false);
        }
        const CHero& hero = info.hero;
        SetItemCellAttr(cell, hero.m_nIcon,
                        MainRole().getColorWithCamp(hero.getCamp(), hero.m_nColor), 0);
        cell->SetAshy(false);
        OnClick(cell, &CTujianitemUnit::HandleItemCellClicked);
    }

    void HandleItemCellClicked(const GUI::WindowEventArgs& e) {
        if (STujianItemInfo* info = InfoAt(e.window->getID()))
            Show(&CMilitaryinfoDlg::InitData, info);
    }

    const std::vector<int> m_entries;
};

// Unpacks the words from the highest bit to the lowest. For the word 0x80000001, flags 0 and 31
// are true and the 30 between them false, and the next word starts at flag 32. The cast makes the
// shift work on an unsigned value even for negative words.
std::vector<bool> BitsOf(const std::list<int32_t>& words) {
    std::vector<bool> bits;
    for (const int32_t word : words)
        for (int bit = 31; bit >= 0; --bit) bits.push_back(static_cast<uint32_t>(word) >> bit & 1);
    return bits;
}

}  // namespace

// --- The entries

void CTujianDlg::RefreshTujianInfoList(const std::list<int32_t>& owned) {
    const auto& table = game::GetctujianconfigTableInstance();
    const std::vector<bool> flags = BitsOf(owned);
    const std::vector<int> ids = idsOf(table);
    // The flags come in groups of 32 and rarely match the table's size. With 60 records and 64
    // flags the count is 60, so both can be indexed up to it.
    const int count = static_cast<int>(std::min(ids.size(), flags.size()));

    ClearTujianInfoList();
    m_vecInfos.resize(count);
    for (int index = 0; index < count; ++index) {
        const int heroId = table.getRecorder(ids[index]).heroid;
        const int place = getTujianIndex(MainRole().GetRoleDetail().camp, count, heroId);
        // Places count from 1. A record whose place is out of range or already taken is left out,
        // so the first one keeps the place.
        if (place < 1 || place > count || m_vecInfos[place - 1]) continue;
        auto& info = m_vecInfos[place - 1] = std::make_unique<STujianItemInfo>();
        info->owned = flags[index];
        // This is the position in the table, which stays the entry's identity after the sorting
        // and the removal of gaps.
        info->index = index;
        info->hero.Init(heroId);
    }
    // Skipped records leave null entries. They have to go, because Neighbour() and Init() use each
    // element without a check.
    m_vecInfos.erase(std::remove(m_vecInfos.begin(), m_vecInfos.end(), nullptr), m_vecInfos.end());
    Show(&CTujianDlg::Init);
}

// The camps form pairs of friends. The role's camp comes first, then its friend, then the other
// pairs. In each pair, the even camp comes first if the role's camp is even, otherwise the odd one.
int CTujianDlg::getTujianIndex(int roleCamp, int count, int heroId) {
    const int camp = CampOf(heroId);
    const int number = heroId % 100;
    const int swap = roleCamp % 2 == 0;
    // Adding camps::Count keeps the left side of % from being negative. For role camp 1, camps 1,
    // 2, 3 and 4 get ranks 0, 1, 2 and 3. For role camp 2, the shift by one and the ^ swap the
    // order within each pair, so camps 2, 1, 4 and 3 get ranks 0, 1, 2 and 3.
    const int rank = ((camp - roleCamp + camps::Count + swap) % camps::Count) ^ swap;
    // Each camp has a block of equal size. With blocks of 20, hero number 5 of rank 2 gets place
    // 20 * 2 + 5 = 45.
    return count / camps::Count * rank + number;
}

// Finds the entry by its index and moves from its place in the list, wrapping at the ends. With 10
// entries, step -1 from place 0 gives (0 + 10 - 1) % 10 = 9. An unknown index gives null, as does
// an empty list, where the loop never reaches the division.
STujianItemInfo* CTujianDlg::Neighbour(int index, int step) {
    const int count = static_cast<int>(m_vecInfos.size());
    for (int place = 0; place < count; ++place)
        if (m_vecInfos[place]->index == index)
            return m_vecInfos[(place + count + step) % count].get();
    return nullptr;
}

STujianItemInfo* CTujianDlg::GetNextInfo(const STujianItemInfo* info) {
    return info ? Neighbour(info->index, 1) : nullptr;
}

STujianItemInfo* CTujianDlg::GetPreviousInfo(const STujianItemInfo* info) {
    return info ? Neighbour(info->index, -1) : nullptr;
}

// Appends the first hero found for each m_nID and skips further copies. What the vector already
// holds is kept and not compared.
void CTujianDlg::onGetOnlyHeroList(std::vector<CHero*>& heroes) {
    std::set<int> seen;
    for (CHero* hero : MainRole().GetHeroColumn().GetHeroes())
        if (seen.insert(hero->m_nID).second) heroes.push_back(hero);
}

// --- The dialog

void CTujianDlg::OnCreate() {
    CDialog::OnCreate();
    m_list.SetPane(Child(List));
    m_list.m_iFirstPageCount = 8;
    m_list.m_iPageStep = 4;
    for (const auto& [name, id] : {std::pair("tujian/all", Heroes), {"tujian/help", HelpTab}}) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(name), id);
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CTujianDlg::HandleSelectType);
    }

    auto* const help = Child<GUI::RichEditbox>(Help);
    SetMarkup(help, StringCover::getMessageString(HelpMessage));
    help->hide();
    help->HandleTop();
}

void CTujianDlg::Init() {
    // Init() runs again when the player returns from a card, so the old rows are removed first or
    // they would appear twice.
    m_list.ClearPane();
    ShowStatusBar(true);
    for (size_t first = 0; first < m_vecInfos.size(); first += CellsOfRow) {
        std::vector<int> entries;
        // With 10 entries, the rows hold 4, 4 and 2.
        for (size_t i = first; i < std::min(first + CellsOfRow, m_vecInfos.size()); ++i)
            entries.push_back(m_vecInfos[i]->index);
        m_list.AddItemUnit(
            std::make_unique<CTujianitemUnit>(std::move(entries), first / CellsOfRow));
    }
}

void CTujianDlg::HandleSelectType(const GUI::WindowEventArgs& e) {
    // The ID is the Tab value that OnCreate() passed to MakeTab(), and it decides between the list
    // with its info window and the help text.
    const uint32_t tab = e.window->getID();
    Child(List)->setVisible(tab == Heroes);
    Child("tujian/case/info")->setVisible(tab == Heroes);
    Child(Help)->setVisible(tab == HelpTab);
}
