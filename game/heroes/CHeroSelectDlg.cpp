/*
 * Offers heroes or souls in a list and carries the player's choice back to the screen that needed
 * it. An Init method stores its arguments and calls Begin(), which sets m_iEnterWay and fills the
 * list. From then on, Rules() maps the mode to one table entry with the steps for filling,
 * filtering, ticking, confirming and going back. The fill step adds rows directly or queues heroes
 * in m_waiting, from which run() makes rows over several frames. The ticks, m_heroA and m_heroB
 * hold the choice until the confirm step uses it.
 */
#include "game/heroes/CHeroSelectDlg.h"

#include <algorithm>

#include "config/item.h"
#include "game/events/CTimetaskDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/BaseObjectSelectItemUnit.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroTransferDlg.h"
#include "game/heroes/CHeroUpgradeDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"
#include "protocols/Task.h"

using namespace dravel::gsp;

namespace {

constexpr int SaleTitleMessage = 48;
constexpr int SaleMessage = 49;
constexpr int MaterialMessage = 109;
constexpr int AtMostMessage = 166;
constexpr int TimeTaskMessage = 202;
constexpr int WorthKeepingMessage = 206;

constexpr size_t MostTraded = 14;  // the most heroes that fit into a CRequestTradeItems

enum Color { White = 1, Green, Blue };

// Window names of the buttons that tick the rows of one colour. OnCreate() connects them, and
// SetDialogForSale() shows them only in the two sale modes.
constexpr const char* SaleWhite = "mainpack/background/title/salebai";
constexpr const char* SaleGreen = "mainpack/background/title/salelv";
constexpr const char* SaleBlue = "mainpack/background/title/salellan";

// Each of the first four evolutions doubles the value.
int64_t SaleValueOf(const CHero& hero) {
    const int64_t base =
        item::GetccolorconfigTableInstance().getRecorder(hero.getBaseColor()).HeroOfferGrow;
    // The exponent stays within 0 to 4: with a base of 10, three evolutions give 10 * 8 = 80, and
    // four or more give 10 * 16 = 160.
    return base * (1 << std::clamp(hero.m_nEvolution, 0, 4));
}

// Tells whether one of the keys belongs to a hero that IsSameHero() matches with this one. Keys of
// 0 or less are not looked up, and a key without a hero counts as no match.
template <class Keys> bool HasSameHero(const Keys& keys, const CHero& hero) {
    return std::any_of(keys.begin(), keys.end(), [&hero](int key) {
        const CHero* const other = key > 0 ? MainRole().GetHeroColumn().GetHeroByKey(key) : nullptr;
        return other && IsSameHero(other->m_nID, hero.m_nID);
    });
}

}  // namespace

// --- The modes

struct CHeroSelectDlg::ModeRules {
    using Step = void (CHeroSelectDlg::*)();

    // Adds rows or queues heroes. RefreshData() runs it after emptying the list and the queue.
    Step fill;
    // The filter of OfferedHeroes(). RefreshSoulData() does not call that method, so the entry has
    // no effect for souls.
    bool (CHeroSelectDlg::*offers)(const CHero&) const;
    void (CHeroSelectDlg::*check)(Row&);
    Step confirm;
    // Also runs when the player cancels, so it must not rely on a choice having been made.
    Step back;
    // Number of the text above the list. 0: `fill` may set the text.
    int message = 0;
};

