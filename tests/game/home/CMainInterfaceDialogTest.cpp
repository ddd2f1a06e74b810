#include "game/home/CMainInterfaceDialog.h"

#include "game/home/shared/Screens.h"
#include "GUI/include/Window.h"
#include "tests/game/ScreenTest.h"

namespace {

class CMainInterfaceDialogTest : public ScreenTest {
protected:
    ~CMainInterfaceDialogTest() override { CDialog::m_pageNum = 0; }

    float PanelX(const std::string& name) { return WindowOf(name).GetScreenPos().d_x; }
};

TEST_F(CMainInterfaceDialogTest, LocksWhatTheLevelHasNotOpened) {
    Enter("veteran");
    Open<CMainInterfaceDialog>();
    EXPECT_TRUE(IsShown("maininterface/face/zhanmo"));
    for (const std::string button : {"equip", "plan"}) {
        Tap("maininterface/face/" + button);
        EXPECT_EQ(IsShown("equip/title"), button == "plan") << "the skills";
        Open<CMainInterfaceDialog>();
    }
    EXPECT_EQ(TextOf("maininterface/case/zhanli"), std::to_string(MainRole().getAllBattleNum()));
    CMainRoleDataManager::GetInstance()->GetRoleDetail().level = 1;
    Role().role.troops.resize(1);
    server::refreshTroops(Role());

    Tap("maininterface/face/zhanmosuo");
    EXPECT_EQ(LastTip(), MessageText(436));
    Tap("maininterface/case/duiyuan2");
    EXPECT_EQ(LastTip(), MessageText(39, {L"5"}));
    Tap("maininterface/case/duiyuan1");
    EXPECT_TRUE(IsShown("XuanZeDuiYuan"));
    Tap("XuanZeDuiYuan/case/imageback/back");
    EXPECT_TRUE(IsShown("maininterface/heads"));
}

TEST_F(CMainInterfaceDialogTest, ItsPanelsSlideAndItRemembersWhichWasShown) {
    Enter("veteran");
    Open<CMainInterfaceDialog>();
    Tap("maininterface/youjiantou");
    Wait(500);
    EXPECT_EQ(PanelX("maininterface/face1"), 0);
    PlayAtOnce("drag 140 740 500 740 0.1\nframes 2");
    EXPECT_LT(PanelX("maininterface/face"), 0) << "it slides in from the left";
    Wait(500);
    Tap("maininterface/youjiantou");
    Wait(500);
    CMainInterfaceDialog::m_sSingletonDlg->OnClose();

    Open<CMainInterfaceDialog>();
    Wait(1000);
    EXPECT_EQ(PanelX("maininterface/face1"), 0);
    Play("drag 140 740 500 740 0.8\nwait 500");
    EXPECT_EQ(PanelX("maininterface/face"), 0);
    CMainInterfaceDialog::m_sSingletonDlg->OnClose();
    EXPECT_EQ(CDialog::m_pageNum, 0);
}

}  // namespace
