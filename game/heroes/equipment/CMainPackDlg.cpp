/*
 * Shows the backpack or the shop's gold offers as rows in a scrollable pane. InitData() picks the
 * page, and Refresh() fetches its things and passes them to ShowRows(), which reuses rows that
 * still match. Every item change takes the same path.
 */
#include "game/heroes/equipment/CMainPackDlg.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/elements/ScrollablePane.h"

void CMainPackDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    m_pList = Child<GUI::ScrollablePane>("mainpack/case/equiplist");
    // With a creation effect the guide waits until the effect has ended.
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd, &CMainPackDlg::StartGuide);
    // Needs m_pList, because it fills the pane at once.
    InitData(Items);
    On(MainRole().m_eventItemChange, &CMainPackDlg::Refresh);
}

void CMainPackDlg::InitData(int page) {
    m_iPage = page;
    Refresh();
}

void CMainPackDlg::Refresh() {
    if (m_iPage == Items) RefreshPackItems();
    if (m_iPage == Shop) RefreshShopItems();
}

void CMainPackDlg::RefreshPackItems() {
    ShowRows(MainRole().GetItemsByBag(BagTypes::Items));
}

void CMainPackDlg::RefreshShopItems() {
    ShowRows(MainRole().GetShopItemColumn().GetItems(dravel::gsp::item::ShopTypes::Gold));
}

// Opening an item pack can change the backpack several times in a frame, so only rows that differ
// are created again.
template <class Thing> void CMainPackDlg::ShowRows(const std::vector<Thing*>& things) {
    const float position = m_pList->getVerticalScrollPosition();
    // Surplus rows go before resize(), which would destroy their units without Unload(). With 5
    // rows and 3 things, rows 3 and 4 are removed here.
    for (size_t i = things.size(); i < m_vecRows.size(); ++i) m_vecRows[i].Remove();
    m_vecRows.resize(things.size());
    for (size_t i = 0; i < things.size(); ++i) {
        Row& row = m_vecRows[i];
        const Thing* const thing = things[i];
        // The page is part of the comparison because an item and an offer may agree in the other
        // three numbers.
        const std::array shows{std::is_same_v<Thing, CItem> ? int{Items} : int{Shop}, thing->m_nKey,
                               thing->m_nID, thing->m_nNum};
        // Rows are compared by place: if A, B, C becomes B, C, both remaining rows are created
        // again.
        if (row.unit && row.shows == shows) continue;
        row.Remove();
        row = {std::make_unique<MainPackItemUnit>(thing, static_cast<int64_t>(i)), shows};
        GUI::Window* const window = row.unit->GetWindow();
        // Assumes rows of equal height; row 2 starts at twice the height.
        window->setPosition({{0, 0}, {0, float(i) * window->getPixelSize().d_height}});
        m_pList->addChildWindow(window);
    }
    m_pList->setVerticalScrollPosition(position);
    ShowNote("mainpack/case/none", things.empty());
}

void CMainPackDlg::Row::Remove() {
    if (!unit) return;
    unit->Unload();
    Retire(std::move(unit));
}

void CMainPackDlg::SetScrollablePaneByItemKey(int key) {
    // The position is a fraction of the list: row 2 of 8 gives 0.25. An unknown key leaves the
    // list where it is.
    for (size_t i = 0; i < m_vecRows.size(); ++i)
        if (m_vecRows[i].unit && m_vecRows[i].unit->GetKey() == key)
            return m_pList->setVerticalScrollPosition(float(i) / float(m_vecRows.size()));
}

void CMainPackDlg::StartGuide() {
    if (m_iPage != Items || !IsGuideStepDue(GuideUseItem)) return;
    if (!m_vecRows.empty())
        return StartGuideStep(GuideUseItem, GetWindow(), m_vecRows.front().unit->GetUseButton());
    // The player has already used every item.
    SkipGuideSteps({GuideUseItem, GuideItemCard});
    IfOpen(&CMainControlDlg::ZhengzhanGuide);
}
