/*
 * Checks the dialog for typed commands: some act on the client at once, such as those for the
 * frame rate, and each line also goes to the server. The frame rate and its display belong to the
 * shared director, so they are read from there.
 */
#include "game/social/CGMDialog.h"

#include <gmock/gmock.h>

#include "game/shell/CGameApplication.h"
#include "platform/Director.h"
#include "protocols/Play.h"
#include "tests/game/ScreenTest.h"

namespace {

class CGMDialogTest : public ScreenTest {
protected:
    CGMDialogTest() {
        Enter("master");
        Open<CGMDialog>();
    }

    void Command(const std::string& line) {
        Type("gm/back/top/email", line);
        Tap("gm/back/top/login");
    }
    // The director stores seconds per frame; rounding the reciprocal makes up for the inexact
    // division.
    static long Fps() {
        return std::lround(1 / platform::Director::instance().animationInterval());
    }
};

TEST_F(CGMDialogTest, SetsTheFrameRateWithinItsLimitsAndSendsEveryLine) {
    // The cases build on one another: 10 and 70 lie just outside the limits and leave the rate at
    // 11 and 69. The last line holds "info", which brings up the tip with the times and doesn't
    // set 30.
    const std::pair<const char*, long> cases[] = {{"//setfps 11", 11},
                                                  {"//setfps 10", 11},
                                                  {"//setfps 69", 69},
                                                  {"//setfps 70", 69},
                                                  {"", 69},
                                                  {"//setfps 30 info", 69}};
    for (const auto& [line, fps] : cases) {
        Command(line);
        EXPECT_EQ(Fps(), fps) << line;
        EXPECT_EQ(TextOf("gm/back/top/email"), "");
    }
    EXPECT_EQ(Sent<dravel::gsp::gm::CSendCommand>().size(), std::size(cases));
    EXPECT_THAT(LastTip(), testing::MatchesRegex("InitXmlTime:[0-9]+,InitUiTime:[0-9]+"));
}

TEST_F(CGMDialogTest, TogglesTheFrameRatesDisplay) {
    Command("//showfps");
    EXPECT_TRUE(platform::Director::instance().isDisplayStats());
    Command("//showfps");
    EXPECT_FALSE(platform::Director::instance().isDisplayStats());
}

}  // namespace
