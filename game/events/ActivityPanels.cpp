// The panels of CEventDlg, one for each kind of activity.
#include <algorithm>
#include <climits>

#include "config/game.h"
#include "config/Numbers.h"
#include "config/task.h"
#include "game/events/CEventDlg.h"
#include "game/events/Milestones.h"
#include "game/events/shop/CAddCashDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Exchange.h"
#include "protocols/Role.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

constexpr int SignedInCaption = 60;
constexpr int LevelCaptions = 60;  // the message for a level is 60 + level / 10
constexpr int LevelAheadMessage = 86;
constexpr int LevelReachedMessage = 87;
constexpr int InOrderMessage = 90;

// Indexed by the meal, 0 or 1, like m_meals and m_claimed.
constexpr struct {
    const char *cell, *status, *countdown;
} MealWindows[] = {
    {"event/case/liangcao/item1", "event/case/liangcao/des11", "event/case/gold/time1"},
    {"event/case/liangcao/item2", "event/case/liangcao/des21", "event/case/gold/time2"}};

// The text and the colour for each state of a meal, in the order of Meal::State.
constexpr struct {
    int message;
    uint32_t colour;
} MealStatus[] = {
    {54, TextWhite}, {52, TextWhite}, {53, TextGreen}, {304, TextYellow}, {55, TextWhite}};

// The panels for the sign-in and for level gifts both have three rows of three gifts.
constexpr int GiftRows = 3;
constexpr int GiftsOfRow = 3;
constexpr const char* RowNames[GiftRows] = {"three", "two", "one"};
// Indexed by row. The grounds of rows 1 and 2 have paths under qiandao, so they cannot be built
// from RowNames as LevelRow does.
constexpr const char* LevelRowGrounds[GiftRows] = {
    "event/case/shengji/three", "event/case/qiandao/three11", "event/case/qiandao/three12"};
constexpr int SignInDays = 7;
constexpr int LevelsApart = 10;

GUI::String SignInRow(int row) {
    return GUI::String("event/case/qiandao/") + RowNames[row];
}

GUI::String LevelRow(int row) {
    return GUI::String("event/case/shengji/") + RowNames[row];
}

constexpr int DaysOfWeek = 7;
constexpr uint32_t OtherDaysColour = 0xFF999999;

// One day of the week list. InitWeek puts today first, so index 0 is today and gets white text,
// the other days grey.
class CWeekdaysUnit : public PaneItemUnit {
public:
    CWeekdaysUnit(int64_t index, int weekday) : PaneItemUnit(index, "weekdays.layout", true) {
        const auto& record = game::GetcweekdaysconfigTableInstance().getRecorder(weekday);
        Child("weekdays/title1")->setText(record.day);
        Child("weekdays/text")->setText(record.text, index == 0 ? TextWhite : OtherDaysColour);
    }
};

constexpr MilestoneWindows TopUp{"event/case/addcash", "event/case/addcash/scroll1",
                                 "event/case/addcash/deadline", "event/case/addcash/deadline1",
                                 "event/case/addcash/deadlinetext11"};
constexpr MilestoneWindows Spending{"event/case/leijixiaohao", "event/case/leijixiaohao/scrollPane",
                                    "event/case/leijixiaohao/scrollPane/txt_remainDays",
                                    "event/case/leijixiaohao/scrollPane/txt_playerInfo",
                                    "event/case/leijixiaohao/scrollPane/txt_activityMsg"};

void SetMilestonePane(ItemUnitPane& list, GUI::Window* pane) {
    list.m_bShowMore = false;
    list.m_iFirstPageCount = 50;
    list.m_iPageStep = 20;
    list.SetPane(pane);
}

constexpr const char* CardGiftPane = "event/case/yueka/scroll_bk/scrollPane";
constexpr const char* CardGiftButton = "event/case/yueka/scroll_bk/btn_get";
constexpr const char* CardBuyButton = "event/case/yueka/btn_buyNow";

}  // namespace

