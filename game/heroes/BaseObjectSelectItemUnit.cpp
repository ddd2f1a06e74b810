/*
 * Shows a hero or a stack of souls as a row with a check box, and keeps the box, the row's own
 * flag and the chooser in step. Taps on the box, taps on the body and calls from outside all end
 * in SetChecked. The flag m_checked is the state that counts; the box only mirrors it, which lets
 * a row be checked before InitSelf has run.
 */
#include "game/heroes/BaseObjectSelectItemUnit.h"

#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/ItemCell.h"

namespace {

constexpr const char* CheckBox = "militarychooseitem/check";
constexpr int SaleValueMessage = 165;
constexpr int ChosenMessage = 307;

}  // namespace

// Copies the chooser's mode, so m_iEnterWay must be set before the rows are made. The chooser is
// held by reference and has to outlive them.
BaseObjectSelectItemUnit::BaseObjectSelectItemUnit(const CBaseObject* object, int64_t index,
                                                   CHeroSelectDlg& chooser)
    : PaneBaseObjectUnit(index, object, "militarychooseitem.layout"),
      m_chooser(chooser),
      m_mode(chooser.m_iEnterWay) {}

void BaseObjectSelectItemUnit::InitSelf() {
    const CBaseObject* const object = GetObject();
    if (!object) return;
    PaneBaseObjectUnit::InitSelf();
    auto* const box = Child<GUI::Checkbox>(CheckBox);
    // Shows a check made before the windows were loaded. The handler is connected afterwards, so
    // this is not taken for a tap.
    box->setSelected(m_checked);
    On(box, GUI::Checkbox::EventCheckStateChanged, &BaseObjectSelectItemUnit::HandleCheckBtn);
    OnClick("militarychooseitem", &BaseObjectSelectItemUnit::HandleBodyClicked);

    ShowHead(Child<GUI::ItemCell>("militarychooseitem/item"), object->m_nIcon, object->m_nColor);
    ShowCampIcon(Child("militarychooseitem/zhenying"), CampOf(object->m_nID));
    SetColorsetToWindow(Child("militarychooseitem/pinzhi"), object->m_nColor);
    if (const auto* hero = GetObject<CHero>()) ShowHero(*hero);
    if (const auto* souls = GetObject<CSoulItem>()) ShowSouls(*souls);
}

void BaseObjectSelectItemUnit::ShowHero(const CHero& hero) {
    Child("militarychooseitem/name")->setText(hero.m_strName);
    SetNumber(Child("militarychooseitem/score"), hero.getScore());
    SetNumber(Child("militarychooseitem/percent"), hero.getLevel());
    ShowEvolution(Child("militarychooseitem/level"), hero);
    if (const int standing = StandingOf(hero))
        SetMessage(Child("militarychooseitem/already"), standing);

    GUI::Window* const value = Child("militarychooseitem/yuanhun");
    if (m_saleValue) SetMessage(value, SaleValueMessage, {std::to_wstring(*m_saleValue)});
    value->setVisible(m_mode != CHeroSelectDlg::TimeTask);
}

void BaseObjectSelectItemUnit::ShowSouls(const CSoulItem& souls) {
    Child("militarychooseitem/name")->setText(souls.m_strName);
    ShowSoulWorth(Child("militarychooseitem/score1"), souls);
    Child("militarychooseitem/score")->hide();
    Child("militarychooseitem/level")->hide();
    GUI::Window* const count = Child("militarychooseitem/percent");
    SetNumber(count, souls.m_nNum);
    count->SetAllChildrenVis(false);  // hides the word "level": this number is a count
}

// Returns the number of the message that the row shows about the hero, such as "in the troop"; 0:
// no message.
int BaseObjectSelectItemUnit::StandingOf(const CHero& hero) const {
    // A place of 0 is valid, hence the tests with >= 0. Places 0 and -1 give InTroopMessage, -1
    // and 2 give ViceHeroMessage, and -1 and -1 give 0. A main place wins over a vice place.
    const auto standing = [](int place, int vicePlace) {
        return place >= 0 ? InTroopMessage : vicePlace >= 0 ? ViceHeroMessage : 0;
    };
    if (m_chosenBefore) return ChosenMessage;
    switch (m_mode) {
        case CHeroSelectDlg::TroopPlace:
            // This mode looks at the troop stored for the role; the three below look at the one
            // held by CTeamOperDlg.
            return standing(MainRole().GetHeroPosInTroopList(hero.m_nKey),
                            MainRole().GetViceHeroPosByKey(hero.m_nKey));
        case CHeroSelectDlg::EditorPlace:
        case CHeroSelectDlg::OneVice:
        case CHeroSelectDlg::TwoVices:
            return standing(CTeamOperDlg::GetTroopHeroPos(hero.m_nKey),
                            CTeamOperDlg::GetViceHeroPos(hero.m_nKey));
        default:
            return 0;
    }
}

void BaseObjectSelectItemUnit::HandleCheckBtn() {
    SetChecked(Child<GUI::Checkbox>(CheckBox)->isSelected());
}

void BaseObjectSelectItemUnit::SetChecked(bool checked) {
    // Ends the round trip: setting the box below can raise its event, which comes back here
    // through HandleCheckBtn with the same value. For that, m_checked must be assigned before the
    // box is touched.
    if (checked == m_checked) return;
    m_checked = checked;
    // Without a window only the flag changes, and InitSelf passes it to the box later.
    if (GetWindow()) Child<GUI::Checkbox>(CheckBox)->setSelected(checked);
    m_chooser.OnCheckChanged(*this);
}