// Picks the entry by position, so the entries must stand in the order of EHeroSelectType, whose
// first value is 1. Entry 0 serves modes outside the range from Receiver to Exchange and merely
// closes the dialog. A mode added after Exchange needs an entry here and a wider range check, or
// it falls back to entry 0.
const CHeroSelectDlg::ModeRules& CHeroSelectDlg::Rules() const {
    using D = CHeroSelectDlg;
    // clang-format off
    static constexpr ModeRules ByMode[] = {
        {&D::RefreshNormalData,     &D::IsAnyHero,     &D::CheckOne,     &D::Leave,              &D::Leave},
        {&D::RefreshNormalData,     &D::IsAnyHero,     &D::CheckOne,     &D::ConfirmPartner,     &D::ToTransfer},
        {&D::RefreshNormalData,     &D::IsMaterial,    &D::CheckOne,     &D::ConfirmPartner,     &D::ToEvolution, MaterialMessage},
        {&D::RefreshDataAtOnce,     &D::IsSpare,       &D::CheckOne,     &D::ConfirmTroopPlace,  &D::ToLineup},
        {&D::RefreshDataAtOnce,     &D::IsNewToEditor, &D::CheckOne,     &D::ConfirmEditorPlace, &D::ToEditor},
        {&D::RefreshNormalData,     &D::IsSpare,       &D::CheckForSale, &D::ConfirmSale,        &D::ToHeroList,  SaleMessage},
        {&D::RefreshSoulData,       &D::IsAnyHero,     &D::CheckAny,     &D::ConfirmSale,        &D::ToHeroList,  SaleMessage},
        {&D::RefreshDataOfViceHero, &D::CanBeVice,     &D::CheckVice,    &D::ConfirmVices,       &D::ToEditor},
        {&D::RefreshDataOfViceHero, &D::CanBeVice,     &D::CheckVice,    &D::ConfirmVices,       &D::ToEditor},
        {&D::RefreshNormalData,     &D::IsServing,     &D::CheckOne,     &D::ConfirmTimeTask,    &D::ToTimeTasks, TimeTaskMessage},
        {&D::RefreshDataAtOnce,     &D::IsTraded,      &D::CheckAny,     &D::ConfirmExchange,    &D::ToMarket},
    };
    // clang-format on
    return ByMode[m_iEnterWay >= Receiver && m_iEnterWay <= Exchange ? m_iEnterWay : 0];
}

// --- Opening and closing

void CHeroSelectDlg::OnCreate() {
    CDialog::OnCreate();
    m_list.SetPane(Child("militarychoose/case/equiplist"));
    ShowStatusBar(true);
    OnClick("militarychoose/sure", &CHeroSelectDlg::HandleConfirmBtnClicked);
    OnClick("militarychoose/cansel", &CHeroSelectDlg::HandleCancelBtnClicked);
    OnClick(SaleWhite, &CHeroSelectDlg::HandleSaleAllBaiHeroClicked);
    OnClick(SaleGreen, &CHeroSelectDlg::HandleSaleAllLvHeroClicked);
    OnClick(SaleBlue, &CHeroSelectDlg::HandleSaleAllLanHeroClicked);
    SetDialogForSale();
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd,
           &CHeroSelectDlg::HandleCreateEffectEnd);
    On(MainRole().m_eventFrame, &CHeroSelectDlg::run);
    On(MainRole().m_eventHeroChange, &CHeroSelectDlg::OnHeroesChanged);
    // Soul rows show items, so a lost item can make the list stale. A gained item does not refill
    // it.
    On(MainRole().m_eventItemChange, &CHeroSelectDlg::RefreshIfStale);
    // In many modes, the troop decides which heroes are offered.
    On<hero::SRefreshTroops>(&CHeroSelectDlg::OnHeroesChanged);
    On<hero::SConsumeHero>(&CHeroSelectDlg::OnConsumed);
}

void CHeroSelectDlg::OnClose() {
    CDialog::OnClose();
    IfOpen(&CMainControlDlg::HomeGuide);
}

// The heroes are stored before Begin(), because filling the list can read them: IsMaterial()
// compares with m_heroA, and the vice modes mark both.
void CHeroSelectDlg::InitData(Mode mode, const CHero* heroA, const CHero* heroB) {
    m_heroA = heroA;
    m_heroB = heroB;
    Begin(mode);
}

void CHeroSelectDlg::InitTroopData(Mode mode, int place, const CHero* heroA, const CHero* heroB) {
    m_place = place;
    InitData(mode, heroA, heroB);
}

// Leaves m_heroA and m_heroB as they were, since no step of the mode SellSouls reads them.
void CHeroSelectDlg::InitSoulData(Mode mode) {
    Begin(mode);
}

void CHeroSelectDlg::InitHeroTimeTaskData(Mode mode, int taskId, int place) {
    m_subjectId = taskId;
    m_place = place;
    Begin(mode);
}

