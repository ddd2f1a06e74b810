/*
 * Shows how often the role has beaten players of the other camps and monsters, on two pages of one
 * window. A page button only sends a request; the page turns when the server's answer arrives, and
 * the handler of that answer fills it. Opening the window asks for the players' page. The camp
 * icons are set once and the numbers with every answer, and both go through the same helper, so
 * that an icon and its number belong to one camp.
 */
#include "game/stages/modes/CTanxianResultDlg.h"

#include "config/battle.h"
#include "config/Camps.h"
#include "config/explore.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Explore.h"

using namespace dravel::gsp;

namespace {

constexpr const char* PlayersButton = "tanzhanbao/btn1";
constexpr const char* MonstersButton = "tanzhanbao/btn2";

constexpr int MonsterHead = 9107;
constexpr struct {
    int kind;
    const wchar_t* name;
} CommonMonsters[] = {{101, L"低级小怪"}, {102, L"中级小怪"}, {103, L"高级小怪"}};

// A row with a kind of common monster or with a boss, and how often it was beaten.
class MonsKillItem : public PaneItemUnit {
public:
    MonsKillItem(int64_t index, const std::pair<int, int>& killsOfKind)
        : PaneItemUnit(index, "tanxianitem.layout"),
          m_kind(killsOfKind.first),
          m_kills(killsOfKind.second) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        SetNumber(Child("tanxianitem/back/chengjiuname2"), m_kills);
        // Common monsters share one head and have their names here, so they are tried first; any
        // other kind is taken as the key of a boss.
        for (const auto& monster : CommonMonsters)
            if (monster.kind == m_kind) return ShowMonster(monster.name, MonsterHead, 1);

        const int npcId = explore::GetCExploreBossInfoTableInstance().getRecorder(m_kind).npcId;
        const auto& npc = battle::GetcbattlenpcconfigTableInstance().getRecorder(npcId);
        // An id of -1 marks a record that was not found; the name is then emptied and the count
        // stays.
        if (npc.id != -1) return ShowMonster(npc.name, npc.icon, npc.color);
        Child("tanxianitem/back/chengjiuname")->setText("");
    }

private:
    void ShowMonster(const std::wstring& name, int head, int color) {
        Child("tanxianitem/back/chengjiuname")->setText(name);
        ShowHead(Child<GUI::ItemCell>("tanxianitem/back/icon"), head, color);
    }

    int m_kind;
    int m_kills;
};

// Calls the function for each of the five other camps, with a place from "1" to "5" and the camp.
template <class Call> void ForEachOtherCamp(Call call) {
    // A role of camp 3 gets the places 1 to 5 for the camps 1, 2, 4, 5 and 6. The limit on the
    // place matters for a role whose camp is none of the six: without it the last camp would get a
    // sixth place.
    int place = 0;
    for (int camp = 1; camp <= camps::Count && place < camps::Count - 1; ++camp)
        if (camp != MainRole().GetRoleDetail().camp) call(std::to_string(++place), camp);
}

}  // namespace

void CTanxianResultDlg::OnCreate() {
    CDialog::OnCreate();
    m_monsters.SetPane(Child("tanzhanbao/moslist"));
    Child("tanzhanbao/personkill/mycamp")
        ->setProperty("Image",
                      CMainRoleDataManager::GetCampIconBig(MainRole().GetRoleDetail().camp));
    ForEachOtherCamp([this](const std::string& place, int camp) {
        ShowCampIcon(Child("tanzhanbao/personkill/camp" + place), camp);
    });
    OnClick(PlayersButton, &CTanxianResultDlg::OnClickEnemy);
    OnClick(MonstersButton, &CTanxianResultDlg::OnClickMons);
    OnClick("tanzhanbao/btn3", &CTanxianResultDlg::OnClickBack);
    On(&CTanxianResultDlg::ShowPlayers);
    On(&CTanxianResultDlg::ShowMonsters);
    // The handlers above are in place before this first request goes out.
    OnClickEnemy();
}

void CTanxianResultDlg::OnClickEnemy() {
    SendToServer(play::explore::CFightPVPHistory());
}

void CTanxianResultDlg::OnClickMons() {
    SendToServer(play::explore::CFightPVMHistory());
}

void CTanxianResultDlg::OnClickBack() {
    CTanxianDlg::GetSingletonDialog();
}

void CTanxianResultDlg::ShowPlayers(const play::explore::SPVPHistoryView& history) {
    ShowPage(true);
    Child("tanzhanbao/personkill/title")->setText(history.title);
    int64_t total = 0;
    ForEachOtherCamp([&](const std::string& place, int camp) {
        // The answer may leave out a camp; it then counts as 0, which also overwrites the number
        // of an earlier answer.
        const auto found = history.kills.find(camp);
        const int kills = found == history.kills.end() ? 0 : found->second;
        SetNumber(Child("tanzhanbao/personkill/" + place), kills);
        total += kills;
    });
    SetNumber(Child("tanzhanbao/personkill/txttotal"), total);
}

void CTanxianResultDlg::ShowMonsters(const play::explore::SPVMHistoryView& history) {
    ShowPage(false);
    m_monsters.Fill<MonsKillItem>(history.kills);
}

void CTanxianResultDlg::ShowPage(bool ofPlayers) {
    Child("tanzhanbao/personkill")->setVisible(ofPlayers);
    Child("tanzhanbao/monskill")->setVisible(!ofPlayers);
    // The button of the page in view is off, so a click can only ask for the other page.
    Child(PlayersButton)->setEnabled(!ofPlayers);
    Child(MonstersButton)->setEnabled(ofPlayers);
}
