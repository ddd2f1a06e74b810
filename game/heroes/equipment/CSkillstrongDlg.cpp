/*
 * Raises a skill's level by using up other skills from the bag. The way in decides whether m_iKey
 * names a skill in the bag or the hero whose own skill is trained, and FindSkill() hides that
 * difference from the display code. Materials are chosen in CEquipSaleDlg, which receives the way,
 * the key and the extra value so that it can hand them back to InitData(). The OK button sends
 * only keys, and the result shows up through the role's item and hero events.
 */
#include "game/heroes/equipment/CSkillstrongDlg.h"

#include <algorithm>

#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Ok = "skillstrong/case/ok";
constexpr const char* Progress = "skillstrong/case/progress";
constexpr const char* MaterialCells[CSkillstrongDlg::MostMaterials] = {
    "skillstrong/case/item0", "skillstrong/case/item1", "skillstrong/case/item2",
    "skillstrong/case/add0",  "skillstrong/case/add1",  "skillstrong/case/add2"};
constexpr const char* LevelNow = "skillstrong/tips/attr1";
constexpr const char* LevelNext = "skillstrong/tips/attr11";
constexpr const char* EffectNow = "skillstrong/tips/attr12";
constexpr const char* EffectNext = "skillstrong/tips/attr13";
constexpr const char* TableBoxes[] = {LevelNow, LevelNext, EffectNow, EffectNext};
constexpr int NoMaterialMessage = 42;

// Null when the key is not in the skill bag, for instance after the skill has been used up as
// material.
const CSkillItem* FindInBag(int key) {
    return dynamic_cast<CSkillItem*>(MainRole().GetItemByKey(BagTypes::Skills, key));
}

}  // namespace

void CSkillstrongDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(false);
    m_unit = {Child<GUI::ItemCell>("skillstrong/case/additem"), Child("skillstrong/case/addname"),
              Child("skillstrong/case/lv"), Child("skillstrong/case/color")};
    for (unsigned id = 0; id < MostMaterials; ++id) {
        Child(MaterialCells[id])->setID(id);
        OnClick(MaterialCells[id], &CSkillstrongDlg::HandleChooseMaterials);
    }
    OnClick(Ok, &CSkillstrongDlg::HandleOkBtnClicked);
    OnClick("skillstrong/case/cansel", &CSkillstrongDlg::HandleCancelBtnClicked);
    // A skill in the bag changes with the items, a hero's own skill with the hero, so both events
    // are watched.
    On(MainRole().m_eventItemChange, &CSkillstrongDlg::RefreshData);
    On(MainRole().m_eventHeroChange, &CSkillstrongDlg::RefreshData);
}

void CSkillstrongDlg::InitData(int enterWay, int key, const std::vector<int>& materials,
                               int extra) {
    m_iEnterWay = enterWay;
    m_iKey = key;
    // From here on this flag alone tells how to read m_iKey: a hero's key if true, an item's key
    // if false.
    m_bBound = enterWay == FromOwnSkill || enterWay == FromHeroCard;
    m_vecMaterials = materials;
    m_iExtra = extra;
    RefreshData();
}

const CSkillItem* CSkillstrongDlg::FindSkill() const {
    if (!m_bBound) return FindInBag(m_iKey);
    const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(m_iKey);
    return hero ? hero->GetBindSkill() : nullptr;
}

// --- What the dialog shows

void CSkillstrongDlg::Reset() {
    for (const char* name : MaterialCells) ShowEmptyCell(Child<GUI::ItemCell>(name));
    Child<GUI::ProgressBar>(Progress)->setProgress(0);
    for (const char* name : TableBoxes) {
        Child<GUI::RichEditbox>(name)->Clear();
        Child(name)->hide();
    }
}

void CSkillstrongDlg::RefreshData() {
    // Clearing comes first, so that a skill that is gone leaves empty cells and a hidden table
    // instead of old values.
    Reset();
    const CSkillItem* const skill = FindSkill();
    m_unit.InitUnit(skill);
    if (!skill) return;
    // Must run before the OK button is set, because it empties m_vecMaterials when none of the
    // materials is left in the bag.
    ShowMaterials();
    Child(Ok)->setEnabled(!m_vecMaterials.empty());
    ShowProgress(*skill);
    ShowTable(*skill);
}

void CSkillstrongDlg::ShowMaterials() {
    size_t shown = 0;
    int64_t experience = 0;
    for (const int key : m_vecMaterials) {
        const CSkillItem* const material = FindInBag(key);
        // Materials that have left the bag take no cell, and those beyond the last cell are
        // ignored; neither counts towards the experience shown.
        if (!material || shown == MostMaterials) continue;
        SetItemCellAttr(Child<GUI::ItemCell>(MaterialCells[shown++]), material);
        experience += MaterialExperience(*material);
    }
    SetNumber(Child("skillstrong/case/give"), experience);
    // After a successful training the materials are gone, so the list is emptied and the cells
    // offer a new choice.
    if (shown == 0) m_vecMaterials.clear();
    // With two materials, the cells from index 2 on get the hint for adding one.
    for (size_t i = 0; i < MostMaterials; ++i)
        ShowAddHint(Child(MaterialCells[i]), i >= m_vecMaterials.size());
}

