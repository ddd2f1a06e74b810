#pragma once

#include <array>
#include <list>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ItemCell;
struct GestureEventArgs;
}  // namespace GUI
class CHero;
class CItem;
struct CHeroRelation;

// The line-up: each hero of the troop with what it wears, its skills and its bonds.
class CMyBattleHerosDlg : public CSingletonDialog<CMyBattleHerosDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "roleinformation.layout"; }

    enum SlotKind { EquipSlot = 1, SkillSlot };

    void Init();
    void SelectCell(int place);            // selects one of the five heads; ignores other numbers
    int GetCellOfHero(int heroKey) const;  // -1 for none
    void SelectHero(int heroKey);  // shows the hero in the big area; 0 clears the whole view
    void Reset();
    void ResetBigHero();
    void showFate(bool shown);
    void run(float seconds);

    // Slots for equipment count from 1. Slots for skills count from 0, which is the hero's own
    // skill.
    void OperateEquipCellClick(int slot, SlotKind kind);

    // The game does not use these: no window of its layout leads to them.
    void HandleBigHeroClicked();
    void HandleChangeFormationClicked();
    void HandleDragEvent(const GUI::GestureEventArgs& e);
    void SlideTo(bool previous);  // selects a neighbouring hero in the next frame

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void BindCells();
    void BindButtons();
    GUI::ItemCell* Head(int cell) const;
    int GetFilledCells() const { return static_cast<int>(m_vecTroopPlaces.size()); }
    const CHero* GetSelectedHero() const;
    void FillHeads();
    void ShowSlots(const CHero& hero);
    void ShowSlot(int slot, SlotKind kind, const CItem* item);
    void ShowStats(const CHero& hero, std::list<CHeroRelation>& active);
    void ShowBonds(const CHero& hero, const std::list<CHeroRelation>& active);
    void Pulse(float seconds);
    void HandleHeadClicked(int cell);
    void ChooseHeroFor(int cell);
    void HandleCultivateClicked();

    // For each filled head, the hero's place in the troop. Heroes that the role does not know get
    // no head.
    std::vector<int> m_vecTroopPlaces;
    std::array<GUI::Window*, 3> m_stars{};
    int m_iHeroKey = 0;
    int m_iSelected = 0;
    int m_iUnlocked = 0;
    int m_iSlide = 0;  // by how many heads the selection moves in the next frame
    float m_fPulseTime = 0;
};
