/*
 * Checks the older camp war page and its faction chooser. The first test turns the pages of the
 * former, then sets the server's clock and the season's end by hand and calls RefreshTime to see
 * which message and countdown result. The second taps factions and watches the check boxes.
 */
#include "game/stages/campwar/CZhenyingDlg.h"

#include "game/home/shared/Screens.h"
#include "game/stages/campwar/CZhenyingchooseDlg.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "tests/game/ScreenTest.h"
#include "util/TimeText.h"

namespace {

using CZhenyingDlgTest = ScreenTest;

TEST_F(CZhenyingDlgTest, TellsOfTheEveningsWar) {
    Enter();
    Open<CZhenyingFightDlg>();
    CZhenyingDlg& dialog = Open<CZhenyingDlg>();
    EXPECT_FALSE(IsShown("zhenying/case/image/weikaiqi")) << "that belongs to the newer camp war";
    EXPECT_EQ(TextOf("zhenying/case/name"), MessageText(358));
    EXPECT_EQ(TextOf("zhenying/case/down"), " \n \n" + MessageText(359));
    // Paging wraps around: from 358 it goes to 359 and 360 and then back to 358.
    for (const int name : {359, 360, 358}) {
        Tap("zhenying/case/down");
        EXPECT_EQ(TextOf("zhenying/case/name"), MessageText(name));
    }
    Tap("zhenying/case/up");
    EXPECT_EQ(TextOf("zhenying/case/name"), MessageText(360));
    EXPECT_EQ(TextOf("zhenying/case/down"), " \n \n" + MessageText(358));
    Picture("former-camp-war");

    const auto& role = MainRole().GetRoleDetail();
    const int64_t midnight =
        BWLD_UTILS::GetDayFirstMilliSecond(role.serverTime, role.dayHourOffset);
    // The war runs from 20:00 to 22:00. At 18:00 two hours remain until it starts, at 21:00 one
    // hour until it ends. After it, the season decides: at 23:00 the next start is hour 44 counted
    // from midnight, 21 hours away. A season ending at hour 43 never reaches it, so no time is
    // shown.
    const struct {
        int hour;
        int hoursOfSeason;
        int message;
        std::vector<std::string> time;
    } cases[] = {{18, 0, 385, {"02:00:00"}}, {20, 0, 384, {"02:00:00"}},
                 {21, 0, 384, {"01:00:00"}}, {22, 0, 389, {}},
                 {23, 43, 389, {}},          {23, 44, 385, {"21:00:00"}}};
    for (const auto& c : cases) {
        MainRole().SetServerTime(midnight + c.hour * server::World::Hour);
        dialog.SetEndTime(midnight + c.hoursOfSeason * server::World::Hour);
        dialog.RefreshTime();
        EXPECT_EQ(TextOf("zhenying/case/case4/text"), MessageText(c.message));
        EXPECT_EQ(TextsOf("zhenying/case/time"), c.time);
    }
    dialog.RefreshCommonInfo(120, 7, 35);
    for (const auto& [window, text] :
         {std::pair("recent", "120"), {"paiming", "7"}, {"gongxun", "35"}})
        EXPECT_EQ(TextOf(std::string("zhenying/case/") + window), text);
    EXPECT_FALSE(IsShown("zhenying/case/case4/text1*")) << "that was told during the war";
}

TEST_F(CZhenyingDlgTest, ExactlyOneFactionStaysChecked) {
    Enter();
    Open<CZhenyingchooseDlg>();
    // The second tap on 2 must not uncheck it, or no faction would be left.
    for (const char* tapped : {"2", "2", "3"}) {
        Tap(std::string("zhenyingchoose/*/faction") + tapped + "/check");
        for (const std::string faction : {"1", "2", "3"})
            EXPECT_EQ(PropertyOf("zhenyingchoose/*/faction" + faction + "/check", "Selected"),
                      faction == tapped ? "True" : "False");
    }
    Picture("former-camp-choice");
    Tap("zhenyingchoose/case/image/out");
    EXPECT_FALSE(CZhenyingchooseDlg::m_sSingletonDlg);
}

}  // namespace
