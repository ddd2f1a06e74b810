/*
 * Checks the texts that several pages write in the same way: the pieces a fragment needs,
 * attributes with their gain, countdowns and the captions of claim buttons. The fragment test
 * arranges that five pages offer the same fragment, and reads its text on one after another. The
 * other tests need no page: Make() puts a bare window on the root window, and the helper under
 * test writes into it.
 */
#include "game/home/shared/Texts.h"

#include "config/game.h"
#include "config/item.h"
#include "config/task.h"
#include "game/events/CLeijiChongzhiDlg.h"
#include "game/events/Milestones.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/CItem.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/WindowManager.h"
#include "protocols/Fight.h"
#include "protocols/RaidBoss.h"
#include "protocols/Task.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class TextsTest : public ScreenTest {
protected:
    // Shows a new window of this type on the root window.
    template <class Type = GUI::Window> static Type& Make(const char* type) {
        // The name is made from the type alone, so a test can have one window of each type at a
        // time.
        GUI::Window* const window =
            GUI::WindowManager::getSingleton().createWindow(type, std::string("made/") + type);
        CGameUImanager::GetInstance()->AddWndToRootWindow(window);
        // Throws std::bad_cast when the created window is not of the wanted class.
        return dynamic_cast<Type&>(*window);
    }
};

TEST_F(TextsTest, EveryPageSaysHowManyPiecesMakeAFragmentWhole) {
    constexpr int Fragment = 4151, Pack = 3803, Award = 1, Exchanged = 3, OfCampWar = 7;
    Enter();
    AlteredRecords records;
    records.Alter(item::GetcitemattrTableInstance(), Pack).itemicons = L"4151-2";
    records.Alter(task::GetcxuezhangudingTableInstance(), Award).item = Fragment;
    for (const int offer : {Exchanged, OfCampWar})
        records.Alter(game::GetchuodongduihuanTableInstance(), offer).jiangliid = Fragment;

    CItem bundle;
    bundle.InitBaseInfo(Pack);
    CShowItemsDlg::ShowPack(bundle);
    Frames();
    EXPECT_EQ(TextOf("0exchangeitem/name11"), "4 make a whole one.");
    CShowItemsDlg::CloseDialog();

    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    EXPECT_EQ(TextOf("1exchangeitem/name11"), "4 make a whole one.");

    // From here on the pages are filled by the messages handed to Receive(), with no answer of the
    // server in between.
    SetAnswers(Answers::Off);
    fight::msg::SEnterBloodAward awards;
    awards.fixedAwards = {Award};
    Receive(awards);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    play::raidboss::SExchangeView exchange;
    exchange.awardIds = {Exchanged};
    Receive(exchange);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    Open<CLeijiChongzhiDlg>();
    // A single mark, built by hand, with the fragment as its item. Its row gets the number 1, not
    // 0.
    task::cchargeconfig marks;
    marks.yuanbao = {100};
    marks.items = {Fragment};
    ItemUnitPane list;
    list.SetPane(&WindowOf("event/case/addcash/scroll"));
    ListMilestones<CSumaddcashitemUnit>(list, marks, task::ChargeActivityView());
    EXPECT_EQ(TextOf("1sumaddcashitem/name11"), "4 make a whole one.");
}

TEST_F(TextsTest, AnAttributeIsShownWithItsLabelAndItsGain) {
    Enter();
    auto& box = Make<GUI::RichEditbox>("GameLook/RichEditbox");
    const auto parts = [&box] {
        std::string text;
        // A bar stands before each component, so one without pure text, like the first here, still
        // shows as a lone bar.
        for (const auto& part : box.GetComponents())
            text += "|" + std::string(part->GeneratePureText(0, part->GetMaxIndex()).c_str());
        return text;
    };
    ShowNext(&box, Attributes[1], 120, 135);
    // The gain is the difference of the two values, 135 - 120 = 15.
    EXPECT_EQ(parts(), "|| |135(+15)");
    ShowNow(&box, Attributes[1], 120);
    EXPECT_EQ(parts(), "||120") << "it replaces what was there";
}

TEST_F(TextsTest, ACountdownRunsToItsEnd) {
    Enter();
    GUI::Window& label = Make("GameLook/StaticText");
    Countdown countdown;
    // The rest is cut to whole seconds: at 1999 there are 64001 ms left, which is 01:04. During
    // the last second it reads 00:00, and the dashes come exactly at the end, when nothing is
    // left.
    const struct {
        int64_t now, end;
        const char* text;
    } cases[] = {{1000, 66'000, "01:05"},
                 {1999, 66'000, "01:04"},
                 {65'001, 66'000, "00:00"},
                 {65'999, 66'000, "00:00"},
                 {66'000, 66'000, "--:--:--"}};
    for (const auto& [now, end, text] : cases) {
        MainRole().GetRoleDetail().serverTime = now;
        countdown.Show(&label, end);
        EXPECT_EQ(label.getText(), text) << now;
    }
}

TEST_F(TextsTest, AClaimsButtonSaysItsState) {
    GUI::Window& button = Make("GameLook/StaticText");
    // Open alone lets the player press the button. The number after Closed gets the same caption
    // as Closed.
    const std::pair<int, const wchar_t*> states[] = {{task::ClaimStates::Open, L"领取"},
                                                     {task::ClaimStates::Open + 1, L"已领取"},
                                                     {task::ClaimStates::Open + 2, L"已过期"},
                                                     {task::ClaimStates::Closed, L"不可领"},
                                                     {task::ClaimStates::Closed + 1, L"不可领"}};
    for (const auto& [state, caption] : states) {
        ShowClaimState(&button, state);
        EXPECT_EQ(button.getText(), GUI::String(caption)) << state;
        EXPECT_EQ(button.isDisabled(), state != task::ClaimStates::Open) << state;
    }
}

}  // namespace
