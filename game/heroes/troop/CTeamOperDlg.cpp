/*
 * Edits a draft of the troop: which heroes stand at which place, and which vice heroes go with
 * them. The draft lives in static members, so it outlasts the dialog. RefreshPosAndKey loads it
 * from the role, Refresh drops lost heroes from it and draws it, and HandleClickOk sends it if it
 * differs from the role's troop. The answer arrives in BindTroopMessages, which either keeps newer
 * edits or loads the draft again.
 */
#include "game/heroes/troop/CTeamOperDlg.h"

#include <algorithm>

#include "config/item.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "game/social/CTypeshareDlg.h"
#include "GUI/include/Window.h"

using namespace dravel::gsp;

namespace {

constexpr int Places = CTeamOperDlg::Places;
// Marks an empty entry or vice slot. RemoveEntry writes it to ShowPos too, where -1 stands for an
// entry without a former place.
constexpr int NoKey = -1;
constexpr int SameViceMessage = 167;

// ShowPos and ShowKeys run in parallel: the place an entry had in the role's troop, and the hero
// it has now. ViceKeys holds the first vice heroes of all places, then the second ones, so number
// n of a place is at place + n * Places.
auto& ShowPos = CTeamOperDlg::m_nShowPos;
auto& ShowKeys = CTeamOperDlg::m_nShowKeys;
auto& ViceKeys = CTeamOperDlg::m_nViceHeroKeys;

const CHero* HeroOf(int key) {
    return key < 0 ? nullptr : MainRole().GetHeroColumn().GetHeroByKey(key);
}

// Slots open in the order of ViceKeys: with Places + 2 open, each place has a first slot and
// places 0 and 1 have a second. The clamp keeps loops and ranges built on this number inside the
// array.
int ViceSlots() {
    return std::clamp(MainRole().GetMaxViceHeroNum(), 0, int(ViceKeys.size()));
}

// A negative key gives -1 even if NoKey stands in the array, so an empty entry is never reported
// as a hit.
int Find(const int* keys, int count, int key) {
    const int index = static_cast<int>(std::find(keys, keys + count, key) - keys);
    return key < 0 || index == count ? -1 : index;
}

void ShowName(GUI::Window* window, const CHero& hero) {
    window->setText(hero.m_strName);
    SetQualityColour(window, hero.m_nColor);
}

// Whether a vice hero of a place other than `place` stands for the same person as `hero`, but is
// not `hero` itself.
bool HasTwinAmongVices(const CHero* hero, int place) {
    for (int slot = 0; hero && slot < int(ViceKeys.size()); ++slot) {
        // The hero himself at another place is no twin, since SetViceHero moves him away from
        // there.
        const CHero* other = slot % Places == place ? nullptr : HeroOf(ViceKeys[slot]);
        if (other && other != hero && IsSameHero(hero->m_nID, other->m_nID)) return true;
    }
    return false;
}

// Later entries move up, with their vice heroes.
void RemoveEntry(int entry) {
    // Moves the tail one step forward and empties the last element: removing entry 1 from {10, 20,
    // 30, -1} leaves {10, 30, -1, -1}. An entry beyond the range changes nothing.
    const auto closeGap = [entry](int* first, int count) {
        if (entry >= count) return;
        std::copy(first + entry + 1, first + count, first + entry);
        first[count - 1] = NoKey;
    };
    closeGap(ShowPos.data(), ShowPos.size());
    closeGap(ShowKeys.data(), ShowKeys.size());
    // The two halves are closed separately. In one run, the second vice hero of place 0 would
    // slide into the first slot of the last place.
    closeGap(ViceKeys.data(), Places);
    closeGap(ViceKeys.data() + Places, Places);
}

// Removes heroes from the edited troop whom the role no longer has.
void DropLostHeroes() {
    // Runs backwards because RemoveEntry moves later entries up; going forwards, the second of two
    // neighbouring lost heroes would be skipped.
    for (int entry = int(ShowKeys.size()) - 1; entry >= 0; --entry)
        if (ShowKeys[entry] > 0 && !HeroOf(ShowKeys[entry])) RemoveEntry(entry);
    // Loops over a copy, since RemoveViceHero shifts keys within ViceKeys.
    for (const int key : std::array(ViceKeys))
        if (key > 0 && !HeroOf(key)) CTeamOperDlg::RemoveViceHero(key);
}

bool IsChanged() {
    for (int place = 0; place < Places; ++place) {
        // Finds moved entries: after a swap of the first two, ShowPos starts with 1, 0 and place 0
        // differs. A hero from place 0 in a later entry passes this test, but the key test below
        // finds him.
        if (ShowPos[place] > 0 && ShowPos[place] != place) return true;
        if (ShowKeys[place] > 0 && ShowKeys[place] != MainRole().GetHeroKeyInTroopListByPos(place))
            return true;
    }
    for (int slot = 0; slot < ViceSlots(); ++slot)
        if (ViceKeys[slot] != MainRole().GetViceHeroKeyByPos(slot % Places, slot / Places))
            return true;
    return false;
}

// The troop as it will be after "Save". An entry takes along the equipment and the skills of its
// former place.
std::list<Troop> TroopAfterSave() {
    const std::list<Troop>& former = MainRole().GetRoleDetail().troops;
    std::list<Troop> edited;
    for (size_t entry = 0; entry < ShowKeys.size(); ++entry) {
        if (ShowKeys[entry] <= 0) continue;
        // Without a former place the entry starts with an empty Troop. The test also keeps
        // std::next inside the list.
        const bool isNew = ShowPos[entry] < 0 || ShowPos[entry] >= int(former.size());
        Troop place = isNew ? Troop() : *std::next(former.begin(), ShowPos[entry]);
        place.heroKey = static_cast<int16_t>(ShowKeys[entry]);
        place.viceHeroKeys.clear();
        // The size of the new list is the place that this entry gets. At place 1 with Places + 2
        // open slots, the keys of slots 1 and Places + 1 are taken; with Places open slots, just
        // slot 1.
        for (int slot = int(edited.size()); slot < ViceSlots(); slot += Places)
            place.viceHeroKeys.push_back(ViceKeys[slot]);
        edited.push_back(std::move(place));
    }
    return edited;
}

hero::CSetTroopList EditedTroop() {
    hero::CSetTroopList request;
    for (size_t entry = 0; entry < ShowKeys.size(); ++entry) {
        if (ShowKeys[entry] <= 0) continue;
        // Places are sent counted from 1: former place 2 becomes 3, and the -1 of a new entry
        // becomes 0.
        request.places.push_back(static_cast<uint8_t>(ShowPos[entry] + 1));
        request.heroKeys.push_back(ShowKeys[entry]);
    }
    // Empty open slots are sent too, so that a key's position in the list still tells its place.
    request.viceKeys.assign(ViceKeys.begin(), ViceKeys.begin() + ViceSlots());
    return request;
}

// Whether `troops` has the heroes that the last "Save" sent. Forgets them, so ask only once.
bool IsSaved(const std::list<Troop>& troops) {
    const auto isSame = [](int key, const Troop& place) { return key == place.heroKey; };
    const auto saved = std::exchange(MainRole().m_listSavedTroop, {});
    // This form of std::equal compares the lengths as well. With no save pending, the stored list
    // is empty and matches an empty troop alone.
    return std::equal(saved.begin(), saved.end(), troops.begin(), troops.end(), isSame);
}

// Gives each entry the place with the same number in the role's troop, or -1 if there is none.
void RefreshPos() {
    const int size = static_cast<int>(MainRole().GetRoleDetail().troops.size());
    for (int entry = 0; entry < int(ShowPos.size()); ++entry)
        ShowPos[entry] = entry < size ? entry : -1;
}

}  // namespace

