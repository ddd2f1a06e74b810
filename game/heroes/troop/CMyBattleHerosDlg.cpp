/*
 * Shows the heroes of the player's troop as a row of heads, with the stats, slots and bonds of the
 * selected one. Changes of the role lead to Init, which clears the view, refills the heads and
 * selects again; taps and slides go through SelectCell to SelectHero. The size of m_vecTroopPlaces
 * is the number of filled heads, and its entries lead from a head back to a place in the troop.
 * The window ID of a filled head is the hero's key, so FillHeads must run before a selection can
 * find its hero.
 */
#include "game/heroes/troop/CMyBattleHerosDlg.h"

#include <algorithm>

#include "config/attr.h"
#include "config/item.h"
#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/CHeroXiulianDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "game/heroes/equipment/Equipment.h"
#include "game/heroes/HeroViews.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/GestureRecognizers.h"

using namespace dravel::gsp;

namespace {

using SlotKind = CMyBattleHerosDlg::SlotKind;

constexpr int HeadCount = 5;
// The labels run from mid0 to mid5; further relations of a hero are not shown.
constexpr int BondCount = 6;
constexpr const char* ActiveBond = "FFFFE326";
constexpr const char* IdleBond = "FFFFFFFF";

constexpr const char* Background = "roleinformation/case/role";
constexpr const char* Picture = "roleinformation/case/role/image";
constexpr const char* Frame = "roleinformation/case/role/pinzhi";
constexpr const char* Name = "roleinformation/case/role/name";
constexpr const char* Level = "roleinformation/case/role/lv";
constexpr const char* Power = "roleinformation/case/score";
constexpr const char* TroopButton = "roleinformation/btnsyuanfen";

// Each row pairs a window with a pointer to a member of BattleStats, which ShowStats reads as
// stats.*stat.value, so another figure needs just another row.
constexpr struct {
    const char* window;
    int BattleStats::*value;
} Stats[] = {{"roleinformation/case/role/hp", &BattleStats::army},
             {"roleinformation/case/role/attack", &BattleStats::attack},
             {"roleinformation/case/role/defent", &BattleStats::defend},
             {"roleinformation/case/role/nei", &BattleStats::wisdom}};

// Numbers repeat across the kinds, so it takes number and kind together to name a slot.
constexpr struct {
    int number;
    SlotKind kind;
} Slots[] = {{0, SlotKind::SkillSlot}, {1, SlotKind::SkillSlot}, {2, SlotKind::SkillSlot},
             {1, SlotKind::EquipSlot}, {2, SlotKind::EquipSlot}, {3, SlotKind::EquipSlot}};

std::string HeadName(int cell) {
    return "roleinformation/case/headback/list/head" + std::to_string(cell);
}

// The name of a slot's window: of its cell if `part` is "skill", of its label if `part` is "name".
std::string SlotName(const char* part, int slot, SlotKind kind) {
    // Equipment slots count from 1, but their windows from 0 with a "1" appended: slot 3 gives
    // "skill21", while skill slot 2 gives "skill2".
    return std::string("roleinformation/case/") + part +
           (kind == SlotKind::SkillSlot ? std::to_string(slot) : std::to_string(slot - 1) + "1");
}

std::string BondName(int bond) {
    return "roleinformation/case/mid" + std::to_string(bond);
}

// The reference points into the role's troop list, or to a shared empty list if the hero is not in
// the troop. Don't keep it beyond a change of the troop.
const std::list<int32_t>& SkillKeysOf(const CHero& hero) {
    static const std::list<int32_t> NoSkills;
    for (const Troop& troop : MainRole().GetRoleDetail().troops)
        if (troop.heroKey == hero.m_nKey) return troop.skillKeys;
    return NoSkills;
}

// If the bag lacks a skill that the hero carries, the next skill takes its slot.
const CItem* ItemIn(const CHero& hero, int slot, SlotKind kind) {
    const CMainRoleDataManager& role = MainRole();
    // Equipment is stored by place in the troop, not by hero, so the hero's place is looked up
    // first.
    if (kind == SlotKind::EquipSlot)
        return role.GetTroopEquipByPos(role.GetHeroPosInTroopList(hero.m_nKey), slot);
    if (slot == 0) return hero.GetBindSkill();
    // The slot number counts down just for skills found in the bag. For slot 2 and keys a, b, c
    // with a missing, b brings it to 1 and c to 0, so c is returned. If too few are found, the
    // result is null.
    for (const int key : SkillKeysOf(hero))
        if (const CItem* skill = role.GetItemByKey(BagTypes::Skills, key); skill && --slot == 0)
            return skill;
    return nullptr;
}

// Opens the editor on the draft that its static members hold, unsaved changes included. ToLineup
// brings the player back here when it closes.
void EditTroop() {
    Show(&CTeamOperDlg::InitData, CTeamOperDlg::ToLineup);
}

}  // namespace

