/*
 * Previews the next step of a hero's evolution and asks the server to carry it out with a second
 * hero as material. InitData() stores the pair, and RefreshData() draws the hero, his attributes
 * before and after the step, and the material or a request for one. CHeroSelectDlg supplies the
 * material and returns through InitData(). The reply SUpgradeHero leads to OnEvolved(), which
 * clears the material for the next step.
 */
#include "game/heroes/CHeroUpgradeDlg.h"

#include <algorithm>

#include "config/item.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/RichEditbox.h"

using namespace dravel::gsp;

namespace {

constexpr int NoCopyMessage = 41;

// What an evolution adds to each attribute, in the order of Attributes.
constexpr double item::cheroconfig::*Gains[] = {
    &item::cheroconfig::evoarmygrow, &item::cheroconfig::evoattagrow,
    &item::cheroconfig::evodenfgrow, &item::cheroconfig::evowisegrow,
    &item::cheroconfig::evospeedgrow};

std::string Name(const char* part) {
    return std::string("militaryevolution/case/") + part;
}

// Returns the name of a box with an attribute. The first five boxes show the present values, the
// others the values after the next step.
std::string StatBox(size_t number) {
    // The first box has no number: 0 gives "tips/list", 1 gives "tips/list1", and 5 gives
    // "tips/list5", the first box for a value after the step.
    return Name("tips/list") + (number > 0 ? std::to_string(number) : "");
}

void SetRichEditBox(GUI::RichEditbox* box, const Attribute& attribute, const std::string& text,
                    uint32_t colour) {
    box->Clear();
    box->show();
    AppendLabel(box, attribute);
    AppendRun(box, " " + text, colour);
    box->Refresh();
}

}  // namespace

// Each evolution takes twice as many steps as the one before, up to 8: with 0, 1, 2 and 3
// evolutions done, the result is 1, 2, 4 and 8.
int StepsOfEvolution(int evolutionsDone) {
    return 1 << std::clamp(evolutionsDone, 0, 3);
}

// Spreads about half of the gain evenly over the early steps and leaves the rest to the last one.
// A gain of 100 in 4 steps gives 100 / 2 / 3 = 16 for each of the first three and 100 - 48 = 52
// for the last. The last step takes up what rounding loses, so the sum is exact.
int GainOfStep(int wholeGain, int steps, int stepsDone) {
    // With a single step, the division below would be by zero.
    if (steps <= 1 || stepsDone >= steps) return wholeGain;
    const int earlyGain = wholeGain / 2 / (steps - 1);
    return stepsDone < steps - 1 ? earlyGain : wholeGain - (steps - 1) * earlyGain;
}

void CHeroUpgradeDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    On(MainRole().m_eventHeroChange, &CHeroUpgradeDlg::RefreshData);
    On<hero::SUpgradeHero>(&CHeroUpgradeDlg::OnEvolved);
    OnClick(Name("ok"), &CHeroUpgradeDlg::HandleConfirmBtnClicked);
    OnClick(Name("cansel"), &CHeroUpgradeDlg::HandleCancelBtnClicked);
    OnClick(Name("add"), &CHeroUpgradeDlg::HandleHeadCellClicked);
}

// A null hero keeps the present one, but a null material clears the material.
void CHeroUpgradeDlg::InitData(const CHero* hero, const CHero* material) {
    if (hero) m_hero = hero;
    m_material = material;
    RefreshData();
}

void CHeroUpgradeDlg::RefreshData() {
    const CHero* const hero = m_hero.get();
    if (!hero) return End();
    if (!hero->GetConfig()) return;
    Child(Name("yanse2"))->setProperty("Image", "");
    ShowHero(*hero);
    ShowNextStep(*hero);
    if (const CHero* material = m_material.get())
        ShowMaterial(*hero, *material);
    else
        AskForMaterial();
}

