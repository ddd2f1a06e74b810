#include "game/heroes/equipment/CMainPackDlg.h"

#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/elements/ScrollablePane.h"

namespace {

constexpr int GoldShop = 1;
constexpr int UseGuide = 19;

}  // namespace

void CMainPackDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    m_pList = Child<GUI::ScrollablePane>("mainpack/case/equiplist");
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd, &CMainPackDlg::StartGuide);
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
    ShowRows(MainRole().GetItemsByBag(BAG_ITEM));
}

void CMainPackDlg::RefreshShopItems() {
    ShowRows(MainRole().GetShopItemColumn().GetItems(GoldShop));
}

template <class Thing> void CMainPackDlg::ShowRows(const std::vector<Thing*>& things) {
    const float position = m_pList->getVerticalScrollPosition();
    for (auto& row : m_vecRows) {
        row->Unload();
        Retire(std::move(row));
    }
    m_vecRows.clear();
    for (const Thing* thing : things) {
        const auto index = static_cast<int64_t>(m_vecRows.size());
        GUI::Window* const row =
            m_vecRows.emplace_back(std::make_unique<MainPackItemUnit>(thing, index))->GetWindow();
        row->setPosition({{0, 0}, {0, static_cast<float>(index) * row->getPixelSize().d_height}});
        m_pList->addChildWindow(row);
    }
    m_pList->setVerticalScrollPosition(position);
}

void CMainPackDlg::SetScrollablePaneByItemKey(int key) {
    for (size_t i = 0; i < m_vecRows.size(); ++i)
        if (m_vecRows[i]->GetKey() == key)
            return m_pList->setVerticalScrollPosition(float(i) / float(m_vecRows.size()));
}

void CMainPackDlg::StartGuide() {
    if (m_iPage != Items || m_vecRows.empty() || !IsGuideStepOpen(UseGuide)) return;
    GetWindow()->setAlwaysOnTop(true);
    StartGuideStep(UseGuide, GetWindow(), m_vecRows.front()->GetUseButton());
}