// IsTraded() reads the base ids and the evolution while Begin() fills the list, so they must be
// stored first.
void CHeroSelectDlg::InitHeroExchangeData(Mode mode, int tradeId, int evolution,
                                          const std::vector<int>& baseIds) {
    m_subjectId = tradeId;
    m_evolution = evolution;
    m_baseIds = baseIds;
    Begin(mode);
}

// The mode must be set before RefreshData(), which finds its steps through Rules().
void CHeroSelectDlg::Begin(Mode mode) {
    m_iEnterWay = mode;
    RefreshData();
}

// Fills the list anew in the same mode after a sale. This also takes back the m_keepsTicks that
// ConfirmSale() has set. In the other modes, the reply changes nothing.
void CHeroSelectDlg::OnConsumed() {
    if (m_iEnterWay == SellHeroes) InitData(SellHeroes, nullptr, nullptr);
    if (m_iEnterWay == SellSouls) InitSoulData(SellSouls);
}

// Points the guide at a check box only if there is exactly one row, and so no doubt about which
// hero to tick. TroopPlace fills its list at once, so the number of rows is already final here.
void CHeroSelectDlg::HandleCreateEffectEnd() {
    const std::vector<Row*> rows = Rows();
    if (rows.size() != 1 || m_iEnterWay != TroopPlace || !IsGuideStepOpen(GuideChooseHero)) return;
    StartGuideStep(GuideChooseHero, GetWindow(), rows.front()->GetCheckBox());
}

// --- What is offered

void CHeroSelectDlg::RefreshData() {
    m_keepsTicks = m_iEnterWay == Exchange;
    m_list.ClearPane();
    // Heroes left in the queue by the previous fill would otherwise turn up in the new list.
    m_waiting.Clear();
    if (Rules().message) SetMessage(Child("militarychoose/case/info"), Rules().message);
    (this->*Rules().fill)();
    // The queue counts too: RefreshNormalData() only queues heroes, so the list is still empty
    // here even if there is something to offer.
    ShowNote("militarychoose/case/none", m_list.GetUnits().empty() && m_waiting.IsEmpty());
    SetDialogForSale();
}

void CHeroSelectDlg::OnHeroesChanged() {
    if (m_keepsTicks)
        RefreshIfStale();
    else
        RefreshData();
}

// Fills the list anew if the role has lost a hero or an item that the list shows. Otherwise, the
// ticks stay.
void CHeroSelectDlg::RefreshIfStale() {
    const std::vector<Row*> rows = Rows();
    if (std::any_of(rows.begin(), rows.end(), [](const Row* row) { return !row->GetObject(); }))
        RefreshData();
}

// Runs again after each fill, because the same dialog can go from a sale to another mode and must
// then hide the sale controls.
void CHeroSelectDlg::SetDialogForSale() {
    const bool sells = m_iEnterWay == SellHeroes || m_iEnterWay == SellSouls;
    for (const char* name :
         {"militarychoose/case/info1", "militarychoose/case/num", SaleWhite, SaleGreen, SaleBlue})
        Child(name)->setVisible(sells);
    if (!sells) return;
    SetNumber(Child("militarychoose/case/num"), MainRole().GetRoleDetail().soul);
    SetMessage(Child("militarychoose/all"), SaleTitleMessage);
}

std::vector<CHero*> CHeroSelectDlg::OfferedHeroes(bool bestFirst) const {
    std::vector<CHero*> offered;
    for (CHero* hero : MainRole().GetHeroColumn().GetHeroesSortByColor(bestFirst))
        if ((this->*Rules().offers)(*hero)) offered.push_back(hero);
    return offered;
}

// A sale turns the order round, so that the best heroes come last. No rows are made here; run()
// does that.
void CHeroSelectDlg::RefreshNormalData() {
    m_waiting.Assign(OfferedHeroes(m_iEnterWay != SellHeroes));
}

// Adds queued heroes until the list has RowsAtOnce rows. From then on, the check after each row
// ends the loop at once, so a call adds a single row. If RowsAtOnce were 8 and 10 heroes waited,
// three calls would add 8, 1 and 1 rows.
void CHeroSelectDlg::run() {
    while (const auto* const hero = static_cast<const CHero*>(m_waiting.Next())) {
        std::unique_ptr<Row> row = MakeRow(hero);
        row->SetHeroSaleValue(SaleValueOf(*hero));
        m_list.AddItemUnit(std::move(row));
        if (m_list.GetUnits().size() >= RowQueue::RowsAtOnce) return;
    }
}