void CEventDlg::CreatePanels() {
    ShowAdviser(Child("event/case/liangcao/head"), MainRole().GetRoleDetail().camp);
    for (uint32_t meal = 0; meal < m_meals.size(); ++meal) {
        // The window's id is the index into m_meals that HandleMealClicked reads back.
        Child(MealWindows[meal].cell)->setID(meal);
        OnClick(MealWindows[meal].cell, &CEventDlg::HandleMealClicked);
    }

    // InitQiandao can replace this caption with the one for a claimed day, so the layout's text is
    // kept here for ResetPanels to restore. Row 0 stands for all three rows.
    m_signInCaption = Child(SignInRow(0) + "/button")->getText();
    for (int row = 0; row < GiftRows; ++row) {
        OnClick(SignInRow(row) + "/button",
                [] { ClaimActivity(task::CGetQiandaoReward(), NewsIds::SignIn); });
        // The id tells HandleLevelGiftClicked which row was clicked.
        Child(LevelRow(row) + "/button1")->setID(row);
        OnClick(LevelRow(row) + "/button1", &CEventDlg::HandleLevelGiftClicked);
    }

    m_weekPane.m_bShowMore = false;
    m_weekPane.SetPane(Child("event/case/weekdays/scroll"));
    SetMilestonePane(m_topUpPane, Child(TopUp.list));
    SetMilestonePane(m_spendingPane, Child(Spending.list));

    m_cardGifts.SetPane(Child<GUI::ScrollablePane>(CardGiftPane));
    OnClick(CardGiftPane, [this] { SetVisible(true); });
    OnClick(CardGiftButton, [] { ClaimActivity(task::CMonthCardGet(), NewsIds::MonthCard); });
    OnClick(CardBuyButton, [] { AskForBill(exchange::CBuyMonthCard()); });
    // The gift button is disabled when the server's answer arrives, not in the click handler
    // above.
    On<task::SMonthCardGet>([this] { Child(CardGiftButton)->setEnabled(false); });
}

// Brings the sign-in and level panels back to empty rows with disabled buttons. InitQiandao and
// InitShengji only enable buttons and leave a row alone if the table has no gifts for it, so
// without this call, gifts and buttons from an earlier activity would remain.
void CEventDlg::ResetPanels() {
    for (int row = 0; row < GiftRows; ++row) {
        const GUI::String signIn = SignInRow(row);
        const GUI::String level = LevelRow(row);
        for (int place = 1; place <= GiftsOfRow; ++place) {
            ShowGift(signIn, place, 0, 0);
            ShowGift(level, place, 0, 0);
        }
        Child(signIn + "/button")->setEnabled(false);
        Child(signIn + "/button")->setText(m_signInCaption);
        Child(level + "/button1")->setEnabled(false);
        Child(level + "/button1")->setText("");
        SetMessage(Child(level + "/des"), LevelAheadMessage);
    }
    m_deadline.Forget();
}

// --- The day's two meals

void CEventDlg::InitLiangCang() {
    Child("event/case/liangcao")->show();
    for (const auto& meal : MealWindows)
        ShowItem(Child<GUI::ItemCell>(meal.cell), GetOpen<CLiangCangEvent>().m_nIcon);
    RefreshLiangCang();
}

// Works out both meals from the server's time, counted from the start of the role's day, which
// dayHourOffset shifts. m_meals is renewed on every pass because HandleMealClicked decides by it;
// the windows are touched only if the state or the seconds to wait have changed.
void CEventDlg::RefreshLiangCang() {
    const RoleDetail& role = MainRole().GetRoleDetail();
    const int64_t timeOfDay =
        role.serverTime - BWLD_UTILS::GetDayFirstMilliSecond(role.serverTime, role.dayHourOffset);
    for (int i = 0; i < int{std::size(MealWindows)}; ++i) {
        const Meal meal = m_meals[i] =
            MealAt(i, GetOpen<CLiangCangEvent>().m_claimed[i], timeOfDay);
        if (!m_shownMeals[i].Changes(meal)) continue;
        // The state is the index here, so MealStatus must have an entry for each Meal::State, in
        // the same order.
        const auto& [message, colour] = MealStatus[meal.state];
        Child(MealWindows[i].status)->setText(StringCover::getMessageString(message), colour);
        // Eaten and missed meals have nothing to count down to. Served and Late do show a time,
        // but with secondsToWait at 0.
        const bool isOver = meal.state == Meal::Eaten || meal.state == Meal::Missed;
        Child(MealWindows[i].countdown)
            ->setText(isOver ? L"--:--:--" : StringCover::intToTimeHMS(meal.secondsToWait));
    }
}