// --- A place

void STroopOperItemUnit::Reset() {
    hasHero = false;
    for (GUI::Window* window : {picture, background, camp}) window->setProperty("Image", "");
    for (GUI::Window* window : {name, viceNames[0], viceNames[1]}) window->setText("");
    // Refresh enables the button again for open places.
    change->setEnabled(false);
    ShowAddHint(viceArea, false);
}

void STroopOperItemUnit::Init(const CHero* hero, int index, const CHero* vice1,
                              const CHero* vice2) {
    // Set before SetViceHero, which works out its slots from the place. A negative index leaves
    // the windows as they were.
    place = index;
    if (place < 0) return;
    if (!hero || !hero->GetConfig()) return Reset();
    hasHero = true;
    change->setEnabled(true);
    SetPicture(picture, CIconManager::GetInstance()->GetRoleHeadByID(hero->m_nID));
    SetColorsetToWindow2(background, hero->m_nColor);
    ShowCampIcon(camp, std::max(hero->GetConfig()->dravel, 1));
    ShowName(name, *hero);
    SetViceHero(vice1, vice2);
}

void STroopOperItemUnit::SetViceHero(const CHero* vice1, const CHero* vice2) {
    const CHero* const vices[] = {vice1, vice2};
    bool hasRoom = false;
    for (int n = 0; n < int(viceNames.size()); ++n) {
        viceNames[n]->setText("");
        // A slot that is not open stays blank and does not count as room, so the hint means that
        // an open slot is empty.
        if (place + n * Places >= ViceSlots()) continue;
        if (vices[n])
            ShowName(viceNames[n], *vices[n]);
        else
            hasRoom = true;
    }
    ShowAddHint(viceArea, hasRoom);
}