void CHeroSelectDlg::RefreshDataAtOnce() {
    for (const CHero* hero : OfferedHeroes()) m_list.AddItemUnit(MakeRow(hero));
}

// Without a bag for souls the list stays empty, and RefreshData() shows the note for that case.
void CHeroSelectDlg::RefreshSoulData() {
    if (const ItemColumn* bag = MainRole().getItemColumn(BagTypes::Souls))
        for (const CItem* souls : bag->GetItemsSortByColor(false))
            m_list.AddItemUnit(MakeRow(souls));
}

// Puts the present vice heroes first, already marked. RefreshDataAtOnce() then adds the offered
// heroes, which can include the same ones again, so one key can have two rows.
void CHeroSelectDlg::RefreshDataOfViceHero() {
    // The number in this text depends on the mode, so it is set here and the table has no message
    // for the vice modes.
    SetMessage(Child("militarychoose/case/info"), AtMostMessage, {std::to_wstring(VicePlaces())});
    for (const CHero* hero : MainRole().GetHeroColumn().GetHeroes()) {
        if (hero->m_nKey != m_heroA.key() && hero->m_nKey != m_heroB.key()) continue;
        std::unique_ptr<Row> row = MakeRow(hero);
        row->MarkAsChosen();
        m_list.AddItemUnit(std::move(row));
    }
    RefreshDataAtOnce();
}

// The material is a copy of the evolving hero. If the evolving hero has one of the highest base
// colours, other heroes that stand for the same person also count as copies.
bool CHeroSelectDlg::IsMaterial(const CHero& hero) const {
    const CHero* const evolving = m_heroA.get();
    if (!evolving) return true;
    const bool fits = evolving->m_bHighBase ? IsSameHero(hero.m_nID, evolving->m_nID)
                                            : hero.m_nID == evolving->m_nID;
    // The evolving hero matches his own id, so he has to be excluded explicitly. Heroes in the
    // line-up cannot be used up either.
    return fits && &hero != evolving && !IsInLineup(hero);
}

// Stricter than CanBeVice(): a hero who matches a present vice hero is left out as well.
bool CHeroSelectDlg::IsNewToEditor(const CHero& hero) const {
    return CanBeVice(hero) && !HasSameHero(CTeamOperDlg::m_nViceHeroKeys, hero);
}

bool CHeroSelectDlg::CanBeVice(const CHero& hero) const {
    return !HasSameHero(CTeamOperDlg::m_nShowKeys, hero);
}

// A position below 0 means that the hero is not in the troop. With m_evolution at -1, even a hero
// with 0 evolutions passes the last test.
bool CHeroSelectDlg::IsTraded(const CHero& hero) const {
    return std::count(m_baseIds.begin(), m_baseIds.end(), hero.m_nID) > 0 &&
           MainRole().GetHeroPosInTroopList(hero.m_nKey) < 0 && hero.m_nEvolution >= m_evolution;
}

// The index of the row is the present length of the list. Add each row before making the next;
// otherwise two rows share an index, and SetSelected() ticks both.
std::unique_ptr<CHeroSelectDlg::Row> CHeroSelectDlg::MakeRow(const CBaseObject* object) {
    return std::make_unique<Row>(object, m_list.GetUnits().size(), *this);
}

// The list keeps ownership of the rows. Do not use these pointers after RefreshData(), which
// clears the list.
std::vector<CHeroSelectDlg::Row*> CHeroSelectDlg::Rows() const {
    std::vector<Row*> rows;
    for (const auto& row : m_list.GetUnits()) rows.push_back(static_cast<Row*>(row.get()));
    return rows;
}

// --- Ticks in the rows

void CHeroSelectDlg::OnCheckChanged(Row& row) {
    (this->*Rules().check)(row);
}

