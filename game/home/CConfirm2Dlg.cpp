/*
 * Asks several kinds of question with one layout: using or buying an item that restores a supply,
 * topping up gold, or staying with the selected beauty. Init() stores the mode, puts back the
 * layout's texts and fills in the title, buttons and message. For a supply it also records the
 * item to use or to buy. The action button later reads the mode and these records to choose its
 * request. When the server reports the day's purchases, Init() runs again with the same mode.
 */
#include "game/home/CConfirm2Dlg.h"

#include "config/game.h"
#include "config/task.h"
#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "util/MessageText.h"

using namespace dravel::gsp;
using StringCover::getMessageString;

namespace {

// A supply, such as stamina, that an item or a purchase restores. The server numbers the supplies
// from 1, in the order of Supplies.
struct Supply {
    EConfirm2DlgEnterType mode;
    int itemId;
    // Numbers of messages. With 0, the title stays that of the layout.
    int title;
    // Shown when the player owns the item, when it can be bought, and when the day's purchases are
    // used up.
    int use, buy, limit;
};
// The index of a row also picks its count in m_nTodayRecovered, so the order must match there too.
// Item 3003 is at index 2: its count is m_nTodayRecovered[2], and it is requested as kind 3.
constexpr Supply Supplies[] = {{TopUpStamina, 3001, 0, 96, 99, 101},
                               {TopUpVigour, 3002, 103, 97, 100, 102},
                               {TopUpContests, 3003, 149, 147, 148, 454},
                               {TopUpTruce, 3005, 477, 478, 479, 480}};

constexpr int UseCaption = 106;

void RequestRecovery(int itemId) {
    item::CRequestRecover request;
    for (size_t i = 0; i < std::size(Supplies); ++i)
        if (Supplies[i].itemId == itemId) request.kind = static_cast<int8_t>(i + 1);
    SendAndWait(request);
}

}  // namespace

CConfirm2Dlg::CConfirm2Dlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CConfirm2Dlg::OnCreate() {
    CDialog::OnCreate();
    GetGameApplication()->IgnoreHastyTapsHere();
    m_pTitle = Child("confirm2/name");
    m_pAction = Child("confirm2/queren1");
    m_pCancel = Child("confirm2/queren");
    // Saved before Init() changes them, because a mode that sets no title or caption of its own
    // must show the layout's text and not that of the mode before.
    for (GUI::Window* window : {m_pTitle, m_pAction, m_pCancel})
        m_layoutTexts.emplace_back(window, window->getText());
    ShowAdviser(Child("confirm2/case/pic"), MainRole().GetRoleDetail().camp);
    OnClick(m_pAction, &CConfirm2Dlg::HandleConfirm2_queren1BtnClicked);
    OnClick(m_pCancel, &CConfirm2Dlg::HandleConfirm2_querenBtnClicked);
    // The message tells how many purchases were made today.
    On<item::SSendTodayRecoverd>([this] { Init(m_eType); });
}

void CConfirm2Dlg::Init(EConfirm2DlgEnterType mode) {
    m_eType = mode;
    // Relies on the order of the enumerators. A mode outside this range is stored, but the window
    // stays as it is.
    if (mode < TopUpStamina || mode > TopUpTruce) return;
    ResetToLayout();
    if (mode == TopUpSleep) return InitRecoverSleep();
    if (mode == TopUpGold) return InitYuanbaoInfo();
    for (size_t i = 0; i < std::size(Supplies); ++i) {
        const Supply& supply = Supplies[i];
        if (supply.mode != mode) continue;
        if (supply.title != 0) SetMessage(m_pTitle, supply.title);
        InitInfo(supply.itemId, BagTypes::Items, MainRole().m_nTodayRecovered[i], supply.use,
                 supply.buy, supply.limit);
    }
}

void CConfirm2Dlg::ResetToLayout() {
    for (const auto& [window, text] : m_layoutTexts) window->setText(text);
    m_pAction->enable();
}

void CConfirm2Dlg::InitInfo(int itemId, int bag, int boughtToday, int useMessage, int buyMessage,
                            int limitMessage) {
    m_pAction->enable();
    // Cleared first, so that the action button cannot carry out an offer from an earlier call.
    m_nItemKey = m_nBuyItemId = 0;
    m_nBag = bag;
    // An owned item goes before a purchase. A count of at least 1 is also what allows front()
    // below.
    if (const int owned = MainRole().GetItemNumByBaseID(bag, itemId); owned >= 1) {
        SetMessage(m_pAction, UseCaption);
        m_nItemKey = MainRole().GetItemsByBaseID(bag, itemId).front()->m_nKey;
        SetText(getMessageString(useMessage, std::to_wstring(owned)));
    } else if (m_eType == TopUpVigour) {
        // Both records stay 0 here, so the action button only closes the dialog.
        SetText({});  // vigour cannot be bought here
    } else if (boughtToday < GetMaxBuyCount()) {
        OfferPurchase(itemId, boughtToday, buyMessage);
    } else {
        m_pAction->disable();
        SetText(getMessageString(limitMessage));
    }
}

