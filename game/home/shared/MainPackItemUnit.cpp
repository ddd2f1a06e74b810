/*
 * Builds one kind of row for the backpack and for both shops, and handles its two buttons. Each
 * constructor calls InitBaseInfo() first, which connects the buttons and shows those that suit the
 * row, and then fills in the item or the offer. A click fetches the object again through
 * GetObject(), does nothing more if there is none, and chooses between a dialog and a direct
 * request by the object's type or id.
 */
#include "game/home/shared/MainPackItemUnit.h"

#include "config/item.h"
#include "config/Numbers.h"
#include "game/events/RewardCells.h"
#include "game/events/shop/CBuyconfirmDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/home/CChangenameDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Item.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Layout = "mainpackitem.layout";
constexpr const char* Cell = "mainpackitem/item";
constexpr const char* Name = "mainpackitem/name";
constexpr const char* Price = "mainpackitem/price";
constexpr const char* GoldIcon = "mainpackitem/yuanbao";
constexpr const char* VipMark = "mainpackitem/item/vip";

constexpr int SoulsMessage = 308;
constexpr int ScoreMessage = 310;

constexpr int LowestMarkedVip = 2;

void BuyVipOffer(const CVipShopItem& offer) {
    // With a stock of 5 and 3 bought, the confirmation gets 2 as its limit; at 0 or below no
    // dialog opens.
    const int left = offer.m_nStoreNum - offer.m_nBoughtNum;
    if (left <= 0) return;
    if (auto* confirm = Show<CBuyconfirmDlg>()) confirm->Init(&offer, left);
    IfOpen(&CSolderGetDlg::setVipPosition);
}

// Sends the purchase without a confirmation. The offer is named by its key, narrowed to 16 bits,
// not by the id of the item.
void BuyOne(const CItem& offer) {
    item::CBuyItem request;
    request.offerId = static_cast<int16_t>(offer.m_nKey);
    request.count = 1;
    SendAndWait(request);
}

}  // namespace

MainPackItemUnit::MainPackItemUnit(const CItem* item, int64_t index)
    : PaneBaseObjectUnit(index, item, Layout, true) {
    InitBaseInfo(false);
    if (!item) return;
    GetUseButton()->setEnabled(item->m_bCanUse);
    SetItemCellAttr(Child<GUI::ItemCell>(Cell), item);
    SetItemCellClickShowItems(Child<GUI::ItemCell>(Cell), item);
    Child(Name)->setText(item->m_strName);
    GetDescription()->setText(item->m_strDescribe);
}

MainPackItemUnit::MainPackItemUnit(const CShopItem* offer, int64_t index)
    : PaneBaseObjectUnit(index, offer, Layout, true) {
    InitBaseInfo(true);
    // The price is filled in only when the offered item is known. The two kinds of offer keep the
    // item's colour in different fields, hence the separate argument.
    if (offer && ShowOffer(*offer, offer->m_nRewardColor)) ShowPrice(*offer);
}

MainPackItemUnit::MainPackItemUnit(const CVipShopItem* offer, int64_t index)
    : PaneBaseObjectUnit(index, offer, Layout, true) {
    InitBaseInfo(true);
    if (offer && ShowOffer(*offer, offer->m_nItemColor)) SetNumber(Child(Price), offer->m_nPrice);
}

// Exactly one of the two buttons is visible afterwards. The VIP mark stays hidden until
// SetVipTip() is called.
void MainPackItemUnit::InitBaseInfo(bool isForSale) {
    OnClick(GetUseButton(), &MainPackItemUnit::HandleUseBtnClicked);
    OnClick(GetBuyButton(), &MainPackItemUnit::HandleBuyBtnClicked);
    Child(VipMark)->hide();
    Child(Price)->setVisible(isForSale);
    Child(GoldIcon)->setVisible(isForSale);
    GetBuyButton()->setVisible(isForSale);
    GetUseButton()->setVisible(!isForSale);
}

bool MainPackItemUnit::ShowOffer(const CItem& offer, int variant) {
    const auto look = ShowReward(Child<GUI::ItemCell>(Cell), offer.m_nID, variant, offer.m_nNum);
    if (look.usedId == -1) return false;
    Child(Name)->setText(look.name);
    GetDescription()->setText(
        DescribeItem(item::GetcitemattrTableInstance().getRecorder(look.usedId), offer.m_nNum));
    return true;
}

// Gold keeps its icon beside a bare number. For souls and ladder score the icon goes, the
// currency's text follows the number, and the button speaks of an exchange. Other types leave the
// price as the layout has it.
void MainPackItemUnit::ShowPrice(const CShopItem& offer) {
    if (offer.m_nShopType == item::ShopTypes::Gold) return SetNumber(Child(Price), offer.m_nPrice);
    if (offer.m_nShopType != item::ShopTypes::Souls &&
        offer.m_nShopType != item::ShopTypes::LadderScore)
        return;
    const int currency = offer.m_nShopType == item::ShopTypes::Souls ? SoulsMessage : ScoreMessage;
    Child(GoldIcon)->hide();
    Child(Price)->setText(std::to_wstring(offer.m_nPrice) +
                          StringCover::getMessageString(currency));
    SetMessage(GetBuyButton(), ExchangeMessage);
}

void MainPackItemUnit::SetVipTip(int level) {
    GUI::Window* const mark = Child(VipMark);
    // Level 1 hides the mark; level 3 shows the image "vip3".
    mark->setVisible(level >= LowestMarkedVip);
    if (level >= LowestMarkedVip)
        mark->setProperty("Image", GetImagesetPath("newcontrol11", "vip" + std::to_string(level)));
}

bool MainPackItemUnit::HandleBuyBtnClicked() {
    const CItem* const offer = GetObject<CItem>();
    if (!offer) return false;
    const auto* const ofShop = dynamic_cast<const CShopItem*>(offer);
    // An offer of the shop that is not sold for gold fails this test and the next one, and so ends
    // in BuyOne().
    if (ofShop && ofShop->m_nShopType == item::ShopTypes::Gold) {
        if (auto* confirm = Show<CBuyconfirmDlg>()) confirm->Init(ofShop);
    } else if (const auto* ofVipShop = dynamic_cast<const CVipShopItem*>(offer)) {
        BuyVipOffer(*ofVipShop);
    } else {
        BuyOne(*offer);
    }
    return true;
}

void MainPackItemUnit::HandleUseBtnClicked() {
    // Comes before the look-up, so the guide moves on even when the item is gone.
    FinishGuideStepIfDue(GuideUseItem);
    const CItem* const used = GetObject<CItem>();
    if (!used) return;
    // These two items open a screen where the player goes on; no request to use them is sent from
    // here.
    if (used->m_nID == KnownItems::TrainingPill)
        Show(&CHeroDlg::InitData);
    else if (used->m_nID == KnownItems::RenameCard)
        Show<CChangenameDlg>();
    else
        UseOneItem(used->m_nBag, used->m_nKey);
}
