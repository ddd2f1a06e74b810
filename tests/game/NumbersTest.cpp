// The numbers on the screen are true. After an action, the open page, the status bar and the marks
// on buttons show the same as after a new login. The same holds for a page that stays open until
// the next day. The price that was shown is what was paid.
#include <gmock/gmock.h>

#include "demo/server/Stats.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "tests/game/PageLooks.h"
#include "tests/game/ScreenTest.h"

using server::Currency;

namespace {

// `road`, `asks` and `act` are lines of play scripts, which are played in this order.
struct Action {
    // Also becomes the last part of the test's name, so it must be unique in the table and consist
    // of letters, digits or underscores, as GoogleTest demands.
    const char* name;
    // It is played a second time after the new login, so it must still work once `act` has changed
    // the role, for example when an item was sold or a hero replaced.
    const char* road;  // leads from the home screen to the page; `act` ends on the same page
    const char* act;
    // `price` is the window that shows the cost. The test reads it after `asks` and before `act`.
    // Without `price`, the cost is not checked.
    const char* price = nullptr;
    // The balance of this currency is compared before and after `act`. It has no effect on the
    // result when `price` is null.
    Currency currency = Currency::Gold;
    // Both tests play it, even where no price is checked, because `act` may start from the window
    // that it opens.
    const char* asks = "";
};

// A macro, because only literals can be joined to the script before it at compile time. It begins
// with a line break, so the text in front of it must end without one. Waiting until the reward is
// gone keeps the next line, or the reading of the page, from meeting a window that is still
// closing.
#define CLOSE_REWARD "\n tap battlereward/sure\n gone battlereward"

// A row lists name, road, act, price, currency and asks, so `asks` stands last although it is
// played before `act`. In "Shop", `asks` taps the buy button, the price is read from the item, and
// `act` confirms the purchase. Where `act` wanders off, as in "ChangeTroop", it must walk back to
// the page where the road ended, since that page is compared. Each row yields two tests.
const Action Actions[] = {
    // --- Buying
    {"Shop", "tap maininterface/face/shop", "tap buyconfirm/queren" CLOSE_REWARD,
     "0mainpackitem/price", Currency::Gold, "tap 0mainpackitem/buy"},
    {"VipShop", "tap maininterface/face/shop\n tap shop/button11",
     "tap buyconfirm/queren" CLOSE_REWARD, "0mainpackitem/price", Currency::Gold,
     "tap 0mainpackitem/buy"},
    {"SoulShop", "tap maininterface/face/xiake\n tap military/exchange\n show 0mainpackitem",
     "tap 0mainpackitem/buy" CLOSE_REWARD, "0mainpackitem/price", Currency::Souls},
    {"LadderShop",
     "tap maincontrol/battle\n show *tiantiitem\n tap tianti/case/tiaozhan1\n show 0mainpackitem",
     "tap 0mainpackitem/buy" CLOSE_REWARD, "0mainpackitem/price", Currency::LadderScore},
    {"Market", "tap maininterface/face/exchange\n show 0exchangeitem",
     "tap-row *exchangeitem/buy War Diary" CLOSE_REWARD},
    {"FriendshipShop", "tap maininterface/face/exchange\n tap exchange/youqingduihuan",
     "tap-row *exchangeitem/buy Hot Stew" CLOSE_REWARD},
    {"Stamina", "show topcontrol/di/addti", "tap confirm2/queren1", "confirm2/case/text",
     Currency::Gold, "tap topcontrol/di/addti"},

    // --- Equipment
    {"Enhance", "tap maininterface/face/equip\n tap-row *equipitem/strong Held by Pell",
     "tap equipstrong/case/ok", "equipstrong/case/tips/info", Currency::Silver},
    {"EnhanceAtOnce", "tap maininterface/face/equip\n show *equipitem",
     "tap-row *equipitem/strong Held by Pell\n tap equipstrong/case/yijian\n"
     "tap equipstrong/case/cansel"},
    {"Recast", "tap maininterface/face/equip\n tap-row *equipitem/casting Held by Pell",
     "tap equipcast/case/ok"},
    {"SellEquipment", "tap maininterface/face/equip\n tap equip/background/title/d",
     "tap 0equipsaleitem/check\n tap 1equipsaleitem/check\n tap equipsale/sure"},
    {"Wear", "tap maincontrol/zhenxing\n tap roleinformation/case/headback/list/head1",
     "tap roleinformation/case/skill21\n tap equiptips/change\n"
     "tap-row *equipsaleitem/check Redriver Ram\n tap equipsale/sure"},
    {"TrainSkill", "tap maincontrol/zhenxing\n tap roleinformation/case/headback/list/head1",
     "tap roleinformation/case/skill0\n tap equiptips/strong\n tap skillstrong/case/item0\n"
     "tap 0equipsaleitem/check\n tap 1equipsaleitem/check\n tap 2equipsaleitem/check\n"
     "tap 3equipsaleitem/check\n tap equipsale/sure\n tap skillstrong/case/ok\n"
     "tap skillstrong/case/cansel"},
    {"ChangeName", "tap maininterface/face/beibao",
     "tap-row *mainpackitem/use New Papers\n tap randomname2/name\n back\n back\n back\n type Ned\n"
     "tap randomname2/ok\n gone randomname2"},
    {"UsePurse", "tap maininterface/face/beibao", "tap-row *mainpackitem/use Purse of Gold"},
    {"ReadDiaries", "tap maininterface/face/beibao",
     "tap-row *mainpackitem/use War Diary\n tap-row *mainpackitem/use War Diary\n"
     "tap-row *mainpackitem/use War Diary\n tap-row *mainpackitem/use War Diary\n"
     "tap-row *mainpackitem/use War Diary\n tap-row *mainpackitem/use War Diary\n"
     "tap-row *mainpackitem/use War Diary\n expect topcontrol/diban1/leveltext *31"},
    {"OpenPack", "tap maininterface/face/beibao",
     "tap-row *mainpackitem/use Captain's Bundle" CLOSE_REWARD},

    // --- Heroes
    {"Draw", "tap maincontrol/market",
     "tap militarystyle/case/copper/ok\n tap militaryinformation/trans"},
    {"DrawForGold", "tap maincontrol/market",
     "tap militarystyle/case/gold/ok\n tap militaryinformation/trans",
     "militarystyle/case/gold/yuanbao", Currency::Gold,
     "tap militarystyle/case/gold/ok\n tap militaryinformation/trans"},
    {"Cultivate", "tap maininterface/face/xiake\n tap-row *militaryitem/strong In the troop",
     "tap militarystrong/case/ok\n tap militarystrong/case/save"},
    {"CultivateForGold",
     "tap maininterface/face/xiake\n tap-row *militaryitem/strong In the troop\n"
     "tap militarystrong/case/tips/yuanbao",
     "tap militarystrong/case/ok\n tap militarystrong/case/save",
     "militarystrong/case/tips/yuanbaonum"},
    {"Evolve", "tap maininterface/face/xiake\n until 5militaryitem",
     "tap 0militaryitem/casting\n tap militaryevolution/case/add\n tap 0militarychooseitem/check\n"
     "tap militarychoose/sure\n tap militaryevolution/case/ok\n wait 2000\n"
     "tap militaryevolution/case/cansel"},
    {"SellHeroes", "tap maininterface/face/xiake\n tap military/case/sale",
     "tap mainpack/background/title/salebai\n tap militarychoose/sure"},
    {"DrawTen", "tap maincontrol/market",
     "tap militarystyle/case/gold/shilianchou\n until militaryinformation\n wait 1000\n"
     "tap Root/back/confirm/in\n tap militaryinformation/trans"},
    {"SellSouls", "tap maininterface/face/xiake\n tap military/aron\n tap military/case/sale",
     "tap 0militarychooseitem/check\n tap militarychoose/sure"},
    {"Summon", "tap maininterface/face/xiake\n tap military/aron",
     "tap 0militaryitem/strong\n tap militaryinformation/trans"},
    {"SwitchHero", "tap maincontrol/zhenxing\n tap roleinformation/case/headback/list/head1",
     "tap roleinformation/change\n tap-row *militarychooseitem/check Oddry\n"
     "tap militarychoose/sure\n until roleinformation"},
    {"ChangeTroop", "tap maincontrol/home\n tap maininterface/face/peiyuan",
     "tap teamoperation/change2\n tap-row *militarychooseitem/check Oddry\n"
     "tap militarychoose/sure\n tap teamoperation/sure\n gone teamoperation\n"
     "tap maincontrol/home\n tap maininterface/face/peiyuan"},

    // --- Claims
    {"SignIn", "tap maininterface/wodezhenrong/huodong\n tap 1eventitem/item",
     "tap event/case/qiandao/three/button" CLOSE_REWARD},
    {"LevelGift", "tap maininterface/wodezhenrong/huodong\n tap 2eventitem/item",
     "tap event/case/shengji/three/button1" CLOSE_REWARD},
    {"TopUpReward", "tap maininterface/wodezhenrong/huodong\n tap 4eventitem/item",
     "tap 1sumaddcashitem/buy" CLOSE_REWARD},
    {"SpendingReward",
     "tap maininterface/wodezhenrong/huodong\n tap 6eventitem/item\n show 1leijixiaohao",
     "tap 1leijixiaohao/btn_get" CLOSE_REWARD},
    {"Present", "tap maininterface/wodezhenrong/xinlu", "tap 1newrolerewarditem/buy" CLOSE_REWARD},
    {"Achievement", "tap topcontrol/di/di1/chengjiu\n tap chengjiu/case/tiaozhan1",
     "tap 0chengjiuitem/back/go" CLOSE_REWARD},
    {"BuyGold", "tap maininterface/face/gm2", "tap 1addcashitem/back/go"},
    {"BuyACard", "tap maininterface/face/gm2", "tap 7addcashitem/back/go"},
    {"TakeTheCardsGift", "tap maininterface/wodezhenrong/huodong\n tap 5eventitem/item",
     "tap maincontrol/home\n tap maininterface/face/gm2\n tap 7addcashitem/back/go\n wait 4000\n"
     "tap 7addcashitem/back/go1\n tap event/case/yueka/scroll_bk/btn_get" CLOSE_REWARD},
    {"Eat", "wait 3600000\n tap maininterface/wodezhenrong/huodong\n show 0eventitem",
     "tap event/case/liangcao/item1"},

    // --- The campaign
    {"Victory", "tap maincontrol/ladder\n show 0createcopylevelitem/back",
     "tap 0createcopylevelitem/back\n tap stageimageexp/list/sure\n tap juqing\n tap juqing\n"
     "until juqing/tishi\n tap juqing\n tap 0ZhuZhanXuanZeHaoYouItem/*ItemButton\n"
     "tap zhenxing1/kaishizhandou\n until battlereward 180\n tap battlereward/sure\n"
     "tap battlereward/close1"},
    {"Sweep",
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n show 3createcopylevelitem/back",
     "tap 3createcopylevelitem/back\n tap stageimageexp/list/saodang\n"
     "tap stageimageexp/list/reload"},
    {"Reset",
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n tap 3createcopylevelitem/back",
     "tap stageimageexp/list/saodang\n tap stageimageexp/list/reload\n"
     "tap 3createcopylevelitem/back\n tap stageimageexp/list/reload\n"
     "tap 3createcopylevelitem/back"},
    {"ClaimStars",
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n show 3createcopylevelitem/back",
     "tap createcopylevel/case/back/gettili"},

    // --- Play modes
    {"Wheel", "tap maininterface/face/gm1\n show luckytable/normal",
     "tap luckytable/normal\n until battlereward 20" CLOSE_REWARD},
    {"WheelForSilver", "tap maininterface/face/gm1\n show luckytable/normal",
     "tap luckytable/normal\n until battlereward 20" CLOSE_REWARD, "luckytable/normalmoney",
     Currency::Silver, "tap luckytable/normal\n until battlereward 20" CLOSE_REWARD},
    {"Reshuffle", "tap maininterface/face/gm1\n show luckytable/normal", "tap luckytable/agin",
     "luckytable/againmoney", Currency::Silver,
     "tap luckytable/normal\n until battlereward 20" CLOSE_REWARD},
    {"Truce", "tap maincontrol/richang\n tap bianqiang/case/silver/ok\n show 0suipianitem",
     "tap suipian/case1/mianzhan"},
    {"Snatch", "tap maincontrol/richang\n tap bianqiang/case/silver/ok\n show 0suipianitem",
     "tap 1suipianitem/beas3/duohe3\n tap 0suipianchangeitem/buy1\n"
     "until battlereward 120" CLOSE_REWARD "\n tap suipian/case1/fanhui\n"
     "tap 1suipianitem/beas3/he3" CLOSE_REWARD},
    {"RaidAward", "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button11\n show zhanmo",
     "tap zhanmo/*/zhandou/start\n tap zhenxing1/kaishizhandou\n"
     "until battlereward 120" CLOSE_REWARD "\n tap zhanmo/case/down\n"
     "tap 0xuezhanitem/buy" CLOSE_REWARD "\n tap zhanmo/case/image/zhandou/title1"},
    {"BloodBattle", "tap maincontrol/richang\n tap bianqiang/case/copper/ok\n until xuezhan",
     "tap xuezhan/case/image/zhandou/choose0\n tap zhenxing1/kaishizhandou\n"
     "until battlereward 180" CLOSE_REWARD},
    {"Inspire", "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button1",
     "tap tanxian/btn1", "tanxian/price"},
    {"Explore", "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button1",
     "tap tanxian/btn2\n until battlereward 120" CLOSE_REWARD},
    {"Train", "tap maincontrol/richang\n tap bianqiang/case/gold/ok\n show 0mtaskitem/back/go",
     "tap 0mtaskitem/back/go\n tap 0militarychooseitem/check\n tap militarychoose/sure\n"
     "until confirm4\n gone texiao\n tap confirm4/case/button\n gone confirm4",
     "0mtaskitem/back/price", Currency::Silver},
    {"ChallengeInTheLadder", "tap maincontrol/battle\n show *tiantiitem",
     "tap 1tiantiitem/back/go\n tap zhenxing1/kaishizhandou\n"
     "until battlereward 120" CLOSE_REWARD},

    // --- Friends
    {"AgreeToAFriend", "tap maininterface/face1/haoyou\n tap msglist/msglistcase/invite",
     "tap 0msgitem/go"},
    {"TakeStamina", "tap maininterface/face1/haoyou",
     "tap msglist/msglistcase/invite\n tap 0msgitem/go\n gone 2msgitem\n tap 0msgitem/go\n"
     "gone 1msgitem\n tap msglist/msglistcase/friend\n tap 0frienditem/back/give\n"
     "tap 1frienditem/back/del"},
    {"SendStaminaToAll", "tap maininterface/face1/haoyou",
     "tap msglist/msglistcase/invite\n tap 0msgitem/go\n gone 2msgitem\n"
     "tap msglist/msglistcase/friend\n tap msglist/background/titleback/ling\n"
     "tap msglist/background/titleback/song"},
    {"ThrowALetterAway", "tap topcontrol/di/di1/youjian\n until email", "tap 0msgitem/del"},
};

// GoogleTest finds this function through the namespace of Action and uses it to print the
// parameter. Without it, a failure would show the raw bytes of the struct.
void PrintTo(const Action& action, std::ostream* output) {
    *output << action.name;
}

// Both tests take the same path: prepare and enter, play the scripts of one action, keep the looks
// of the page, log in again and walk the road anew to compare. The looks reveal a page that was
// not refreshed, while the price and the status bar are checked against the role that the server
// holds.
class NumbersTest : public ScreenTest, public testing::WithParamInterface<Action> {
protected:
    static constexpr int HotStew = 3001;
    // The path is used as a key to drop this window from both looks before they are compared.
    static constexpr const char* AchievementMark = "topcontrol/di/di1/nchengjiu";
    // In milliseconds. The tests let at least this much time pass before they take looks, because
    // a tip still on the screen in one of two looks would count as a difference.
    static constexpr int UntilTipsHaveGone = 6000;

