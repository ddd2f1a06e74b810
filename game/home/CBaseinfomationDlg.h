#pragma once

#include <array>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"

// The role's numbers, and when its stamina and vigour come back.
//
// They come back by the server's clock, a point in each period. Once this page has been filled, the
// game adds these points itself, without waiting for the server to tell.
class CBaseinfomationDlg : public CSingletonDialog<CBaseinfomationDlg> {
public:
    CBaseinfomationDlg();
    GUI::String GetLayoutFileName() const override { return "baseinfomation.layout"; }

    void InitData();
    void Refresh();
    void Run(int, int) { Refresh(); }

    static void RefreshTiliHuoliAdd();  // each frame, whether the page is open or not
    static void StopRecovery();         // the role has come anew from the server

    // The periods whose points have been counted; 0 while the game does not count.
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

    std::array<Clocks, 2> m_clocks;  // of stamina and vigour
};

// Keeps the game from adding a point that the server has just given.
std::vector<dravel::gsp::MessageBinding> BindRecoveryMessages();
