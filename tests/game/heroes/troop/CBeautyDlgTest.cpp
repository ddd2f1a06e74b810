/*
 * Tests the house of companions: the rest with its fading picture, the pause after it, the favour
 * bar, the lines and voices that follow the favour, and the costumes. There are two ways to set it
 * up. Open<CBeautyDlg>() works with the answering demo server, while OpenWith() turns the answers
 * off and hands the client a house of the test's own making, after which ReceiveRest() can play
 * the server's part. A rest is over after about 12.5 seconds, so tests wait 12500 milliseconds
 * before they look at its outcome.
 */
#include "game/heroes/troop/CBeautyDlg.h"

#include <gmock/gmock.h>

#include <set>

#include "config/Numbers.h"
#include "config/task.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "protocols/Fight.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

// The companion whose rests earn double favour on the day on which the server's clock starts.
constexpr int DoubleToday = 3;

class CBeautyDlgTest : public ScreenTest {
protected:
    static constexpr uint8_t Other = 2;  // ReceiveRest() also changes the favour of this companion

    void SetUp() override { Enter("veteran"); }

    // Opens the house with these companions. The server is off, so that it sends no other state.
    void OpenWith(const std::vector<hero::BeautyState>& companions) {
        // The answers stay off after this call, so a test that needs the server again has to turn
        // them on itself. The old dialog is closed first, so that the received state opens a fresh
        // one.
        SetAnswers(Answers::Off);
        CBeautyDlg::CloseDialog();
        hero::SEnterBeautyHouse house;
        house.beauties = companions;
        Receive(house);
    }

    void ReceiveRest(uint8_t beauty, int8_t code, const CBeautyDlg::Reward& reward) {
        hero::SSleepWithBeauty rest;
        rest.reward = reward;
        rest.beautyId = beauty;
        // A positive code is the new favour itself, not an increase: in the test of the full bar,
        // Other goes from 5 of 20 to 1 of 20. A negative code goes with a bar that begins anew.
        rest.favours = {{beauty, code}, {Other, 1}};
        Receive(rest);
    }

    void HaveSilk(int count) {
        // Taking away whatever silk the account owns first makes the count exact. The frames then
        // let the client hear of it.
        server::takeItems(Role(), KnownItems::Silk, server::countItems(Role(), KnownItems::Silk));
        server::giveItem(Role(), KnownItems::Silk, count);
        Frames(3);
    }

    GUI::String Line() { return WindowOf("whorehouse/headback/info").getText(); }
    size_t CountEffects() {
        return CGameUImanager::GetInstance()
            ->getUIEffectsByWindow(&WindowOf("whorehouse/headback/texiao"))
            .size();
    }
    float Favour() {
        return std::stof(PropertyOf("whorehouse/headback/progress", "CurrentProgress"));
    }
    const task::cmeirenconfig& Record(int id) {
        return task::GetcmeirenconfigTableInstance().getRecorder(id);
    }
};

