#pragma once

#include <array>
#include <optional>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/stages/modes/WheelSpin.h"
#include "protocols/Turntable.h"

namespace Vendrake {
class IEffect;
}

// The lucky wheels. On the ordinary wheel, one draw a day is free and the others are paid. The
// three other wheels have only free draws. The role's data keeps which wheel is shown. The server
// decides where the arrow stops.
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
        int itemId = 0;  // 0: none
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
    // Whether a new board may be requested when all prizes are taken. After such a request, the
    // next one needs another draw.
    bool m_mayAskForBoard = true;
    WheelSpin m_spin;
    std::optional<dravel::gsp::play::turntable::SMainView> m_nextView;  // arrived during a spin
    dravel::gsp::play::turntable::STurnTable m_result;
    Vendrake::IEffect* m_arrow = nullptr;
};

void AskForWheel(int wheel);  // requests the view of a wheel, which the dialog shows
void OpenWheel(int wheel);    // requests a wheel after a tap: the player waits for the answer

// Binds the server's messages about the wheels. When the server has reshuffled a wheel, or offers
// another one, the game requests its view.
std::vector<dravel::gsp::MessageBinding> BindWheelMessages();