// m_nThird is the experience already gathered towards the next level. If 200 is needed and 50 is
// there, the text says 150 and the bar stands at 0.25.
void CSkillstrongDlg::ShowProgress(const CSkillItem& skill) {
    const int need = SkillExperienceNeeded(skill.m_nColor, skill.m_nLevel);
    SetNumber(Child("skillstrong/case/need"), int64_t{need} - skill.m_nThird);
    // Avoids a division by zero; the bar then keeps the 0 from Reset().
    if (need > 0)
        Child<GUI::ProgressBar>(Progress)->setProgress(static_cast<float>(skill.m_nThird) /
                                                       static_cast<float>(need));
}

void CSkillstrongDlg::ShowTable(const CSkillItem& skill) {
    // Only the label is used here. The values come straight from the skill, so there is no member
    // pointer to read them through.
    constexpr Attribute Effect{nullptr, SkillEffectLabel};
    for (const char* name : TableBoxes) Child(name)->show();
    ShowRun(Child<GUI::RichEditbox>(LevelNow), "LV" + std::to_string(skill.m_nLevel));
    ShowRun(Child<GUI::RichEditbox>(LevelNext), "LV" + std::to_string(skill.m_nLevel + 1));
    ShowNow(Child<GUI::RichEditbox>(EffectNow), Effect, skill.m_nStrength);
    ShowNext(Child<GUI::RichEditbox>(EffectNext), Effect, skill.m_nStrength, skill.m_nNextStrength);
}

// --- The dialog's buttons

void CSkillstrongDlg::HandleChooseMaterials() {
    const std::vector<CItem*> skills = MainRole().GetItemsByBag(BagTypes::Skills);
    const auto isSpare = [this](const CItem* skill) {
        // A skill cannot be its own material, and one that a hero carries is not spare. For a
        // hero's own skill m_iKey is a hero's key, so comparing it with item keys could wrongly
        // exclude a skill.
        return (m_bBound || skill->m_nKey != m_iKey) && !WearerKeyOf(*skill);
    };
    if (std::none_of(skills.begin(), skills.end(), isSpare)) return ShowTip(NoMaterialMessage);
    // The way travels to the chooser as `partner`; here it stays 0 until InitData() sets it again.
    const int enterWay = std::exchange(m_iEnterWay, 0);
    auto* const chooser = Show<CEquipSaleDlg>();
    if (!chooser) return;
    if (m_bBound)
        chooser->InitData(CEquipSaleDlg::HeroSkillMaterials, m_iKey, enterWay, m_iExtra);
    else
        chooser->InitData(CEquipSaleDlg::SkillMaterials, m_iKey, enterWay, 0);
    // Has to follow InitData(), which sets the mode and key that determine the chooser's list. It
    // ticks the earlier choice again.
    chooser->SelectItems(m_vecMaterials);
}

void CSkillstrongDlg::HandleOkBtnClicked() {
    if (!FindSkill() || m_vecMaterials.empty()) return;
    // The server has a separate request for each kind: a hero's own skill is addressed by its
    // hero, a skill in the bag by its own key.
    if (m_bBound) {
        item::CLevelUpBindSkill request;
        request.heroKey = m_iKey;
        request.materialKeys.assign(m_vecMaterials.begin(), m_vecMaterials.end());
        SendToServer(request);
    } else {
        item::CLevelUpSkillItem request;
        request.itemKey = m_iKey;
        request.materialKeys.assign(m_vecMaterials.begin(), m_vecMaterials.end());
        SendToServer(request);
    }
}

void CSkillstrongDlg::HandleCancelBtnClicked() {
    OnClose();
    // Ways not listed here only close the dialog.
    switch (m_iEnterWay) {
        case FromList:
            Show(&CEquipDlg::InitData, CEquipDlg::Skills);
            // Scrolls to the skill just trained, which needs the skill page that the line above
            // opens.
            IfOpen(&CEquipDlg::SetScrollablePaneByItemKey, m_iKey);
            return ShowStatusBar(true);
        case FromLineup:
            // Here m_iKey is the skill's key, so the hero who carries it must be looked up; for
            // FromOwnSkill it is the hero's key already.
            return ReturnToLineup(MainRole().GetSkillByWhichHero(m_iKey));
        case FromOwnSkill:
            return ReturnToLineup(m_iKey);
        case FromHeroCard:
            // The hero may have gone in the meantime, and then no card is opened.
            if (const CHero* hero = MainRole().GetHeroColumn().GetHeroByKey(m_iKey))
                Show(&CHeroInfoDlg::InitData, hero, m_iExtra, -1);
            return ShowStatusBar(false);
    }
}
