/*
 * Lets the player set a number of pieces and sends the order for a shop offer. Init() stores the
 * offer and, for a VIP offer, the limit; the step buttons change m_nNum, and RefreshNum() brings
 * it back into range before showing it. The OK button picks the request by the offer's class,
 * sends it and closes the dialog.
 */
#include "game/events/shop/CBuyconfirmDlg.h"

#include <algorithm>

#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/CItem.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr struct {
    const char* button;
    int step;
} Steps[] = {{"buyconfirm/jia1", 1},
             {"buyconfirm/jia10", 10},
             {"buyconfirm/jian1", -1},
             {"buyconfirm/jian10", -10}};

// The message has 16-bit fields, so the key and the count are narrowed here.
template <class Request> void Buy(const CItem& offer, int count) {
    Request request;
    request.offerId = static_cast<int16_t>(offer.m_nKey);
    request.count = static_cast<int16_t>(count);
    SendAndWait(request);
}

}  // namespace

CBuyconfirmDlg::CBuyconfirmDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CBuyconfirmDlg::OnCreate() {
    CDialog::OnCreate();
    GetGameApplication()->IgnoreHastyTapsHere();
    OnClick("buyconfirm/queren", &CBuyconfirmDlg::HandleOkBtnClicked);
    OnClick("buyconfirm/quxiao", &CBuyconfirmDlg::OnClose);
    for (const auto& [button, step] : Steps) {
        CountEachTap(FindChild(button));
        // The step is copied into the lambda, which outlives the loop. A tap may leave the range
        // for a moment: from 95, a step of 10 gives 105, which RefreshNum() cuts to 99.
        OnClick(button, [this, step = step] {
            m_nNum += step;
            RefreshNum();
        });
    }
}

void CBuyconfirmDlg::Init(const CShopItem* offer) {
    ShowOffer(offer);
}

void CBuyconfirmDlg::Init(const CVipShopItem* offer, int most) {
    // The limit must be set before ShowOffer(), which already clamps the number to it.
    if (offer) m_nMaxNum = most;
    ShowOffer(offer);
}

void CBuyconfirmDlg::ShowOffer(const CItem* offer) {
    // A null offer is stored too: it replaces the earlier one, and the OK button then does
    // nothing.
    m_offer = offer;
    if (!offer) return;
    Child("buyconfirm/name")->setText(offer->m_strName);
    RefreshNum();
}

void CBuyconfirmDlg::RefreshNum() {
    // The lower bound is applied last, so the number is at least 1 even if the limit is 0.
    m_nNum = std::max(std::min(m_nNum, m_nMaxNum), 1);
    SetNumber(Child("buyconfirm/num"), m_nNum);
}

void CBuyconfirmDlg::HandleOkBtnClicked() {
    const CItem* const offer = m_offer.get();
    if (!offer) return;
    if (dynamic_cast<const CVipShopItem*>(offer))
        Buy<item::CBuyVipItem>(*offer, m_nNum);
    else
        Buy<item::CBuyItem>(*offer, m_nNum);
    OnClose();
}