// --- Opening and closing

void CMyBattleHerosDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(false);
    GUI::Window* const cover = Child("roleinformation/case/di");
    // The cover is kept on top, so it has to let taps through to the windows beneath it.
    cover->setMousePassThroughEnabled(true);
    cover->setAlwaysOnTop(true);
    // ResetBigHero draws into m_stars, so the pointers must be set before it runs.
    for (size_t i = 0; i < m_stars.size(); ++i)
        m_stars[i] = Child("roleinformation/background/title/star" + std::to_string(i + 1));
    BindCells();
    BindButtons();
    ResetBigHero();
    showFate(false);

    // Each of these events rebuilds the whole view. Init keeps the selected head where it can,
    // though another hero may have moved into it.
    CMainRoleDataManager& role = MainRole();
    for (CBroadcastEvent* change : {&role.m_eventTroopChange, &role.m_eventHeroChange,
                                    &role.m_eventItemChange, &role.m_eventAttrChange})
        On(*change, &CMyBattleHerosDlg::Init);
    On(role.m_eventFrame, [this] { run(MainRole().GetFrameSeconds()); });
    // StartGuide counts the filled heads, so Init must have run by the time the effect ends.
    On(GetWindow(), GUI::Window::EventCreateWndEffectEnd, &CMyBattleHerosDlg::StartGuide);
    IfOpen(&CMainControlDlg::SelectMainPage, PageLineup);
}

void CMyBattleHerosDlg::BindCells() {
    for (int cell = 0; cell < HeadCount; ++cell)
        OnClick(Head(cell), [this, cell] { HandleHeadClicked(cell); });
    for (const auto& slot : Slots) {
        GUI::Window* const cell = Child(SlotName("skill", slot.number, slot.kind));
        if (slot.kind == SkillSlot) cell->setID(slot.number);
        // The handler keeps number and kind and looks up the item at the time of the tap, so it
        // needs no new binding when the hero changes.
        OnClick(cell, [this, slot] { OperateEquipCellClick(slot.number, slot.kind); });
    }
}

void CMyBattleHerosDlg::BindButtons() {
    for (const char* button : {TroopButton, "roleinformation/case/headback/list/peiyuanbtn"})
        OnClick(button, [] { EditTroop(); });
    // The picture must take taps itself, or the handler bound next would get none.
    Child(Picture)->setMousePassThroughEnabled(false);
    for (const char* window : {Picture, "roleinformation/case/4"})
        OnClick(window, [this] { showFate(true); });
    OnClick("roleinformation/case/fateClose", [this] { showFate(false); });
    OnClick("roleinformation/peiyang", &CMyBattleHerosDlg::HandleCultivateClicked);
    OnClick("roleinformation/change", [this] {
        m_iEnterWay = 0;
        ChooseHeroFor(m_iSelected);
    });
}

void CMyBattleHerosDlg::StartGuide() {
    if (GetFilledCells() < 2) return StartGuideStep(GuideFreePlace, GetWindow(), Head(1));
    // The player has already put the new hero into the troop.
    SkipGuideSteps({GuideFreePlace, GuideChooseHero, GuideConfirmHero});
    IfOpen(&CMainControlDlg::HomeGuide);
}

void CMyBattleHerosDlg::DestroyDialog() {
    // Only the instance that is the current singleton clears the selection in the main control;
    // destroying another one leaves it alone.
    if (m_sSingletonDlg == this) IfOpen(&CMainControlDlg::setSelectFalse);
    CSingletonDialog::DestroyDialog();
}

// --- The heads

GUI::ItemCell* CMyBattleHerosDlg::Head(int cell) const {
    return Child<GUI::ItemCell>(HeadName(cell));
}

