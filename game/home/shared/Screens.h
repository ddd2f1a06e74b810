#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/Numbers.h"
#include "game/role/CMainRoleDataManager.h"

// What nearly every screen does: read the role, open another screen, tell the player something.

// It is there from start-up, and outlives every dialog.
inline CMainRoleDataManager& MainRole() {
    return *CMainRoleDataManager::GetInstance();
}

// Shows the dialog; null when it could not be built. This may close the caller's own.
template <class Dialog> Dialog* Show() {
    return Dialog::GetSingletonDialogAndShowIt();
}

// Shows it and fills it: Show(&CEquipDlg::InitData, CEquipDlg::Skills).
template <class Dialog, class... Parameters, class... Arguments>
Dialog* Show(void (Dialog::*fill)(Parameters...), Arguments&&... arguments) {
    if (Dialog* dialog = Show<Dialog>()) (dialog->*fill)(std::forward<Arguments>(arguments)...);
    return Dialog::m_sSingletonDlg;
}

// Tells a dialog something if it is open: IfOpen(&CTopControlDialog::ShowInfoWnd, false).
template <class Dialog, class... Parameters, class... Arguments>
void IfOpen(void (Dialog::*operation)(Parameters...), Arguments&&... arguments) {
    if (Dialog* dialog = Dialog::m_sSingletonDlg)
        (dialog->*operation)(std::forward<Arguments>(arguments)...);
}

// Shows or hides the status bar's information, and has it written anew.
void ShowStatusBar(bool shown);

// Asks the server to use one item of the stack.
void UseOneItem(int bag, int key);

void WatchRole(int64_t roleId);  // the server's answer opens the view of that player

void ShowRules(int message);  // of a play mode, in the notice dialog

// A floating tip.
void ShowTip(const std::wstring& text);
void ShowTip(int message, const std::vector<std::wstring>& parameters = {});

// What opens at a level.
using dravel::gsp::Feature;
int UnlockLevel(Feature feature);
int NextPlaceLevel();  // opens one more place in the troop; 0 when all are open
bool IsUnlocked(Feature feature);
bool PassGate(Feature feature);  // the same, but a player who has to wait is told so

// The role's list of what is new, with the ids of NewsIds. Marks go on by themselves when it is
// checked, with onCheckNotifyShow(), but not out.
bool AddNews(int id);     // false when it was there
bool RemoveNews(int id);  // false when it was not
void TakeNews(int id);    // for who has seen it: puts its marks out, too, and checks the others