void CConfirm2Dlg::OfferPurchase(int itemId, int boughtToday, int message) {
    const auto& prices = task::GetchuifuconfigTableInstance().getRecorder(itemId);
    // Without a price row m_nBuyItemId stays 0, so the action button buys nothing.
    if (prices.id == -1) return;
    const auto purchase = static_cast<size_t>(boughtToday);
    // The list has one price for each purchase in turn. After 2 purchases, price[2] is shown and
    // the text speaks of purchase 3. The size check keeps the index within the list.
    const int price = purchase < prices.price.size() ? prices.price[purchase] : 0;
    m_nBuyItemId = itemId;
    SetText(getMessageString(message, std::to_wstring(boughtToday + 1), std::to_wstring(price)));
}

int CConfirm2Dlg::GetMaxBuyCount() {
    const auto& vip =
        game::GetcvipconfigTableInstance().getRecorder(MainRole().GetRoleDetail().vipLevel);
    // A VIP level without a row in the table allows no purchases.
    return vip.id == -1 ? 0 : vip.buytimes;
}

void CConfirm2Dlg::InitYuanbaoInfo() {
    constexpr int Title = 150, TopUp = 151, Text = 152;
    SetMessage(m_pTitle, Title);
    SetMessage(m_pAction, TopUp);
    SetText(getMessageString(Text));
}

void CConfirm2Dlg::InitRecoverSleep() {
    constexpr int Title = 114, Stay = 117, Leave = 118;
    constexpr int TextByRestsLeft[] = {119, 116, 115};
    SetMessage(m_pTitle, Title);
    SetMessage(m_pAction, Stay);
    SetMessage(m_pCancel, Leave);

    const int limit = MainRole().GetRoleDetail().vipLevel <= 3 ? 4 : 5;
    // At VIP level 2 with 3 visits, 4 - 3 = 1 rest is left and message 116 is shown. With none
    // left, it is 119 and the button is disabled; with 3 or more, the text is empty. A negative
    // difference must become 0 before the cast, or it would turn into a huge number.
    const auto left = static_cast<size_t>(std::max(limit - MainRole().m_nBeautyVisits, 0));
    m_pAction->setEnabled(left > 0);
    SetText(left < std::size(TextByRestsLeft) ? getMessageString(TextByRestsLeft[left]) : L"");
}

void CConfirm2Dlg::SetText(const std::wstring& text) {
    auto* const box = Child<GUI::RichEditbox>("confirm2/case/text");
    // AppendLines() adds to what is there, so the old text has to go first.
    box->Clear();
    AppendLines(box, text);
    box->Refresh();
}

void CConfirm2Dlg::HandleConfirm2_queren1BtnClicked() {
    // The mode is tested before the item records, which may still hold values from an earlier
    // supply. InitInfo() fills in at most one of the two records, so a tap either buys or uses.
    if (m_eType == TopUpSleep) return HandleRecoverSleepBtnClicked();
    if (m_eType == TopUpGold)
        SendToServer(exchange::CRequestGoods());
    else if (m_nBuyItemId >= 1)
        RequestRecovery(m_nBuyItemId);
    else if (m_nItemKey >= 1)
        UseOneItem(m_nBag, m_nItemKey);
    OnClose();
}

void CConfirm2Dlg::HandleRecoverSleepBtnClicked() {
    // The choice is read from the open CBeautyDlg. Without that dialog no request is sent, and
    // this one just closes.
    if (const CBeautyDlg* house = CBeautyDlg::m_sSingletonDlg) {
        hero::CSleepWithBeauty request;
        request.beautyId = static_cast<uint8_t>(house->GetSelectedBeautyId());
        SendAndWait<hero::SSleepWithBeauty>(request);
    }
    OnClose();
}

void CConfirm2Dlg::HandleConfirm2_querenBtnClicked() {
    constexpr int FromConfirmation = 3;
    OnClose();
    if (CHeroInfoDlg* card = CHeroInfoDlg::m_sSingletonDlg) card->m_iEnterWay = FromConfirmation;
}

std::vector<MessageBinding> BindConfirmMessages() {
    // Bound outside the dialog, so a shortage of gold reported by the server can bring it up in
    // its gold mode.
    return {onMessage<attr::SYuanbaoNotEnough>(
        [](const auto&) { Show(&CConfirm2Dlg::Init, TopUpGold); })};
}
