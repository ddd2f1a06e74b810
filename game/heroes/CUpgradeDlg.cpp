/*
 * Lets the player set a number of cultivations within a limit. Init() stores the limit, kind and
 * hero and starts at 1; the plus and minus buttons go through Add(), and RefreshNum() then
 * corrects the count and redraws the numbers. Confirming passes the count on if the cultivation
 * dialog is open, and closes this one in either case.
 */
#include "game/heroes/CUpgradeDlg.h"

#include <algorithm>

#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"

namespace {

constexpr const char* GoldLabel = "buyconfirm/peiyangdantextyb";
constexpr const char* GoldCost = "buyconfirm/peiyangdanybnum";

}  // namespace

void CUpgradeDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("buyconfirm/jia1", &CUpgradeDlg::HandleBuyconfirm_jia1BtnClicked);
    OnClick("buyconfirm/jia10", &CUpgradeDlg::HandleBuyconfirm_jia10BtnClicked);
    OnClick("buyconfirm/jian1", &CUpgradeDlg::HandleBuyconfirm_jian1BtnClicked);
    OnClick("buyconfirm/jian10", &CUpgradeDlg::HandleBuyconfirm_jian10BtnClicked);
    OnClick("buyconfirm/queren", &CUpgradeDlg::HandleBuyconfirm_querenBtnClicked);
    OnClick("buyconfirm/quxiao", &CUpgradeDlg::HandleBuyconfirm_quxiaoBtnClicked);
    for (const char* button :
         {"buyconfirm/jia1", "buyconfirm/jia10", "buyconfirm/jian1", "buyconfirm/jian10"})
        CountEachTap(FindChild(button));
    Child(GoldLabel)->hide();
    Child(GoldCost)->hide();
}

void CUpgradeDlg::Init(int limit, CHeroXiulianDlg::Kind kind, int heroKey) {
    m_limit = limit;
    m_kind = kind;
    m_heroKey = heroKey;
    m_count = 1;
    RefreshNum();
}

void CUpgradeDlg::Add(int more) {
    m_count += more;
    RefreshNum();
}

void CUpgradeDlg::RefreshNum() {
    const CHeroXiulianDlg* const cultivation = CHeroXiulianDlg::m_sSingletonDlg;
    const int pills = cultivation ? cultivation->GetRecordedPills() : 0;
    const int gold = MainRole().GetRoleDetail().yuanbao;
    const bool forGold = m_kind == CHeroXiulianDlg::ForGold;
    const int64_t pillsEach = forGold ? 1 : CHeroXiulianDlg::PillsOfNormal;

    // Add() can leave the count out of range, so it is corrected before anything is drawn. With a
    // limit of 7, 1 + 10 becomes 7 and 7 - 10 becomes 1. The lower bound is applied last, so even
    // a limit of 0 gives 1.
    m_count = std::max(std::min(m_count, m_limit), 1);
    SetNumber(Child("buyconfirm/num"), m_count);
    SetNeedAndStock(Child("buyconfirm//peiyangdannum"), m_count * pillsEach, pills);
    // This pair counts cultivations, not pills. For gold, the scarcer of pills and gold decides: 8
    // pills and gold for 3 give 3. Otherwise the division drops pills that are too few for one
    // more.
    SetNeedAndStock(
        Child("buyconfirm//peiyangdannum1"), m_count,
        forGold ? std::min(pills, gold / CHeroXiulianDlg::GoldOfSpecial) : pills / pillsEach);
    SetNeedAndStock(Child(GoldCost), int64_t{m_count} * CHeroXiulianDlg::GoldOfSpecial, gold);
    Child(GoldLabel)->setVisible(forGold);
    Child(GoldCost)->setVisible(forGold);
}

void CUpgradeDlg::HandleBuyconfirm_querenBtnClicked() {
    if (CHeroXiulianDlg* cultivation = CHeroXiulianDlg::m_sSingletonDlg) {
        CHeroXiulianDlg::RequestXiulian(m_heroKey, m_kind, m_count);
        cultivation->setXiulianCount(m_count);
    }
    OnClose();
}
