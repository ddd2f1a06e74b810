/*
 * Lists the helpers on offer and passes the chosen one to the server and to the formation. An
 * offer arrives in onGetHelperList(), which opens the dialog or refills its rows. A tapped row
 * hands its helper to Choose(), which sends the choice, gives the helper to the formation dialog
 * and then requests the formation.
 */
#include "game/stages/CBattleFriendChooseDlg.h"

#include "config/battle.h"
#include "config/item.h"
#include "game/heroes/HeroViews.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/CFormationDlg.h"
#include "GUI/include/elements/ButtonBase.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Form.h"

using namespace dravel::gsp;

namespace {

constexpr float PressedScale = 0.99F;

// One row of the list. The helper's heroId is a key into one of two tables, and helperType decides
// which: battle figures for Computer, heroes for the rest.
class BattleFriendItem : public PaneItemUnit {
public:
    BattleFriendItem(int64_t index, const helper::Helpers& helper)
        : PaneItemUnit(index, "ZhuZhanXuanZeHaoYouItem.layout", true), m_helper(helper) {
        auto* const button = Part<GUI::ButtonBase>("ZhuZhanXuanZeHaoYouItemButton");
        button->setMinScale(PressedScale);
        OnClick(button, &BattleFriendItem::HandleClicked);
        OnClick(Part("ZhenYingIcon"), &BattleFriendItem::HandleClicked);

        if (helper.helperType == helper::HelperTypes::Computer)
            ShowFigure();
        else
            ShowHero();
        SetPlainText(Part("name"), helper.name);
        SetNumber(Part("ZhanDouLiScore"), helper.power);
        Part("ZhuZhanXuanZeHaoYouItemButton/zhuzhanshenfen1")->setVisible(helper.isFriend);
        Part("ZhuZhanShenFen")->setVisible(!helper.isFriend);
        SetNumber(Part("YouQingDian"), HelperPoints(helper.isFriend));
    }

    GUI::Window* GetChooseArea() const { return Part("ZhenYingIcon")->getParent(); }

private:
    template <class T = GUI::Window> T* Part(const std::string& name) const {
        return Child<T>("ZhuZhanXuanZeHaoYouItem/" + name);
    }

    void ShowHero() {
        const auto& hero = item::GetcheroconfigTableInstance().getRecorder(m_helper.heroId);
        // heroLook packs two values: the colour lies above the low four bits, and the number for
        // the cell in them. For example, 0x35 gives colour 3 and number 5.
        SetItemCellAttr(Part<GUI::ItemCell>("CardIcon"), hero.icon, m_helper.heroLook >> 4,
                        m_helper.heroLook & 0x0F);
        ShowLender(m_helper.level, hero.dravel);
    }

    void ShowFigure() {
        const auto& npc = battle::GetcbattlenpcconfigTableInstance().getRecorder(m_helper.heroId);
        ShowHead(Part<GUI::ItemCell>("CardIcon"), npc.icon, npc.color);
        // A figure of the computer is shown with the player's own level, not with the level in the
        // offer.
        ShowLender(MainRole().GetRoleDetail().level, npc.dravel);
    }

    void ShowLender(int level, int camp) {
        SetNumber(Part("PlayerLevel"), level);
        ShowCampIcon(Part("ZhenYingIcon"), camp);
    }

    void HandleClicked() {
        if (const auto* dialog = CBattleFriendChooseDlg::m_sSingletonDlg) dialog->Choose(m_helper);
    }

    // A copy, so that the row can still pass the helper on after the message with the offer is
    // gone.
    const helper::Helpers m_helper;
};

}  // namespace

// While the formation is open, a new offer does not change the rows: the helper in the formation
// was chosen from them.
void CBattleFriendChooseDlg::onGetHelperList(const helper::msg::SHelpers& offer) {
    if (!m_sSingletonDlg) {
        Show(&CBattleFriendChooseDlg::ShowOffer, offer.helpers);
        // Brings an open level-up dialog back above the dialog that was just opened.
        IfOpen(&CLevelUpDlg::ComeToFront);
    } else if (!CFormationDlg::m_sSingletonDlg) {
        m_sSingletonDlg->ShowOffer(offer.helpers);
    }
    // The pointer is tested again because Show() may have created the dialog only a moment ago.
    if (m_sSingletonDlg) m_sSingletonDlg->helperKind = offer.helperKind;
}

void CBattleFriendChooseDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("ZhuZhanXuanZeHaoYou/case/imageback/back", &CBattleFriendChooseDlg::HandleBack);
    m_pane.SetPane(Child("ZhuZhanXuanZeHaoYou/case/imageback/haoyoulist/scrolllist"));
    m_pane.m_bShowMore = false;
    m_pWindow->setAlwaysOnTop(true);
}

void CBattleFriendChooseDlg::ShowOffer(const std::list<helper::Helpers>& helpers) {
    // Set before Fill(), so that the first page is as long as the offer: 8 helpers make a page of
    // 8.
    m_pane.m_iFirstPageCount = int(helpers.size());
    m_pane.Fill<BattleFriendItem>(helpers);
    const auto& rows = m_pane.GetUnits();
    // An empty offer has no front row to point at. The cast below holds because Fill() made the
    // rows as BattleFriendItem.
    if (!rows.empty() && IsGuideStepDue(GuideHelper))
        StartGuideStep(GuideHelper, GetWindow(),
                       static_cast<BattleFriendItem&>(*rows.front()).GetChooseArea());
}

// A second tap may come before the formation covers the rows. It is ignored, because the formation
// keeps the helper of the first tap.
void CBattleFriendChooseDlg::Choose(const helper::Helpers& helper) const {
    if (CFormationDlg::m_sSingletonDlg) return;
    FinishGuideStepIfDue(GuideHelper);
    helper::msg::CSaveSelectHelpers choice;
    choice.helperKind = helperKind;
    choice.roleId = helper.roleId;
    choice.helperType = helper.helperType;
    SendToServer(choice);
    // The helper has to be in place before setFormInfo() runs, since that method gives him a slot
    // only if onSetHpler() was called. Hence the formation is requested last.
    Show(&CFormationDlg::onSetHpler, helper, helperKind);
    SendToServer(form::msg::CGetForm());
}
