/*
 * Shows a wheel of prizes and turns an arrow to the place that the server has drawn. Choosing a
 * tab requests a view, InitData builds the board from it, and a draw button sends a request whose
 * answer reaches UpdataTurn. Tick then moves the arrow through m_spin and, at the end, marks the
 * prize as taken and shows the reward. The current wheel is kept in the role's data, where the
 * free functions and the dialog both read it. A view that arrives during a spin waits in
 * m_nextView until the arrow has stopped.
 */
#include "game/stages/modes/CLuckytableDlg.h"

#include <algorithm>

#include "config/game.h"
#include "config/item.h"
#include "engine/effects/IEffect.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Role.h"
#include "util/MessageText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::play;

namespace {

constexpr const char* OrdinaryButton = "luckytable/normal";
constexpr const char* SpecialButton = "luckytable/special";
constexpr const char* ReshuffleButton = "luckytable/agin";
constexpr const char* OrdinaryPrice = "luckytable/normalmoney";
constexpr const char* SpecialPrice = "luckytable/specialmoney";
constexpr const char* ReshufflePrice = "luckytable/againmoney";

// The tabs of the wheels, and their marks for news. The first wheel has no mark.
constexpr const char* Tabs[] = {"luckytable/groupback/nomaltable", "luckytable/groupback/onetable",
                                "luckytable/groupback/twotable", "luckytable/groupback/theadtable"};
constexpr const char* Marks[] = {"luckytable/groupback/onetable/onetablen",
                                 "luckytable/groupback/onetable/twotablen",
                                 "luckytable/groupback/onetable/theadtablen"};

// Wheels are numbered from 1 and tabs from 0, so wheel 4 has the tab with index 3.
constexpr int LastWheel = std::size(Tabs);
constexpr int ReshuffleSilver = 50'000;
constexpr int TakenItem = 3816;  // the item that is shown in place of a prize that was won
// Added to a wheel's number to get the id of its news: wheel 2 has 511.
constexpr int NewsBeforeWheels = 509;
constexpr float ArrowTop = 337;

enum Messages { OrdinaryRulesMessage = 335, TakenMessage = 338, OfferedRulesMessage = 482 };

bool IsOrdinaryWheel() {
    return MainRole().m_nWheelKind == turntable::WheelIds::Ordinary;
}

// Also makes the wheel the current one, before the server has answered. From here on,
// IsOrdinaryWheel speaks of the requested wheel, though the board may still show the previous one.
turntable::CMainView RequestFor(int wheel) {
    turntable::CMainView request;
    request.wheel = MainRole().m_nWheelKind = wheel;
    return request;
}

// Requests the highest wheel whose state is 0. The list runs from wheel 4 down, in step with the
// counter: if wheel 4 has state 1 and wheel 3 has 0, wheel 3 is requested and wheel 2 is not
// looked at. If no state is 0, nothing is sent.
void AskForOfferedWheel(const turntable::SVipTurnTableState& states) {
    int wheel = LastWheel;
    for (const int state : {states.wheel4, states.wheel3, states.wheel2}) {
        if (state == 0) return AskForWheel(wheel);
        --wheel;
    }
}

void AskForDraw(int draw) {
    turntable::CTurnTable request;
    request.kind = static_cast<int8_t>(draw);
    SendToServer(request);
}

void Reshuffle() {
    // Checked before sending: with 49,999 silver the player gets a message and no request goes
    // out.
    if (MainRole().GetRoleDetail().money < ReshuffleSilver) return ShowTip(NoSilverMessage);
    SendAndWait<turntable::SMainView>(turntable::CFlushTurnTable());  // waits for the new board
}

// Goes through the whole table and calls back for the records of one tableId, since the records'
// own ids do not tell which board they belong to.
template <class Record, class Call>
void ForEachOfTable(const XMLCONFIG::CTable<Record>& records, int tableId, Call call) {
    for (const int id : idsOf(records))
        if (const Record& record = records.getRecorder(id); record.tableid == tableId) call(record);
}

}  // namespace

