/*
 * Shows the card of one hero and offers what can be done with it. The mode given to InitData is
 * kept in m_iEnterWay and decides twice: ShowButtons picks the visible buttons by it, and
 * HandleCancelBtnClicked the dialog to return to. Handlers that lead on to another dialog set it
 * to 0 first, so that closing the card later does not also open the place it came from. The hero
 * is looked up through m_hero at each use, as it can disappear while the card is open.
 */
#include "game/heroes/CHeroInfoDlg.h"

#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/CHeroTransferDlg.h"
#include "game/heroes/CHeroUpgradeDlg.h"
#include "game/heroes/CHeroXiulianDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/social/CTypeshareDlg.h"
#include "GUI/include/elements/RichEditbox.h"

namespace {

// Puts the layout's root before a part: "mid/shilian" becomes "militaryinformation/mid/shilian".
std::string Name(const std::string& part) {
    return "militaryinformation/" + part;
}

}  // namespace

void CHeroInfoDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick(Name("trans"), &CHeroInfoDlg::HandleCancelBtnClicked);
    OnClick(Name("change"), &CHeroInfoDlg::HandleChangeBtnClicked);
    OnClick(Name("energy"), &CHeroInfoDlg::HandleXiulianBtnClicked);
    OnClick(Name("evolution"), &CHeroInfoDlg::HandleJinhuaBtnClicked);
    OnClick(Name("list"), &CHeroInfoDlg::HandleHeroListBtnClicked);
    OnClick(Name("mid/oncemore"), &CHeroInfoDlg::HandleDianjiangBtnClicked);
    OnClick(Name("mid/shilian"), &CHeroInfoDlg::HandleShilianBtnClicked);
    Child(Name("info/meet"))->deactivate();
    // The windows are numbered from 1, so m_stars[0] is "star1".
    for (size_t i = 0; i < m_stars.size(); ++i)
        m_stars[i] = Child(Name("background/di/star" + std::to_string(i + 1)));
    ShowStars(m_stars, 0);
    On(MainRole().m_eventHeroChange, &CHeroInfoDlg::LeaveIfHeroIsGone);
}

void CHeroInfoDlg::InitData(const CHero* hero, int mode, int value) {
    ShowStatusBar(false);
    // Stored before the check of the hero, so that the way back is known even if there is nothing
    // to show.
    m_iEnterWay = mode;
    m_value = value;
    m_hero = hero;
    if (!hero || !hero->GetConfig()) return;
    ShowHero(*hero);
    if (!HasBoundSkill(*hero)) return;
    Child(Name("info/introduction"))->setText(hero->m_strDescribe);
    ShowRelations(Child<GUI::RichEditbox>(Name("info/meet")), *hero);
    ShowButtons(*hero);
}

void CHeroInfoDlg::ShowHero(const CHero& hero) {
    Child(Name("name"))->setText(hero.m_strName);
    ShowPortrait(Child(Name("headback")), Child(Name("headback/role")), hero);
    SetColorsetToWindow(Child(Name("nameback/color")), hero.m_nColor);
    ShowStars(m_stars, MainRole().GetHeroStarNum(&hero));
    ShowLevel(Child(Name("infoback/level")), Child(Name("infoback/grow")), hero,
              MainRole().GetRoleDetail().level);
    const BattleStats stats = hero.GetStats();
    // Each entry pairs the name of a window with a pointer to a member of BattleStats, so the
    // numbers are shown without naming the fields here.
    for (const Attribute& attribute : Attributes)
        SetNumber(FindChild(Name(attribute.label)), stats.*attribute.value);
}

