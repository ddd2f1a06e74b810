#include "game/stages/PlayModes.h"

#include "game/home/shared/Screens.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Role.h"
#include "util/MessageText.h"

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

void ShowPicture(GUI::Window* window, const GUI::Image* image) {
    window->setProperty("Image", GUI::PropertyHelper::imageToString(image));
}

void ShowFramedHead(GUI::ItemCell* cell, int headId, int color) {
    const CellImage frame = GetItemFrameImage(color);
    cell->SetImage(CIconManager::GetInstance()->GetRoleHeadByID(headId));
    cell->SetEquipColorImage(frame.imageset, frame.image);
}