// --- The edited troop

void CTeamOperDlg::RefreshPosAndKey() {
    // Must come first, as the keys are read just for entries that got a place. Unsaved edits are
    // lost.
    RefreshPos();
    for (int entry = 0; entry < int(ShowKeys.size()); ++entry)
        ShowKeys[entry] = ShowPos[entry] < 0 ? NoKey : MainRole().GetHeroKeyInTroopListByPos(entry);
    for (int slot = 0; slot < int(ViceKeys.size()); ++slot)
        ViceKeys[slot] = MainRole().GetViceHeroKeyByPos(slot % Places, slot / Places);
}

void CTeamOperDlg::RemoveViceHero(int key) {
    for (int place = 0; place < Places; ++place) {
        int& first = ViceKeys[place];
        int& second = ViceKeys[place + Places];
        // The second vice hero moves up into the gap: {7, 8} without 7 becomes {8, NoKey}. Pass
        // real keys, as NoKey would match empty slots.
        if (first == key) first = std::exchange(second, NoKey);
        if (second == key) second = NoKey;
    }
}

void CTeamOperDlg::SetViceHero(int place, int firstKey, int secondKey) {
    if (place < 0 || place >= Places) return;
    if (ViceKeys[place] == firstKey && ViceKeys[place + Places] == secondKey) return;
    const CHero* first = HeroOf(firstKey);
    const CHero* second = HeroOf(secondKey);
    // The checks come before the first change, so a refused choice leaves the draft as it was.
    if ((first && second && IsSameHero(first->m_nID, second->m_nID)) ||
        HasTwinAmongVices(first, place) || HasTwinAmongVices(second, place))
        return ShowTip(SameViceMessage);

    // The heroes must leave their old slots before the new ones are written, or the removal would
    // take them out again. If 7 moves from place 0 with {7, 8} to place 2, place 0 keeps {8,
    // NoKey}.
    if (secondKey >= 0) RemoveViceHero(secondKey);
    if (firstKey >= 0) RemoveViceHero(firstKey);
    ViceKeys[place] = firstKey;
    ViceKeys[place + Places] = secondKey;
}

// The result is a slot; slot % Places gives the place.
int CTeamOperDlg::GetViceHeroPos(int key) {
    return Find(ViceKeys.data(), ViceKeys.size(), key);
}

int CTeamOperDlg::GetTroopHeroPos(int key) {
    return Find(ShowKeys.data(), Places, key);
}

// --- The dialog

void CTeamOperDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    for (int place = 0; place < Places; ++place) CreateRow(place);
    OnClick("teamoperation/sure", &CTeamOperDlg::HandleClickOk);
    OnClick("teamoperation/cansel", &CTeamOperDlg::HandleClickCancle);
    OnClick("teamoperation/share", &CTeamOperDlg::HandleClick_ShareBtnClicked);
    Child("teamoperation/fujiang")->hide();
    Child("teamoperation/share")->hide();
    On(MainRole().m_eventTroopChange, &CTeamOperDlg::Refresh);
    On(MainRole().m_eventHeroChange, &CTeamOperDlg::Refresh);
}

void CTeamOperDlg::CreateRow(int place) {
    // The layout numbers its rows from 1, so place 0 gets "teamoperation/change1".
    const auto part = [&](const char* before, const char* after = "") {
        return Child(std::string("teamoperation/") + before + std::to_string(place + 1) + after);
    };
    STroopOperItemUnit& row = m_rows[place];
    row.background = part("case/memberback");
    row.picture = part("case/memberback1/member");
    row.name = part("name");
    row.change = part("change");
    row.light = part("case/light");
    row.lock = part("case/memberback1/member", "/change");
    row.camp = part("case/memberback", "/icon");
    row.viceArea = part("fujiang");
    row.viceNames = {part("fujiang", "1"), part("fujiang", "2")};

    for (GUI::Window* window : {row.picture, row.change, row.viceArea}) window->setID(place);
    OnClick(row.change, [this, place] { HandleClickChange(place); });
    OnClick(row.picture, [this, place] { HandleClickSelect(place); });
    OnClick(row.viceArea, [this, place] { HandleClickChangeVice(place); });
}

void CTeamOperDlg::InitData(Return back) {
    m_return = back;
    Refresh();
}