void CHeroInfoDlg::ShowButtons(const CHero& hero) {
    const int mode = m_iEnterWay;
    const bool drawn = mode == Drawn;
    Child(Name("energy"))->setVisible(mode == FromList || mode == FromLineup || mode == Summoned);
    Child(Name("change"))->setVisible(mode == FromLineup);
    Child(Name("list"))->setVisible(drawn);
    // After a draw exactly one of the two draw buttons is visible: this one for other kinds,
    // "mid/shilian" for TenfoldDraw.
    Child(Name("mid/oncemore"))->setVisible(drawn && m_value != TenfoldDraw);
    SetNumber(FindChild(Name("mid/oncemore/price")), CSolderGetDlg::PriceOf(m_value));
    Child(Name("mid/shilian"))->setVisible(drawn && m_value == TenfoldDraw);
    // Leaves the button to heroes opened from the list or just summoned; the next line enables it
    // only if there is a second copy.
    Child(Name("evolution"))->setVisible(!drawn && mode != FromLineup);
    Child(Name("evolution"))->setEnabled(HasSecondCopy(hero));
}

void CHeroInfoDlg::LeaveIfHeroIsGone() {
    // Takes the same way out as the button, so the player lands where the card was opened from.
    if (!m_hero.get()) HandleCancelBtnClicked();
}

void CHeroInfoDlg::HandleCancelBtnClicked() {
    OnClose();
    switch (m_iEnterWay) {
        case FromList:
            Show(&CHeroDlg::InitData);
            break;
        case FromLineup:
            // Uses the key and not the hero, since this also runs when the hero no longer exists.
            ReturnToLineup(m_hero.key());
            break;
        case Drawn:
            Show<CSolderGetDlg>();
            break;
        case Summoned:
            // The order matters: InitData selects the heroes' tab, and only then can ShowSoulTab
            // switch to the souls from which the hero was summoned.
            Show(&CHeroDlg::InitData);
            IfOpen(&CHeroDlg::ShowSoulTab);
            break;
        default:
            break;
    }
}

void CHeroInfoDlg::HandleChangeBtnClicked() {
    m_iEnterWay = 0;
    Show(&CHeroSelectDlg::InitTroopData, CHeroSelectDlg::TroopPlace,
         MainRole().GetHeroPosInTroopList(m_hero.key()), nullptr, nullptr);
}

void CHeroInfoDlg::HandleXiulianBtnClicked() {
    // The gate comes first: if it refuses, the card stays open and must still know its way back.
    if (!PassGate(Feature::Cultivation)) return;
    m_iEnterWay = 0;
    Show(&CHeroXiulianDlg::InitData, m_hero.get());
}

void CHeroInfoDlg::HandleJinhuaBtnClicked() {
    m_iEnterWay = 0;
    Show(&CHeroUpgradeDlg::InitData, m_hero.get(), nullptr);
}

void CHeroInfoDlg::HandleHeroListBtnClicked() {
    m_iEnterWay = 0;
    Show(&CHeroDlg::InitData);
}

void CHeroInfoDlg::HandleDianjiangBtnClicked() {
    // Repeats the kind of draw that brought this hero. The mode is kept, so cancelling still leads
    // to CSolderGetDlg.
    CSolderGetDlg::RequestDraw(m_value);
}

void CHeroInfoDlg::HandleShilianBtnClicked() {
    CSolderGetDlg::RequestDraw(dravel::gsp::hero::DrawKinds::TenGold);
}

void CHeroInfoDlg::HandleChuangongBtnClicked() {
    m_iEnterWay = 0;
    Show(&CHeroTransferDlg::InitData, m_hero.get(), nullptr);
}

void CHeroInfoDlg::HandleShareBtnClicked() {
    if (const CHero* hero = m_hero.get())
        CTypeshareDlg::Share(CTypeshareDlg::Hero, hero->m_strName);
}

void CHeroInfoDlg::HandleBindSkillClicked() {
    // The card's own mode is passed on and not set to 0, unlike in the handlers that leave the
    // card for good.
    if (const CHero* hero = m_hero.get())
        Show(&CEquipTipsDlg::InitData, hero->GetBindSkill(), FromHeroCard, m_iEnterWay);
}
