/*
 * Checks the helpers that the screens have in common: references to items that survive a reload,
 * the list of news, level gates, bounded times, the rules dialog and the status bar. The first
 * tests set up a role and its tables by hand before Enter(). The last two walk through
 * AllScreens(), open the screens they know by layout, and look at the status bar or the buttons of
 * the main control.
 */
#include "game/home/shared/Screens.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Kept.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/Window.h"
#include "tests/game/AllScreensTest.h"
#include "tests/game/role/RoleData.h"

namespace {

using SharedByScreens = RoleData;

TEST_F(SharedByScreens, KeepAnItemByBagAndKeyUntilItGoes) {
    Table("item.citemattr", Record("id='3001' name='Bun'") + Record("id='5001' name='Feint'"));
    Put(BagTypes::Items, 3001, 7);
    Put(BagTypes::Skills, 5001, 7);
    Enter();
    // Both items have the key 7, so the bag is needed to tell them apart.
    const Kept<CItem> bun = MainRole().GetItemByKey(BagTypes::Items, 7);
    const Kept<CItem> feint = MainRole().GetItemByKey(BagTypes::Skills, 7);

    MainRole().InitRoleDetail();  // creates the items anew
    // The item is looked up again; a plain pointer taken before the reload would point to the
    // replaced one.
    EXPECT_EQ(bun.get()->m_nID, 3001);
    MainRole().RemoveItem(BagTypes::Items, 7);
    EXPECT_EQ(bun.get(), nullptr);
    EXPECT_EQ(feint.get()->m_nID, 5001);
    EXPECT_EQ(Kept<CHero>().get(), nullptr);
}

TEST_F(SharedByScreens, EachPieceOfNewsIsKeptOnce) {
    Enter();
    std::vector<int32_t>& news = MainRole().m_vecNotifyIds;
    EXPECT_TRUE(AddNews(5) && AddNews(7) && AddNews(6));
    EXPECT_FALSE(AddNews(7));
    EXPECT_THAT(news, testing::ElementsAre(5, 7, 6));
    EXPECT_TRUE(RemoveNews(7));
    EXPECT_FALSE(RemoveNews(7));
    EXPECT_THAT(news, testing::ElementsAre(5, 6));
}

TEST_F(SharedByScreens, AFeatureOpensAtItsLevel) {
    Table("main.cplayunlockconfig",
          Record("id='1' unlockLev='10'") + Record("id='2' unlockLev='11'"));
    Enter();
    // The role has level 10, which is enough for a gate of 10 and one short of 11.
    EXPECT_TRUE(IsUnlocked(Feature::Ladder));
    EXPECT_FALSE(IsUnlocked(Feature::CampWar));
    EXPECT_TRUE(IsUnlocked(Feature::Exploration)) << "without a record there is no gate";
}

TEST_F(SharedByScreens, TheTimeLeftIsBoundedWhateverTheServerSays) {
    role.serverTime = 5000;
    Enter();
    // Times are in milliseconds: 6999 - 5000 = 1999, which is cut to one second. INT64_MIN would
    // overflow the subtraction, and INT64_MAX the int of the result.
    EXPECT_EQ(SecondsUntil(6999), 1);
    EXPECT_EQ(SecondsUntil(INT64_MIN), 0);
    EXPECT_EQ(SecondsUntil(INT64_MAX), INT_MAX);
}

using RulesTest = ScreenTest;
using StatusBarTest = ScreenTest;

TEST_F(RulesTest, OpenUnderTheirTitle) {
    Enter();
    ShowRules(CampWarRulesMessage);
    EXPECT_EQ(TextOf("baseinfomation/case/title"), MessageText(372));
    EXPECT_NE(TextOf("baseinfomation/case/text"), "");
}

TEST_F(StatusBarTest, IsUpdatedWhenItIsShownOrHidden) {
    Enter();
    for (const bool shown : {false, true}) {
        // 70 for the hidden bar and 71 for the shown one, so the text proves that each call wrote
        // it, even out of sight.
        MainRole().GetRoleDetail().money = 70 + shown;
        ShowStatusBar(shown);
        EXPECT_EQ(IsShown("topcontrol/base"), shown);
        EXPECT_EQ(IsShown("topcontrol/di"), shown);
        EXPECT_EQ(WindowOf("topcontrol/textyinliang").getText(), std::to_string(70 + shown));
    }
}

using PagesTest = AllScreensTest;

TEST_F(PagesTest, ShowTheStatusBarOrTakeItsSpaceWhateverWasOpenBefore) {
    const std::string withBar =
        " bianqiang createcopy createcopylevel equip equipsale event luckytable mainpack "
        "maininterface maininterfaceone military militarychoose militaryevolution militarystrong "
        "militarystyle militarytransfer shop suipiannew tanxian teamoperation tianti timetask "
        "tujian vips zhanmo ";
    const std::string withoutBar =
        " addcash militaryinfo militaryinformation roleinformation skillstrong xuezhan zhenying ";
    for (const Screen& screen : AllScreens()) {
        // The spaces make it a search for whole names; without them createcopy would be found
        // inside createcopylevel.
        const std::string name = " " + screen.layout + " ";
        const bool hasBar = withBar.find(name) != std::string::npos;
        if (!hasBar && withoutBar.find(name) == std::string::npos) continue;
        screen.close();
        // The bar starts in the wrong state, so that the screen itself has to put it right. This
        // comes after close(), which then cannot change it again.
        ShowStatusBar(!hasBar);
        screen.open();
        Frames();
        EXPECT_EQ(IsShown("topcontrol/base"), hasBar) << screen.layout;
    }
}

TEST_F(PagesTest, HaveTheirButtonSelectedWhileTheyAreOpen) {
    const std::map<std::string, std::string> buttons = {
        {"bianqiang", "richang"},    {"createcopylevel", "ladder"},   {"maininterfaceone", "home"},
        {"militarystyle", "market"}, {"roleinformation", "zhenxing"}, {"tianti", "battle"},
        {"zhenying", "zhenyingzhan"}};
    for (const Screen& screen : AllScreens()) {
        const auto button = buttons.find(screen.layout);
        if (button == buttons.end()) continue;
        screen.close();
        // Removes a selection left by an earlier screen, which could pass for this one's.
        IfOpen(&CMainControlDlg::setSelectFalse);
        for (const bool isOpen : {true, false}) {
            (isOpen ? screen.open : screen.close)();
            Frames();
            EXPECT_EQ(PropertyOf("maincontrol/" + button->second, "Selected"),
                      isOpen ? "True" : "False")
                << screen.layout;
        }
    }
}

}  // namespace