void CEventDlg::HandleMealClicked(const GUI::WindowEventArgs& e) {
    // The request does not say which meal is meant; the id serves only to check here that the
    // clicked one can be claimed. An id beyond the two meals makes at() throw.
    if (m_meals.at(e.window->getID()).CanBeClaimed())
        ClaimActivity(task::CGetLiangCao(), NewsIds::Meal);
}

// --- Gifts for days and for levels

bool CEventDlg::ShowGifts(const GUI::String& row, int64_t id) {
    const auto& table = task::GetcqiandaoconfigTableInstance();
    // A level is computed in 64 bits and may exceed an int when the base is close to INT_MAX. The
    // range is tested first, so that the cast cannot turn it into another id.
    if (id > INT_MAX || !table.hasRecorder(static_cast<int>(id))) return false;
    const auto& gifts = table.getRecorder(static_cast<int>(id));
    ShowGift(row, 1, gifts.item1, gifts.num1);
    ShowGift(row, 2, gifts.item2, gifts.num2);
    ShowGift(row, 3, gifts.item3, gifts.num3);
    return true;
}

// `place` counts from 1, as the window names do. ShowItem fills the cell and also returns the text
// for the name beside it. ResetPanels passes item 0 and count 0 to empty the place.
void CEventDlg::ShowGift(const GUI::String& row, int place, int itemId, int count) {
    const std::string number = std::to_string(place);
    auto* const cell = Child<GUI::ItemCell>(row + "/item" + number);
    Child(row + "/name" + number)->setText(ShowItem(cell, itemId, count));
}

void CEventDlg::InitQiandao() {
    Child("event/case/qiandao")->show();
    const auto& signIn = GetOpen<CQiandaoEvent>();
    // The three rows start with today but never go past day 7, so the first day is at most 5. Day
    // 2 shows 2, 3 and 4; day 6 shows 5, 6 and 7, with today in the middle row; day 7 puts today
    // in the last row.
    const int firstDay = std::min<int>(signIn.m_day, SignInDays - GiftRows + 1);
    for (int row = 0; row < GiftRows; ++row) {
        const int day = firstDay + row;
        ShowGifts(SignInRow(row), day);
        Child(SignInRow(row) + "/des")->setText(L"连续" + std::to_wstring(day) + L"天");
        // Only today's row gets an active button or the caption for a claimed day. The other rows
        // keep what ResetPanels gave them.
        if (day != signIn.m_day) continue;
        GUI::Window* const button = Child(SignInRow(row) + "/button");
        if (signIn.m_claimed)
            SetMessage(button, SignedInCaption);
        else
            button->enable();
    }
}

void CEventDlg::InitShengji() {
    Child("event/case/shengji")->show();
    const std::vector<int> ids = idsOf(task::GetcqiandaoconfigTableInstance());
    const int64_t base = GetOpen<CShengjiEvent>().m_levelBase;
    // The last id is taken as the highest level in the table, so the ids have to come in ascending
    // order. If the third row would lie beyond it, rows without gifts are hidden; otherwise a gap
    // in the table leaves its row visible.
    const bool isNearEnd = ids.empty() || base + GiftRows * LevelsApart > ids.back();

    int shownRows = GiftRows;
    // Going from the last row to the first makes shownRows end as the lowest row without gifts.
    // With a last id of 100 and a base of 80, row 2 (level 110) is missing and sets it to 2; rows
    // 0 and 1 (levels 90 and 100) are found.
    for (int row = GiftRows - 1; row >= 0; --row) {
        const int64_t level = base + (row + 1) * LevelsApart;
        if (!ShowGifts(LevelRow(row), level)) {
            if (isNearEnd) shownRows = row;
            continue;
        }
        GUI::Window* const button = Child(LevelRow(row) + "/button1");
        // Level 30 uses message 60 + 3 = 63. The caption is set even if the role has not reached
        // the level yet.
        SetMessage(button, LevelCaptions + static_cast<int>(level / LevelsApart));
        // A row above the role's level shows its gifts, but its button stays disabled and its text
        // stays the one for a level ahead, both from ResetPanels.
        if (level > MainRole().GetRoleDetail().level) continue;
        button->setEnabled(true);
        SetMessage(Child(LevelRow(row) + "/des"), LevelReachedMessage);
    }
    ShowLevelRows(shownRows);
}

