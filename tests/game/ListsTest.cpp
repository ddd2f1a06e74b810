// A list keeps its scroll position when the player taps a button in one of its rows.
#include "demo/server/Goods.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/game/ScreenTest.h"

namespace {

// `road` and `then` are commands for Play(), before and after the tap on `button`.
struct Tapped {
    // Becomes the last part of the test's name, so it must be unique and made only of letters and
    // digits.
    const char* name;
    const char* road;    // from the home screen to the list
    const char* button;  // in a row that is far down in the list
    // Fits rows whose tap leads straight to the reward window. An empty string plays no further
    // commands.
    const char* then = "tap battlereward/sure\n gone battlereward";
};

// Shop and VipShop have to confirm the purchase before the reward, so they replace the default
// `then`. BackFromTheHolders goes on to a second list and returns, so there the position must also
// outlast a change of lists.
const Tapped AllTapped[] = {
    {"Shop", "tap maininterface/face/shop", "9mainpackitem/buy",
     "tap buyconfirm/queren\n tap battlereward/sure\n gone battlereward"},
    {"VipShop", "tap maininterface/face/shop\n tap shop/button11", "5mainpackitem/buy",
     "tap buyconfirm/queren\n tap battlereward/sure\n gone battlereward"},
    {"SoulShop", "tap maininterface/face/xiake\n tap military/exchange", "5mainpackitem/buy"},
    {"LadderShop", "tap maincontrol/battle\n show *tiantiitem\n tap tianti/case/tiaozhan1",
     "5mainpackitem/buy"},
    {"Market", "tap maininterface/face/exchange", "6exchangeitem/buy"},
    {"FriendshipShop", "tap maininterface/face/exchange\n tap exchange/youqingduihuan",
     "5exchangeitem/buy"},
    {"Backpack", "tap maininterface/face/beibao", "9mainpackitem/use", ""},
    {"Fragments", "tap maincontrol/richang\n tap bianqiang/case/silver/ok",
     "4suipianitem/beas1/he1"},
    {"BackFromTheHolders", "tap maincontrol/richang\n tap bianqiang/case/silver/ok",
     "6suipianitem/beas1/duohe1", "show 0suipianchangeitem\n tap suipian/case1/fanhui"},
    {"TopUpRewards", "tap maininterface/wodezhenrong/huodong\n tap 4eventitem/item",
     "5sumaddcashitem/buy"},
    {"SpendingRewards", "tap maininterface/wodezhenrong/huodong\n tap 6eventitem/item",
     "5leijixiaohao/btn_get"},
    {"Achievements", "tap topcontrol/di/di1/chengjiu\n tap chengjiu/case/tiaozhan1",
     "5chengjiuitem/back/go"},
    {"Friends", "tap maininterface/face1/haoyou", "5frienditem/back/give", ""},
};

// GoogleTest finds this by argument-dependent lookup and prints the name in place of the bytes of
// the struct.
void PrintTo(const Tapped& tapped, std::ostream* output) {
    *output << tapped.name;
}

class ListsTest : public ScreenTest, public testing::WithParamInterface<Tapped> {
protected:
    // Climbs from the button through its parents. The nearest pane wins, so a list inside another
    // list gives its own bar. The pane owns the bar, so the reference is good only as long as the
    // pane lives.
    const GUI::Scrollbar& BarOfListAround(const std::string& button) {
        for (const GUI::Window* above = &WindowOf(button); above; above = above->getParent())
            if (const auto* pane = dynamic_cast<const GUI::ScrollablePane*>(above))
                return *pane->getVertScrollbar();
        throw std::runtime_error(button + " is in no list");
    }
};

TEST_P(ListsTest, StayInTheirPlaceAfter) {
    server::Player& role = RoleOf("master");
    server::give(role, server::Currency::LadderScore, 100'000);
    server::give(role, server::Currency::Gold, 100'000);
    role.role.chargeSum = 1'000'000;
    Enter("master");
    // Takes back half of the 100,000 given above, which leaves 50,000 for the purchases.
    server::take(role, server::Currency::Gold, 50'000);
    Play(GetParam().road);
    Play(std::string("show ") + GetParam().button);
    // The same bar is read again at the end, so the taps in between must not destroy the list.
    const GUI::Scrollbar& bar = BarOfListAround(GetParam().button);
    const float position = bar.getScrollPosition();
    // At 0, a list that jumps back to its top would pass unnoticed.
    ASSERT_GT(position, 0);
    Tap(GetParam().button);
    Play(GetParam().then);
    EXPECT_FLOAT_EQ(bar.getScrollPosition(), position);
}

// With the empty prefix, a test is called ListsTest.StayInTheirPlaceAfter/Shop.
INSTANTIATE_TEST_SUITE_P(, ListsTest, testing::ValuesIn(AllTapped),
                         [](const auto& info) { return info.param.name; });

}  // namespace