// An index that no row has removes all ticks and does not start the next guide step.
void CHeroSelectDlg::SetSelected(int64_t index) {
    bool found = false;
    for (Row* row : Rows()) {
        row->SetChecked(row->GetIndex() == index);
        found |= row->IsChecked();
    }
    if (found) StartGuideStep(GuideConfirmHero, GetWindow(), Child("militarychoose/sure"));
}

// A removed tick needs no work here, so the player can also end up with no choice. CheckedHero()
// then returns null.
void CHeroSelectDlg::CheckOne(Row& row) {
    if (row.IsChecked()) SetSelected(row.GetIndex());
}

// Only warns; the tick stays. A blue hero (3) without evolutions gives no warning, but a white
// hero (1) with one evolution does.
void CHeroSelectDlg::CheckForSale(Row& row) {
    const CHero* const hero = row.GetObject<CHero>();
    if (row.IsChecked() && hero && (hero->m_nColor > Blue || hero->m_nEvolution > 0))
        ShowTip(WorthKeepingMessage, {hero->m_strName});
}

// Treats m_heroA and m_heroB as the places for vice heroes and keeps them in step with the ticks.
// ConfirmVices() reads these two, not the rows.
void CHeroSelectDlg::CheckVice(Row& row) {
    const int key = row.GetKey();
    if (!row.IsChecked()) {
        if (key == m_heroA.key()) m_heroA = {};
        if (key == m_heroB.key()) m_heroB = {};
        // A vice hero who was chosen before has two rows. Both lose their ticks.
        for (Row* other : Rows())
            if (other->GetKey() == key) other->SetChecked(false);
        return;
    }

    // This is the second row of a hero who already has a place. Without this check, he would take
    // up another place or be refused.
    if (key == m_heroA.key() || key == m_heroB.key()) return;
    // A place whose hero no longer exists counts as free.
    if (!m_heroA.get()) {
        m_heroA = row.GetObject<CHero>();
    } else if (VicePlaces() > 1 && !m_heroB.get()) {
        m_heroB = row.GetObject<CHero>();
    } else {
        ShowTip(AtMostMessage, {std::to_wstring(VicePlaces())});
        row.SetChecked(false);
    }
}

// Rows that are still queued are made first, or their heroes would be missed. Ticks on rows of
// other colours stay, so the colour buttons can be combined.
void CHeroSelectDlg::CheckAllOfColor(int color) {
    while (!m_waiting.IsEmpty()) run();
    for (Row* row : Rows())
        if (const CBaseObject* object = row->GetObject(); object && object->m_nColor == color)
            row->SetChecked(true);
}

void CHeroSelectDlg::HandleSaleAllBaiHeroClicked() {
    m_keepsTicks = true;
    CheckAllOfColor(White);
}

void CHeroSelectDlg::HandleSaleAllLvHeroClicked() {
    CheckAllOfColor(Green);
}

void CHeroSelectDlg::HandleSaleAllLanHeroClicked() {
    CheckAllOfColor(Blue);
}

// --- Using the choice

void CHeroSelectDlg::HandleConfirmBtnClicked() {
    FinishGuideStepIfDue(GuideChooseHero);
    (this->*Rules().confirm)();
}

// Rows whose hero or item has gone are skipped, so a request made from this list does not name
// them.
std::list<int32_t> CHeroSelectDlg::CheckedKeys() const {
    std::list<int32_t> keys;
    for (const Row* row : Rows())
        if (row->IsChecked() && row->GetObject()) keys.push_back(row->GetKey());
    return keys;
}

// Takes the first ticked row, which is enough for the modes where CheckOne() allows a single tick.
CHero* CHeroSelectDlg::CheckedHero() const {
    const std::list<int32_t> keys = CheckedKeys();
    return keys.empty() ? nullptr : MainRole().GetHeroColumn().GetHeroByKey(keys.front());
}

// The way back hands m_heroB over to the earlier screen. Without a tick it becomes null, and that
// screen asks for a hero again.
void CHeroSelectDlg::ConfirmPartner() {
    m_heroB = CheckedHero();
    HandleCancelBtnClicked();
}

void CHeroSelectDlg::ConfirmTroopPlace() {
    UpdateHeroTroopPos(CheckedHero(), m_place);
    HandleCancelBtnClicked();
}

