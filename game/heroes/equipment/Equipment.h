// What the screens for equipment and skills have in common.
#pragma once

#include <string>

#include "game/home/shared/PaneBaseObjectUnit.h"

namespace GUI {
class ItemCell;
class RichEditbox;
}  // namespace GUI

constexpr const char* SkillEffectLabel = "faqiang";

// Where an item's card, or a screen that works on the item, was opened: its enter way, by which it
// leads back. A card that is only for viewing opens no such screen.
enum EquipEnterWay { FromList = 1, FromLineup, FromOwnSkill, FromHeroCard, ViewOnly };

// --- Rules. An item is a piece of equipment or a skill.

const CEquipItem* FindPiece(int key);  // null when the role has none
int LevelOf(const CItem& item);
int WearerKeyOf(const CItem& item);  // 0 when nobody wears or carries it
bool CanEnhance(const CEquipItem& piece);
bool CanRecast(const CItem& item);            // with an iron, or a second piece
std::vector<CItem*> EquipmentOfTab(int tab);  // 0 for all, or a place on the body
std::string EffectTextOf(const CSkillItem& skill);
int EnhanceCost(const CEquipItem& piece);  // of the next level, in silver
// The experience that fills a level of a skill, and all that a skill gives as material.
int SkillExperienceNeeded(int color, int level);
int64_t MaterialExperience(const CSkillItem& skill);

// --- Showing

void SetLabelImage(GUI::Window* window, const GUI::String& label);  // of an attribute
void ShowRun(GUI::RichEditbox* box, const GUI::String& text);       // and nothing else
void RaiseStatusBar();  // shows it, above the line-up too

void ReturnToEquipList(int itemKey = 0);  // with the status bar; scrolls to that item

// The item that a dialog works on, with its name, level and colour.
class EquipStrongItemUnit {
public:
    GUI::ItemCell* cell = nullptr;
    GUI::Window* name = nullptr;
    GUI::Window* level = nullptr;
    GUI::Window* frame = nullptr;

    void Reset() const;
    void InitUnit(const CItem* item) const;  // empty for null
};
using SkillStrongItemUnit = EquipStrongItemUnit;

// A row with an item, its first attribute and who has it. Its windows begin with its layout's name.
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
