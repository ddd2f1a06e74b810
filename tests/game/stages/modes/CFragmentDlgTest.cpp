#include "game/stages/modes/CFragmentDlg.h"

#include "game/home/shared/Screens.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::chips::msg;

namespace {

constexpr int Piece = 4151;  // four of these pieces make one item

class CFragmentDlgTest : public ScreenTest {
protected:
    // Opens the dialog for a role that owns this many fragments of the kind `Piece`, and no others.
    CFragmentDlg& OpenWith(int pieces) {
        server::Player& player = RoleOf("veteran");
        player.role.bags[item::BagTypes::Fragments].items.clear();
        server::giveItem(player, Piece, pieces);
        Enter();
        return Open<CFragmentDlg>();
    }
};

TEST_F(CFragmentDlgTest, ComposesAWholeSetAndHidesTheEmptyList) {
    OpenWith(3);
    EXPECT_EQ(TextOf("0suipianitem/beas1/shuliang1"), "3/4");
    EXPECT_FALSE(IsShown("0suipianitem/beas1/he1"));
    EXPECT_FALSE(IsShown("0suipianitem/beas1/suipiandi2"));
    for (const char* part : {"item", "mingzi", "shuliang", "duohe"})
        EXPECT_EQ(TextsOf(std::string("0suipianitem/*/") + part + "*").size(), 1u) << part;
    EXPECT_EQ(PropertyOf("suipian/wuqi", "Selected"), "True");

    const int wholes = server::countItems(Role(), 4101);
    server::giveItem(Role(), Piece);
    Tap("0suipianitem/beas1/he1");
    EXPECT_EQ(server::countItems(Role(), 4101), wholes + 1);
    EXPECT_FALSE(IsShown("suipian/case1/wupin"));
    EXPECT_TRUE(IsShown("suipian/case1/none"));
}

TEST_F(CFragmentDlgTest, StandInsAmongTheFragmentsCompleteASetOnlyWhenTheyAreCounted) {
    server::Player& player = RoleOf("veteran");
    auto& fragments = player.role.bags[item::BagTypes::Fragments].items;
    fragments.clear();
    server::giveItem(player, Piece, 3);
    Item standIn = fragments.back();
    standIn.itemId = 3471;
    standIn.itemNum = 1;
    ++standIn.itemKey;
    fragments.push_back(standIn);
    Allow("3471");  // reported as a flaw, because this item is no fragment in the demo's tables
    Enter();

    auto& dialog = Open<CFragmentDlg>();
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
    OpenWith(2);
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
    OpenWith(3).HandleOK();
    EXPECT_FALSE(IsShown("suipian"));
    EXPECT_TRUE(IsShown("maininterface"));
}

TEST_F(CFragmentDlgTest, AFightsEndAsksForAPieceThatHasGoneMeanwhile) {
    OpenWith(3);
    ForgetSent();
    Receive(SChipsFight());
    EXPECT_TRUE(SentTypes().empty());

    Tap("0suipianitem/beas1/duohe1");
    const CGetChipsRoleInfo first = Sent<CGetChipsRoleInfo>().at(0);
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
    OpenWith(3);
    SetAnswers(Answers::Off);
    const int64_t farId = (int64_t{1} << 31) + 5;
    SGetChipsRoleInfo holders;
    holders.roles.resize(1);  // an entry without a hero, which gets no row
    for (int16_t level = 1; level <= 13; ++level)
        holders.roles.push_back({0, 0, L"", level, 18001});
    holders.roles.push_back({1, farId, L"Eve", 20, 9101, 2, 0, 0, 4});
    Receive(holders);

    EXPECT_EQ(TextsOf("*suipianchangeitem/item").size(), 7u) << "a button brings the others";
    EXPECT_EQ(TextOf("1suipianchangeitem/item"), "Hired Sword");
    Tap("1suipianchangeitem/buy1");
    Receive(SChipsFight());
    Tap("0Button");
    Tap("13suipianchangeitem/buy1");
    ASSERT_EQ(Sent<CChipsFight>().size(), 2u);
    EXPECT_EQ(Sent<CChipsFight>()[0].level, 2);
    EXPECT_EQ(Sent<CChipsFight>()[1].roleId, farId);
}

TEST_F(CFragmentDlgTest, WithoutSnatchesItOffersMore) {
    OpenWith(3).InitNum(10, 2, 0);
    EXPECT_EQ(TextOf("suipian/case1/beiqiangcishu"), "2/5");
    Tap("0suipianitem/beas1/duohe1");
    Tap("0suipianchangeitem/buy1");
    EXPECT_TRUE(IsShown("confirm2"));
    EXPECT_TRUE(Sent<CChipsFight>().empty());
}

TEST_F(CFragmentDlgTest, ATruceTakesACardAndRunsOut) {
    OpenWith(3);
    server::takeItems(Role(), 3006, server::countItems(Role(), 3006) - 1);
    Tap("suipian/case1/mianzhan");
    Wait(8 * server::World::Hour - 30'000);
    EXPECT_EQ(TextOf("suipian/case1/shunfighttime").substr(0, 4), "00:2");
    CFragmentDlg::CloseDialog();
    Open<CFragmentDlg>();
    EXPECT_TRUE(IsShown("suipian/case1/shengyumianzhan"));
    Wait(30'000);
    EXPECT_FALSE(IsShown("suipian/case1/shengyumianzhan"));
    Tap("suipian/case1/mianzhan");
    EXPECT_EQ(LastTip(), "免战牌数量不足，请前往商城购买");
}

}  // namespace
