/*
 * Shows one page of achievements at a time and sends the player's claims. Selecting a tab clears
 * the pane, stores the page and asks the server for its list. The answer arrives through the
 * onRefresh function of that page, is brought into the common Entry form, and ShowList fills the
 * pane if the page is still the current one. Each row then looks up its config record, sets its
 * button by the entry's state and builds its description from the record's template.
 */
#include "game/events/CChengJiuDlg.h"

#include "config/item.h"
#include "config/task.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

using task::AchievementStates;
using Pages = task::AchievementPages;
using Entry = CChengJiuDlg::Entry;

// Indexed by page, so the order has to match AchievementPages.
constexpr const char* Tabs[] = {"chengjiu/case/tiaozhan", "chengjiu/case/tiaozhan1",
                                "chengjiu/case/tiaozhan2"};
constexpr int UnknownRewardIcon = 1506;
constexpr int UnknownRewardColor = 4;

// Indexed by the entry's state, so the order has to match AchievementStates. An achievement that
// another player has reached gets the same caption as one not reached.
constexpr const wchar_t* Captions[] = {L"未达成", L"领取", L"已领取", L"未达成"};

struct Reward {
    int itemId = 0;
    int variant = 0;
};

// The record of an achievement. Each page has a table of its own; this is their common form.
struct Achievement {
    int id;  // -1: none
    std::wstring name;
    std::wstring description;
    int goal;
    Reward first;
    Reward second;
};

// Works for the global and the camp table, whose records have the same field names. Personal
// records have a single reward and are converted in FindAchievement.
template <class Record> Achievement WithTwoRewards(const Record& record) {
    return {record.id,
            record.chengjiuname,
            record.desc,
            record.needvalue,
            {record.itemid1, record.itemcolor1},
            {record.itemid2, record.itemcolor2}};
}

// Any page other than Global and Camp is looked up in the personal table. The second reward of a
// personal achievement stays at item 0.
Achievement FindAchievement(int page, int id) {
    if (page == Pages::Global)
        return WithTwoRewards(task::GetcquanfuchengjiuTableInstance().getRecorder(id));
    if (page == Pages::Camp)
        return WithTwoRewards(task::GetccampchengjiuTableInstance().getRecorder(id));
    const auto& record = task::GetcgerenchengjiuTableInstance().getRecorder(id);
    return {record.id,
            record.chengjiuname,
            record.desc,
            record.needvalue,
            {record.itemid, record.itemcolor},
            {}};
}

// The name of the reward in its item colour, or empty text if the item has no record.
std::wstring RewardMarkup(const Reward& reward) {
    const item::citemattr* const record = FindItemRecord(reward.itemId);
    if (!record) return {};
    const auto look = MainRole().getIconAndColorWithCfg(*record, reward.variant);
    return RichText(look.name, CMainRoleDataManager::GetColorValue(look.color));
}

std::wstring RoleMarkup(const std::wstring& camp, const std::wstring& name) {
    return RichText(camp, L"FF00FF00") + L" " + RichText(L"的") + L" " +
           RichText(name, L"FFFF0000");
}

// Names who has reached the achievement. On the global page that is a role with its camp, or the
// whole server while nobody has. On the camp page it is another role of the camp by name, the
// player as "you", or the camp itself while the achievement is not reached. Entry.camp is used for
// the global page only; the other lists set it to 0.
std::wstring AchieverMarkup(int page, const Entry& entry) {
    if (page == Pages::Global)
        return entry.state == AchievementStates::NotReached
                   ? RichText(L"全服")
                   : RoleMarkup(CMainRoleDataManager::GetCampName(entry.camp), entry.name);
    if (entry.state == AchievementStates::ReachedByOther) return RoleMarkup(L"本阵营", entry.name);
    return RichText(entry.state == AchievementStates::NotReached ? L"本阵营" : L"您");
}

// Fills the placeholders parameter1, parameter2 and so on, numbered by position in `parts`. The
// personal page has no achiever, so its numbers shift: parameter1 is the goal there, but the
// achiever on the other pages, where the goal is parameter2. The templates in the tables depend on
// this order.
std::wstring Describe(int page, const Achievement& achievement, const Entry& entry) {
    std::vector<std::wstring> parts;
    if (page != Pages::Personal) parts.push_back(AchieverMarkup(page, entry));
    parts.push_back(RichText(std::to_wstring(achievement.goal)));
    parts.push_back(RewardMarkup(achievement.first));
    // Off the global page, the second reward is named only while the achievement is not reached.
    // Otherwise its parameter is still set, to empty text.
    const bool namesSecond = page == Pages::Global || entry.state == AchievementStates::NotReached;
    parts.push_back(namesSecond ? RewardMarkup(achievement.second) : L"");

    STRB::CStringBuilder<wchar_t> builder;
    for (size_t i = 0; i < parts.size(); ++i)
        builder.Set(L"parameter" + std::to_wstring(i + 1), parts[i]);
    return builder.GetString(achievement.description);
}

