/*
 * Sends the player exploring and shows whom they meet. The server's view fills in the rewards and
 * the numbers; a click on the explore button then brings an encounter to onGetMonsType, which
 * picks a text and a picture. Approach starts an animation that run advances in each frame. When
 * it ends, run restores the rewards and confirms to the server. The two share m_isApproaching, and
 * the explore button stays disabled while it is set.
 */
#include "game/stages/modes/CTanxianDlg.h"

#include "config/battle.h"
#include "config/item.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/modes/CTanxianResultDlg.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Explore.h"

using namespace dravel::gsp;
using namespace dravel::gsp::play;

namespace {

constexpr const char* InspireButton = "tanxian/btn1";
constexpr const char* ExploreButton = "tanxian/btn2";
constexpr const char* Encounter = "tanxian/back/yudao";
constexpr const char* Rewards = "tanxian/jiangli";

// The values count on from the first: 489 for the monster and 490 for the player.
enum Messages { NpcMessage = 488, MonsterMessage, PlayerMessage };

constexpr float ApproachSeconds = 3;
// Shorter than the approach, so the picture is fully opaque during the last second while it still
// grows.
constexpr float FadeSeconds = 2;
constexpr float FarSize = 256;
constexpr float NearSize = 512;
constexpr float NpcTop = 100;

}  // namespace

void CTanxianDlg::OnCreate() {
    CDialog::OnCreate();
    ShowBarsOfMode();
    OnClick(InspireButton, &CTanxianDlg::OnClickGuwu);
    OnClick(ExploreButton, &CTanxianDlg::OnClickStartTx);
    OnClick("tanxian/btn3", &CTanxianDlg::OnClickShowresult);
    Child(Encounter)->hide();
    m_person = Child("tanxian/person");
    m_person->setEnabled(false);
    m_person->setAlpha(0);
    On(MainRole().m_eventFrame, [this] { run(MainRole().GetFrameSeconds()); });
    const auto showVigour = [this] { ShowVigour(FindChild("tanxian/huoli")); };
    On(MainRole().m_eventAttrChange, showVigour);
    // The event reports later changes only, so the first value is shown here.
    showVigour();
    SendToServer(explore::CMainView());
}

void CTanxianDlg::init(const explore::SMainView& view) {
    ShowReward(1, view.reward1);
    ShowReward(2, view.reward2);
    ShowReward(3, view.reward3);
    m_person->setAlpha(0);
    SetNumber(Child("tanxian/numpvp"), view.roles);
    SetNumber(Child("tanxian/nummos"), view.monsters);
    SetNumber(Child("tanxian/numboss"), view.bosses);
    ShowInspiration(view.inspiration);
}

// The place runs from 1 to 3 and is part of the names of the child windows. The colour depends on
// the item's camp as well as its own colour.
void CTanxianDlg::ShowReward(int place, int itemId) {
    const item::citemattr& item = item::GetcitemattrTableInstance().getRecorder(itemId);
    const std::string number = std::to_string(place);
    auto* const cell = Child<GUI::ItemCell>("tanxian/jiangli/" + number);
    cell->Clear();
    SetItemCellAttr(cell, item.icon, MainRole().getColorWithCamp(item.camp, item.color), 0);
    Child("tanxian/jiangli/name" + number)->setText(item.name);
}

void CTanxianDlg::OnInspired(const explore::SRequestGuWu& reply) {
    ShowInspiration(reply.inspiration);
}

void CTanxianDlg::ShowInspiration(int count) {
    SetNumber(Child("tanxian/numhuihe1"), count);
    // One inspiration is the limit: the button works at 0 and is disabled from 1 on. Both the view
    // and the reply to a request pass through here.
    Child(InspireButton)->setEnabled(count < 1);
}

// --- An encounter

void CTanxianDlg::onGetMonsType(const explore::SExploreResult& encounter) {
    Child(Encounter)->show();
    // The encounter's text takes the place of the rewards until run swaps them back.
    Child(Rewards)->hide();

    CIconManager& icons = *CIconManager::GetInstance();
    if (encounter.kind == explore::EncounterKinds::Monster) {
        SetMessage(Child(Encounter), MonsterMessage, {encounter.monsterName});
        Approach(icons.GetRoleBigByID(encounter.monsterPicture), 0);
    } else if (encounter.kind == explore::EncounterKinds::Boss) {
        // For a boss, the picture comes from the local table of NPCs; for monsters and roles, the
        // message itself names it. A boss also uses the middle size and stands 100 lower.
        const auto& npc = battle::GetcbattlenpcconfigTableInstance().getRecorder(encounter.npcId);
        SetMessage(Child(Encounter), NpcMessage, {encounter.npcName});
        Approach(icons.GetRoleMiddleByID(npc.pic), NpcTop);
    } else if (encounter.kind == explore::EncounterKinds::Role) {
        const std::wstring camp = CMainRoleDataManager::GetCampName(encounter.camp);
        SetMessage(Child(Encounter), PlayerMessage, {camp, encounter.roleName});
        Approach(icons.GetRoleBigByID(encounter.rolePicture), 0);
    }
}

void CTanxianDlg::Approach(const GUI::Image* picture, float top) {
    Child("tanxian/personfuc")->setYPosition({0, top});
    SetPicture(m_person, picture);
    m_isApproaching = true;
    // Prevents a second encounter during the animation. The button is enabled again in run.
    Child(ExploreButton)->disable();
}

void CTanxianDlg::run(float seconds) {
    // Tested before the clock advances, so the end comes one frame after the clock has passed 3
    // seconds. Resetting the clock makes this block run once for each encounter and lets the next
    // approach start from 0.
    if (m_clock > ApproachSeconds) {
        m_isApproaching = false;
        m_clock = 0;
        Child(Encounter)->hide();
        Child(Rewards)->show();
        Child(ExploreButton)->enable();
        SendAndWait(explore::CConfirmStart());
    }
    // Outside an approach the picture is left alone: it keeps its last size and opacity until init
    // hides it or another approach begins.
    if (!m_isApproaching) return;

    m_clock += seconds;
    // Grows evenly with time. After 1.5 seconds the size is 256 + 256 * 0.5 = 384 and the opacity
    // 1.5 / 2 = 0.75; from 2 seconds on, the opacity is held at 1.
    const float size = FarSize + (NearSize - FarSize) * m_clock / ApproachSeconds;
    m_person->setAlpha(std::min(m_clock / FadeSeconds, 1.F));
    m_person->setSize({{0, size}, {0, size}});
}

// --- The dialog's buttons

void CTanxianDlg::OnClickGuwu() {
    SendAndWait<explore::SRequestGuWu>(explore::CRequestGuWu());
}

void CTanxianDlg::OnClickStartTx() {
    explore::CExplore request;
    // The property is text, so it is compared with the word. A ticked box sends mode 0, an empty
    // one mode 1.
    const bool isTicked = Child("tanxian/background/ratio/yb")->getProperty("Selected") == "True";
    request.mode = isTicked ? 0 : 1;
    SendAndWait<explore::SExploreResult>(request);
}

void CTanxianDlg::OnClickShowresult() {
    Show<CTanxianResultDlg>();
}

// Each method is bound under the request that it answers, so the reply to CExplore, for instance,
// reaches onGetMonsType.
std::vector<MessageBinding> BindExplorationMessages() {
    return {CreatesWith<explore::CMainView>(&CTanxianDlg::init),
            CreatesWith<explore::CRequestGuWu>(&CTanxianDlg::OnInspired),
            CreatesWith<explore::CExplore>(&CTanxianDlg::onGetMonsType)};
}
