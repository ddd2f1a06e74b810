#pragma once

#include <array>
#include <vector>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ItemCell;
}

// Another home screen, which nothing opens. It shows the troop in five cells, and most of its
// buttons on two sliding panels. The home screen in use is CMainInterfaceNewDlg.
class CMainInterfaceDialog : public CSingletonDialog<CMainInterfaceDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "maininterface.layout"; }
    void OnClose() override;

    void Refresh();
    void OnRefreshBtnState();  // locks the features that need a higher level
    void Reset();              // empties the cells
    void OnSetPage(bool) { m_pageNum = 1; }
    void onSetXinluGuide();

    // These show or hide buttons, or marks for news.
    void OnSetShowHuodong(bool shown);
    void OnSetShowQiandao(bool shown);
    void OnSetShowHaoyou(bool shown);
    void ShowBeautyFree(bool shown);
    void ShowLianwuFree(bool shown);
    void ShowSuiPian(bool shown);
    void ShowBossExist(bool shown);
    void onShowHideSuiPian();

    static void HandleClickMainBtn(int id);       // opens screen 0 to 5
    static void HandleClickNextPanelBtn(int id);  // opens screen 21 to 23 or 25 to 27

    // These open further screens. The buttons of this screen use only HandleClickZhenRong().
    static void HandleClickMeiren();
    static void HandleClickDianjiang();
    static void HandleClickBianQiang();
    static void HandleClickZhenRong();

    void OnSetShowBianqiang(bool) {}
    void ShowDianjiangFree(bool) {}
    void ShowMsgFree(bool) {}
    void run(float) {}
    void HandleClickShowSetting() {}
    void HandleClickZhenrongPanel() {}
    void HandleMaininterface_zhenyingBtnClicked() {}

    // The screen's own list of the game modes that are not always open. The screens in use take the
    // list of CMainRoleDataManager.
    static int GetStatusOfEventPlay(int playId);
    static void RefreshEventPlayTime();
    static inline std::vector<EventPlayInfo> m_vecEventPlayInfos;

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    enum Motion { DragLeft, DragRight, ArrowLeft, ArrowRight, Idle };

    void CreateButtons();
    void CreatePanels();
    void ShowSquad();
    void CheckRaidBoss();
    void ShowLevel(size_t place, const GUI::String& level);  // an empty text hides the level
    void HandleCreateEffectEnd();

    bool HandleDragEvent(const GUI::EventArgs& e);
    void HandleClickShowNextPanel(const GUI::WindowEventArgs& e);
    void startMove(Motion motion);
    void SlidePanels();

    std::array<GUI::ItemCell*, 5> m_cells{};
    std::array<GUI::Window*, 2> m_panels{};
    size_t m_front = 0;  // index of the panel that is shown or sliding in
    Motion m_motion = Idle;
    float m_elapsed = 0;  // seconds since the motion began
};