void AskForWheel(int wheel) {
    SendToServer(RequestFor(wheel));
}

void OpenWheel(int wheel) {
    SendAndWait<turntable::SMainView>(RequestFor(wheel));
}

void CLuckytableDlg::OnCreate() {
    CDialog::OnCreate();
    ShowBarsOfMode();
    Child("luckytable/image")->setMousePassThroughEnabled(true);
    BindTabs();
    ShowRules(OrdinaryRulesMessage);
    AddArrow();
    OnClick(SpecialButton, [] { AskForDraw(turntable::DrawKinds::Special); });
    OnClick(ReshuffleButton, [] { Reshuffle(); });
    // Reads the current wheel at the time of the click, as one button serves all wheels. On the
    // others the kind of draw is the wheel's number plus 1: wheel 2 sends 3 and wheel 4 sends 5.
    OnClick(OrdinaryButton, [] {
        AskForDraw(IsOrdinaryWheel() ? turntable::DrawKinds::Ordinary
                                     : MainRole().m_nWheelKind + 1);
    });
    On(MainRole().m_eventFrame,
       [this] { Tick(MainRole().GetFrameNow(), MainRole().GetFrameTime()); });
    On(MainRole().m_eventDayChange, &CLuckytableDlg::ResertFreeCount);
    On(MainRole().m_eventNewsChange, &CLuckytableDlg::LightMarks);

    PutMarksOut();
    TakeNews(NewsIds::Wheel);
}

void CLuckytableDlg::ShowRules(int message) {
    auto* const rules = Child<GUI::RichEditbox>("luckytable/info");
    SetMarkup(rules, StringCover::getMessageString(message));
    rules->HandleTop();
}

void CLuckytableDlg::AddArrow() {
    GUI::Window* const window = Child("luckytable/image/arrow");
    // Centres the arrow across the dialog and shifts it by one pixel: 800 wide with an arrow of
    // 100 gives 351.
    const float left = (m_pWindow->getPixelSize().d_width - window->getPixelSize().d_width) / 2 + 1;
    window->setPosition({{0, left}, {0, ArrowTop}});
    // This function runs again when the wheel changes, so the previous arrow has to go first. The
    // new pointer may be null, which the other methods check.
    CGameUImanager::GetInstance()->RemoveUIEffect(window);
    m_arrow = CGameUImanager::GetInstance()->AddUIEffect(window, L"geffect/ui/arrow");
}

// --- The four wheels

void CLuckytableDlg::BindTabs() {
    for (int index = 0; index < LastWheel; ++index) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(Tabs[index]), index);
        On(tab, GUI::GroupButton::EventSelectStateChanged,
           &CLuckytableDlg::HandleSelectLucktableType);
    }
    // Must follow the loop: selecting the tab triggers the handler bound there, and that requests
    // the first view.
    SelectTab(true);
}

// Selects the tab of the current wheel. `asksForView`: also requests the wheel's view, as a tap on
// the tab does.
void CLuckytableDlg::SelectTab(bool asksForView) {
    const int wheel = MainRole().m_nWheelKind;
    // The number serves as an index into Tabs below, so a value outside the range selects nothing.
    if (wheel < turntable::WheelIds::Ordinary || wheel > LastWheel) return;
    auto* const tab = Child<GUI::GroupButton>(Tabs[wheel - 1]);
    // InitData calls this for a view that has just arrived. Without muting, the selection could
    // request the view again, and its answer would lead back here.
    tab->setMutedState(!asksForView);
    tab->setSelected(true);
    tab->setMutedState(false);
}

void CLuckytableDlg::HandleSelectLucktableType(const GUI::WindowEventArgs& e) {
    const int wheel = static_cast<int>(e.window->getID()) + 1;
    // Compared before OpenWheel, which overwrites the current wheel. The first selection, made in
    // BindTabs, finds them equal and keeps the arrow from OnCreate.
    if (wheel != MainRole().m_nWheelKind) AddArrow();
    OpenWheel(wheel);
}

