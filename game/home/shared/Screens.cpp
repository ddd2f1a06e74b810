/*
 * Gives screens short ways to reach the role's data, the config tables, the server and the tips. A
 * feature is open once the role's level reaches the one in the unlock table, and PassGate() turns
 * a refusal into a tip. The news functions share one list in the role's data: TakeNews() takes an
 * id out, puts out the marks that a table names for it, and then has the role data check the list
 * again.
 */
#include "game/home/shared/Screens.h"

#include <algorithm>

#include "config/attr.h"
#include "config/main.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/MessageTips.h"
#include "protocols/Item.h"
#include "protocols/Role.h"
#include "util/StringCover.h"

using dravel::gsp::NewsIds;

namespace {

// The functions are template arguments, so each instance is a plain function without parameters,
// whose address fits into Marks. Dialogs that do not exist are skipped.
template <auto... marks> void PutOut() {
    (IfOpen(marks, false), ...);
}

// Both ends of a range belong to it. Several rows put out the same mark, so it may go dark while
// other news still needs it.
constexpr struct {
    int firstNews;
    int lastNews;
    void (*putOut)();
} Marks[] = {
    {NewsIds::Rewards, NewsIds::Rewards, PutOut<&CMainInterfaceNewDlg::OnSetShowQiandao>},
    {NewsIds::Ladder, NewsIds::Ladder, PutOut<&CMainControlDlg::setNtiantiSteat>},
    {NewsIds::Friends, NewsIds::Friends, PutOut<&CMainInterfaceNewDlg::OnSetShowHaoyou>},
    {NewsIds::Meal, NewsIds::Spending, PutOut<&CMainInterfaceNewDlg::OnSetShowHuodong>},
    {NewsIds::Wheel, NewsIds::Wheel, PutOut<&CMainControlDlg::setNShangchengSteat>},
    {NewsIds::FirstExtraWheel, NewsIds::LastExtraWheel,
     PutOut<&CMainControlDlg::setNShangchengSteat>},
    {NewsIds::TrainingHall, NewsIds::TrainingHall,
     PutOut<&CBianQiangDlg::OnSetShowLianwuchang, &CMainControlDlg::setNrichangSteat>},
    {NewsIds::Fragments, NewsIds::Fragments,
     PutOut<&CBianQiangDlg::OnSetShowSuibian, &CMainControlDlg::setNrichangSteat>},
    {NewsIds::RaidBoss, NewsIds::RaidBoss,
     PutOut<&CBianQiangDlg::OnSetShowZhanmo, &CMainControlDlg::setNrichangSteat>},
};

}  // namespace

void ShowStatusBar(bool shown) {
    IfOpen(&CTopControlDialog::ShowInfoWnd, shown);
    IfOpen(&CTopControlDialog::InitData);
}

void UseOneItem(int bag, int key) {
    dravel::gsp::item::CUseItem request;
    request.bag = static_cast<int8_t>(bag);
    request.itemKey = key;
    request.itemNum = 1;
    SendToServer(request);
}

void WatchRole(int64_t roleId) {
    dravel::gsp::CWatchRole request;
    request.roleId = roleId;
    SendToServer(request);
}

void ShowRules(int message) {
    constexpr int Title = 372;
    Show(&CLogininfoDlg::RefreshStr, message, Title);
}

void ShowTip(const std::wstring& text) {
    CGameUImanager::GetInstance()->AddMessageTip(text);
}

void ShowTip(int message, const std::vector<std::wstring>& parameters) {
    ShowTip(GetTipText(message, parameters));
}

int UnlockLevel(Feature feature) {
    const auto& table = dravel::gsp::main::GetCPlayUnlockConfigTableInstance();
    // The table holds the level as text.
    return StringCover::WStrToNum<int>(table.getRecorder(static_cast<int>(feature)).unlockLev);
}

int NextPlaceLevel() {
    const auto& levels = dravel::gsp::attr::GetclevelconfigTableInstance();
    const int open = MainRole().GetCurMaxBattleHeroNum();
    // The first match is returned, so the order of idsOf() decides. With 3 places open, it is the
    // first level whose canzhan is 4 or more.
    for (const int level : idsOf(levels))
        if (levels.getRecorder(level).canzhan > open) return level;
    return 0;
}

bool IsUnlocked(Feature feature) {
    return MainRole().GetRoleDetail().level >= UnlockLevel(feature);
}

bool PassGate(Feature feature) {
    // Features with a message of their own. The rest get the text below, with the level filled in.
    static constexpr struct {
        Feature feature;
        int message;
    } Refusals[] = {{Feature::Ladder, 58},        {Feature::CampWar, 383},
                    {Feature::TrainingHall, 204}, {Feature::BloodBattle, BloodBattleLockedMessage},
                    {Feature::RaidBoss, 436},     {Feature::Fragments, 435},
                    {Feature::Exploration, 485}};
    if (IsUnlocked(feature)) return true;
    for (const auto& refusal : Refusals) {
        if (refusal.feature != feature) continue;
        ShowTip(refusal.message);
        return false;
    }
    ShowTip(L"此功能" + std::to_wstring(UnlockLevel(feature)) + L"级开放!");
    return false;
}

bool AddNews(int id) {
    auto& ids = MainRole().m_vecNotifyIds;
    // RemoveNews() erases a single entry, so an id must not be in the list twice.
    if (std::find(ids.begin(), ids.end(), id) != ids.end()) return false;
    ids.push_back(id);
    return true;
}

bool RemoveNews(int id) {
    auto& ids = MainRole().m_vecNotifyIds;
    const auto found = std::find(ids.begin(), ids.end(), id);
    if (found == ids.end()) return false;
    ids.erase(found);
    return true;
}

void TakeNews(int id) {
    // The marks go dark even if the id was not in the list. The check comes last, when the id is
    // gone and the marks are out, so that it can light again those that other news needs.
    RemoveNews(id);
    for (const auto& marks : Marks)
        if (id >= marks.firstNews && id <= marks.lastNews) marks.putOut();
    MainRole().onCheckNotifyShow();
}
