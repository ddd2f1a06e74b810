// What the screens for equipment and skills have in common.
#pragma once

#include <string>

#include "game/home/shared/PaneBaseObjectUnit.h"

namespace GUI {
class ItemCell;
class RichEditbox;
}  // namespace GUI

constexpr const char* SkillEffectLabel = "faqiang";

// From where an item's card, or a dialog that improves the item, was opened. Both keep the value in
// m_iEnterWay, and the dialogs that improve the item lead back there. With ViewOnly, the card opens
// no such dialog.
enum EquipEnterWay { FromList = 1, FromLineup, FromOwnSkill, FromHeroCard, ViewOnly };

// --- Rules. An item is a piece of equipment or a skill.

const CEquipItem* FindPiece(int key);  // null when the role lacks the piece
int LevelOf(const CItem& item);
int WearerKeyOf(const CItem& item);  // key of the hero who has it; 0: none
bool CanEnhance(const CEquipItem& piece);
bool CanRecast(const CItem& item);            // whether there is a recast iron or a second piece
std::vector<CItem*> EquipmentOfTab(int tab);  // 0: all; otherwise those for one place on the body
std::string EffectTextOf(const CSkillItem& skill);
int EnhanceCost(const CEquipItem& piece);  // price of the next level, in silver
// The experience that a skill needs for its next level, and what a skill gives as material.
int SkillExperienceNeeded(int color, int level);
int64_t MaterialExperience(const CSkillItem& skill);

// --- Showing items

void SetLabelImage(GUI::Window* window, const GUI::String& label);  // shows an attribute's image
void ShowRun(GUI::RichEditbox* box, const GUI::String& text);  // replaces all that the box shows
void RaiseStatusBar();  // shows it in front, even of the line-up

void ReturnToEquipList(int itemKey = 0);  // also shows the status bar; scrolls to the item

// The windows for the item that a dialog works on.
class EquipStrongItemUnit {
public:
    GUI::ItemCell* cell = nullptr;
    GUI::Window* name = nullptr;
    GUI::Window* level = nullptr;
    GUI::Window* frame = nullptr;

    void Reset() const;
    void InitUnit(const CItem* item) const;  // null empties the windows
};
using SkillStrongItemUnit = EquipStrongItemUnit;

// A row with an item, its first attribute and the hero who has it. The names of its windows begin
// with the layout's name.
class EquipRowUnit : public PaneBaseObjectUnit {
public:
    EquipRowUnit(int64_t index, const CItem* item, const std::string& layoutName)
        : PaneBaseObjectUnit(index, item, layoutName + ".layout"), m_layoutName(layoutName) {}

    void InitSelf() override;

protected:
    GUI::Window* Part(const char* name) const { return Child(m_layoutName + "/" + name); }

private:
    void ShowValue(const CItem& item);

    std::string m_layoutName;
};