    // Prepares the role of "veteran" for the actions above, and lets it enter the world.
    server::Player& EnterPrepared() {
        // The role is changed on the server before it enters, so the game learns of the new
        // amounts with the login, and the preparation is not part of what the test measures.
        server::Player& role = RoleOf("veteran");
        // Stamina is for sale only when no stew is left.
        server::takeItems(role, HotStew, server::countItems(role, HotStew));
        // Gives the role something to pay with in "LadderShop", whose price is in this currency.
        server::give(role, Currency::LadderScore, 5000);
        server::take(role, Currency::Gold, 500);  // spending this much earns a reward
        return Enter();
    }

    // Expects the home screen of a fresh login, where the road begins. Only the road is played,
    // not `asks` or `act`, so `page` must have been taken where the road ends. It is passed by
    // value because a mark is erased from it here.
    void ExpectAsAnew(Looks page, const char* road) {
        Play(road);
        Wait(UntilTipsHaveGone);
        Looks anew = LooksOfAll();
        anew.erase(AchievementMark);  // not compared, since opening the achievements hides it
        page.erase(AchievementMark);
        ExpectSame(page, anew);
    }

    // Returns the last number in the window's text, or the last one before a slash: 40 in "Stamina
    // 20 for 40 gold", 10 in "10/2000".
    int64_t PriceIn(const std::string& window) {
        const std::string text = TextOf(window);
        std::smatch number;
        // Without a slash, find returns npos and substr keeps the whole text. The result needs a
        // name of its own, because the match holds iterators into this string and would dangle
        // with a temporary.
        const std::string offer = text.substr(0, text.find('/'));
        // The digits must be followed by nothing but non-digits up to the end. In "Stamina 20 for
        // 40 gold" the try at 20 fails because 40 follows, so the group is 40. The leftmost match
        // wins, so 120 is read whole and not as 20. A text without digits throws, which fails the
        // test instead of passing off some number as the price.
        if (!std::regex_search(offer, number, std::regex(R"((\d+)\D*$)")))
            throw std::runtime_error(text + " tells no price");
        return std::stoll(number[1]);
    }

