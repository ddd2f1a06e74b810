/*
 * Tests the drawing of heroes in three tiers, gold, silver and copper, each with free draws, a
 * countdown and a price. FreeIn plays the server's message with the times of the next free draws;
 * the tests then let time pass and read the texts, the marks for free draws and the card that
 * presents a drawn hero. Others tap the draw buttons and follow a request through to its answer,
 * counting heroes, gold and sent messages. Times are in milliseconds of server time, so the clock
 * must be set before FreeIn is called.
 */
#include "game/heroes/CSolderGetDlg.h"

#include "game/heroes/CHeroInfoDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

class CSolderGetDlgTest : public HeroesFixture {
protected:
    static std::string Name(const char* part) { return std::string("militarystyle/case/") + part; }
    static int64_t Now() { return MainRole().GetRoleDetail().serverTime; }
    // The delays are turned into points in time, so 0 means free at once. The last argument counts
    // the free copper draws already used today: 2 of them leave 3 of 5.
    void FreeIn(int64_t gold, int64_t silver, int64_t copper, uint8_t copperDraws = 0) {
        hero::SSendFreeSelectTime times;
        times.goldTime = Now() + gold;
        times.silverTime = Now() + silver;
        times.copperTime = Now() + copper;
        times.copperDraws = copperDraws;
        Receive(times);
        Frames();
    }
};

TEST_F(CSolderGetDlgTest, EachTierShowsItsCountdownOrThatItIsFree) {
    Open<CSolderGetDlg>();
    FreeIn(3'725'900, 125'900, 0, 2);
    // 3725.9 seconds are 1 hour, 2 minutes and 5.9 seconds; the fraction is cut off, and the hours
    // are left out when there are none, as for silver. The 0.9 keeps the second from changing
    // during the few frames before the check.
    EXPECT_EQ(TextOf(Name("gold/time")), "01:02:05");
    EXPECT_EQ(TextOf(Name("silver/time")), "02:05");
    EXPECT_EQ(TextOf(Name("silver/yuanbao")), "98");
    EXPECT_EQ(TextOf(Name("copper/word1")), "Free today: 3/5");
    EXPECT_EQ(TextOf(Name("copper/yuanbao")), "0");
    // This passes the end of the silver countdown of 125.9 seconds, without another message from
    // the server.
    Wait(126'000);
    EXPECT_EQ(TextOf(Name("silver/word1")), "Free draw!");
    EXPECT_FALSE(IsShown(Name("silver/time")));
    EXPECT_TRUE(IsShown(Name("silver/n")));
}

TEST_F(CSolderGetDlgTest, AtLevelOneNothingIsMarkedAndPricesStand) {
    MainRole().GetRoleDetail().level = 1;
    Open<CSolderGetDlg>();
    EXPECT_FALSE(IsShown(Name("gold/n")));
    EXPECT_EQ(TextOf(Name("gold/yuanbao")), "298");
    Tap("militarystyle/addcash");
    EXPECT_TRUE(IsShown("addcash"));
}

TEST_F(CSolderGetDlgTest, AFreeDrawIsNewsWithoutTheDialog) {
    FreeIn(60'000, 5000, 60'000);
    EXPECT_FALSE(MainRole().HasNews(News::Shop));
    Wait(5000);
    EXPECT_TRUE(MainRole().HasNews(News::Shop));
    // The server's list of news replaces the earlier one, but a free draw is worked out by the
    // client and has to remain.
    Receive(SNotifyNew());
    Frames();
    EXPECT_TRUE(MainRole().HasNews(News::Shop)) << "the server's list does not know of it";
}

TEST_F(CSolderGetDlgTest, CopperDrawsComeBackAfterDaysWithoutTheDialogOrTheServer) {
    FreeIn(0, 0, 0, 4);
    // With a silent server, only the client's own clock can bring the used draws back.
    SetAnswers(Answers::Off);
    MainRole().SetServerTime(Now() + 2 * server::World::Day);
    Open<CSolderGetDlg>();
    EXPECT_EQ(TextOf(Name("copper/word1")), "Free today: 5/5");
    MainRole().SetServerTime(Now() + server::World::Day);
    // This message arrives on the new day, so its 2 used draws count and are not reset as the 4
    // above were.
    FreeIn(0, 0, 0, 2);
    EXPECT_EQ(TextOf(Name("copper/word1")), "Free today: 3/5") << "these are draws of the new day";
}

TEST_F(CSolderGetDlgTest, TheCardComesASecondAfterTheDrawAndDrawsTheSameTierAgain) {
    Open<CSolderGetDlg>();
    Tap(Name("silver/ok"));
    EXPECT_TRUE(IsShown("texiao"));
    EXPECT_FALSE(CGameUImanager::GetInstance()->getUIEffectsByWindow(nullptr).empty());
    // The card is due after about one second: not yet at 700 ms, but there at 1100.
    Wait(700);
    EXPECT_FALSE(IsShown("militaryinformation"));
    Wait(400);
    EXPECT_TRUE(IsShown("militaryinformation"));
    // The first draw was free, so only the repeat from the card costs 98. The role starts with
    // five heroes, which makes seven after two draws.
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, 20000);
    EXPECT_EQ(TextOf("militaryinformation/mid/oncemore/price"), "98");
    Tap("militaryinformation/mid/oncemore");
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, 20000 - 98);
    EXPECT_EQ(MainRole().GetHeroColumn().GetAll().size(), 7u);
}

