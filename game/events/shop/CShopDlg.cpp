/*
 * Fills a single list with either the gold shop's goods or the VIP offers that IsListed accepts.
 * Selecting a tab stores its page in m_page, empties the list and calls Refresh, which the
 * server's messages about VIP purchases and the VIP level also call, so only the page on display
 * is rebuilt. The scroll position of the VIP list lives in MainRole(), not in the dialog, and is
 * reset whenever the dialog is created or closed.
 */
#include "game/events/shop/CShopDlg.h"

#include "config/Numbers.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/MainPackItemUnit.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const char* List = "shop/case/items";
// Indexed by Page, so the order must match that enum.
constexpr const char* Tabs[] = {"shop/button1", "shop/button11"};

// The messages for the two types of VIP offers.
constexpr int FromItsLevelMessage = 153;
constexpr int AtItsLevelMessage = 154;

// Offers that begin at the next VIP level are also listed, although the role cannot buy them yet.
bool IsListed(const CVipShopItem& offer, int vip) {
    // For a role at VIP 3, an offer of this type for level 4 is kept and one for level 5 is
    // dropped.
    if (offer.m_nType == VipOfferTypes::FromItsLevel && offer.m_nVip > vip + 1) return false;
    if (offer.m_nType == VipOfferTypes::AtItsLevel && offer.m_nVip != vip) return false;
    // Drops what is used up: 5 bought of 5 is not listed, 4 of 5 is.
    return offer.m_nBoughtNum != offer.m_nStoreNum;
}

struct OfferUnit : MainPackItemUnit {
    OfferUnit(int64_t index, const CShopItem* offer) : MainPackItemUnit(offer, index) {}
};

struct VipOfferUnit : MainPackItemUnit {
    VipOfferUnit(int64_t index, const CVipShopItem* offer, int vip)
        : MainPackItemUnit(offer, index) {
        SetVipTip(offer->m_nVip);
        // Testing for the next level alone is enough for offers of the type FromItsLevel, because
        // IsListed has already dropped those further above. At VIP 3, the button for level 4 is
        // disabled and those for 3 and below work.
        GetBuyButton()->setEnabled(offer->m_nVip != vip + 1);
        const std::wstring level = std::to_wstring(offer->m_nVip);
        if (offer->m_nType == VipOfferTypes::FromItsLevel)
            SetMessage(GetDescription(), FromItsLevelMessage, {level});
        if (offer->m_nType == VipOfferTypes::AtItsLevel)
            SetMessage(
                GetDescription(), AtItsLevelMessage,
                {level, std::to_wstring(offer->m_nBoughtNum), std::to_wstring(offer->m_nStoreNum)});
    }
};

}  // namespace

void CShopDlg::OnCreate() {
    MainRole().m_fVipListPosition = 0;
    CDialog::OnCreate();
    ShowStatusBar(true);
    OnClick("shop/addcash", &CShopDlg::HandleClickAddCash);
    m_pane.SetPane(Child(List));
    for (const Page page : {ShopPage, VipPage}) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(Tabs[page]), page);
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CShopDlg::HandleSelectPages);
    }
    On<item::SRefreshVipBuyInfo>(&CShopDlg::Refresh);
    On<attr::SRefreshVipLevel>(&CShopDlg::Refresh);
    RefreshShop();
}

void CShopDlg::OnClose() {
    MainRole().m_fVipListPosition = 0;
    CDialog::OnClose();
}

void CShopDlg::DestroyDialog() {
    IfOpen(&CMainControlDlg::setSelectFalse);
    CSingletonDialog::DestroyDialog();
}

void CShopDlg::HandleSelectPages(const GUI::WindowEventArgs& e) {
    m_page = e.window->getID();
    // The window's ID is the page that OnCreate gave to MakeTab.
    m_pane.ClearPane();
    Refresh();
}

void CShopDlg::HandleClickAddCash() {
    SendToServer(exchange::CRequestGoods());
}

void CShopDlg::Refresh() {
    if (m_page == ShopPage) RefreshShop();
    if (m_page == VipPage) RefreshVipShop();
}

void CShopDlg::RefreshShop() {
    m_pane.Fill<OfferUnit>(MainRole().GetShopItemColumn().GetItems(item::ShopTypes::Gold));
}

void CShopDlg::RefreshVipShop() {
    m_pane.m_iFirstPageCount = 20;
    m_pane.m_iPageStep = 10;
    const int vip = MainRole().GetRoleDetail().vipLevel;
    std::vector<const CVipShopItem*> offers;
    // The column keeps ownership of the offers; this vector only borrows pointers to them.
    for (const auto& offer : MainRole().GetVipShopItemColumn().GetItems())
        if (IsListed(*offer, vip)) offers.push_back(offer.get());
    m_pane.Fill<VipOfferUnit>(offers, vip);
    // Comes after Fill, since the list needs its rows before it can scroll to a place among them.
    // A position of 0 means that there is none to restore.
    if (const float position = MainRole().m_fVipListPosition; position > 0)
        Child<GUI::ScrollablePane>(List)->setVerticalScrollPosition(position);
}