void CHeroSelectDlg::ConfirmEditorPlace() {
    const CHero* const hero = CheckedHero();
    // The place is an index into the editor's keys. It is -1 until InitTroopData() sets it, so it
    // is checked before the write.
    if (hero && m_place >= 0 && m_place < int(CTeamOperDlg::m_nShowKeys.size())) {
        CTeamOperDlg::m_nShowKeys[m_place] = hero->m_nKey;
        CTeamOperDlg::RemoveViceHero(hero->m_nKey);
    }
    HandleCancelBtnClicked();
}

// Sends only the keys, not the sale values shown in the rows. The ticks are kept meanwhile, so
// that a change of heroes does not clear the list before OnConsumed() refills it.
void CHeroSelectDlg::ConfirmSale() {
    m_keepsTicks = true;
    hero::CConsumeHero request;
    request.areHeroes = m_iEnterWay == SellHeroes;
    request.keys = CheckedKeys();
    SendAndWait<hero::SConsumeHero>(request);
}

void CHeroSelectDlg::ConfirmVices() {
    int first = m_heroA.get() ? m_heroA.key() : -1;
    int second = m_heroB.get() ? m_heroB.key() : -1;
    // A single vice hero always goes first. If the player removes hero 5 from the places 5 and 8,
    // the keys are -1 and 8 here and become 8 and -1.
    if (first < 0) std::swap(first, second);
    CTeamOperDlg::SetViceHero(m_place, first, second);
    ToEditor();
}

void CHeroSelectDlg::ConfirmTimeTask() {
    const CHero* const hero = CheckedHero();
    if (!hero) return ShowTip(TimeTaskMessage);
    task::CBeginHeroTimeTask request;
    // The place and the task id are cut to one byte each, so neither may exceed 255.
    request.slot = static_cast<uint8_t>(m_place);
    request.taskId = static_cast<uint8_t>(m_subjectId);
    request.heroKey = hero->m_nKey;
    SendAndWait<task::SRefreshHeroTimeTask>(request);
}

// With no tick, or with more than MostTraded, nothing is sent and the dialog stays open with its
// ticks. With 15 ticks, for example, the player sees the limit of 14.
void CHeroSelectDlg::ConfirmExchange() {
    item::CRequestTradeItems request;
    request.tradeId = m_subjectId;
    request.heroKeys = CheckedKeys();
    if (request.heroKeys.empty()) return;
    if (request.heroKeys.size() > MostTraded)
        return ShowTip(AtMostMessage, {std::to_wstring(MostTraded)});
    SendAndWait(request);
    ToMarket();
}

// --- Going back to the screen that needed the choice

void CHeroSelectDlg::HandleCancelBtnClicked() {
    (this->*Rules().back)();
    End();
}

// After ConfirmPartner(), m_heroB is the new choice. After a plain cancel, it is still the one
// that the dialog was opened with.
void CHeroSelectDlg::ToTransfer() {
    Show(&CHeroTransferDlg::InitData, m_heroA.get(), m_heroB.get());
}

void CHeroSelectDlg::ToEvolution() {
    Show(&CHeroUpgradeDlg::InitData, m_heroA.get(), m_heroB.get());
}

// Returns to m_heroA if he still exists, otherwise to the hero who holds the place in the troop.
void CHeroSelectDlg::ToLineup() {
    ReturnToLineup(m_heroA.get() ? m_heroA.key() : MainRole().GetHeroKeyInTroopListByPos(m_place));
}

// No choice is passed along: the confirm steps have already written it to the static data of
// CTeamOperDlg.
void CHeroSelectDlg::ToEditor() {
    Show(&CTeamOperDlg::InitData, CTeamOperDlg::ToLineup);
}

void CHeroSelectDlg::ToHeroList() {
    // The mode is read before Show(), so that the choice of tab does not depend on this dialog
    // once the other one has opened.
    const bool fromSouls = m_iEnterWay == SellSouls;
    Show(&CHeroDlg::InitData);
    if (fromSouls) IfOpen(&CHeroDlg::ShowSoulTab);
}

void CHeroSelectDlg::ToTimeTasks() {
    Show(&CTimetaskDlg::Init);
}

void CHeroSelectDlg::ToMarket() {
    Show(&CExchangeDlg::Init);
}
