/*
 * Shows the result of a won battle and lets the player go from the item found to the list that
 * holds it. OnCreate() finds the windows; Init() then fills in stars, rewards and item, and keeps
 * the item's id and key for a later tap. Both the confirm button and the item leave the battle
 * first. After that, the confirm button runs the usual follow-up, while the item opens its list
 * and keeps the helper's dialog away.
 */
#include "game/stages/CBattleResultDlg.h"

#include "config/item.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/home/OpenPlayMode.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattleManager.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Fight.h"
#include "protocols/Item.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* ConfirmButton = "battlereward/sure";
constexpr const char* ItemCell = "battlereward/case/item";
constexpr const char* ItemName = "battlereward/case/itemname";
constexpr const char* ItemDescription = "battlereward/case/itemdescribe";
constexpr int MostStars = 3;

// If the reward's key is below 0, the amount is filled into the description.
std::wstring Describe(const item::citemattr& record, int color, const fight::BattleResult& result) {
    using StringCover::getStringByParams;
    // The template gets two parameters in any case: the amount, and the ladder value while
    // CTiantiDlg is open or an empty text otherwise. With an amount of 50 and a ladder value of
    // 12, they are "50" and "12".
    if (result.itemKey < 0)
        return getStringByParams(
            record.describe, std::to_wstring(result.itemNum),
            CTiantiDlg::m_sSingletonDlg ? std::to_wstring(result.ladderValue) : L"");
    return CMainRoleDataManager::IsSuiPianId(record.id)
               ? DescribeFragment(record.describe, record.id, color)
               : record.describe;
}

// Opens the list that has the item, and scrolls to it. Does nothing for a hero, or for an item of
// the family Common.
void ShowInList(int itemId, int key) {
    switch (FamilyOf(itemId)) {
        case ItemFamily::Goods:
            Show(&CMainPackDlg::InitData, CMainPackDlg::Items);
            // The scrolling has to follow Show(), because it needs an open dialog. If the dialog
            // did not open, this step is skipped.
            return IfOpen(&CMainPackDlg::SetScrollablePaneByItemKey, key);
        case ItemFamily::Equipment:
            MainRole().m_nEquipTab = 0;  // the tab for all kinds
            Show(&CEquipDlg::InitData, CEquipDlg::Equipment);
            return IfOpen(&CEquipDlg::SetScrollablePaneByItemKey, key);
        case ItemFamily::Skill:
            Show(&CEquipDlg::InitData, CEquipDlg::Skills);
            return IfOpen(&CEquipDlg::SetScrollablePaneByItemKey, key);
        case ItemFamily::Soul:
            Show(&CHeroDlg::ShowSoulTab);
            // Calls run() once for each soul in the bag before scrolling, so 30 souls mean 30
            // calls. The bag is counted once, when the loop starts.
            for (size_t row = MainRole().GetItemsByBag(BagTypes::Souls).size(); row > 0; --row)
                IfOpen(&CHeroDlg::run);
            return IfOpen(&CHeroDlg::SetScrollablePaneByKey, key);
        case ItemFamily::Common:
        case ItemFamily::Hero:
            return;
    }
}

}  // namespace

CBattleResultDlg::CBattleResultDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
    m_bOpensByItself = true;
}

void CBattleResultDlg::OnCreate() {
    CDialog::OnCreate();
    BeginResult(FindChild("battlereward/growing"));
    m_rewards.Find(
        [this](const char* part) { return Child(std::string("battlereward/case/case3/") + part); });
    OnClick(ConfirmButton, &CBattleResultDlg::HandleBattleResult_sureBtnClicked);
    OnClick("battlereward/sure1", &CBattleResultDlg::HandleBattleResult_sure1BtnClicked);
    OnClick(ItemCell, &CBattleResultDlg::HandleBattleResult_ItemCellClicked);
    m_pWindow->setAlwaysOnTop(true);
    if (IsGuideStepOpen(GuideVictory))
        StartGuideStep(GuideVictory, GetWindow(), Child(ConfirmButton));
}

void CBattleResultDlg::Init(const fight::BattleResult& result, int battleKind) {
    // The windows count from 0, so a result of 2 stars shows star0 and star1 and hides star2.
    for (int star = 0; star < MostStars; ++star)
        Child("battlereward/case/case3/star" + std::to_string(star))
            ->setVisible(result.stars > star);
    m_rewards.Show(result, result.outcome, battleKind);

    m_itemId = result.itemId;
    m_itemKey = result.itemKey;
    // An id of 0 or below means that nothing was found. The item's three windows and the note
    // exclude each other, so both are set on each call.
    for (const char* name : {ItemCell, ItemName, ItemDescription})
        Child(name)->setVisible(m_itemId > 0);
    ShowNote("battlereward/case/nothing", m_itemId <= 0);
    if (m_itemId > 0) ShowItem(result);
}

void CBattleResultDlg::ShowItem(const fight::BattleResult& result) {
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(result.itemId);
    const int color = MainRole().getColorWithCamp(record.camp, record.color);
    // The cell shows a count only for several pieces with a real key. Five pieces with key 7 show
    // 5; with key -1 the cell gets 0, because Describe() puts the amount into the text. A single
    // piece gets 0 too.
    const bool showsCount = result.itemKey >= 0 && result.itemNum > 1;
    SetItemCellAttr(Child<GUI::ItemCell>(ItemCell), record.icon, color,
                    showsCount ? result.itemNum : 0);
    Child(ItemName)->setText(record.name);
    Child(ItemDescription)->setText(Describe(record, color, result));
}

void CBattleResultDlg::HandleBattleResult_sureBtnClicked() {
    // Finishes the guide step before LeaveBattle() closes the window that the step points into.
    FinishGuideStepIfDue(GuideVictory);
    LeaveBattle(*this);
    FollowBattleUp();
}

void CBattleResultDlg::HandleBattleResult_ItemCellClicked() {
    if (m_itemId <= 0) return;
    LeaveBattle(*this);
    const bool isFragment = CMainRoleDataManager::IsSuiPianId(m_itemId);
    // OpenPlayMode() is tried for fragments only. If it refuses, there is no list to show, so the
    // tap ends like the confirm button, with the helper's dialog still possible.
    if (isFragment && !OpenPlayMode(Feature::Fragments)) {
        FollowBattleUp();
        return;
    }
    // Prevents the dialog about the battle's helper, which would cover the list.
    CBattleManager::GetInstance()->UseHelperUp();
    if (isFragment)
        // After a fight for a fragment, the fragments' dialog still shows the page of opponents.
        // RefreshItem() goes back to the list of fragments.
        IfOpen(&CFragmentDlg::RefreshItem);
    else
        ShowInList(m_itemId, m_itemKey);
    // Tells only of a new level; FollowBattleUp() could request the helper's dialog as well.
    TellNewLevel();
}
