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

// What several of the hero screens show alike.

bool IsInLineup(const CHero& hero);     // in the role's troop, or a vice hero there
bool HasSecondCopy(const CHero& hero);  // which an evolution takes

void ShowHead(GUI::ItemCell* cell, int heroId, int color);
void ShowEvolution(GUI::Window* mark, const CHero& hero);  // hidden before the first
void ShowSoulWorth(GUI::Window* window, const CSoulItem& souls);
void SetNeedAndStock(GUI::Window* window, int64_t need, int64_t stock);  // "2/7"

// The parts of a hero's card.
void ShowPortrait(GUI::Window* backdrop, GUI::Window* figure, const CHero& hero);
void ShowStars(const std::array<GUI::Window*, 3>& stars, int count);
std::wstring GrowthText(const CHero& hero);  // towards its next extra level: "45.6%"
void ShowLevel(GUI::Window* level, GUI::Window* growth, const CHero& hero, int baseLevel);
void ShowRelations(GUI::RichEditbox* box, const CHero& hero);
bool HasBoundSkill(const CHero& hero);  // that the tables know

void ReturnToLineup(int heroKey);  // with that hero selected, if it stands there

// Goes on with the window's text in another colour.
void AddColorTextToWnd(GUI::Window* window, const GUI::String& text, uint32_t colour);

// The objects that still wait for their rows in a list that grows by one row a frame.
class RowQueue {
public:
    template <class T> void Assign(const std::vector<T*>& objects) {
        m_waiting.assign(objects.begin(), objects.end());
    }
    void Clear() { m_waiting.clear(); }
    bool IsEmpty() const { return m_waiting.empty(); }
    CBaseObject* Next();  // passes over what the role has no more; null at the end

private:
    std::deque<Kept<CBaseObject>> m_waiting;
};
