/*
 * Opens the older home screen and checks its locks, its buttons and its two sliding panels.
 * Screens are reached by tapping a button or by calling the dialog's static handlers with an id,
 * and both ways must end in the same dialog. The panel in view is kept in the static
 * CDialog::m_pageNum, which outlives the dialog, so the fixture sets it back after each test.
 */
#include "game/home/CMainInterfaceDialog.h"

#include "game/events/CChengJiuDlg.h"
#include "game/events/CEventDlg.h"
#include "game/events/CNewRoleRewardDlg.h"
#include "game/events/CTimetaskDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CSettingDlg.h"
#include "game/home/shared/Screens.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "GUI/include/Window.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

namespace {

class CMainInterfaceDialogTest : public ScreenTest {
protected:
    // Without this, a test that ends on the second panel would make the next one open there, where
    // the buttons it taps are out of view.
    ~CMainInterfaceDialogTest() override { CDialog::m_pageNum = 0; }

    float PanelX(const std::string& name) { return WindowOf(name).GetScreenPos().d_x; }
};

TEST_F(CMainInterfaceDialogTest, LocksWhatTheLevelHasNotOpened) {
    Enter("veteran");
    Open<CMainInterfaceDialog>();
    EXPECT_TRUE(IsShown("maininterface/face/zhanmo"));
    // Both buttons open the equipment screen, and its title is shown only when it was opened for
    // the skills through "plan".
    for (const std::string button : {"equip", "plan"}) {
        Tap("maininterface/face/" + button);
        EXPECT_EQ(IsShown("equip/title"), button == "plan") << "the skills";
        Open<CMainInterfaceDialog>();
    }
    EXPECT_EQ(TextOf("maininterface/case/zhanli"), std::to_string(MainRole().getAllBattleNum()));
    CMainRoleDataManager::GetInstance()->GetRoleDetail().level = 1;
    // The troop is cut in the server's role, so refreshTroops has to pass the change on before the
    // places in the lineup are tapped.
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

TEST_F(CMainInterfaceDialogTest, EachButtonOpensItsScreen) {
    Enter("veteran");
    // A row may name a button, a handler with its id, or both. The rows without a button are
    // checked through the handler alone.
    const struct {
        std::string button;
        void (*press)(int id);
        int id;
        bool (*isOpen)();
    } buttons[] = {
        {"face/xiake", nullptr, 0, IsOpen<CHeroDlg>},
        {"face/peiyuan", nullptr, 0, IsOpen<CTeamOperDlg>},
        {"face/beibao", CMainInterfaceDialog::HandleClickMainBtn, 0, IsOpen<CMainPackDlg>},
        {"face/pack2", CMainInterfaceDialog::HandleClickMainBtn, 1, IsOpen<CExchangeDlg>},
        {"face/pack4", CMainInterfaceDialog::HandleClickMainBtn, 3, IsOpen<CTimetaskDlg>},
        {"face/pack5", CMainInterfaceDialog::HandleClickMainBtn, 4, IsOpen<CXuezhanDlg>},
        {"face/zhanmo", nullptr, 0, IsOpen<CZhanmoDlg>},
        {"", CMainInterfaceDialog::HandleClickMainBtn, 5, IsOpen<CSettingDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 21, IsOpen<CBeautyDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 22, IsOpen<CMsglistDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 23, IsOpen<CNewChatDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 25, IsOpen<CEventDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 26, IsOpen<CChengJiuDlg>},
        {"", CMainInterfaceDialog::HandleClickNextPanelBtn, 27, IsOpen<CNewRoleRewardDlg>}};
    for (const auto& [button, press, id, isOpen] : buttons) {
        SCOPED_TRACE(button + " " + std::to_string(id));
        if (!button.empty()) {
            Open<CMainInterfaceDialog>();
            Tap("maininterface/" + button);
            EXPECT_TRUE(isOpen());
        }
        if (!press) continue;
        // The home screen is opened again, so that a dialog left open by the tap above cannot make
        // the handler's check succeed.
        Open<CMainInterfaceDialog>();
        press(id);
        // The handler is called directly and not through input, so a few frames pass before the
        // result is checked.
        Frames(3);
        EXPECT_TRUE(isOpen());
    }
}

TEST_F(CMainInterfaceDialogTest, ItsPanelsSlideAndItRemembersWhichWasShown) {
    Enter("veteran");
    Open<CMainInterfaceDialog>();
    Tap("maininterface/youjiantou");
    // The slide has to end before positions are compared exactly: the shown panel rests at 0 and
    // the other one a screen width away, at 640.
    Wait(500);
    EXPECT_EQ(PanelX("maininterface/face1"), 0);
    EXPECT_EQ(PanelX("maininterface/face"), 640);
    // Only two frames follow the quick drag, so the panel is caught in motion. It rested at 640,
    // on the right, and must be moved to the left edge before it slides in; an x below 0 proves
    // that.
    PlayAtOnce("drag 140 740 500 740 0.1\nframes 2");
    EXPECT_LT(PanelX("maininterface/face"), 0) << "it slides in from the left";
    Wait(500);
    // The arrow turns to the second panel again, so that the dialog is closed while that one is in
    // view and has to show it when it opens next.
    Tap("maininterface/youjiantou");
    Wait(500);
    CMainInterfaceDialog::m_sSingletonDlg->OnClose();

    Open<CMainInterfaceDialog>();
    Wait(1000);
    EXPECT_EQ(PanelX("maininterface/face1"), 0);
    Play("drag 140 740 500 740 0.8\nwait 500");
    EXPECT_EQ(PanelX("maininterface/face"), 0);
    CMainInterfaceDialog::m_sSingletonDlg->OnClose();
    // Page 0 is the first panel, which the last drag brought back.
    EXPECT_EQ(CDialog::m_pageNum, 0);
}

}  // namespace
