/*
 * Drives the fragment dialog as a player would: a test fills the role's fragment bag on the
 * server, enters the game, opens the dialog, taps windows by their paths and reads back texts,
 * visibility or the messages sent. The bag is filled before Enter(), and OpenWith() keeps that
 * order. Rows of the list count from 0 and cells within a row from 1, so beas2 of 0suipianitem
 * holds the second kind. Where the server's own answers would disturb a scene, a test holds them
 * or switches them off and passes its own messages to Receive().
 */
#include "game/stages/modes/CFragmentDlg.h"

#include "game/home/shared/Screens.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::chips::msg;

namespace {

constexpr int Piece = 4151;  // four of these pieces make one item

class CFragmentDlgTest : public ScreenTest {
protected:
    // Opens the dialog. `counts`: how many fragments the role owns of the kind `Piece`, of the next
    // kind and so on; it owns no others.
    CFragmentDlg& OpenWith(const std::vector<int>& counts) {
        server::Player& player = RoleOf("veteran");
        player.role.bags[item::BagTypes::Fragments].items.clear();
        // The counts go to consecutive item ids: {3, 2} gives three of 4151 and two of 4152.
        int kind = Piece;
        for (const int count : counts) server::giveItem(player, kind++, count);
        Enter();
        return Open<CFragmentDlg>();
    }
};

// Starts one piece short of a set, so the cell cannot compose yet. The fourth piece then makes
// composing possible, and as 4 - 4 leaves no fragment, the list must give way to the window
// `none`.
TEST_F(CFragmentDlgTest, ComposesAWholeSetAndHidesTheEmptyList) {
    OpenWith({3});
    EXPECT_EQ(TextOf("0suipianitem/beas1/shuliang1"), "3/4");
    EXPECT_FALSE(IsShown("0suipianitem/beas1/he1"));
    EXPECT_FALSE(IsShown("0suipianitem/beas1/suipiandi2"));
    // Exactly one match for each pattern means that the three unused cells of the row contribute
    // none of these parts.
    for (const char* part : {"item", "mingzi", "shuliang", "duohe"})
        EXPECT_EQ(TextsOf(std::string("0suipianitem/*/") + part + "*").size(), 1u) << part;
    EXPECT_EQ(PropertyOf("suipian/wuqi", "Selected"), "True");

    // 4101 is the item that four of Piece make. The role may own some already, so the test
    // compares with the count from before.
    const int wholes = server::countItems(Role(), 4101);
    server::giveItem(Role(), Piece);
    Tap("0suipianitem/beas1/he1");
    EXPECT_EQ(server::countItems(Role(), 4101), wholes + 1);
    EXPECT_FALSE(IsShown("suipian/case1/wupin"));
    EXPECT_TRUE(IsShown("suipian/case1/none"));
}

// Five kinds need two rows: 4151 to 4154 fill the first, and 4155 starts the second. The kinds
// also cover two sizes of a set, four pieces for the first three and six for the others.
TEST_F(CFragmentDlgTest, EachRowShowsFourFragments) {
    OpenWith({3, 2, 4, 1, 1});
    EXPECT_EQ(Filled::In("suipian", "suipiannew"), R"(/case1/beiqiangcishu: 0/5
/case1/qiangduoshuliang: 10
/wuqi: Selected=True
)");
    // The hidden button depends on the count. At 3/4, 2/4 and 1/6 it is he, at 4/4 it is duohe, so
    // a cell offers either composing or the search for holders.
    EXPECT_EQ(Filled::In("0suipianitem"), R"(/beas1/he1: hidden
/beas1/item1: frame=newcontrol11/wupinkuang4 icon=newicon0/1121
/beas1/mingzi1: Cinder Hammer shard
/beas1/shuliang1: 3/4
/beas2/he2: hidden
/beas2/item2: frame=newcontrol11/wupinkuang4 icon=newicon0/1122
/beas2/mingzi2: Cinder Plate shard
/beas2/shuliang2: 2/4
/beas3/duohe3: hidden
/beas3/item3: frame=newcontrol11/wupinkuang4 icon=newicon0/1123
/beas3/mingzi3: Cinder Ram shard
/beas3/shuliang3: 4/4
/beas4/he4: hidden
/beas4/item4: frame=newcontrol11/wupinkuang4 icon=newicon0/1124
/beas4/mingzi4: Forgefire Hammer shard
/beas4/shuliang4: 1/6
)");
    EXPECT_EQ(Filled::In("1suipianitem"), R"(/beas1/he1: hidden
/beas1/item1: frame=newcontrol11/wupinkuang4 icon=newicon0/1125
/beas1/mingzi1: Forgefire Plate shard
/beas1/shuliang1: 1/6
/beas1/suipiandi2: hidden
/beas1/suipiandi3: hidden
/beas1/suipiandi4: hidden
)");
}

TEST_F(CFragmentDlgTest, StandInsAmongTheFragmentsCompleteASetOnlyWhenTheyAreCounted) {
    server::Player& player = RoleOf("veteran");
    auto& fragments = player.role.bags[item::BagTypes::Fragments].items;
    fragments.clear();
    server::giveItem(player, Piece, 3);
    // Copies a valid fragment and changes only what must differ. The key goes up by one, because
    // the original stays in the same bag and would otherwise share it.
    Item standIn = fragments.back();
    standIn.itemId = 3471;
    standIn.itemNum = 1;
    ++standIn.itemKey;
    fragments.push_back(standIn);
    Allow("3471");  // reported as a flaw, because this item is no fragment in the demo's tables
    Enter();

    auto& dialog = Open<CFragmentDlg>();
    // The test does not rely on the order of the two items. The piece is in the first cell if that
    // shows 3/4, otherwise in the second, and this is looked up again at each call.
    const auto piece = [this](const std::string& button) {
        const bool isFirst = TextOf("0suipianitem/beas1/shuliang1") == "3/4";
        return "0suipianitem/*/" + button + (isFirst ? "1" : "2");
    };
    EXPECT_FALSE(IsShown(piece("he")));
    dialog.RefreshBtn();
    EXPECT_TRUE(IsShown(piece("he")));
    EXPECT_FALSE(IsShown(piece("duohe")));
}

TEST_F(CFragmentDlgTest, ShowsTheHoldersThoughAnItemComesWithThem) {
    OpenWith({2});
    // While answers are held, the new piece and the reply to the tap both wait, so they arrive
    // together at Answers::On. The change of the bag must not replace the holders with the list,
    // yet the list must count the piece afterwards: 2 + 1 gives 3/4.
    SetAnswers(Answers::Held);
    server::giveItem(Role(), Piece);
    Tap("0suipianitem/beas1/duohe1");
    SetAnswers(Answers::On);
    EXPECT_TRUE(IsShown("suipian/case1/qiangduo"));
    EXPECT_FALSE(IsShown("suipian/case1/wupin"));
    Tap("suipian/case1/fanhui");
    EXPECT_FALSE(IsShown("suipian/case1/qiangduo"));
    EXPECT_FALSE(IsShown("suipian/case1/fanhui"));
    EXPECT_EQ(TextOf("0suipianitem/beas1/shuliang1"), "3/4");
}

TEST_F(CFragmentDlgTest, OkLeadsHome) {
    OpenWith({3}).HandleOK();
    EXPECT_FALSE(IsShown("suipian"));
    EXPECT_TRUE(IsShown("maininterface"));
}

TEST_F(CFragmentDlgTest, AFightsEndAsksForAPieceThatHasGoneMeanwhile) {
    OpenWith({3});
    ForgetSent();
    // No piece has been chosen yet, so the end of a fight has nothing to ask for.
    Receive(SChipsFight());
    EXPECT_TRUE(SentTypes().empty());

    Tap("0suipianitem/beas1/duohe1");
    const CGetChipsRoleInfo first = Sent<CGetChipsRoleInfo>().at(0);
    // The chosen piece leaves the bag before the next fight ends. The repeated request must
    // therefore take its id and key from what the dialog kept since the tap, as the bag can no
    // longer supply them.
    server::takeItems(Role(), Piece, 3);
    Frames(2);
    SetAnswers(Answers::Off);
    ForgetSent();
    Receive(SChipsFight());
    EXPECT_EQ(SentTypes(), (std::vector<uint32_t>{CGetChipsRoleInfo::TYPE, CGetChipsInfo::TYPE}));
    EXPECT_EQ(Sent<CGetChipsRoleInfo>().at(0).itemId, Piece);
    EXPECT_EQ(Sent<CGetChipsRoleInfo>().at(0).itemKey, first.itemKey);
}

TEST_F(CFragmentDlgTest, EachRowFightsItsOwnChallenger) {
    OpenWith({3});
    SetAnswers(Answers::Off);
    // This is 2147483653, which does not fit into a signed 32-bit integer. A role id that is
    // narrowed on its way into the fight request would fail the check below.
    const int64_t farId = (int64_t{1} << 31) + 5;
    SGetChipsRoleInfo holders;
    holders.roles.resize(1);  // an entry without a hero, which gets no row
    // Rows count from 0 and skip the entry without a hero: levels 1 to 13 get rows 0 to 12, and
    // Eve gets row 13. Hence buy1 in row 1 must send level 2.
    for (int16_t level = 1; level <= 13; ++level)
        holders.roles.push_back({0, 0, L"", level, 18001});
    holders.roles.push_back({1, farId, L"Eve", 20, 9101, 2, 0, 0, 4});
    Receive(holders);

    EXPECT_EQ(TextsOf("*suipianchangeitem/item").size(), 7u) << "a button brings the others";
    EXPECT_EQ(TextOf("1suipianchangeitem/item"), "Hired Sword");
    Tap("1suipianchangeitem/buy1");
    Receive(SChipsFight());
    // The fourteen rows come in two lots of seven, so row 13 can be tapped only after this.
    Tap("0Button");
    Tap("13suipianchangeitem/buy1");
    ASSERT_EQ(Sent<CChipsFight>().size(), 2u);
    EXPECT_EQ(Sent<CChipsFight>()[0].level, 2);
    EXPECT_EQ(Sent<CChipsFight>()[1].roleId, farId);
    EXPECT_EQ(Sent<CChipsFight>()[1].kind, 1);
}

TEST_F(CFragmentDlgTest, OtherHoldersAreListedFromTheFirst) {
    OpenWith({3, 1});
    SetAnswers(Answers::Off);
    SGetChipsRoleInfo holders;
    holders.roles = {{0, 0, L"", 5, 18001, 1, 0, 0, 2},
                     {1, 77, L"Eve", 20, 9101, 2, 0, 0, 4},
                     {1, 78, L"Fay", 21, 9102, 0, 0, 0, 4}};
    // Pads the list to twelve entries with copies of Fay, so that there is something to scroll.
    holders.roles.resize(12, holders.roles.back());
    const std::string list = "suipian/case1/qiangduo";
    // Scrolls down first, so that a position of 0 afterwards proves a reset and not just an
    // untouched list. As answers are off, the holders must be delivered by hand after the tap.
    const auto returnsToTop = [&](const std::string& button) {
        WindowOf(list).setProperty("VertScrollPosition", "1");
        Tap(button);
        Receive(holders);
        return PropertyOf(list, "VertScrollPosition") == "0.000000";
    };
    Tap("0suipianitem/beas1/duohe1");
    Receive(holders);
    EXPECT_EQ(Filled::In("suipian", "suipiannew"), R"(/case1/beiqiangcishu: 0/5
/case1/fanhui: shown
/case1/huanyipi: shown
/case1/qiangduo: shown
/case1/qiangduoshuliang: 10
/case1/wupin: hidden
/wuqi: Selected=True
)");
    // An entry without a name appears as Hired Sword. The sixth value selects the image of pinjie,
    // 1 here and 2 for Eve, while 0 hides it for Fay. The last value selects the frame, 2 here and
    // 4 for Eve.
    EXPECT_EQ(Filled::In("0suipianchangeitem"), R"(/buy2: 5
/item: Hired Sword
/item1: frame=newcontrol11/wupinkuang2 icon=rolehead/9105
/pinjie: Image=maincontrol21/lv1new
/zhenyingicon: Image=newbattle11/Zhanlight
)");
    EXPECT_EQ(Filled::In("1suipianchangeitem"), R"(/buy2: 20
/item: Eve
/item1: frame=newcontrol11/wupinkuang4 icon=rolehead/9101
/pinjie: Image=maincontrol21/zi2new
/zhenyingicon: Image=newbattle11/Zchulight
)");
    EXPECT_FALSE(IsShown("2suipianchangeitem/pinjie")) << "this hero has no grade yet";
    EXPECT_TRUE(returnsToTop("suipian/case1/huanyipi"));
    EXPECT_EQ(Sent<CRefreshChipsRoleInfo>().at(0).itemId, Piece);
    Tap("suipian/case1/fanhui");
    EXPECT_TRUE(returnsToTop("0suipianitem/beas2/duohe2"));
    // Index 1, because the tap on duohe1 sent the first request of this type.
    EXPECT_EQ(Sent<CGetChipsRoleInfo>().at(1).itemId, Piece + 1);
}

TEST_F(CFragmentDlgTest, WithoutSnatchesItOffersMore) {
    OpenWith({3}).InitNum(10, 2, 0);
    EXPECT_EQ(TextOf("suipian/case1/beiqiangcishu"), "2/5");
    Tap("0suipianitem/beas1/duohe1");
    Tap("0suipianchangeitem/buy1");
    EXPECT_TRUE(IsShown("confirm2"));
    EXPECT_TRUE(Sent<CChipsFight>().empty());
}

TEST_F(CFragmentDlgTest, ATruceTakesACardAndRunsOut) {
    OpenWith({3});
    // Leaves a single card, so the first tap uses it up and the last one finds none.
    server::takeItems(Role(), 3006, server::countItems(Role(), 3006) - 1);
    Tap("suipian/case1/mianzhan");
    // Stops 30 seconds before the eight hours are over. The steps in between take a moment too, so
    // the clock reads 00:2x, and its last digit is left out of the comparison.
    Wait(8 * server::World::Hour - 30'000);
    EXPECT_EQ(TextOf("suipian/case1/shunfighttime").substr(0, 4), "00:2");
    Tap("0suipianitem/beas1/duohe1");
    EXPECT_FALSE(IsShown("suipian/case1/shengyumianzhan")) << "the page of the holders";
    // The new dialog must show the rest of the running truce, so the countdown cannot live in the
    // closed one.
    CFragmentDlg::CloseDialog();
    Open<CFragmentDlg>();
    EXPECT_TRUE(IsShown("suipian/case1/shengyumianzhan"));
    Wait(30'000);
    EXPECT_FALSE(IsShown("suipian/case1/shengyumianzhan"));
    Tap("suipian/case1/mianzhan");
    EXPECT_EQ(LastTip(), "免战牌数量不足，请前往商城购买");
}

}  // namespace
