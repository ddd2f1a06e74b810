/*
 * Plays the achievements page as a logged-in player and checks its rows against lists from the
 * test server or lists that the test hands in with Receive(). A row is addressed by its number,
 * counted from 0, in front of the window name. Claims are checked on both ends: by the text of the
 * button and by the items that the server has given to the role.
 */
#include "game/events/CChengJiuDlg.h"

#include <gmock/gmock.h>

#include "game/shell/CNetConnection.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using testing::HasSubstr;

namespace {

class CChengJiuDlgTest : public ScreenTest {
protected:
    CChengJiuDlgTest() { Enter("veteran"); }

    std::string Row(int row, const char* window) {
        return TextOf(std::to_string(row) + "chengjiuitem/back/" + window);
    }
};

TEST_F(CChengJiuDlgTest, AnAchievementOfEachTabIsClaimedOnce) {
    const std::tuple<const char*, const char*, int> tabs[] = {{"tiaozhan", "Open House", 3806},
                                                              {"tiaozhan1", "On the Road", 3801},
                                                              {"tiaozhan2", "Drummer", 3804}};
    for (const auto& [tab, name, reward] : tabs) {
        SCOPED_TRACE(name);
        Tap("topcontrol/di/di1/chengjiu");
        Tap(std::string("chengjiu/case/") + tab);
        const int before = server::countItems(Role(), reward);
        TapRow("*chengjiuitem/back/go", name);
        EXPECT_THAT(TextsOf("*chengjiuitem/back/go"), testing::Contains("已领取"));
        // The same claim goes out a second time, past the page. One more item after the reconnect,
        // and not two, shows that the server pays once.
        SendToServer(Sent<task::CGetAchievementAward>().back());
        Reconnect();
        EXPECT_EQ(server::countItems(Role(), reward), before + 1);
    }
}

TEST_F(CChengJiuDlgTest, TheCampsListOpensItAndNamesWhoWasFirst) {
    task::SSendCampAchievementInfo list;
    // The second value is the state of the row. The text names the camp for 0, the player for 1
    // and the given member of the camp for 3. The state 9 is not known and leaves the text empty.
    list.achievements = {{100, 0, L""}, {100, 1, L""}, {100, 3, L"Ada"}, {100, 9, L""}};
    Receive(list);
    EXPECT_THAT(Row(0, "shuoming"), HasSubstr("本阵营"));
    EXPECT_THAT(Row(1, "shuoming"), HasSubstr("您"));
    EXPECT_THAT(Row(2, "shuoming"), HasSubstr("本阵营的Ada"));
    EXPECT_EQ(Row(3, "shuoming"), "");
    EXPECT_FALSE(IsEnabled("2chengjiuitem/back/go"));
    Tap("1chengjiuitem/back/go");
    EXPECT_EQ(Sent<task::CGetAchievementAward>().at(0).page, 2);
}

TEST_F(CChengJiuDlgTest, ANameStaysText) {
    task::SSendGlobalAchievementInfo list;
    // The name holds markup characters and a placeholder. All of it must come out as it is,
    // neither parsed nor replaced.
    list.achievements = {{100, 3, L"\"><&$parameter2$", 1}};
    IgnoreBrokenWords();
    Receive(list);
    EXPECT_THAT(Row(0, "shuoming"), HasSubstr("\"><&$parameter2$"));
}

TEST_F(CChengJiuDlgTest, AnEmptyListOrThatOfAnotherTabChangesNothing) {
    SendToServer(task::CGetAchievementInfo());
    Frames(3);
    Receive(task::SSendGlobalAchievementInfo());
    task::SSendPersonalAchievementInfo late;
    // This list has a single entry, so the second row would go if the page took it.
    late.achievements = {{100, 1}};
    Receive(late);
    EXPECT_EQ(Row(0, "chengjiuname"), "River Marshal");
    EXPECT_TRUE(IsShown("1chengjiuitem/back"));
}

TEST_F(CChengJiuDlgTest, EachTabShowsItsAchievements) {
    Tap("topcontrol/di/di1/chengjiu");
    EXPECT_EQ(Filled::In("0chengjiuitem/back"), R"(/back/chengjiuname: River Marshal
/back/icon: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/back/shuoming: Reach level 40
First: Duskfen的Cinder
Smith's Crate and Ten Gold Disabled=True
)");
    Tap("chengjiu/case/tiaozhan1");
    EXPECT_EQ(Filled::In("0chengjiuitem/back"), R"(/back/chengjiuname: On the Road
/back/go: 领取 Disabled=False
/back/icon: frame=newcontrol11/wupinkuang2 icon=newicon1/1506
/back/shuoming: Reach level 10
Recruit's Bundle Disabled=True
)");
    Tap("chengjiu/case/tiaozhan2");
    EXPECT_EQ(Filled::In("0chengjiuitem/back"), R"(/back/chengjiuname: Bridge Builder
/back/icon: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/back/shuoming: Reach level 20
First: 本阵营的Sedge
Smith's Crate Disabled=True
)");
    Tap("chengjiu/case/tiaozhan");
    EXPECT_EQ(Row(0, "chengjiuname"), "River Marshal");
    task::SSendGlobalAchievementInfo list;
    // The same achievement in the states 0, 1 and 2: without a button, with an enabled one, and
    // with one that says it is claimed. The last value selects the server named before Ada, here
    // Briarholt for 2.
    list.achievements = {{100, 0, L"", 0}, {100, 1, L"Ada", 2}, {100, 2, L"Ada", 2}};
    Receive(list);
    EXPECT_EQ(Filled::In("0chengjiuitem/back"), R"(/back/chengjiuname: River Marshal
/back/icon: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/back/shuoming: Reach level 40
First: 全服
Smith's Crate and Ten Gold Disabled=True
)");
    EXPECT_EQ(Filled::In("1chengjiuitem/back"), R"(/back/chengjiuname: River Marshal
/back/go: 领取 Disabled=False
/back/icon: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/back/shuoming: Reach level 40
First: Briarholt的Ada
Smith's Crate and Ten Gold Disabled=True
)");
    EXPECT_EQ(Filled::In("2chengjiuitem/back"), R"(/back/chengjiuname: River Marshal
/back/go: 已领取
/back/icon: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/back/shuoming: Reach level 40
First: Briarholt的Ada
Smith's Crate and Ten Gold Disabled=True
)");
}

}  // namespace