void CLuckytableDlg::PutMarksOut() {
    for (const char* mark : Marks) Child(mark)->hide();
}

void CLuckytableDlg::LightMarks() {
    // Mark 0 belongs to wheel 2, as the first wheel has none. This only lights marks; PutMarksOut
    // hides them.
    for (int offered = 1; offered < LastWheel; ++offered)
        if (MainRole().HasNews(News::LuckyWheel, offered)) Child(Marks[offered - 1])->show();
}

// --- The board

void CLuckytableDlg::InitData(const turntable::SMainView& view) {
    // Replacing the prizes now would change the board under the moving arrow. If several views
    // arrive during a spin, the last one counts.
    if (m_spin.IsTurning()) {
        m_nextView = view;
        return;
    }
    m_tableId = view.tableId;
    m_hasFreeDraw = view.freeDraw != 0;
    SelectTab(false);
    if (!IsOrdinaryWheel()) {
        PutMarksOut();
        TakeNews(NewsBeforeWheels + MainRole().m_nWheelKind);
    }
    for (const char* name :
         {SpecialButton, ReshuffleButton, OrdinaryPrice, SpecialPrice, ReshufflePrice})
        Child(name)->setVisible(IsOrdinaryWheel());
    Child(OrdinaryButton)->show();
    // The ordinary wheel can be paid for, so its button works without a free draw. On the other
    // wheels a free draw is required.
    Child(OrdinaryButton)->setEnabled(IsOrdinaryWheel() || m_hasFreeDraw);
    ShowRules(IsOrdinaryWheel() ? OrdinaryRulesMessage : OfferedRulesMessage);

    // Clears the old board first, so that a place without a record in the new table keeps item 0
    // and is shown empty.
    m_places = {};
    ForEachOfTable(game::GetcTurntableAwardconfigTableInstance(), m_tableId, [&](auto& award) {
        // Places in the table count from 1, the array from 0.
        if (WheelSpin::IsPlace(award.itemcheck))
            m_places[award.itemcheck - 1] = {award.itemid, award.itemnum};
    });
    for (size_t index = 0; index < m_places.size(); ++index)
        m_places[index].isTaken = (view.openPlaces & (0x80 >> index)) == 0;
    Refresh();
}

void CLuckytableDlg::Refresh() {
    for (size_t index = 0; index < m_places.size(); ++index) ShowPlace(index);
    const auto taken = std::count_if(m_places.begin(), m_places.end(),
                                     [](const Place& place) { return place.isTaken; });
    // The price depends on how many prizes are gone: with three taken, the prices of draw 4 are
    // shown.
    if (taken < WheelSpin::Places)
        ShowPrices(static_cast<int>(taken) + 1);
    else if (IsOrdinaryWheel() && std::exchange(m_mayAskForBoard, false))
        GetJourney().Refresh([] { AskForWheel(turntable::WheelIds::Ordinary); });
}

void CLuckytableDlg::ShowPlace(size_t index) {
    const Place& place = m_places[index];
    auto* const cell = Child<GUI::ItemCell>("luckytable/image/item" + std::to_string(index));
    GUI::Window* const name = Child("luckytable/image/name" + std::to_string(index));
    cell->Clear();
    // A taken place shows the substitute without a count, even if the table had no prize for it.
    const int itemId = place.isTaken ? TakenItem : place.itemId;
    if (itemId == 0) return name->setText("");
    const item::citemattr& item = item::GetcitemattrTableInstance().getRecorder(itemId);
    SetItemCellAttr(cell, item.icon, item.color, place.isTaken ? 0 : place.count);
    name->setText(item.name);
}

void CLuckytableDlg::ShowPrices(int draw) {
    // A price stays 0 if the table has no rule for this draw.
    int ordinary = 0;
    int special = 0;
    ForEachOfTable(game::GetcTurntableRullTableInstance(), m_tableId, [&](auto& rule) {
        if (rule.times == draw && rule.type == turntable::DrawKinds::Ordinary) ordinary = rule.cost;
        if (rule.times == draw && rule.type == turntable::DrawKinds::Special) special = rule.cost;
    });
    SetNumber(Child(OrdinaryPrice), m_hasFreeDraw ? 0 : ordinary);
    SetNumber(Child(SpecialPrice), special);
    SetNumber(Child(ReshufflePrice), ReshuffleSilver);
}

