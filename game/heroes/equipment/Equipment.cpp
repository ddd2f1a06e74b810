/*
 * Answers questions about a piece of equipment or a skill, such as its level, its wearer or the
 * price of improving it, and fills the windows that show one. The rule functions keep no state:
 * they read the player's data through MainRole() and the numbers from the config tables.
 * EquipRowUnit::InitSelf() lends its windows to a temporary EquipStrongItemUnit, then adds one
 * value through ShowValue() and the wearer's name.
 */
#include "game/heroes/equipment/Equipment.h"

#include <optional>

#include "config/attr.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr int WearerMessage = 36;
constexpr int PercentSkills = 53;  // id / 100 of skills whose effect is a percentage

// The experience that a skill of this colour needs at this level. No value for a colour that the
// table lacks.
std::optional<int> TableExperience(int color, int level) {
    const attr::clevelconfig& record = attr::GetclevelconfigTableInstance().getRecorder(level);
    const int needs[] = {record.skillexp1, record.skillexp2, record.skillexp3, record.skillexp4,
                         record.skillexp5};
    // Colours count from 1, so colour 1 reads needs[0] and colour 5 reads needs[4]. Colours 0 and
    // 6 must end here, before the array is indexed.
    if (color < 1 || color > static_cast<int>(std::size(needs))) return std::nullopt;
    return needs[color - 1];
}

}  // namespace

// --- Rules for items

const CEquipItem* FindPiece(int key) {
    return dynamic_cast<CEquipItem*>(MainRole().GetItemByKey(BagTypes::Equipment, key));
}

int LevelOf(const CItem& item) {
    if (const auto* piece = dynamic_cast<const CEquipItem*>(&item)) return piece->m_nLevel;
    const auto* const skill = dynamic_cast<const CSkillItem*>(&item);
    return skill ? skill->m_nLevel : 0;
}

int WearerKeyOf(const CItem& item) {
    if (item.m_nBag == BagTypes::Equipment) return MainRole().GetEquipByWhichHero(item.m_nKey);
    return item.m_nBag == BagTypes::Skills ? MainRole().GetSkillByWhichHero(item.m_nKey) : 0;
}

// The role's level is the ceiling: at role level 30, a piece of level 29 can rise once more, one
// of level 30 cannot.
bool CanEnhance(const CEquipItem& piece) {
    return piece.m_nLevel < MainRole().GetRoleDetail().level;
}

bool CanRecast(const CItem& item) {
    return MainRole().GetItemNumByBaseID(BagTypes::Items, KnownItems::RecastIron) > 0 ||
           MainRole().GetItemNumByBaseIDs({item.m_nID}) > 1;
}

std::vector<CItem*> EquipmentOfTab(int tab) {
    return tab == 0 ? MainRole().GetItemsByBag(BagTypes::Equipment)
                    : MainRole().GetEquipItemsByPos(tab);
}

std::string EffectTextOf(const CSkillItem& skill) {
    return std::to_string(skill.m_nStrength) + (skill.m_nID / 100 == PercentSkills ? "%" : "");
}

// The price follows the piece's present level, not the one it will reach: with strengthencost 300
// there and costtimes 2, the result is 600.
int EnhanceCost(const CEquipItem& piece) {
    const double times = item::GetcequipconfigTableInstance().getRecorder(piece.m_nID).costtimes;
    const int cost =
        attr::GetclevelconfigTableInstance().getRecorder(piece.m_nLevel).strengthencost;
    return GUI::toWhole<int>(static_cast<float>(times) * static_cast<float>(cost));
}

int SkillExperienceNeeded(int color, int level) {
    constexpr int OfOtherColors = 10000;
    return TableExperience(color, level).value_or(OfOtherColors);
}

// Adds the needs of the levels already passed to m_nThird. A skill of level 3 with m_nThird 40 and
// needs of 100 and 200 for levels 1 and 2 gives 340. A colour that the table lacks adds 0 here,
// not the 10000 of SkillExperienceNeeded().
int64_t MaterialExperience(const CSkillItem& skill) {
    int64_t experience = skill.m_nThird;
    for (int level = 1; level < skill.m_nLevel; ++level)
        experience += TableExperience(skill.m_nColor, level).value_or(0);
    return experience;
}

// --- Showing items

void SetLabelImage(GUI::Window* window, const GUI::String& label) {
    // An empty label goes through unchanged and clears the image, instead of being made into a
    // path.
    window->setProperty("Image", label.empty() ? label : GetImagesetPath("newbutton1", label));
}

void ShowRun(GUI::RichEditbox* box, const GUI::String& text) {
    box->Clear();
    AppendRun(box, text);
    box->Refresh();
}

void RaiseStatusBar() {
    ShowStatusBar(true);
    if (auto* bar = CTopControlDialog::m_sSingletonDlg) bar->GetWindow()->moveToFront();
}

void ReturnToEquipList(int itemKey) {
    Show(&CEquipDlg::InitData, CEquipDlg::Equipment);
    IfOpen(&CEquipDlg::SetScrollablePaneByItemKey, itemKey);
    ShowStatusBar(true);
}

// --- The item of a dialog

void EquipStrongItemUnit::Reset() const {
    ShowEmptyCell(cell);
    name->setText("");
    level->setText("");
    frame->setProperty("Image", "");
}

void EquipStrongItemUnit::InitUnit(const CItem* item) const {
    if (!item) return Reset();
    SetItemCellAttr(cell, item);
    name->setText(item->m_strName);
    SetNumber(level, LevelOf(*item));
    SetColorsetToWindow(frame, item->m_nColor);
}

// --- Rows with an item

void EquipRowUnit::InitSelf() {
    PaneBaseObjectUnit::InitSelf();
    const CItem* const item = GetObject<CItem>();
    if (!item) return;
    // The braces follow the order of the fields: cell, name, level, frame. So the window "percent"
    // shows the item's level and "pinzhi" its colour.
    const EquipStrongItemUnit head{Child<GUI::ItemCell>(m_layoutName + "/item"), Part("name"),
                                   Part("percent"), Part("pinzhi")};
    head.InitUnit(item);
    SetGradeImageToWindow(Part("level"), item);
    Part("level")->hide();
    ShowValue(*item);
    const CHero* const wearer = MainRole().GetHeroColumn().GetHeroByKey(WearerKeyOf(*item));
    Part("already")->setText(
        wearer ? StringCover::getMessageString(WearerMessage) + wearer->m_strName : L"");
}

void EquipRowUnit::ShowValue(const CItem& item) {
    if (const auto* skill = dynamic_cast<const CSkillItem*>(&item)) {
        SetLabelImage(Part("shuxing"), SkillEffectLabel);
        return Part("score")->setText(EffectTextOf(*skill));
    }
    const auto* const piece = dynamic_cast<const CEquipItem*>(&item);
    // The first attribute that is not zero, in the order of Attributes, is shown: with 0 for the
    // first and 120 for the second, the row gets 120 and the second label. If none qualifies, the
    // score is shown and the label's image stays unchanged.
    for (const Attribute& attribute : Attributes) {
        if (!piece || piece->m_stats.*attribute.value == 0) continue;
        SetLabelImage(Part("shuxing"), attribute.label);
        return SetNumber(Part("score"), piece->m_stats.*attribute.value);
    }
    SetNumber(Part("score"), item.m_nScore);
}
