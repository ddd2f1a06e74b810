#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/Numbers.h"
#include "game/role/CMainRoleDataManager.h"

// Functions for screens of all kinds.

// The role's data. It exists from start-up on, and outlives every dialog.
inline CMainRoleDataManager& MainRole() {
    return *CMainRoleDataManager::GetInstance();
}

// Shows the dialog; null when it could not be built. The dialog may close others, even the
// caller's.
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

// Calls a function of the dialog if the dialog exists, even if it is hidden, as in
// IfOpen(&CTopControlDialog::ShowInfoWnd, false).
template <class Dialog, class... Parameters, class... Arguments>
void IfOpen(void (Dialog::*operation)(Parameters...), Arguments&&... arguments) {
    if (Dialog* dialog = Dialog::m_sSingletonDlg)
        (dialog->*operation)(std::forward<Arguments>(arguments)...);
}

// Shows or hides the information of the status bar, and updates it.
void ShowStatusBar(bool shown);

// Asks the server to use one item of the stack that has this key in the bag.
void UseOneItem(int bag, int key);

void WatchRole(int64_t roleId);  // requests a player's data, which CLookDlg shows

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

// These change the role's list of news (NewsIds). After AddNews(), call
// MainRole().onCheckNotifyShow(), which marks the buttons that lead to news.
bool AddNews(int id);     // false when it was in the list already
bool RemoveNews(int id);  // false when it was not in the list
void TakeNews(int id);    // removes news, and hides its marks unless other news needs them