// Reset must come first: it sets m_iHeroKey to 0, without which SelectHero would take the same
// hero as already shown and skip the refresh. At the end, heads that are open but empty get the
// add hint: with 3 heroes and 4 open places, that is head 3 alone.
void CMyBattleHerosDlg::Init() {
    Reset();
    FillHeads();
    // If the troop has shrunk past the selected head, the selection falls back to the first one.
    if (m_iSelected >= GetFilledCells()) m_iSelected = 0;
    SelectCell(m_iSelected);
    const int open = MainRole().GetCurMaxBattleHeroNum();
    for (int cell = 0; cell < HeadCount; ++cell)
        ShowAddHint(Head(cell), cell >= GetFilledCells() && cell < open);
}

void CMyBattleHerosDlg::Reset() {
    m_iHeroKey = 0;
    m_vecTroopPlaces.clear();
    const attr::clevelconfig& level =
        attr::GetclevelconfigTableInstance().getRecorder(MainRole().GetRoleDetail().level);
    // An id of -1 means that the level has no record. Then m_iUnlocked keeps its last value and no
    // lock is drawn. Otherwise, with canzhan at 3, heads 3 and 4 get the lock.
    if (level.id != -1) m_iUnlocked = level.canzhan;
    for (int cell = 0; cell < HeadCount; ++cell) {
        Head(cell)->Clear();
        SetDefaultFrame(Head(cell));
        if (level.id != -1 && cell >= m_iUnlocked) Head(cell)->SetImage("newcontrol10", "lock");
        Child(HeadName(cell) + "/lv")->hide();
        Child(HeadName(cell) + "/step")->hide();
    }
    ResetBigHero();
}

// Heads are filled without gaps, while the place also counts skipped entries. If the second of
// three heroes is unknown, heads 0 and 1 get the places 0 and 2.
void CMyBattleHerosDlg::FillHeads() {
    int place = -1;
    for (const Troop& troop : MainRole().GetRoleDetail().troops) {
        ++place;
        const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(troop.heroKey);
        // Read before the push_back below, which raises the count by one. Once all heads are
        // filled, further entries are passed over.
        const int cell = GetFilledCells();
        if (!hero || !hero->GetConfig() || cell == HeadCount) continue;
        m_vecTroopPlaces.push_back(place);
        SetItemCellAttr(Head(cell), hero);
        Head(cell)->setID(hero->m_nKey);
        GUI::Window* const level = Child(HeadName(cell) + "/lv");
        SetNumber(level, hero->getLevel());
        level->show();
        ShowEvolution(Child(HeadName(cell) + "/step"), *hero);
    }
}

void CMyBattleHerosDlg::SelectCell(int place) {
    if (place < 0 || place >= HeadCount) return;
    m_iSelected = place;
    SelectHero(static_cast<int>(Head(place)->getID()));
    for (int cell = 0; cell < HeadCount; ++cell) Head(cell)->SetSelected(cell == place);
    // The mark moves sideways and keeps its own height. A layout without it is accepted.
    if (GUI::Window* const mark = FindChild("roleinformation/case/headback/list/chosen"))
        mark->setPosition({Head(place)->getXPosition(), mark->getYPosition()});
}

// Looks at filled heads alone, as FillHeads sets a hero's key as ID just for these.
int CMyBattleHerosDlg::GetCellOfHero(int heroKey) const {
    for (int cell = 0; cell < GetFilledCells(); ++cell)
        if (static_cast<int>(Head(cell)->getID()) == heroKey) return cell;
    return -1;
}

// Looks the hero up by key at each call, so no pointer can go stale between taps. The result may
// be null, and callers must check it.
const CHero* CMyBattleHerosDlg::GetSelectedHero() const {
    return MainRole().GetHeroColumn().GetHeroByKey(static_cast<int>(Head(m_iSelected)->getID()));
}

// --- The selected hero

void CMyBattleHerosDlg::ResetBigHero() {
    // A null item empties the slot: ShowSlot then sets the default picture and blank texts and
    // takes the add hint away.
    for (const auto& slot : Slots) ShowSlot(slot.number, slot.kind, nullptr);
    for (const char* picture : {Background, Picture, Frame})
        Child(picture)->setProperty("Image", "");
    for (const char* text : {Name, Level, Power}) Child(text)->setText("");
    for (const auto& stat : Stats) Child(stat.window)->setText("");
    for (int bond = 0; bond < BondCount; ++bond) Child(BondName(bond))->setText("");
    ShowStars(m_stars, 0);
}

