#pragma once

#include <vector>

#include "config/game.h"
#include "game/shell/ui/CSingletonDialog.h"

// Creates a new role: the player chooses a name and one of six camps. Each camp brings a hero.
class CInitmilitaryDlg : public CSingletonDialog<CInitmilitaryDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "initmilitary.layout"; }
    void onSetCharacterName(const std::wstring& name);
    // Handles a pan: selects the camp beside the selected one. Nothing in the game calls it.
    void HandleDragEvent(const GUI::GestureEventArgs& e);

protected:
    void OnCreate() override;

private:
    void SelectCamp(size_t camp);
    void MoveTo(size_t camp);
    void SetDragInd(bool previous);
    void SetPicture();
    void run(const GUI::UpdateEventArgs& e);
    void HandleCountrySelClicked(const GUI::WindowEventArgs& e);
    void HandleRandNameBtnClicked();
    void HandleEnterNameClicked();
    void HandleEnterGameClicked();

    std::vector<dravel::gsp::game::cstarthero> m_vecCamps;
    size_t m_iCamp = 0;      // index of the selected camp
    bool m_bMoving = false;  // while the picture of the former hero gives way to the new one
    bool m_bSwapped = false;
    float m_fMoveTime = 0;  // seconds
};
