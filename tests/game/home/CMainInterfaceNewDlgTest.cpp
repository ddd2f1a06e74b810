/*
 * Checks the home screen with its carousel of heroes, its row of heads, its news marks and its
 * buttons. SetUp opens the screen as the "veteran" player and waits until it rests, since the
 * tests compare exact positions. The carousel is read back as three images sorted by their x
 * offset, and these are compared with the images that belong to the heroes in the server's troop.
 * Changes of the troop are made on the server's side and reach the screen through a refresh and a
 * few frames.
 */
#include "game/home/CMainInterfaceNewDlg.h"

#include <map>

#include "game/home/shared/Screens.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "game/social/CGMDialog.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Exchange.h"
#include "protocols/Turntable.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class CMainInterfaceNewDlgTest : public ScreenTest {
protected:
    void SetUp() override {
        Enter("veteran");
        Open<CMainInterfaceNewDlg>();
        Wait(1000);
    }

    // The pictures of the carousel, from left to right.
    std::vector<GUI::String> Pictures() {
        // The map sorts the images by x offset, whatever window holds them. Two windows at the
        // same offset would overwrite each other, so the result is meaningful only when the
        // carousel rests.
        std::map<float, GUI::String> pictures;
        for (const char* number : {"1", "2", "3"}) {
            GUI::Window& picture =
                WindowOf(std::string("maininterface/case/di/headimage") + number);
            pictures[picture.getXPosition().d_offset] = picture.getProperty("Image");
        }
        // The exact offset must exist before it is looked up below, because operator[] would
        // otherwise insert an empty image there and hide the error.
        EXPECT_EQ(pictures.count(Carousel::CentreRest), 1u);
        return {pictures.begin()->second, pictures[Carousel::CentreRest],
                pictures.rbegin()->second};
    }
    GUI::String CentrePicture() { return Pictures()[1]; }

    // The troop knows its hero only by key, so the hero is looked up first and its m_nID then
    // gives the image. The image is turned into text because the window's property is text too.
    GUI::String PictureOf(const Troop& troop) {
        return GUI::PropertyHelper::imageToString(CIconManager::GetInstance()->GetRoleBigByID(
            MainRole().GetHeroColumn().GetHeroByKey(troop.heroKey)->m_nID));
    }

    bool HasHead(int number) {
        return CellOf("maininterface/heads/" + std::to_string(number)).GetImage();
    }

    // Keeps the first `size` members of the troop. The frames after the refresh give the screen
    // time to follow.
    void ShrinkTroop(size_t size) {
        Role().role.troops.resize(size);
        server::refreshTroops(Role());
        Frames(3);
    }
};

TEST_F(CMainInterfaceNewDlgTest, TheCarouselIsARingOfTheAdvertisementAndTheTroop) {
    const Troop& first = Role().role.troops.front();
    const Troop& last = Role().role.troops.back();
    // At rest the advertisement is in the centre, with the last hero to its left and the first to
    // its right, which closes the ring.
    EXPECT_EQ(Pictures(),
              (std::vector<GUI::String>{PictureOf(last), "set:ad image:0", PictureOf(first)}));
    // The finger goes 100 to the right while it stays down, so the centre picture must be exactly
    // 100 off its resting place and still centred vertically in its parent.
    Touch(platform::Finger::Down, 140, 350);
    Touch(platform::Finger::Moved, 240, 350);
    const GUI::Window& dragged = WindowOf("maininterface/case/di/headimage2");
    EXPECT_EQ(dragged.getXPosition().d_offset, Carousel::CentreRest + 100);
    EXPECT_EQ(dragged.getUnclippedOuterRect().getCentre().d_y,
              dragged.getParent()->getUnclippedOuterRect().getCentre().d_y);
    // The whole drag is now 360 to the right, which is enough to bring in the left neighbour, the
    // last hero.
    Touch(platform::Finger::Moved, 500, 350);
    Touch(platform::Finger::Up, 500, 350);
    Wait(1000);
    EXPECT_EQ(CentrePicture(), PictureOf(last));
    // Two drags to the left go from the last hero over the advertisement to the first hero.
    Play("drag 500 350 140 350 0.5\nwait 1000\ndrag 500 350 140 350 0.5\nwait 1000");
    EXPECT_EQ(CentrePicture(), PictureOf(first));
    // This drag covers 200 instead of 360, too little to turn the carousel, so it springs back to
    // the same hero.
    Play("drag 500 350 300 350 0.5\nwait 1000");
    EXPECT_EQ(CentrePicture(), PictureOf(first));
}

TEST_F(CMainInterfaceNewDlgTest, AHeroLeadsToItsPlaceInTheLineup) {
    // The head turns the carousel to the third hero first. Without that, the tap would hit the
    // advertisement, which leads to the events.
    Tap("maininterface/heads/3");
    Tap("maininterface/case/di");
    EXPECT_EQ(TextOf("roleinformation/case/role/name"), "Dorrin");
}

TEST_F(CMainInterfaceNewDlgTest, ComesToRestRightBelowTheStatusBar) {
    EXPECT_EQ(WindowOf("maininterface").GetScreenPos().d_y, 128);
    EXPECT_FALSE(IsShown("maininterface/*jiantou")) << "the arrows would turn no page";
    EXPECT_EQ(PropertyOf("maininterface/case/di", "Image"), "set:roleback0 image:0")
        << "the camp's background";
}