// Rows are hidden from the last one upwards, so the third ground is visible only when all rows
// are. HandleLevelGiftClicked relies on this.
void CEventDlg::ShowLevelRows(int count) {
    for (int row = 0; row < GiftRows; ++row) Child(LevelRowGrounds[row])->setVisible(row < count);
}

// The claim names no level: the server hands out the gifts of the lowest level that is left. While
// all three rows are shown, only the first one claims them; with fewer rows, each one does.
void CEventDlg::HandleLevelGiftClicked(const GUI::WindowEventArgs& e) {
    const bool showsAll = Child(LevelRowGrounds[GiftRows - 1])->isVisible(true);
    if (e.window->getID() > 0 && showsAll) return ShowTip(InOrderMessage);
    ClaimActivity(task::CGetLevelReward(), NewsIds::LevelGift);
}

// --- The week

void CEventDlg::InitWeek() {
    Child("event/case/weekdays")->show();
    const RoleDetail& role = MainRole().GetRoleDetail();
    const auto today =
        static_cast<int>(BWLD_UTILS::GetCurrentWeekday(role.serverTime, role.dayHourOffset));
    std::vector<int> weekdays;
    // Starts with today and wraps around after 7: if today is 3, the list is 3, 4, 5, 6, 7, 1, 2.
    for (int row = 0; row < DaysOfWeek; ++row)
        weekdays.push_back((today - 1 + row) % DaysOfWeek + 1);
    m_weekPane.Fill<CWeekdaysUnit>(weekdays);
}

// --- Topping up and spending

template <class Row, class Record, class View>
void CEventDlg::InitMilestones(const MilestoneWindows& windows, ItemUnitPane& list,
                               const Record& record, const View& view) {
    // Without a config record nothing is filled in. The panel is shown as the last step, so here
    // it is not shown either.
    if (record.id == -1) return;
    ListMilestones<Row>(list, record, view);
    m_deadline.Show(Child(windows.countdown), view.endTime);
    SetNumber(Child(windows.total), view.total);
    Child(windows.description)->setText(record.text);
    Child(windows.panel)->show();
}

void CEventDlg::InitAddCash() {
    InitMilestones<CSumaddcashitemUnit>(TopUp, m_topUpPane,
                                        task::GetcchargeconfigTableInstance().getRecorder(1),
                                        GetOpen<CAddCashEvent>().m_view);
}

// Renews the countdown only. The list, the total and the description stay as InitAddCash has set
// them.
void CEventDlg::RefreshAddCash() {
    m_deadline.Show(Child(TopUp.countdown), GetOpen<CAddCashEvent>().m_view.endTime);
}

void CEventDlg::InitLeijixiaohao() {
    InitMilestones<CLeijixiaohaoUnit>(Spending, m_spendingPane,
                                      task::GetcconsumeconfigTableInstance().getRecorder(1),
                                      GetOpen<CLeijixiaohaoEvent>().m_view);
}

// Like RefreshAddCash, this touches the countdown alone.
void CEventDlg::RefreshLeijixiaohao() {
    m_deadline.Show(Child(Spending.countdown), GetOpen<CLeijixiaohaoEvent>().m_view.endTime);
}

// --- The month card

void CEventDlg::InitYueka() {
    Child("event/case/yueka")->show();
    // Add appends to the pane, so the gifts of an earlier call have to go first. The current count
    // then serves as the index of each new unit, from 0 up.
    m_cardGifts.Clear();
    for (const auto& [itemId, count] : CItem::GetPackContents(KnownItems::MonthCardGift))
        m_cardGifts.Add(std::make_unique<YuekaUnit>(m_cardGifts.GetCount(), itemId, count));
    MainRole().onCheckNotifyShow();

    const RoleDetail& role = MainRole().GetRoleDetail();
    Child("event/case/yueka/scroll_bk/txt_remainDays")
        ->setText(L"剩余天数：" + std::to_wstring(role.monthCardDays) + L"/30");
    // The two buttons follow separate flags of the role, so getting the gift and buying the card
    // are enabled independently.
    Child(CardGiftButton)->setEnabled(role.monthCardFlag1);
    Child(CardBuyButton)->setEnabled(role.monthCardFlag2);
}
