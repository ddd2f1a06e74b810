/*
 * Fills a dialog with one player's details and up to five of his troops. InitData() keeps a copy
 * of the role it is given, and both the drawing of the places and the two button handlers read
 * that copy later. Each place is emptied before it is filled, so the dialog can be given another
 * player while it is open.
 */
#include "game/social/CLookDlg.h"

#include "config/item.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/social/CTypeinDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Friends.h"

using namespace dravel::gsp;

namespace {

constexpr const char* InviteButton = "teamoperation/invite";
constexpr const char* MessageButton = "teamoperation/msg";

// The order decides which cell a troop gets: the first entry of role.troops goes to duizhang, the
// second to duiyuan2 and the fifth to duiyuan1. The name windows are numbered by place instead, so
// place 4 pairs duiyuan1 with level5.
constexpr const char* Cells[] = {"duizhang", "duiyuan2", "duiyuan3", "duiyuan4", "duiyuan1"};
constexpr int Places = std::size(Cells);
constexpr int PlainColor = 1;
constexpr int ColorWithoutCamp = 4;
// Keeps the low four bits of a troop's grade: 0x23 becomes 3.
constexpr int GradeBits = 0x0F;

std::string CellName(int place) {
    return std::string("teamoperation/caseback/case/") + Cells[place];
}

std::string HeroName(int place) {
    return "teamoperation/caseback/case/level" + std::to_string(place + 1);
}

// Places count from 0 and window names from 1: place 2 with vice 1 gives
// "teamoperation/fujiang31".
std::string ViceName(int place, int vice) {
    return "teamoperation/fujiang" + std::to_string(place + 1) + std::to_string(vice);
}

// An id of 0 or less means that there is no vice hero. The window then keeps the empty text that
// EmptyPlace() gave it.
void ShowViceHero(GUI::Window* window, int heroId, int color) {
    if (heroId <= 0) return;
    window->setText(item::GetcheroconfigTableInstance().getRecorder(heroId).name);
    SetQualityColour(window, color);
}

}  // namespace

CLookDlg::CLookDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CLookDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick(InviteButton, &CLookDlg::HandleInvite);
    OnClick(MessageButton, &CLookDlg::HandleMessage);
    OnClick("teamoperation/sure", &CLookDlg::OnClose);
}

void CLookDlg::InitData(const SWatchRole& role) {
    m_role = role;
    SetPlainText(Child("teamoperation/caseback/name"), role.name);
    Child("teamoperation/caseback/name1")->setText(L"等级：" + std::to_wstring(role.level));
    SetNumber(Child("teamoperation/caseback/id"), role.roleId);

    // For the player's own role, both buttons are off. For others, one of the two is on: messages
    // for a friend, an invitation for anybody else.
    const bool isOther = role.roleId != MainRole().GetRoleDetail().roleId;
    Child(MessageButton)->setEnabled(isOther && role.isFriend == 1);
    Child(InviteButton)->setEnabled(isOther && role.isFriend != 1);

    auto troop = role.troops.begin();
    for (int place = 0; place < Places; ++place) {
        EmptyPlace(place);
        // The iterator moves on only when a troop is shown. With two troops, places 2 to 4 stay
        // empty; troops after the fifth are not shown.
        if (troop != role.troops.end()) ShowPlace(place, *troop++);
    }
}

// Removes what the place still shows of the previous player.
void CLookDlg::EmptyPlace(int place) {
    auto* const cell = Child<GUI::ItemCell>(CellName(place));
    SetItemCellAttr(cell, 0, PlainColor, 0);
    cell->SetImage(nullptr);
    for (const std::string& text : {HeroName(place), ViceName(place, 1), ViceName(place, 2)})
        Child(text)->setText(GUI::String());
}

void CLookDlg::ShowPlace(int place, const WatchTroopInfo& troop) {
    ShowViceHero(Child(ViceName(place, 1)), troop.viceHeroId1, troop.viceHeroColor1);
    ShowViceHero(Child(ViceName(place, 2)), troop.viceHeroId2, troop.viceHeroColor2);

    const auto& hero = item::GetcheroconfigTableInstance().getRecorder(troop.heroId);
    // An id of -1 marks a hero without a record. The vice heroes are already written by then, so
    // they show in either case.
    if (hero.id == -1) return;
    Child(HeroName(place))->setText(hero.name);
    auto* const cell = Child<GUI::ItemCell>(CellName(place));
    const int grade = troop.grade & GradeBits;
    if (m_role.camp == 0) return SetItemCellAttr(cell, hero.icon, ColorWithoutCamp, grade);
    // The colour depends on the shown player's camp as well as on the hero, so a role with camp 0
    // has to take the branch above with its fixed colour.
    const int color = MainRole().getOtherColorWithCamp(m_role.camp, hero.dravel, hero.color);
    SetHeroItemCellWithGrade(cell, hero.icon, color, grade);
}

void CLookDlg::HandleInvite() {
    friends::CSendFriendReq request;
    request.roleId = m_role.roleId;
    SendAndWait(request);
}

void CLookDlg::HandleMessage() {
    Show(&CTypeinDlg::Init, CTypeinDlg::PrivateMessage, m_role.roleId);
}