// Key 0 clears the heads too, not just the details. An unknown key, or that of the hero already
// shown, changes nothing.
void CMyBattleHerosDlg::SelectHero(int heroKey) {
    if (heroKey == 0) return Reset();
    const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(heroKey);
    if (!hero || heroKey == m_iHeroKey) return;
    m_iHeroKey = heroKey;
    ResetBigHero();
    // Without a config the details stay blank. ShowBonds reads the config unchecked and relies on
    // this return.
    if (!hero->GetConfig()) return;
    ShowPortrait(Child(Background), Child(Picture), *hero);
    ShowSlots(*hero);
    // ShowStats fills this list with the relations in force, and ShowBonds colours its labels by
    // it, so the order of the two calls is fixed.
    std::list<CHeroRelation> active;
    ShowStats(*hero, active);
    ShowBonds(*hero, active);
}

void CMyBattleHerosDlg::ShowSlots(const CHero& hero) {
    const int carried = static_cast<int>(SkillKeysOf(hero).size());
    for (const auto& [number, kind] : Slots) {
        const CItem* const item = ItemIn(hero, number, kind);
        ShowSlot(number, kind, item);
        // Must follow ShowSlot, which switches the hint off. The count includes carried skills
        // that the bag lacks: with 2 keys and one missing, slot 2 stays empty but gets no hint, as
        // 2 > 2 is false. Slot 0 never gets one.
        ShowAddHint(Child(SlotName("skill", number, kind)),
                    kind == EquipSlot ? !item : number > carried);
    }
}

void CMyBattleHerosDlg::ShowSlot(int slot, SlotKind kind, const CItem* item) {
    const std::string name = SlotName("skill", slot, kind);
    const std::string level = item ? std::to_string(LevelOf(*item)) : "";
    auto* const cell = Child<GUI::ItemCell>(name);
    SetDefaultFrame(cell);
    SetItemCellAttr(cell, item);
    if (!item) cell->SetImage("newcontrol11", "wupindi");
    cell->SetTextUnit(level, GUI::ItemCellTextBottomRight, TextWhite);
    Child(name + "/lv")->setText(level);
    Child(SlotName("name", slot, kind))->setText(item ? item->m_strName : L"");
    ShowAddHint(cell, false);
}

void CMyBattleHerosDlg::ShowStats(const CHero& hero, std::list<CHeroRelation>& active) {
    BattleStats stats;
    MainRole().GetHeroInfoInTroop(hero.m_nKey, -1, stats, active);
    for (const auto& stat : Stats) SetNumber(Child(stat.window), stats.*stat.value);
    Child(Name)->setText(hero.m_strName);
    SetColorsetToWindow(Child(Frame), hero.m_nColor);
    SetNumber(Child(Level), hero.getLevel());
    SetNumber(Child(Power), MainRole().getHeroBattleNum(hero.m_nKey));
    ShowStars(m_stars, MainRole().GetHeroStarNum(&hero));
}

void CMyBattleHerosDlg::ShowBonds(const CHero& hero, const std::list<CHeroRelation>& active) {
    const std::vector<std::wstring>& names = hero.GetConfig()->qiyuanxianshi;
    int bond = 0;
    for (const CHeroRelation& relation : hero.getRelations()) {
        if (bond == BondCount) break;
        // A bond counts as active if the list has a relation with the same index; nothing else is
        // compared.
        const auto isIt = [&](const CHeroRelation& other) { return other.index == relation.index; };
        const bool holds = std::any_of(active.begin(), active.end(), isIt);
        // A negative index becomes a huge number here, so the single test against names.size()
        // catches both ends and leaves the label blank.
        const auto index = static_cast<size_t>(relation.index);
        GUI::Window* const label = Child(BondName(bond++));
        label->setText(index < names.size() ? names[index] : L"");
        label->setProperty("TextColours", holds ? ActiveBond : IdleBond);
    }
    ShowRelations(Child<GUI::RichEditbox>("roleinformation/yuanfentxt"), hero);
}

void CMyBattleHerosDlg::showFate(bool shown) {
    Child("roleinformation/yuanfenback")->setVisible(shown);
}

// --- Each frame

void CMyBattleHerosDlg::run(float seconds) {
    Pulse(seconds);
    // The exchange uses up the slide, so it moves the selection once. From head 0 a slide back
    // gives -1, which SelectCell ignores; a slide past the last filled head is dropped here.
    const int cell = m_iSelected + std::exchange(m_iSlide, 0);
    if (cell != m_iSelected && cell < GetFilledCells()) SelectCell(cell);
}

