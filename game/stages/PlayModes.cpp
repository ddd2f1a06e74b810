#include "game/stages/PlayModes.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "protocols/Role.h"
#include "util/MessageText.h"

void ShowBarsOfMode(bool withStatusBar) {
    ShowStatusBar(withStatusBar);
    IfOpen(&CMainControlDlg::setSelectFalse);
}

void ShowRules(int message) {
    constexpr int title = 372;
    Show(&CLogininfoDlg::RefreshStr, message, title);
}

void WatchRole(int64_t roleId) {
    dravel::gsp::CWatchRole request;
    request.roleId = roleId;
    SendToServer(request);
}

std::wstring PageButtonText(int nameMessage) {
    return L" \n \n" + StringCover::getMessageString(nameMessage);
}
