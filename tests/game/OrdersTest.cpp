// Everything is paid for once, and each gift is claimed once, however soon the button is tapped
// again and however long the answer takes.
#include "game/shell/ui/CWaitingDlg.h"
#include "GUI/include/Window.h"
#include "platform/Clock.h"
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Exchange.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Heroes.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

// Plays hasty players against the running game and counts the requests that reach the server. One
// test pairs each row of a table of buttons with each tapping pattern: it plays a script up to the
// button, forgets what was sent on the way, taps one fixed place several times, and expects
// exactly one request of the row's type. Two more tests cover boxes that open under the finger:
// quick taps must not confirm such a box, while quick taps elsewhere in it still have to count.
// The taps are raw touches at screen positions, so they hit whatever window is there at that
// moment.
struct Order {
    // Becomes the first half of the test's name, so it may contain only letters and digits and has
    // to be unique within Orders.
    const char* name;
    // Compared with the types of the sent messages. Rows may share a type: Draw, DrawAgain and
    // DrawTen all expect CSelectHero.
    uint32_t request;
    // Empty if the button is already on the home screen, as for WheelPage. A road may send the
    // row's own request on its way, since the count starts only after it.
    const char* road;    // play script from the home screen to the button
    // Goes both to the script command "show" and to WindowOf(), so it has to be a name that both
    // accept.
    const char* button;  // sends the request
};

// Ends with a line break so that a row can append more commands, as CampBuff does. ACTIVITIES does
// the same.
#define CAMP_WAR "tap maincontrol/zhenyingzhan\n until zhenying/*/zimage/go 25\n"
// The beginning of a window name, not a script. The compiler joins it with the literal that
// follows: WAR_PAGE "guwu" is zhenying/case/image/zhandou/zimage/guwu.
#define WAR_PAGE "zhenying/case/image/zhandou/zimage/"
// Also works after other commands if those end with a line break, as in Meal, which waits first
// and then opens this page.
#define ACTIVITIES "tap maininterface/wodezhenrong/huodong\n show 0eventitem\n"
// Accepts an invitation with the same button as the Accept row before it turns to the friends'
// page, so the rows that use it start with a newly made friend. It has no line break at its end,
// so a row that appends a command has to add one.
#define FRIENDS                                                         \
    "tap maininterface/face1/haoyou\n tap msglist/msglistcase/invite\n" \
    "tap 0msgitem/go\n gone 2msgitem\n tap msglist/msglistcase/friend"

