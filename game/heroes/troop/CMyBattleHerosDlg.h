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

// The line-up: the heads of the troop's heroes, and the equipment, skills and bonds of the selected
// hero.
class CMyBattleHerosDlg : public CSingletonDialog<CMyBattleHerosDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "roleinformation.layout"; }

    enum SlotKind { EquipSlot = 1, SkillSlot };

    void Init();
    void SelectCell(int place);            // selects one of the five heads; ignores other numbers
    int GetCellOfHero(int heroKey) const;  // -1 when no head shows the hero
    void SelectHero(int heroKey);          // shows the hero's details; 0 clears the whole view
    void Reset();
    void ResetBigHero();
    void showFate(bool shown);
    void run(float seconds);

    // Equipment slots are numbered from 1. Skill slot 0 holds the hero's own skill; the slots from
    // 1 on hold the skills that he carries.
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
    void StartGuide();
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

    // For each head that shows a hero, from the first: the hero's place in the troop. A place whose
    // hero is unknown gets no head.
    std::vector<int> m_vecTroopPlaces;
    std::array<GUI::Window*, 3> m_stars{};
    int m_iHeroKey = 0;
    int m_iSelected = 0;
    int m_iUnlocked = 0;
    int m_iSlide = 0;  // by how many heads the selection moves in the next frame
    float m_fPulseTime = 0;
};