    // Compares the screen with the server's role, so it also finds a number that would be wrong in
    // the same way after a new login. The texts must be the bare digits, without separators or
    // short forms.
    void ExpectTrueStatusBar() {
        // Some pages cover or hide the bar. Then there is nothing to compare and the check passes.
        if (!IsShown("topcontrol/textyuanbao")) return;
        const auto& role = Role().role;
        EXPECT_EQ(TextOf("topcontrol/textyinliang"), std::to_string(role.money));
        EXPECT_EQ(TextOf("topcontrol/textyuanbao"), std::to_string(role.yuanbao));
        EXPECT_EQ(TextOf("topcontrol/zhandouli"),
                  "战斗力 " + std::to_string(server::powerOf(Role())));
    }
};

TEST_P(NumbersTest, AreTrueAfter) {
    const Action& action = GetParam();
    // The reference is kept through the whole action, so both balances below are read from the
    // same live role on the server.
    server::Player& role = EnterPrepared();
    Play(action.road);
    Play(action.asks);
    // Read after `asks`, so that its own costs do not count. In "WheelForSilver", `asks` already
    // spins once and closes the reward, and only the second spin, played by `act`, is held against
    // the price.
    const int64_t balance = server::balance(role, action.currency);
    // The price has to be read before `act`, which may close the window or change the number in
    // it.
    const int64_t price = action.price ? PriceIn(action.price) : 0;
    Play(action.act);
    // Positive when the role has paid: from 1000 down to 960 gives 40. An `act` with a price must
    // not earn the same currency, since a gain would lower this number.
    const int64_t paid = balance - server::balance(role, action.currency);
    // A wrong price is only noted, so the looks are still compared afterwards and one run reports
    // both kinds of failure.
    EXPECT_TRUE(!action.price || price == paid) << price << " was shown, " << paid << " paid";
    Wait(UntilTipsHaveGone);
    ExpectTrueStatusBar();
    // Taken before the home screen opens, while the page that the action ended on is still there.
    const Looks page = LooksOfAll();
    // The home screen is opened in the old session, so that its marks and numbers come from what
    // the game was told along the way and not from a login.
    Open<CMainInterfaceNewDlg>();
    Wait(UntilTipsHaveGone);
    const Looks home = LooksOfAll();

    // The second login leaves the role on the server as the action made it, so differences from
    // here on come from the game.
    Enter();
    Wait(UntilTipsHaveGone);
    // The home screen is compared first, because the login ends there and the road below leaves
    // it.
    ExpectSame(home, LooksOfAll());
    ExpectAsAnew(page, action.road);
}

TEST_P(NumbersTest, AreTrueOnTheNextDay) {
    const Action& action = GetParam();
    EnterPrepared();
    Play(action.road);
    // Nothing is read from the price here, but many actions cannot go on without the window that
    // this opens.
    Play(action.asks);
    Play(action.act);
    // Together the two waits end 5 s after midnight with the page still open. They also outlast
    // the tips, so no further wait is needed before the looks are taken.
    Wait(World().untilNext(server::World::Day) - 5000);
    Wait(10'000);
    ExpectTrueStatusBar();
    const Looks page = LooksOfAll();

    Enter();
    Wait(UntilTipsHaveGone);
    // The road is walked on the new day as well, so both looks belong to the same date and differ
    // only if the open page kept something of yesterday.
    ExpectAsAnew(page, action.road);
}

// The empty first argument leaves the test names without a prefix, and the function puts the
// action's name where GoogleTest would put an index, as in NumbersTest.AreTrueAfter/Shop. One
// action can so be picked with a filter, and new rows do not rename the others.
INSTANTIATE_TEST_SUITE_P(, NumbersTest, testing::ValuesIn(Actions),
                         [](const auto& info) { return info.param.name; });

}  // namespace
