#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "game/home/shared/Kept.h"
#include "GUI/include/String.h"

namespace GUI {
class ItemCell;
class RichEditbox;
class Window;
}  // namespace GUI
class CHero;
class CSoulItem;

// Functions for the screens that show heroes.

bool IsInLineup(const CHero& hero);  // whether it is a hero or a vice hero of the role's troop
// Whether the role has a second copy of the hero. Heroes in the line-up count too, and so do heroes
// that stand for the same person.
bool HasSecondCopy(const CHero& hero);

void ShowHead(GUI::ItemCell* cell, int heroId, int color);
// Hides the mark if the hero has not evolved yet.
void ShowEvolution(GUI::Window* mark, const CHero& hero);
void ShowSoulWorth(GUI::Window* window, const CSoulItem& souls);
void SetNeedAndStock(GUI::Window* window, int64_t need, int64_t stock);  // such as "2/7"

void ShowPortrait(GUI::Window* backdrop, GUI::Window* figure, const CHero& hero);
void ShowStars(const std::array<GUI::Window*, 3>& stars, int count);
std::wstring GrowthText(const CHero& hero);  // progress to its next extra level, such as "45.6%"
void ShowLevel(GUI::Window* level, GUI::Window* growth, const CHero& hero, int baseLevel);
void ShowRelations(GUI::RichEditbox* box, const CHero& hero);
bool HasBoundSkill(const CHero& hero);  // whether the tables have the hero's own skill

void ReturnToLineup(int heroKey);  // selects the hero if the line-up shows its head

// The text that the window already has keeps its colours.
void AddColorTextToWnd(GUI::Window* window, const GUI::String& text, uint32_t colour);

// The objects for a list that is filled over several frames.
class RowQueue {
public:
    // How many rows a list gets in its first frame: those of its first view. Then each frame adds
    // one.
    static constexpr size_t RowsAtOnce = 6;

    template <class T> void Assign(const std::vector<T*>& objects) {
        m_waiting.assign(objects.begin(), objects.end());
    }
    void Clear() { m_waiting.clear(); }
    bool IsEmpty() const { return m_waiting.empty(); }
    CBaseObject* Next();  // skips what the role no longer has; null: the queue is empty

private:
    std::deque<Kept<CBaseObject>> m_waiting;
};
