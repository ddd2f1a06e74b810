// Functions and rows for the screens that show equipment and skills.
#pragma once

#include <string>

#include "game/home/shared/PaneBaseObjectUnit.h"

namespace GUI {
class ItemCell;
class RichEditbox;
}  // namespace GUI

constexpr const char* SkillEffectLabel = "faqiang";

// The screen from which an item's card, or a dialog that improves the item, was opened. Such a
// dialog leads back to this screen. FromOwnSkill: the line-up, when the item is a hero's own skill.
// ViewOnly: the card opens no such dialog.
enum EquipEnterWay { FromList = 1, FromLineup, FromOwnSkill, FromHeroCard, ViewOnly };

// --- Rules. An item is a piece of equipment or a skill.

const CEquipItem* FindPiece(int key);  // null when the role lacks the piece
int LevelOf(const CItem& item);
int WearerKeyOf(const CItem& item);  // key of the hero who wears or carries it; 0: none
bool CanEnhance(const CEquipItem& piece);
bool CanRecast(const CItem& item);            // needs a recast iron or a second piece of this kind
std::vector<CItem*> EquipmentOfTab(int tab);  // 0: all; 1: weapons; 2: armour; 3: horses
std::string EffectTextOf(const CSkillItem& skill);
int EnhanceCost(const CEquipItem& piece);             // price of the next level, in silver
int SkillExperienceNeeded(int color, int level);      // for the skill's next level
int64_t MaterialExperience(const CSkillItem& skill);  // gained by using the skill as material

// --- Showing items

void SetLabelImage(GUI::Window* window, const GUI::String& label);  // shows an attribute's image
void ShowRun(GUI::RichEditbox* box, const GUI::String& text);  // replaces all that the box shows
void RaiseStatusBar();  // shows the bar and moves it to the front

void ReturnToEquipList(int itemKey = 0);  // scrolls to the item, and shows the status bar

// The windows that show an item in a dialog or in a row.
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

// A row with an item, one of its values and the hero who has it. In the layout, the names of its
// windows begin with `layoutName`.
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