// Each row yields one test per entry of Hastes. A road has to stop just before the tap that sends
// the request: if it pressed the button itself, that request would be forgotten and the count
// would be wrong. Where a box asks for confirmation, the road opens the box and the button is the
// one inside it, as buyconfirm/queren is for Shop.
const Order Orders[] = {
    // --- Shops
    {"Shop", item::CBuyItem::TYPE, "tap maininterface/face/shop\n tap 0mainpackitem/buy",
     "buyconfirm/queren"},
    {"VipShop", item::CBuyVipItem::TYPE,
     "tap maininterface/face/shop\n tap shop/button11\n tap 0mainpackitem/buy",
     "buyconfirm/queren"},
    {"SoulShop", item::CBuyItem::TYPE, "tap maininterface/face/xiake\n tap military/exchange",
     "0mainpackitem/buy"},
    {"LadderShop", item::CBuyItem::TYPE,
     "tap maincontrol/battle\n show *tiantiitem\n tap tianti/case/tiaozhan1", "0mainpackitem/buy"},
    {"Market", item::CRequestTradeItem::TYPE, "tap maininterface/face/exchange",
     "0exchangeitem/buy"},
    {"MarketForAPiece", item::CRequestTradeItem::TYPE,
     "tap maininterface/face/exchange\n tap 8exchangeitem/buy\n tap 5equipsaleitem/check",
     "equipsale/sure"},
    {"MarketForAHero", item::CRequestTradeItems::TYPE,
     "tap maininterface/face/exchange\n tap-row *exchangeitem/buy Captain's Bundle\n"
     "tap 0militarychooseitem/check",
     "militarychoose/sure"},
    {"FriendshipShop", friends::shop::CBuyFriendItem::TYPE,
     "tap maininterface/face/exchange\n tap exchange/youqingduihuan", "0exchangeitem/buy"},
    {"Stamina", item::CRequestRecover::TYPE, "tap topcontrol/di/addti", "confirm2/queren1"},
    {"Gold", exchange::CRequestExchangeBill::TYPE, "tap maininterface/face/gm2",
     "1addcashitem/back/go"},
    {"MonthCard", exchange::CBuyMonthCard::TYPE,
     "tap maininterface/wodezhenrong/huodong\n tap 5eventitem/item", "event/case/yueka/btn_buyNow"},

    // --- Items
    {"Enhance", item::CRefineEquip::TYPE,
     "tap maininterface/face/equip\n tap-row *equipitem/strong Held by Pell",
     "equipstrong/case/ok"},
    {"Recast", item::CRenewEquip::TYPE,
     "tap maininterface/face/equip\n tap-row *equipitem/casting Held by Pell", "equipcast/case/ok"},
    {"SellEquipment", item::CSellItem::TYPE,
     "tap maininterface/face/equip\n tap equip/background/title/d\n tap 0equipsaleitem/check",
     "equipsale/sure"},
    {"TrainSkill", item::CLevelUpBindSkill::TYPE,
     "tap maincontrol/zhenxing\n tap roleinformation/case/headback/list/head1\n"
     "tap roleinformation/case/skill0\n tap equiptips/strong\n tap skillstrong/case/item0\n"
     "tap 0equipsaleitem/check\n tap equipsale/sure",
     "skillstrong/case/ok"},
    {"UseItem", item::CUseItem::TYPE, "tap maininterface/face/beibao", "0mainpackitem/use"},
    {"ChangeName", CChangeName::TYPE,
     "tap maininterface/face/beibao\n tap-row *mainpackitem/use New Papers\n"
     "tap randomname2/name\n back\n back\n back\n type Ned\n close-keyboard",
     "randomname2/ok"},

    // --- Heroes
    {"Draw", hero::CSelectHero::TYPE, "tap maincontrol/market", "militarystyle/case/gold/ok"},
    {"DrawAgain", hero::CSelectHero::TYPE,
     "tap maincontrol/market\n tap militarystyle/case/gold/ok\n show militaryinformation/mid/"
     "oncemore",
     "militaryinformation/mid/oncemore"},
    {"DrawTen", hero::CSelectHero::TYPE, "tap maincontrol/market",
     "militarystyle/case/gold/shilianchou"},
    {"Summon", hero::CSummonHero::TYPE, "tap maininterface/face/xiake\n tap military/aron",
     "0militaryitem/strong"},
    {"Cultivate", hero::CRequestXiulian::TYPE,
     "tap maininterface/face/xiake\n tap-row *militaryitem/strong In the troop",
     "militarystrong/case/ok"},
    {"CultivateMore", hero::CRequestXiulian::TYPE,
     "tap maininterface/face/xiake\n tap-row *militaryitem/strong In the troop\n"
     "tap militarystrong/case/yijianpeiyang",
     "buyconfirm/queren"},
    {"KeepCultivation", hero::CSaveXiulian::TYPE,
     "tap maininterface/face/xiake\n tap-row *militaryitem/strong In the troop\n"
     "tap militarystrong/case/ok",
     "militarystrong/case/save"},
    {"Evolve", hero::CUpgradeHero::TYPE,
     "tap maininterface/face/xiake\n tap 0militaryitem/casting\n tap militaryevolution/case/add\n"
     "tap 0militarychooseitem/check\n tap militarychoose/sure",
     "militaryevolution/case/ok"},
    {"SellHeroes", hero::CConsumeHero::TYPE,
     "tap maininterface/face/xiake\n tap military/case/sale\n tap 0militarychooseitem/check",
     "militarychoose/sure"},
    {"Rest", hero::CSleepWithBeauty::TYPE,
     "tap maininterface/face/beibao\n tap-row *mainpackitem/use Invitation\n tap-text Sefa",
     "whorehouse/go"},
    {"Train", task::CBeginHeroTimeTask::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/gold/ok\n tap 0mtaskitem/back/go\n"
     "tap 0militarychooseitem/check",
     "militarychoose/sure"},

    // --- The campaign
    {"Battle", stage::CFightStageBattle::TYPE,
     "tap maincontrol/ladder\n tap 0createcopylevelitem/back\n tap stageimageexp/list/sure\n"
     "tap juqing\n tap juqing\n until juqing/tishi\n tap juqing\n"
     "tap 0ZhuZhanXuanZeHaoYouItem/*ItemButton",
     "zhenxing1/kaishizhandou"},
    {"Sweep", stage::CMopUpStageBattle::TYPE,
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n tap 3createcopylevelitem/back",
     "stageimageexp/list/saodang"},

    // --- Play modes
    {"Wheel", play::turntable::CTurnTable::TYPE, "tap maininterface/face/gm1",
     "luckytable/special"},
    {"Reshuffle", play::turntable::CFlushTurnTable::TYPE,
     "tap maininterface/face/gm1\n tap luckytable/normal\n until battlereward 20\n"
     "tap battlereward/sure\n gone battlereward",
     "luckytable/agin"},
    {"Snatch", chips::msg::CChipsFight::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/silver/ok\n tap 1suipianitem/beas3/duohe3",
     "0suipianchangeitem/buy1"},
    {"Compose", chips::msg::CChipsCompose::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/silver/ok", "0suipianitem/beas1/he1"},
    {"RaidBoss", play::raidboss::CAttack::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button11\n"
     "tap zhanmo/*/zhandou/start",
     "zhenxing1/kaishizhandou"},
    {"RaidAward", play::CExchange::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button11\n"
     "tap zhanmo/*/zhandou/start\n tap zhenxing1/kaishizhandou\n until battlereward 120\n"
     "tap battlereward/sure\n gone battlereward\n tap zhanmo/case/down",
     "0xuezhanitem/buy"},
    {"Inspire", play::explore::CRequestGuWu::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button1", "tanxian/btn1"},
    {"Explore", play::explore::CExplore::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/luckydraw/button1", "tanxian/btn2"},
    {"LadderFight", fight::msg::CFightLadderRole::TYPE,
     "tap maincontrol/battle\n show *tiantiitem\n tap 1tiantiitem/back/go",
     "zhenxing1/kaishizhandou"},
    {"Boost", fight::msg::CAddBloodEffect::TYPE,
     "tap maincontrol/richang\n tap bianqiang/case/copper/ok\n"
     "tap xuezhan/case/image/zhandou/choose0\n tap zhenxing1/kaishizhandou\n"
     "until battlereward 180\n tap battlereward/sure\n gone battlereward",
     "xuezhan/case/image/buff/gongjitisheng"},

    // --- The camp war
    {"Cheer", campwar::msg::CAddCampWarBuff::TYPE, CAMP_WAR, WAR_PAGE "guwu"},
    {"CampExchange", campwar::msg::CBuyCampWarItem::TYPE,
     "tap maincontrol/zhenyingzhan\n tap zhenying/case/up", "0exchangeitem/buy"},
    {"CampBuff", campwar::msg::CAddAllCampWarBuff::TYPE, CAMP_WAR "tap zhenying/*/zimage/go",
     WAR_PAGE "gongji"},

    // --- Claims
    {"Meal", task::CGetLiangCao::TYPE, "wait 3600000\n" ACTIVITIES, "event/case/liangcao/item1"},
    {"SignIn", task::CGetQiandaoReward::TYPE, ACTIVITIES "tap 1eventitem/item",
     "event/case/qiandao/three/button"},
    {"LevelGift", task::CGetLevelReward::TYPE, ACTIVITIES "tap 2eventitem/item",
     "event/case/shengji/three/button1"},
    {"TopUpReward", task::CGainChargeReward::TYPE, ACTIVITIES "tap 4eventitem/item",
     "1sumaddcashitem/buy"},
    {"Present", task::CGetRookieActivityAward::TYPE, "tap maininterface/wodezhenrong/xinlu",
     "1newrolerewarditem/buy"},
    {"Achievement", task::CGetAchievementAward::TYPE,
     "tap topcontrol/di/di1/chengjiu\n tap chengjiu/case/tiaozhan1", "0chengjiuitem/back/go"},
    {"ScoreBag", fight::msg::CGetScoreBag::TYPE, "tap maincontrol/battle", "5tiantiitem/back/go1"},
    {"InvitationCode", CInviteName::TYPE,
     "tap topcontrol/di/di1/touxiang\n tap setting/case/yaoqing/reward1\n"
     "tap inputid/case/number\n type 100030\n close-keyboard",
     "inputid/yes"},
    {"FriendsGifts", friends::CGainAllTi::TYPE, FRIENDS, "msglist/background/titleback/ling"},
    {"GiftsForFriends", friends::CToAllTi::TYPE, FRIENDS, "msglist/background/titleback/song"},

    // --- Friends
    {"Accept", friends::CAgree::TYPE,
     "tap maininterface/face1/haoyou\n tap msglist/msglistcase/invite", "0msgitem/go"},
    {"Discard", friends::CRefuse::TYPE,
     "tap maininterface/face1/haoyou\n tap msglist/msglistcase/invite", "0msgitem/del"},
    {"Invite", friends::CSendFriendReq::TYPE,
     "tap maininterface/face1/haoyou\n tap msglist/msglistcase/case/typeid\n type 100030\n"
     "close-keyboard\n tap msglist/msglistcase/case/searchid",
     "teamoperation/invite"},
    {"EndFriendship", friends::CDelFriend::TYPE, FRIENDS, "0frienditem/back/del"},

    // --- Pages that open only with the server's answer
    {"HelpersPage", helper::msg::CHelpers::TYPE,
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n tap 3createcopylevelitem/back",
     "createcopylevelitem/list/sure"},
    {"HelpersReward", helper::msg::CGetHelperInfo::TYPE,
     "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
     "tap 2createcopyitem/back/go\n tap 3createcopylevelitem/back\n"
     "tap createcopylevelitem/list/sure\n tap 0ZhuZhanXuanZeHaoYouItem/*ItemButton\n"
     "tap zhenxing1/kaishizhandou\n gone zhenxing\n until battlereward 180",
     "battlereward/sure"},
    {"WheelPage", play::turntable::CMainView::TYPE, "", "maininterface/face/gm1"},
    {"AchievementsPage", task::CGetAchievementInfo::TYPE, "", "topcontrol/di/di1/chengjiu"},
};

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of Order.
// Without it, a failing test would print the order as raw bytes.
void PrintTo(const Order& order, std::ostream* output) {
    *output << order.name;
}

// How soon a hasty player taps again, and how late the server answers.
struct Haste {
    // The second half of the test's name, under the same limits as the order's name.
    const char* name;
    // Counted from the first tap, not from the previous one, and in ascending order: {120, 700}
    // means a pause of 120 and then one of 580.
    std::vector<int> moreTaps;  // milliseconds after the first tap
    // With 0, answers are not held back at all.
    int answer;                 // milliseconds from the request to its answer
};
// A button clicks a moment after the finger is lifted. In the double tap, this happens during the
// second tap.
const Haste Hastes[] = {{"WithADoubleTap", {200}, 0}, {"OnASlowLine", {120, 700}, 1500}};

using Case = std::tuple<Order, Haste>;

// Joins both names, for example ShopWithADoubleTap. GoogleTest refuses names that occur twice or
// contain characters such as spaces or hyphens.
std::string NameOf(const testing::TestParamInfo<Case>& info) {
    const auto& [order, haste] = info.param;
    return std::string(order.name) + haste.name;
}

// Has no parameter, so that the plain tests below can use it directly while OrdersTest adds the
// pairs of order and haste.
class HastyTapsTest : public ScreenTest {
protected:
    static constexpr int HotStew = 3001;

    // Takes an area instead of a window, so that a repeated tap goes to the same place even if the
    // window has since been covered or closed. The frames between press and release decide how
    // long the finger stays down.
    void TapAt(const GUI::Rect& area, int frames = 2) {
        const auto [x, y] = area.getCentre();
        Touch(platform::Finger::Down, x, y);
        Frames(frames);
        Touch(platform::Finger::Up, x, y);
    }
    // Runs whole frames until the clock reaches the end, so it may take slightly longer than
    // asked. With zero or a negative time it returns at once, without running a frame.
    void Pass(int milliseconds) {
        const int64_t end = platform::Clock::milliseconds() + milliseconds;
        while (platform::Clock::milliseconds() < end) Frames();
    }
    int64_t CountSent(uint32_t request) const {
        // Both iterators below have to come from the same vector, hence the local variable.
        const std::vector<uint32_t> sent = SentTypes();
        return std::count(sent.begin(), sent.end(), request);
    }
};

// WithParamInterface only adds GetParam(). TestWithParam would bring a second testing::Test base
// besides the one that the fixture already has.
class OrdersTest : public HastyTapsTest, public testing::WithParamInterface<Case> {};

// The role is changed on the server before Enter(), so it already enters with these belongings.
// The button's place is measured before the first tap, and the count is taken only after the
// answer has had time to arrive.
TEST_P(OrdersTest, ArePaidOnce) {
    const auto& [order, haste] = GetParam();
    server::Player& role = RoleOf("veteran");
    // Stamina is for sale only when no stew is left.
    server::takeItems(role, HotStew, server::countItems(role, HotStew));
    server::give(role, server::Currency::LadderScore, 5000);
    Enter();
    Play(order.road);
    Play(std::string("show ") + order.button);
    // Read once, after "show" and before any tap. Looking the button up again for a later tap
    // would not do, since the first tap may have closed its window.
    const GUI::Rect button = WindowOf(order.button).getUnclippedOuterRect();
    // Drops what the road has sent. DrawAgain, for example, taps the button of Draw on its way and
    // so sends a CSelectHero that must not count.
    ForgetSent();

    // Has to come before the first tap, or the answer could arrive before the later taps.
    if (haste.answer > 0) SetAnswers(Answers::Held);
    TapAt(button);
    // The time of the latest tap, counted like moreTaps from the first one.
    int passed = 0;
    for (const int tap : haste.moreTaps) {
        // std::exchange returns the previous tap's time and stores the new one, so only the
        // difference is waited for. For {120, 700} that is 120 - 0 = 120, then 700 - 120 = 580.
        Pass(tap - std::exchange(passed, tap));
        // Before the button clicks, nothing has been sent and no waiting dialog can be expected. A
        // later tap has to find the dialog open, since that is what keeps the tap from the button.
        EXPECT_TRUE(tap < MillisecondsToClick || CWaitingDlg::m_sSingletonDlg);
        TapAt(button);
    }
    // The request leaves at the click, so the answer is due at MillisecondsToClick + answer after
    // the first tap. On the slow line, 1500 - 700 = 800 milliseconds remain besides the time to
    // the click.
    Pass(MillisecondsToClick + haste.answer - passed);
    // Ends the holding of answers; after a double tap nothing was held and this changes nothing.
    SetAnswers(Answers::On);
    // Leaves time for the answer, and for a second request if a later tap caused one, before the
    // count.
    Pass(1000);
    // Two would mean paying twice, and none that the first tap was lost.
    EXPECT_EQ(CountSent(order.request), 1);
    // Once the answer is there, the player must be able to go on.
    EXPECT_FALSE(IsWaiting());
}

// The empty first argument leaves the test names without a prefix. Combine() builds each pair of
// order and haste, so a new row in Orders adds two tests.
INSTANTIATE_TEST_SUITE_P(, OrdersTest,
                         testing::Combine(testing::ValuesIn(Orders), testing::ValuesIn(Hastes)),
                         NameOf);

// Each of these buttons opens a box. The box has its own button at about the same place, which
// sends the request.
const Order Questions[] = {
    {"Stamina", item::CRequestRecover::TYPE,
     "tap maincontrol/ladder\n tap 0createcopylevelitem/back", "stageimageexp/list/sure"},
    {"Shop", item::CBuyItem::TYPE, "tap maininterface/face/shop", "3mainpackitem/buy"},
    {"Recast", item::CRenewEquip::TYPE, "tap maininterface/face/equip", "3equipitem/casting"},
};

// Checks both sides of the rule: taps that follow quickly on the opening one are ignored by the
// box, and a tap after a pause is accepted. All questions share one server role but enter the game
// anew.
TEST_F(HastyTapsTest, OpenABoxButDoNotAnswerIt) {
    server::Player& role = RoleOf("veteran");
    server::takeItems(role, HotStew, server::countItems(role, HotStew));
    // Without stamina, the button that leads to the battle in the Battle row opens the offer to
    // buy some instead.
    role.role.tili = 0;
    for (const Order& question : Questions) {
        // Three questions run in one test, so a failure has to say which one it belongs to.
        SCOPED_TRACE(question.name);
        Enter();
        Play(question.road);
        // The page has to be at rest before its button is measured, or the taps would go to a
        // place it only passes through.
        Wait(MillisecondsToSlideIn);
        // Not const, since its right edge is moved below. TapAt() uses the centre, so taking 20
        // off the right moves the taps 10 to the left.
        GUI::Rect button = WindowOf(question.button).getUnclippedOuterRect();
        // In the shop, the box's button covers only the left part of this button. So the taps go a
        // little further to the left.
        button.d_right -= 20;
        TapAt(button, 18);  // a slow tap: the finger stays down for 18 frames
        // These taps come after the box was opened and fall on its button. Each follows the one
        // before after a short pause only, so none of them may count as an answer.
        for (int more = 0; more < 3; ++more) {
            Pass(250);
            TapAt(button);
        }
        // Serves twice: a click that was still due would happen now and show up in the count, and
        // the pause is long enough for the next tap to be taken as meant.
        Pass(1000);
        EXPECT_EQ(CountSent(question.request), 0);
        // Goes to the same place as the ignored taps, so it also shows that the box is still open
        // there.
        TapAt(button);
        Pass(1000);
        // Without this check, the zero above would prove little: it would also hold if the taps
        // had missed the box's button.
        EXPECT_EQ(CountSent(question.request), 1) << "after a pause it counts";
    }
}

// The counterpart of the test above: ignoring hasty taps must be limited to the place of the
// opening tap. A player who goes straight to another button of the box and taps it fast must not
// lose a tap.
TEST_F(HastyTapsTest, CountBesideThePlaceWhereTheBoxWasOpened) {
    Enter("veteran");
    Play("tap maininterface/face/shop");
    Tap("0mainpackitem/buy");
    // Measured once the box is open, since the button belongs to it.
    const GUI::Rect more = WindowOf("buyconfirm/jia1").getUnclippedOuterRect();
    for (int tap = 0; tap < 8; ++tap) {
        TapAt(more);
        // Much shorter than the pauses of 250 that count as hasty in the test above.
        Pass(100);
    }
    // The number starts at 1 and each of the 8 taps adds 1, so a single ignored tap would leave it
    // at 8.
    EXPECT_EQ(TextOf("buyconfirm/num"), "9");
}

}  // namespace