class ChengJiuItem : public PaneItemUnit {
public:
    ChengJiuItem(int64_t index, Entry entry, int page)
        : PaneItemUnit(index, "chengjiuitem.layout"), m_page(page), m_entry(std::move(entry)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        auto* const cell = Child<GUI::ItemCell>("chengjiuitem/back/icon");
        // The placeholder icon comes first, so that a row whose achievement has no record still
        // shows something when the function returns early.
        SetItemCellAttr(cell, UnknownRewardIcon, UnknownRewardColor, 0);
        GUI::Window* const button = Child("chengjiuitem/back/go");
        button->setID(m_entry.id);
        OnClick(button, &ChengJiuItem::HandleClicked);

        const Achievement achievement = FindAchievement(m_page, m_entry.id);
        if (achievement.id == -1) return;
        Child("chengjiuitem/back/chengjiuname")->setText(achievement.name);
        ShowReward(cell, achievement.first.itemId, achievement.first.variant);

        // The personal page has no state for an achievement reached by someone else, so its range
        // ends one case earlier.
        const int lastState = m_page == Pages::Personal ? AchievementStates::Claimed
                                                        : AchievementStates::ReachedByOther;
        // Keeps the index into Captions in range. An unknown state leaves the button and the
        // description as the layout has them.
        if (m_entry.state < AchievementStates::NotReached || m_entry.state > lastState) return;
        button->setText(Captions[m_entry.state]);
        button->setEnabled(m_entry.state == AchievementStates::Claimable);
        ShowDescription(Describe(m_page, achievement, m_entry));
    }

    void HandleClicked() {
        task::CGetAchievementAward request;
        // Id and page come from the row itself, not from the dialog, so the claim fits the list in
        // which the row was created.
        request.id = m_entry.id;
        request.page = m_page;
        SendAndWait(request);
    }

private:
    void ShowDescription(const std::wstring& markup) {
        auto* const box = Child<GUI::RichEditbox>("chengjiuitem/back/shuoming");
        box->setReadOnly(true);
        box->SetTextBoder(true);
        SetMarkup(box, markup);
        box->HandleTop();
        box->setEnabled(false);
    }

    const int m_page;
    const Entry m_entry;
};

}  // namespace

CChengJiuDlg* CChengJiuDlg::OpenFor(int page) {
    // The page is set only if this call creates the dialog, so an open one keeps the player's
    // page. ShowList accepts lists for this page from then on; this function itself requests none.
    if (!m_sSingletonDlg && GetSingletonDialog()) m_sSingletonDlg->m_page = page;
    return m_sSingletonDlg;
}

void CChengJiuDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane.SetPane(Child("chengjiu/case/equiplist"));
    for (const int page : {Pages::Global, Pages::Personal, Pages::Camp}) {
        // Tab ids are the page + 1, and HandleSelectChengJiuType subtracts the 1 again. A window
        // with id 0 thus gives page -1, which is rejected there.
        auto* const tab = MakeTab(Child<GUI::GroupButton>(Tabs[page]), page + 1);
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CChengJiuDlg::HandleSelectChengJiuType);
    }
}

void CChengJiuDlg::HandleSelectChengJiuType(const GUI::WindowEventArgs& e) {
    const int page = static_cast<int>(e.window->getID()) - 1;
    if (page < Pages::Global || page > Pages::Camp) return;
    m_pane.ClearPane();
    // Stored before the request goes out, since ShowList compares the page of an arriving list
    // with it.
    m_page = page;
    task::CGetAchievementInfo request;
    request.page = m_page;
    SendToServer(request);
}

void CChengJiuDlg::onRefreshQuanjuPanel(const std::vector<task::GlobalAchievementInfo>& list) {
    ShowList(Pages::Global, list);
}

void CChengJiuDlg::onRefreshPersionPanel(const std::vector<task::PersonalAchievementInfo>& list) {
    std::vector<Entry> entries;
    // Personal entries carry no name and no camp. AchieverMarkup, which would read them, is not
    // called for this page.
    for (const auto& [id, state] : list) entries.push_back({id, state, {}, 0});
    ShowList(Pages::Personal, entries);
}

void CChengJiuDlg::onRefreshCampPanel(const std::vector<task::CampAchievementInfo>& list) {
    std::vector<Entry> entries;
    for (const auto& [id, state, name] : list) entries.push_back({id, state, name, 0});
    ShowList(Pages::Camp, entries);
}

void CChengJiuDlg::ShowList(int page, const std::vector<Entry>& list) {
    if (!list.empty() && page == m_page) m_pane.Fill<ChengJiuItem>(list, page);
}
