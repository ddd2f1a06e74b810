#pragma once

#include <array>
#include <optional>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/stages/modes/WheelSpin.h"
#include "protocols/Turntable.h"

namespace Vendrake {
class IEffect;
}

// The lucky wheels: the ordinary one, whose draws are paid, and three that give a draw when the
// server offers one. Which is shown, the role's data keeps. The server says where the arrow stops.
class CLuckytableDlg : public CSingletonDialog<CLuckytableDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "luckytable.layout"; }

    void InitData(const dravel::gsp::play::turntable::SMainView& view);
    void UpdataTurn(const dravel::gsp::play::turntable::STurnTable& result);  // starts the spin
    void Refresh();
    void Tick(int now, int delta);
    void ResertFreeCount();

protected:
    void OnCreate() override;

private:
    struct Place {
        int itemId = 0;  // none
        int count = 0;
        bool isTaken = false;
    };

    void BindTabs();
    void SelectTab(bool asksForView);
    void HandleSelectLucktableType(const GUI::WindowEventArgs& e);
    void PutMarksOut();
    void LightMarks();
    void ShowRules(int message);
    void AddArrow();
    void ShowPlace(size_t index);
    void ShowPrices(int draw);
    void EnableControls(bool enabled);
    void GoAction();
    void EndSpin();
    void TipMsg();

    std::array<Place, WheelSpin::Places> m_places;
    int m_tableId = 0;
    bool m_hasFreeDraw = false;
    bool m_mayAskForBoard = true;  // once, and again after each win
    WheelSpin m_spin;
    std::optional<dravel::gsp::play::turntable::SMainView> m_nextView;  // came while it turned
    dravel::gsp::play::turntable::STurnTable m_result;
    Vendrake::IEffect* m_arrow = nullptr;
};

void AskForWheel(int wheel);  // the answer opens the dialog on it
void OpenWheel(int wheel);    // the same for a tap: the player waits for the answer

// A view and a draw open the dialog; a reshuffle and an offer ask for a view.
std::vector<dravel::gsp::MessageBinding> BindWheelMessages();