// Lets TroopButton fade out and in again, without end.
void CMyBattleHerosDlg::Pulse(float seconds) {
    constexpr float FadeTime = 3.5F;
    constexpr float Faintest = 0.1F;
    // Alpha is the scaled distance from FadeTime plus Faintest: 1.75 seconds give 1.75 / 3.5 + 0.1
    // = 0.6 on the way down, and 5.25 seconds give 0.6 on the way up. At 7 seconds the cycle
    // starts again.
    m_fPulseTime += seconds;
    if (m_fPulseTime == FadeTime || m_fPulseTime >= 2 * FadeTime)
        m_fPulseTime = 0;
    else
        Child(TroopButton)->setAlpha(std::abs(FadeTime - m_fPulseTime) / FadeTime + Faintest);
}

// --- Taps of the player

void CMyBattleHerosDlg::HandleHeadClicked(int cell) {
    // Comes before the tests, so a tap on a locked head also reaches the guide.
    FinishGuideStepIfDue(GuideFreePlace);
    if (cell >= m_iUnlocked)
        ShowTip(NextPlaceMessage, {std::to_wstring(NextPlaceLevel())});
    else if (cell < GetFilledCells())
        SelectCell(cell);
    else
        ChooseHeroFor(cell);
}

// Lets the player choose a hero for a head. An empty head stands for a place after the troop's last
// one.
void CMyBattleHerosDlg::ChooseHeroFor(int cell) {
    // For an empty head, its distance from the first empty one is added to the number of entries,
    // unknown heroes included. With 4 entries but 3 filled heads, head 3 leads to place 4 + 3 - 3
    // = 4.
    const int entries = static_cast<int>(MainRole().GetRoleDetail().troops.size());
    const int place =
        cell < GetFilledCells() ? m_vecTroopPlaces[cell] : entries + cell - GetFilledCells();
    Show(&CHeroSelectDlg::InitTroopData, CHeroSelectDlg::TroopPlace, place, nullptr, nullptr);
}

void CMyBattleHerosDlg::OperateEquipCellClick(int slot, SlotKind kind) {
    const CHero* const hero = GetSelectedHero();
    if (!hero) return;
    if (const CItem* item = ItemIn(*hero, slot, kind)) {
        // Comparing pointers is enough, as ItemIn returns the very pointer from GetBindSkill for
        // skill slot 0.
        const bool isOwn = item == hero->GetBindSkill();
        Show(&CEquipTipsDlg::InitData, item, isOwn ? FromOwnSkill : FromLineup, 0);
    } else if (auto* chooser = Show<CEquipSaleDlg>()) {
        chooser->InitData(kind == EquipSlot ? CEquipSaleDlg::Wear : CEquipSaleDlg::CarrySkill, slot,
                          hero->m_nKey, 0);
    }
}

void CMyBattleHerosDlg::HandleCultivateClicked() {
    const CHero* const hero = GetSelectedHero();
    // The gate is asked before the hero is tested, so PassGate runs even when no hero is selected.
    if (!PassGate(Feature::Cultivation) || !hero) return;
    if (auto* cultivation = Show(&CHeroXiulianDlg::InitData, hero))
        cultivation->m_iEnterWay = CHeroXiulianDlg::FromLineup;
}

void CMyBattleHerosDlg::HandleBigHeroClicked() {
    if (const CHero* hero = GetSelectedHero())
        Show(&CHeroInfoDlg::InitData, hero, CHeroInfoDlg::FromLineup, -1);
    else
        ChooseHeroFor(m_iSelected);
}

void CMyBattleHerosDlg::HandleChangeFormationClicked() {
    // Loads the role's troop into the draft first, which drops unsaved changes; EditTroop alone
    // keeps them.
    CTeamOperDlg::RefreshPosAndKey();
    EditTroop();
}

void CMyBattleHerosDlg::HandleDragEvent(const GUI::GestureEventArgs& e) {
    using namespace GUI::Gesture;
    const auto* const pan = dynamic_cast<GUIPanGestureRecognizer*>(e.recognizer);
    if (!pan) return;
    const int direction = pan->GetPanDirection(pan->getState());
    // Panning right selects the head to the left, as if the row were pulled along. Other
    // directions do nothing.
    if (direction == PanRight || direction == PanLeft) SlideTo(direction == PanRight);
}

void CMyBattleHerosDlg::SlideTo(bool previous) {
    // A second slide before the next frame replaces the first instead of adding to it.
    m_iSlide = previous ? -1 : 1;
    m_fPulseTime = 0;
}
