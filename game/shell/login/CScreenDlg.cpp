/*
 * Plays a story of four timed pages and then opens CInitmilitaryDlg. The window's update event
 * drives it: UpdateStep() adds up the frame times, sets the fade and calls NextStep() when a
 * page's time is over. m_iStep is the index into Pages and must be below its size whenever
 * RefreshMsg() runs.
 */
#include "game/shell/login/CScreenDlg.h"

#include <algorithm>

#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "util/MessageText.h"

namespace {

constexpr float PageTime = 5, FadeTime = 1;  // seconds

const struct {
    const char* textWindow;
    int message;
    const char* imageset;
    const char* image;
} Pages[] = {{"screen/text", 22, "maincontrol7", "back1"},
             {"screen/text", 23, "maincontrol9", "back2"},
             {"screen/text", 24, "maincontrol10", "back3"},
             {"screen/text1", 25, "maincontrol7", "blackback"}};

}  // namespace

void CScreenDlg::OnCreate() {
    CDialog::OnCreate();
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CScreenDlg::UpdateStep);
    RefreshMsg();
}

void CScreenDlg::RefreshMsg() {
    const auto& page = Pages[m_iStep];
    // The pages use two different text windows, so both are hidden before the one for this page is
    // shown.
    Child("screen/text")->hide();
    Child("screen/text1")->hide();
    Child(page.textWindow)->setText(BWLD_UTILS::GetTipsMsg(page.message));
    Child(page.textWindow)->show();
    Child("screen")->setProperty(
        "Image", GUI::PropertyHelper::imageToString(
                     CIconManager::GetInstance()->GetImageByPath(page.imageset, page.image)));
}

// The smallest of three values gives the opacity: the fade in, full opacity and the fade out. At
// 0.25 seconds it is 0.25, at 2.5 seconds it is 1, and at 4.5 seconds it is (5 - 4.5) / 1 = 0.5.
void CScreenDlg::UpdateStep(const GUI::UpdateEventArgs& e) {
    m_fStepTime += e.d_timeSinceLastFrame;
    if (m_fStepTime > PageTime)
        NextStep();
    else
        Child("screen")->setAlpha(
            std::min({m_fStepTime / FadeTime, 1.f, (PageTime - m_fStepTime) / FadeTime}));
}

void CScreenDlg::NextStep() {
    m_fStepTime = 0;
    // After the last page the step becomes 4, which is no valid index, so RefreshMsg() is skipped
    // and the dialog closes.
    if (++m_iStep < std::size(Pages)) return RefreshMsg();
    OnClose();
    CInitmilitaryDlg::GetSingletonDialogAndShowIt();
}