void CHeroUpgradeDlg::ShowHero(const CHero& hero) {
    SetItemCellAttr(Child<GUI::ItemCell>(Name("item")), &hero);
    Child(Name("name"))->setText(hero.m_strName);
    SetNumber(Child(Name("level")), hero.getLevel());
    SetColorsetToWindow(Child(Name("yanse1")), hero.m_nColor);
    ShowEvolution(Child(Name("jie1")), hero);
}

void CHeroUpgradeDlg::ShowNextStep(const CHero& hero) {
    const int steps = StepsOfEvolution(hero.m_nEvolution);
    // One step done out of four shows as 0.25. The number of steps is at least 1, so the division
    // is valid.
    Child<GUI::ProgressBar>(Name("tips/progress"))
        ->setProgress(float(hero.m_nEvoProgress) / float(steps));

    const BattleStats stats = hero.GetStats();
    const double share = MainRole().getAttribute(hero.getCamp());
    // Gains is read with the same index, so it needs an entry for each of the Attributes, in the
    // same order.
    for (size_t i = 0; i < Attributes.size(); ++i) {
        const int64_t now = stats.*Attributes[i].value;
        const int gain =
            GainOfStep(RoundStat(share * hero.GetConfig()->*Gains[i]), steps, hero.m_nEvoProgress);
        SetRichEditBox(Child<GUI::RichEditbox>(StatBox(i)), Attributes[i], std::to_string(now),
                       TextWhite);
        SetRichEditBox(Child<GUI::RichEditbox>(StatBox(Attributes.size() + i)), Attributes[i],
                       std::to_string(now + gain) + "(+" + std::to_string(gain) + ")", TextGreen);
    }
}

void CHeroUpgradeDlg::ShowMaterial(const CHero& hero, const CHero& material) {
    if (!material.GetConfig()) return;
    auto* const cell = Child<GUI::ItemCell>(Name("add"));
    SetItemCellAttr(cell, &material);
    Child(Name("addname"))->setText(material.m_strName);
    SetColorsetToWindow(Child(Name("yanse2")), material.m_nColor);
    SetNumber(Child(Name("level1")), material.getLevel());
    Child(Name("level1"))->show();
    ShowEvolution(Child(Name("jie2")), material);
    // A material that does not match the hero is shown but cannot be confirmed.
    Child(Name("ok"))->setEnabled(IsSameHero(hero.m_nID, material.m_nID));
    ShowAddHint(cell, false);
}

// Clears what ShowMaterial() has drawn and disables the confirm button, since a step needs a
// material.
void CHeroUpgradeDlg::AskForMaterial() {
    auto* const cell = Child<GUI::ItemCell>(Name("add"));
    ShowEmptyCell(cell);
    Child(Name("addname"))->setText("");
    Child(Name("level1"))->setText("");
    Child(Name("level1"))->hide();
    Child(Name("jie2"))->hide();
    Child(Name("ok"))->setEnabled(false);
    ShowAddHint(cell, true);
}

// Opens the chooser if the role has a second copy of the hero. The chooser leaves out heroes in the
// line-up, so its list can be empty.
void CHeroUpgradeDlg::HandleHeadCellClicked() {
    const CHero* const hero = m_hero.get();
    if (!hero || !HasSecondCopy(*hero)) return ShowTip(NoCopyMessage);
    Show(&CHeroSelectDlg::InitData, CHeroSelectDlg::Material, hero, m_material.get());
}

// Looks both heroes up again before their keys are sent. OnEvolved() handles the reply.
void CHeroUpgradeDlg::HandleConfirmBtnClicked() {
    if (!m_hero.get() || !m_material.get()) return;
    hero::CUpgradeHero request;
    request.heroKey = m_hero.key();
    request.materialKey = m_material.key();
    SendToServer(request);
}

void CHeroUpgradeDlg::HandleCancelBtnClicked() {
    Show(&CHeroDlg::InitData);
}

void CHeroUpgradeDlg::OnEvolved() {
    PlayScreenEffect(L"geffect/ui/shanguangmingzi/jinhuachenggong");
    // Keeps the hero, so that the window shows his new values and the step after this one.
    InitData(nullptr, nullptr);
}