void CTeamOperDlg::Refresh() {
    // The rows and the battle number are built from the draft, so lost heroes have to go first.
    // The rows are then reset because ShowHeroes touches just those with a hero.
    DropLostHeroes();
    for (STroopOperItemUnit& row : m_rows) row.Reset();
    ShowHeroes();
    SetNumber(Child("teamoperation/shi"), MainRole().GetBattleNumOf(TroopAfterSave()));
    SetNumber(Child("teamoperation/total"), MainRole().getAllBattleNum());

    const int open = MainRole().GetCurMaxBattleHeroNum();
    for (int place = 0; place < Places; ++place) {
        STroopOperItemUnit& row = m_rows[place];
        row.light->hide();
        row.lock->setVisible(place >= open);
        ShowNote("teamoperation/fujiang" + std::to_string(place + 1) + "/lock",
                 place >= ViceSlots());
        ShowAddHint(row.picture, place < open && ShowKeys[place] <= 0);
        if (place < open) row.change->setEnabled(true);
    }
}

void CTeamOperDlg::ShowHeroes() {
    for (int entry = 0; entry < int(ShowKeys.size()); ++entry) {
        const CHero* hero = ShowKeys[entry] > 0 ? HeroOf(ShowKeys[entry]) : nullptr;
        if (!hero) continue;
        m_nShowBaseIDs[entry] = hero->m_nID;
        if (entry < Places)
            m_rows[entry].Init(hero, entry, HeroOf(ViceKeys[entry]),
                               HeroOf(ViceKeys[entry + Places]));
    }
}

// Keeps the rows without gaps: with rows 0 and 1 filled, a tap on row 3 chooses for row 2. If no
// row is free, the given place is returned.
int CTeamOperDlg::FirstFreePlace(int otherwise) const {
    for (int place = 0; place < Places; ++place)
        if (!m_rows[place].hasHero) return place;
    return otherwise;
}

void CTeamOperDlg::ChooseHero(int place) {
    // With Nowhere, OperClose opens neither the line-up nor the home screen once the player has
    // gone on to the chooser.
    m_return = Nowhere;
    Show(&CHeroSelectDlg::InitTroopData, CHeroSelectDlg::EditorPlace, place, nullptr, nullptr);
}

void CTeamOperDlg::HandleClickChange(int place) {
    ChooseHero(m_rows[place].hasHero ? place : FirstFreePlace(place));
}

void CTeamOperDlg::HandleClickSelect(int place) {
    if (!m_rows[place].hasHero && place < MainRole().GetCurMaxBattleHeroNum())
        ChooseHero(FirstFreePlace(place));
}

void CTeamOperDlg::HandleClickChangeVice(int place) {
    if (ShowKeys[place] <= 0 || place >= ViceSlots()) return;
    m_return = Nowhere;
    // The second slot of a place opens later than its first, so the chooser is told whether to
    // offer one or two.
    const bool hasTwo = place + Places < ViceSlots();
    Show(&CHeroSelectDlg::InitTroopData,
         hasTwo ? CHeroSelectDlg::TwoVices : CHeroSelectDlg::OneVice, place,
         HeroOf(ViceKeys[place]), hasTwo ? HeroOf(ViceKeys[place + Places]) : nullptr);
}

void CTeamOperDlg::HandleClickOk() {
    const hero::CSetTroopList request = EditedTroop();
    // The heroes are noted for IsSaved just when sending succeeds. An empty or unchanged troop is
    // not sent, and the dialog closes in either case.
    if (!request.heroKeys.empty() && IsChanged() && SendToServer(request))
        MainRole().m_listSavedTroop = request.heroKeys;
    OperClose();
}

void CTeamOperDlg::HandleClickCancle() {
    // The draft outlasts the dialog, so without this the cancelled changes would show up at the
    // next opening.
    RefreshPosAndKey();
    OperClose();
}

void CTeamOperDlg::HandleClick_ShareBtnClicked() {
    CTypeshareDlg::Share(CTypeshareDlg::Troop, {});
}

void CTeamOperDlg::OperClose() {
    OnClose();
    if (m_return == ToLineup) Show(&CMyBattleHerosDlg::Init);
    if (m_return == ToHome) Show<CMainInterfaceNewDlg>();
}

std::vector<MessageBinding> BindTroopMessages() {
    // The player may have opened the editor again before his "Save" was answered. Then his new
    // changes are kept.
    return {onMessage<hero::SRefreshTroops>([](const hero::SRefreshTroops& message) {
        const bool isEdited = CTeamOperDlg::m_sSingletonDlg || CHeroSelectDlg::m_sSingletonDlg;
        // IsSaved stands first so that it runs, and forgets the noted heroes, even when no editor
        // is open; otherwise they could match a later message. RefreshPos renumbers the places and
        // leaves the edited keys alone.
        if (IsSaved(message.troops) && isEdited)
            RefreshPos();
        else
            CTeamOperDlg::RefreshPosAndKey();
        IfOpen(&CTeamOperDlg::Refresh);
    })};
}
