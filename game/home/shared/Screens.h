#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/Numbers.h"
#include "game/role/CMainRoleDataManager.h"

// What nearly every screen does: read the role, open another screen, tell the player something.

// Exists from start-up on, and outlives every dialog.
inline CMainRoleDataManager& MainRole() {
    return *CMainRoleDataManager::GetInstance();
}

// Shows the dialog; null when it could not be built. This may close the caller's dialog.
template <class Dialog> Dialog* Show() {
    return Dialog::GetSingletonDialogAndShowIt();
}

// Shows the dialog and calls a function that fills it, as in
// Show(&CEquipDlg::InitData, CEquipDlg::Skills).
template <class Dialog, class... Parameters, class... Arguments>
Dialog* Show(void (Dialog::*fill)(Parameters...), Arguments&&... arguments) {
    if (Dialog* dialog = Show<Dialog>()) (dialog->*fill)(std::forward<Arguments>(arguments)...);
    return Dialog::m_sSingletonDlg;
}

// Calls a function of the dialog if it is open: IfOpen(&CTopControlDialog::ShowInfoWnd, false).
template <class Dialog, class... Parameters, class... Arguments>
void IfOpen(void (Dialog::*operation)(Parameters...), Arguments&&... arguments) {
    if (Dialog* dialog = Dialog::m_sSingletonDlg)
        (dialog->*operation)(std::forward<Arguments>(arguments)...);
}

// Shows or hides the information of the status bar, and updates it.
void ShowStatusBar(bool shown);

// Asks the server to use one item of the stack.
void UseOneItem(int bag, int key);

void WatchRole(int64_t roleId);  // requests the data of a player; the answer opens the view of him

void ShowRules(int message);  // shows the rules of a play mode in the notice dialog

// Shows a floating tip.
void ShowTip(const std::wstring& text);
void ShowTip(int message, const std::vector<std::wstring>& parameters = {});

// These tell at which level a feature opens, and whether the role has reached this level.
using dravel::gsp::Feature;
int UnlockLevel(Feature feature);
int NextPlaceLevel();  // the level that opens one more place in the troop; 0: all are open
bool IsUnlocked(Feature feature);
bool PassGate(Feature feature);  // like IsUnlocked(), but shows a tip when the feature is locked

// These change the role's list of news, whose ids are those of NewsIds. onCheckNotifyShow() shows
// the marks for all news in the list, but hides no mark.
bool AddNews(int id);     // false when it was in the list
bool RemoveNews(int id);  // false when it was not in the list
void TakeNews(int id);    // for when the player has seen the news: also hides its marks
