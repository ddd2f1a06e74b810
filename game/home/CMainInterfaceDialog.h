#pragma once

#include <array>
#include <vector>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ItemCell;
}

// A second home screen, to which nothing leads: the troop in five cells, and the buttons on two
// panels that slide. The one in use is CMainInterfaceNewDlg.
class CMainInterfaceDialog : public CSingletonDialog<CMainInterfaceDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "maininterface.layout"; }
    void OnClose() override;

    void Refresh();
    void OnRefreshBtnState();  // locks what the level has not opened
    void Reset();              // empties the cells
    void OnSetPage(bool) { m_pageNum = 1; }
    void onSetXinluGuide();

    // Marks for news.
    void OnSetShowHuodong(bool shown);
    void OnSetShowQiandao(bool shown);
    void OnSetShowHaoyou(bool shown);
    void ShowBeautyFree(bool shown);
    void ShowLianwuFree(bool shown);
    void ShowSuiPian(bool shown);
    void ShowBossExist(bool shown);
    void onShowHideSuiPian();

    // Opens what the button of that id leads to, 0 to 5 and 21 to 27; the layout has only some.
    static void HandleClickMainBtn(int id);
    static void HandleClickNextPanelBtn(int id);

    // No button leads here.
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

    // Timed plays of its own, apart from the role's.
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
    void ShowLevel(size_t place, const GUI::String& level);  // none when it is empty
    void HandleCreateEffectEnd();

    bool HandleDragEvent(const GUI::EventArgs& e);
    void HandleClickShowNextPanel(const GUI::WindowEventArgs& e);
    void startMove(Motion motion);
    void SlidePanels();

    std::array<GUI::ItemCell*, 5> m_cells{};
    std::array<GUI::Window*, 2> m_panels{};
    size_t m_front = 0;  // the panel that is shown, or coming in
    Motion m_motion = Idle;
    float m_elapsed = 0;  // seconds of the motion
};
