/*
 * Helpers that put message texts and the role's vigour into windows and adjust the bars around a
 * screen.
 */
#include "game/stages/PlayModes.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "util/MessageText.h"

void ShowBarsOfMode(bool withStatusBar) {
    ShowStatusBar(withStatusBar);
    IfOpen(&CMainControlDlg::setSelectFalse);
}

std::wstring PageButtonText(int nameMessage) {
    // The two breaks put the name on the third line.
    return L" \n \n" + StringCover::getMessageString(nameMessage);
}

void ShowVigour(GUI::Window* window) {
    float ratio = 0;
    SetPlainText(window, MainRole().GetHuoliText(ratio));
}
