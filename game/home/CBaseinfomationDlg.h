#pragma once

#include <array>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"

// Shows the role's level, gold and other values, and the times until its stamina and vigour are
// restored.
//
// Time is divided into periods of a few minutes, and the server restores one point in each. A
// period for vigour is twice as long as one for stamina. Once this dialog has been filled, the game
// adds these points itself, without waiting for a message.
class CBaseinfomationDlg : public CSingletonDialog<CBaseinfomationDlg> {
public:
    CBaseinfomationDlg();
    GUI::String GetLayoutFileName() const override { return "baseinfomation.layout"; }

    void InitData();
    void Refresh();
    void Run(int, int) { Refresh(); }

    static void RefreshTiliHuoliAdd();  // called each frame, even while the dialog is closed
    static void StopRecovery();         // called when the server has sent the whole role

    // For stamina and for vigour, the number of the last period that was counted; 0 while the game
    // adds no points.
    static inline int64_t m_nLastAddTiliTimeCut = 0;
    static inline int64_t m_nLastAddHuoliTimeCut = 0;

protected:
    void OnCreate() override;

private:
    struct Clock {
        void Show(int64_t time);

        GUI::Window* window = nullptr;
        Watched<int> seconds;
    };
    struct Clocks {
        Clock next, full;
    };

    void ShowCard();
    void HandleBaseinfomation_sureBtnClicked() { OnClose(); }

    std::array<Clocks, 2> m_clocks;  // for stamina and for vigour
};

// Keeps the game from adding a point that the server has just given.
std::vector<dravel::gsp::MessageBinding> BindRecoveryMessages();