TEST_F(CMainInterfaceNewDlgTest, FollowsATroopThatShrinks) {
    Tap("maininterface/heads/3");
    EXPECT_EQ(CentrePicture(), PictureOf(*std::next(Role().role.troops.begin(), 2)));

    // The third hero was in the centre and is gone now, so the carousel falls back to the last one
    // left.
    ShrinkTroop(2);
    EXPECT_EQ(CentrePicture(), PictureOf(Role().role.troops.back()));
    ShrinkTroop(1);
    // The second head is empty by now, and tapping it must not turn the carousel.
    Tap("maininterface/heads/2");
    EXPECT_EQ(CentrePicture(), PictureOf(Role().role.troops.front()));
    EXPECT_TRUE(HasHead(1));
    EXPECT_FALSE(HasHead(2));

    // Even without heroes the carousel has to take a tap and a drag, and one of its pictures must
    // still come to rest in the centre.
    ShrinkTroop(0);
    Play("tap 320 350\ndrag 500 350 140 350 0.5\nwait 1000");
    EXPECT_EQ(CentrePicture(), "");
    EXPECT_FALSE(HasHead(1));
}

TEST_F(CMainInterfaceNewDlgTest, NewsLightTheirMarksAndNeverPutThemOut) {
    const std::pair<int, std::string> marks[] = {{1, "*/nxinlu"},
                                                 {4, "maininterface/case1/nhaoyou"},
                                                 {25, "*/nhuodong"},
                                                 {512, "*/nzhuanpan"}};
    MainRole().m_vecNotifyIds.clear();
    CMainInterfaceNewDlg::CloseDialog();
    Open<CMainInterfaceNewDlg>();
    // Each mark must still be dark when its turn comes, which shows that the ids before it lit no
    // mark but their own.
    for (const auto& [id, mark] : marks) {
        EXPECT_FALSE(IsShown(mark)) << mark;
        MainRole().m_vecNotifyIds = {id};
        MainRole().onCheckNotifyShow();
        EXPECT_TRUE(IsShown(mark)) << mark;
    }
    EXPECT_TRUE(IsShown(marks[0].second));
}

TEST_F(CMainInterfaceNewDlgTest, ShowsOnOpeningWhatIsNewAlready) {
    Enter("newcomer");
    // The list is filled before the screen opens and onCheckNotifyShow() is not called, so the
    // screen has to look for news itself.
    MainRole().m_vecNotifyIds = {4};
    CMainInterfaceNewDlg::CloseDialog();
    // The status bar is hidden first, so that it is opening the home screen that must bring it
    // back.
    ShowStatusBar(false);
    Open<CMainInterfaceNewDlg>();
    EXPECT_TRUE(IsShown("topcontrol/base"));
    EXPECT_TRUE(IsShown("maininterface/case1/nhaoyou"));
}

TEST_F(CMainInterfaceNewDlgTest, EachButtonOpensItsScreen) {
    const std::pair<std::string, std::string> roads[] = {
        {"wodezhenrong/xinlu", "newrolereward.layout"},
        {"wodezhenrong/huodong", "event.layout"},
        {"case/di", "event.layout"},
        {"face/xiake", "military.layout"},
        {"face/equip", "equip.layout"},
        {"face/plan", "equip.layout"},
        {"face/peiyuan", "teamoperation.layout"},
        {"face/shop", "shop.layout"},
        {"face/beibao", "mainpack.layout"},
        {"face/exchange", "exchange.layout"},
        // This button opens a console for game masters. For other players, the home screen stays.
        {"case/top", "maininterfaceone.layout"},
    };
    for (const auto& [button, layout] : roads) {
        Open<CMainInterfaceNewDlg>();
        // Stands for a choice left over from an earlier visit, which both equipment buttons have
        // to set back to 0.
        MainRole().m_nEquipTab = 2;
        Tap("maininterface/" + button);
        const auto open = CGameUImanager::GetInstance()->GetCurShowDlgs();
        // The lambda captures `layout` through an initializer because a structured binding cannot
        // be captured by name before C++20.
        EXPECT_TRUE(std::any_of(open.begin(), open.end(),
                                [&layout = layout](const CDialog* dialog) {
                                    return dialog->GetLayoutFileName() == layout;
                                }))
            << button;
        if (layout == "equip.layout") {
            EXPECT_EQ(IsShown("equip/title"), button == "face/plan") << "the skills";
            EXPECT_EQ(MainRole().m_nEquipTab, 0) << "equipment of all kinds";
        }
    }
}

TEST_F(CMainInterfaceNewDlgTest, TheWheelAndTheTopUpAreAskedOfTheServer) {
    // With the answers off, no reply can open a screen or change the role, so the checks see just
    // what the taps did themselves.
    SetAnswers(Answers::Off);
    // Any kind but 1 will do here: the button has to ask for wheel 1 and overwrite the kind that
    // was left.
    MainRole().m_nWheelKind = 3;
    Tap("maininterface/face/gm1");
    EXPECT_EQ(Sent<play::turntable::CMainView>().at(0).wheel, 1);
    EXPECT_EQ(MainRole().m_nWheelKind, 1);
    Tap("maininterface/face/gm2");
    EXPECT_EQ(Sent<exchange::CRequestGoods>().size(), 1u);
}

TEST_F(CMainInterfaceNewDlgTest, AGameMasterReachesFriendsChatAndTheConsole) {
    // SetUp has already entered as "veteran", for whom the button at the top leaves the home
    // screen in place. Entering again changes the player.
    Enter("master");
    const std::pair<std::string, bool (*)()> roads[] = {{"face1/haoyou", IsOpen<CMsglistDlg>},
                                                        {"face1/liaotian", IsOpen<CNewChatDlg>},
                                                        {"case/top", IsOpen<CGMDialog>}};
    for (const auto& [button, isOpen] : roads) {
        Open<CMainInterfaceNewDlg>();
        Tap("maininterface/" + button);
        EXPECT_TRUE(isOpen()) << button;
    }
}

}  // namespace