TEST_F(CBeautyDlgTest, ARestRaisesTheFavourAndIsFollowedByAPause) {
    Open<CBeautyDlg>();
    const float before = Favour();

    Tap("whorehouse/go");
    // The waits add up to the 12.5 seconds of a rest: faded at 3.5, fully visible at 7, faded
    // again at 10.5, finished at 12.5. The bounds on alpha are wide because the checks fall in the
    // middle of a fade.
    Wait(3500);
    EXPECT_FALSE(IsShown("whorehouse/headback/info"));
    EXPECT_NEAR(WindowOf("whorehouse/headback/head").getAlpha(), 0.4, 0.2);
    Wait(3500);
    EXPECT_EQ(WindowOf("whorehouse/headback/head").getAlpha(), 1);
    Wait(3500);
    EXPECT_LT(WindowOf("whorehouse/headback/head").getAlpha(), 0.6) << "she fades out twice";
    Wait(2000);
    EXPECT_GT(Favour(), before);
    EXPECT_TRUE(IsShown("whorehouse/headback/info"));
    EXPECT_EQ(TextOf("whorehouse/num"), "Evenings today: 1");
    // 4:47 is 287 seconds. With the 12.5 that have passed since the tap this makes about 300, so
    // the pause runs from the start of the rest and not from its end. The later wait of 288
    // seconds goes just past it.
    EXPECT_EQ(TextOf("whorehouse/headback/time"), "  4:47");
    EXPECT_FALSE(IsShown("whorehouse/go"));
    Wait(288'000);
    EXPECT_TRUE(IsShown("whorehouse/go") && IsEnabled("whorehouse/go"));

    const auto doubleMarks = [this] {
        std::vector<bool> marks;
        for (const char* role : {"0", "1", "2", "3", "4", "5"})
            marks.push_back(IsShown(std::string("whorehouse/role") + role + "/shuang"));
        return marks;
    };
    const std::vector<bool> today = doubleMarks();
    Wait(server::World::Day);
    EXPECT_NE(doubleMarks(), today) << "each has her own day";
}

TEST_F(CBeautyDlgTest, HerMoodFollowsHerFavour) {
    OpenWith({{1, 3, 10}});
    EXPECT_NEAR(Favour(), 0.3, 0.001);
    EXPECT_EQ(Line(), GUI::String(Record(1).keqiu));
    OpenWith({{1, 4, 10}});
    std::set<GUI::String> lines;
    for (int i = 0; i < 64; ++i) {
        // At a middling favour the line is picked from two on each call. If both are equally
        // likely, 64 calls miss one of them with a chance of 1 in 2^63.
        CBeautyDlg::m_sSingletonDlg->setBeautyInfo(0, false);
        lines.insert(Line());
    }
    EXPECT_EQ(lines, (std::set<GUI::String>{Record(1).yiban1, Record(1).yiban2}));
    OpenWith({{1, 8, 10}});
    EXPECT_EQ(Line(), GUI::String(Record(1).linjin));

    // The server is off, so the visits and the VIP level are set directly in the client's own
    // role.
    MainRole().m_nBeautyVisits = 2;
    MainRole().GetRoleDetail().vipLevel = 3;
    Tap("whorehouse/go");
    EXPECT_EQ(TextOf("confirm2/case/text"), "Two more evenings today.");
    Tap("confirm2/queren");

    // The house holds companion 1 alone, so the second button stands for one who is not in it. She
    // gets a fixed bar, an effect, no line and no rest.
    Tap("whorehouse/role1");
    EXPECT_FLOAT_EQ(Favour(), 0.33F) << "she has not been won";
    EXPECT_EQ(CountEffects(), 1u);
    EXPECT_FALSE(IsShown("whorehouse/headback/info"));
    EXPECT_FALSE(IsEnabled("whorehouse/go"));
}

TEST_F(CBeautyDlgTest, AThirdRestOfTheDayIsQuestionedBelowVipLevel4) {
    for (const int8_t level : {3, 4}) {
        // OpenWith() turned the answers off in the previous pass, and entering the world again
        // needs them.
        SetAnswers(Answers::On);
        Enter("veteran");
        OpenWith({{5, 3, 10}});
        MainRole().m_nBeautyVisits = 2;
        MainRole().GetRoleDetail().vipLevel = level;
        // Without this the second pass would also count the request of the first.
        ForgetSent();
        Tap("whorehouse/go");
        EXPECT_EQ(IsShown("confirm2"), level == 3);
        if (level == 3) Tap("confirm2/queren1");
        ASSERT_EQ(Sent<hero::CSleepWithBeauty>().size(), 1u);
        EXPECT_EQ(Sent<hero::CSleepWithBeauty>()[0].beautyId, 5);
    }
}

TEST_F(CBeautyDlgTest, HerVoiceFollowsHerMood) {
    AlteredRecords records;
    auto& record = records.Alter(task::GetcmeirenconfigTableInstance(), 1);
    record.music3 = L"shy";
    record.music6 = L"fond";
    Allow("sound/ui/");  // there are no such sounds, so the log names each of them
    for (const auto& [favour, voice] : {std::pair(3, "shy"), {8, "fond"}}) {
        // Companion 1 is put second, so that the tap on role1 is what brings her up. The capture
        // starts after the house has opened and thus holds just the sound of that tap.
        OpenWith({{Other, 5, 20}, {1, uint8_t(favour), 10}});
        testing::internal::CaptureStderr();
        Tap("whorehouse/role1");
        EXPECT_THAT(testing::internal::GetCapturedStderr(),
                    testing::HasSubstr(std::string("sound/ui/") + voice));
    }
}

TEST_F(CBeautyDlgTest, TheChosenCompanionIsShownAndHerFriendsAreMarked) {
    OpenWith({{2, 5, 20}, {1, 8, 10}});
    const struct {
        int companion;
        float favour;
    } companions[] = {{2, 0.25F}, {1, 0.8F}};
    for (int chosen = 0; chosen < 2; ++chosen) {
        const auto& [companion, favour] = companions[chosen];
        Tap("whorehouse/role" + std::to_string(chosen));
        EXPECT_EQ(PropertyOf("whorehouse/headback/head", "Image"),
                  GUI::PropertyHelper::imageToString(
                      CIconManager::GetInstance()->GetRoleBigByID(Record(companion).heroid)));
        EXPECT_FLOAT_EQ(Favour(), favour);
        for (int other = 0; other < 6; ++other) {
            const std::string button = "whorehouse/role" + std::to_string(other);
            EXPECT_EQ(IsShown(button + "/lian"), other != chosen) << "all others are her friends";
            // The buttons follow the order of the received list, here 2 and then 1. The remaining
            // ones show the other companions by rising id, so button 4 stands for companion 5.
            // This sum holds because the two in the list are exactly 1 and 2.
            const int id = other < 2 ? companions[other].companion : other + 1;
            EXPECT_EQ(WindowOf(button).getText(), GUI::String(Record(id).name1));
        }
    }
}

TEST_F(CBeautyDlgTest, AFullBarBeginsAnewAndHerOwnDayCountsHalfForTheReview) {
    const int silk = server::giveItem(Role(), KnownItems::Silk).itemKey;
    Frames(3);
    for (const uint8_t id : {1, DoubleToday}) {
        OpenWith({{id, 10, 20}, {Other, 5, 20}});
        EXPECT_EQ(IsShown("whorehouse/role0/shuang"), id == DoubleToday);
        // The second companion is selected when the rest begins, yet the answer names the first.
        // The checks below expect the house to show the one whom the answer names.
        Tap("whorehouse/role1");
        Tap("whorehouse/go");
        EXPECT_TRUE(IsWaiting()) << "a second tap would pay for another rest";
        ReceiveRest(id, -30, {silk, KnownItems::Silk, 5});
        EXPECT_FALSE(IsEnabled("whorehouse/go"));
        EXPECT_EQ(CountEffects(), 1u) << "only the curtain that closes";
        Wait(12500);
        EXPECT_EQ(TextOf("battlereward/case/itemname"), "Bolt of Silk");
        Tap("battlereward/sure");
        EXPECT_EQ(LastTip(), "Favour +10");
        EXPECT_NEAR(Favour(), 10. / 30, 0.001);
        // The gain is 10 in both passes. On her double day it counts as 5, which earns chaping
        // instead of haoping.
        EXPECT_EQ(Line(), GUI::String(id == DoubleToday ? Record(id).chaping : Record(id).haoping));
        // A second full span passes, so that an end that was still scheduled would show itself by
        // another tip.
        Wait(12500);
        EXPECT_EQ(LastTip(), "") << "the rest ends once";
        // The first argument is the position in the list, not an id: 1 selects Other.
        CBeautyDlg::m_sSingletonDlg->setBeautyInfo(1, false);
        EXPECT_FLOAT_EQ(Favour(), 1 / 20.F) << "a friend's favour changes too";
    }
}

TEST_F(CBeautyDlgTest, AnotherBeautyGivesNoReviewOfTheRest) {
    CBeautyDlg& house = Open<CBeautyDlg>();
    Tap("whorehouse/go");
    Wait(3500);
    Tap("whorehouse/role1");
    EXPECT_EQ(WindowOf("whorehouse/headback/head").getAlpha(), 1) << "she has not faded out";
    const GUI::String mood = Line();
    // Delivers by hand the end of an effect that belongs to the rest left behind. Neither it nor
    // the time still to run may replace the line of the companion now shown.
    house.OnPlayEffectEnd(12, 1);
    Wait(12500);
    EXPECT_EQ(Line(), mood);
}

TEST_F(CBeautyDlgTest, ACostumeNeedsACompanionWhoHasBeenWonAndEnoughSilk) {
    // One less than a costume costs: the test below starts with 10 and ends with none.
    HaveSilk(9);
    OpenWith({{1, 0, 0}});
    CBeautyDlg::m_sSingletonDlg->onClickBuyCos();
    Play("tap-text " + MessageText(379));
    EXPECT_TRUE(IsShown("createcopylevel"));

    OpenWith({{1, 5, 20}});
    CBeautyDlg::m_sSingletonDlg->onClickBuyCos();
    // Level 19 has to come first, as the requests are counted over both passes. The second pass
    // taps the same question again, so the refusal must leave it open.
    for (const int16_t level : {19, 20}) {
        MainRole().GetRoleDetail().level = level;
        Play("tap-text " + MessageText(BattleMessage));
        EXPECT_EQ(Sent<fight::msg::CEnterBloodBattle>().size(), level == 20 ? 1u : 0u);
        if (level == 19) {
            EXPECT_EQ(LastTip(), MessageText(205));
        }
    }
}

TEST_F(CBeautyDlgTest, BuysSharesAndTakesOffACostume) {
    HaveSilk(10);
    const int gold = Role().role.yuanbao;
    CBeautyDlg& house = Open<CBeautyDlg>();
    EXPECT_FALSE(IsShown("whorehouse/headback/fenxiang"));
    house.onClickBuyCos();
    Play("tap-text Yes");
    // The purchase takes effect on the server, whose bag is read next, so the request needs some
    // frames to get there.
    Frames(3);
    EXPECT_EQ(server::countItems(Role(), KnownItems::Silk), 0);
    Tap("whorehouse/headback/fenxiang");
    EXPECT_THAT(TextOf("typeshare/edit"),
                testing::HasSubstr(ws2s(Record(house.GetSelectedBeautyId()).name1)));
    Tap("typeshare/case/cancel");

    Tap("whorehouse/go");
    // The share button needs a costume and is also hidden while a rest runs, even though the
    // costume is still worn.
    EXPECT_FALSE(IsShown("whorehouse/headback/fenxiang"));
    Wait(12500);
    EXPECT_TRUE(IsShown("whorehouse/headback/fenxiang"));

    // Two calls in a row raise the gold by 20 in total, which is compared with the server's count
    // taken before the purchase.
    CBeautyDlg::sendWbAwards();
    CBeautyDlg::sendWbAwards();
    house.onClickChangeCos();
    Frames(3);
    EXPECT_EQ(Role().role.yuanbao, gold + 20);
    EXPECT_EQ(CBeautyDlg::skinId, 0);
}

}  // namespace