// Called when a new day begins, which brings a free draw on the ordinary wheel. While another wheel
// is shown, requests its view from the server.
void CLuckytableDlg::ResertFreeCount() {
    if (MainRole().m_nWheelKind > turntable::WheelIds::Ordinary)
        return AskForWheel(MainRole().m_nWheelKind);
    m_hasFreeDraw = true;
    Refresh();
}

// --- The spin

void CLuckytableDlg::UpdataTurn(const turntable::STurnTable& result) {
    // Kept until the arrow stops, when TipMsg needs the place and the prize.
    m_result = result;
    m_hasFreeDraw = result.freeDraw != 0;
    // Without a valid place there is nothing to turn to, so the controls are released at once.
    if (!WheelSpin::IsPlace(result.place)) return EndSpin();

    m_spin.Start(result.place);
    // Blocks further draws and a change of wheel until EndSpin.
    EnableControls(false);
    if (!m_arrow) return;
    m_arrow->Play();
    // EndSpin pauses the arrow, so a later spin has to resume it.
    m_arrow->Resume();
}

void CLuckytableDlg::Tick(int, int delta) {
    // A waiting view is applied in the first tick after the spin. By then, TipMsg has dealt with
    // the board on which the draw was made.
    if (m_nextView && !m_spin.IsTurning()) InitData(*std::exchange(m_nextView, std::nullopt));
    if (!m_spin.Advance(delta)) return;
    // Comes before EndSpin, so that the arrow shows its final angle when it is paused.
    GoAction();
    if (m_spin.IsTurning()) return;
    EndSpin();
    TipMsg();
}

void CLuckytableDlg::GoAction() {
    if (!m_arrow) return;
    m_arrow->SetRotationRadian(m_spin.Angle());
    m_arrow->Update(0);  // shows the new angle even if the arrow is paused next
}

void CLuckytableDlg::EndSpin() {
    m_spin.Stop();
    EnableControls(true);
    if (m_arrow) m_arrow->Pause();
}

void CLuckytableDlg::EnableControls(bool enabled) {
    // Follows the same rule as InitData. UpdataTurn has already stored the new number of free
    // draws, so after the last one on another wheel the button stays disabled.
    Child(OrdinaryButton)->setEnabled(enabled && (IsOrdinaryWheel() || m_hasFreeDraw));
    for (const char* button : {SpecialButton, ReshuffleButton}) Child(button)->setEnabled(enabled);
    for (const char* tab : Tabs) Child(tab)->setEnabled(enabled);
}

void CLuckytableDlg::TipMsg() {
    // Marks the place and tests its old value in one step; the message appears only if the prize
    // was already gone. UpdataTurn has checked the place, which counts from 1.
    if (std::exchange(m_places[m_result.place - 1].isTaken, true)) ShowTip(TakenMessage);
    // Must be set before Refresh, which may use it at once if this was the last prize.
    m_mayAskForBoard = true;
    Refresh();
    if (m_result.itemKey != 0 && m_result.itemId != 0)
        Show(&CItemrewardDlg::InitData, m_result.itemKey, m_result.itemId, m_result.itemNum);
}

std::vector<MessageBinding> BindWheelMessages() {
    return {OpensWith<turntable::CMainView>(&CLuckytableDlg::InitData),
            OpensWith<turntable::CTurnTable>(&CLuckytableDlg::UpdataTurn),
            Opens<CLuckytableDlg, turntable::SFlushTurnTable, turntable::CFlushTurnTable>(
                [](const auto&) { AskForWheel(turntable::WheelIds::Ordinary); }),
            onMessage<turntable::SVipTurnTableState>(AskForOfferedWheel)};
}