TEST_F(CSolderGetDlgTest, TenDrawsShowNineAndACardAndLeaveTheFreeOnes) {
    Open<CSolderGetDlg>();
    Tap(Name("gold/shilianchou"));
    Wait(1100);
    Tap("Root/back/confirm/in");
    EXPECT_TRUE(IsShown("militaryinformation/mid/shilian"));
    EXPECT_EQ(MainRole().GetHeroColumn().GetAll().size(), 15u);
    Tap("militaryinformation/mid/shilian");
    EXPECT_EQ(MainRole().GetHeroColumn().GetAll().size(), 25u);
    Wait(1100);
    Tap("Root/back/confirm/in");
    Tap("militaryinformation/trans");
    // Ten draws at once are paid for, so the free draws of gold and copper are still there after
    // two rounds.
    EXPECT_EQ(TextOf(Name("gold/word1")), "Free draw!");
    EXPECT_EQ(TextOf(Name("copper/word1")), "Free today: 5/5");
}

TEST_F(CSolderGetDlgTest, AFreeDrawIsCountedAndFollowedByAPause) {
    Open<CSolderGetDlg>();
    for (const auto& [button, price] :
         {std::pair("gold/ok", "298"), {"silver/ok", "98"}, {"copper/ok", "10"}}) {
        Tap(Name(button));
        Wait(1100);
        EXPECT_EQ(TextOf("militaryinformation/mid/oncemore/price"), price);
        Tap("militaryinformation/trans");
        EXPECT_TRUE(IsShown("topcontrol/base")) << "the card hides the status bar";
    }
    EXPECT_EQ(Filled::In("militarystyle"), R"(/case/copper/time: 09:..
/case/copper/word1: Next free draw
/case/copper/yuanbao: 10
/case/gold/time: 47:59:..
/case/gold/word1: Next free draw
/case/gold/yuanbao: 298
/case/silver/time: 23:59:..
/case/silver/word1: Next free draw
/case/silver/yuanbao: 98
)");
    // An hour is longer than the copper pause of ten minutes, and one of the five draws has been
    // used.
    Wait(server::World::Hour);
    EXPECT_EQ(TextOf(Name("copper/word1")), "Free today: 4/5");
}

TEST_F(CSolderGetDlgTest, WhatAnswersSomethingElseAllowsNoSecondDraw) {
    Open<CSolderGetDlg>();
    SetAnswers(Answers::Off);
    // Tells whether a tap really sends a request: 1 if drawing is allowed, 0 while an earlier
    // request still waits for its answer.
    const auto draws = [this] {
        ForgetSent();
        Tap(Name("silver/ok"));
        return Sent<hero::CSelectHero>().size();
    };
    EXPECT_EQ(draws(), 1u);
    Receive(SNotifyNew());
    EXPECT_TRUE(IsWaiting());
    Receive(msg::SSendMsgNotify());
    EXPECT_EQ(draws(), 0u);
    // Too little gold is a real answer to the draw and ends the waiting, unlike the two messages
    // before it.
    Receive(attr::SYuanbaoNotEnough());
    Tap("confirm2/queren");
    EXPECT_EQ(draws(), 1u) << "the first was refused";
    // Without an answer the lock gives way after a while, so a lost reply cannot block drawing for
    // good.
    Wait(5000);
    EXPECT_EQ(draws(), 1u) << "no answer comes any more";
    SetAnswers(Answers::On);
    Reconnect();
    Open<CSolderGetDlg>();
    EXPECT_EQ(draws(), 1u);
}

TEST_F(CSolderGetDlgTest, AHeroThatTheRoleLacksHasNoCard) {
    hero::SSelectHero draw;
    draw.heroKey = 999;
    Receive(draw);
    hero::SSummonHero summons;
    summons.heroKey = 999;
    Receive(summons);
    EXPECT_EQ(CHeroInfoDlg::m_sSingletonDlg, nullptr);
}

TEST_F(CSolderGetDlgTest, MarksWhatIsFreeHereAndOnTheButtonOfThePage) {
    constexpr const char* Mark = "maincontrol/market/nshangcheng";
    Open<CSolderGetDlg>();
    // Gold and copper end half a minute past a full minute, so the minutes in the listing do not
    // change while the frames run.
    FreeIn(3'750'000, 0, 150'000);
    EXPECT_EQ(Filled::In("militarystyle"), R"(/case/copper/time: 02:..
/case/copper/word1: Next free draw
/case/copper/yuanbao: 10
/case/gold/time: 01:02:..
/case/gold/word1: Next free draw
/case/gold/yuanbao: 298
/case/silver/n: shown
/case/silver/word1: Free draw!
/case/silver/yuanbao: 0
)");
    EXPECT_TRUE(IsShown(Mark));
    // Now no tier is free, and the mark on the page's button must go out as well.
    FreeIn(3'750'000, 60'000, 150'000);
    EXPECT_FALSE(IsShown(Mark));
}

}  // namespace
