#include "game/home/CMainControlDlg.h"

void CMainControlDlg::SelectMainPage(EMainControlPageType) {}  // UNBUILT
void CMainControlDlg::setSelectFalse() {}                      // UNBUILT
void CMainControlDlg::setNtiantiSteat(bool) {}                 // UNBUILT
void CMainControlDlg::setNShangchengSteat(bool) {}             // UNBUILT
void CMainControlDlg::setNrichangSteat(bool) {}                // UNBUILT
void CMainControlDlg::onStartGuide() {}                        // UNBUILT
void CMainControlDlg::HomeGuide() {}                           // UNBUILT
void CMainControlDlg::ZhaomuGuide() {}                         // UNBUILT
void CMainControlDlg::ZhenxingGuide() {}                       // UNBUILT
void CMainControlDlg::ZhengzhanGuide() {}                      // UNBUILT
void CMainControlDlg::fubenGuide() {}                          // UNBUILT
int CMainControlDlg::GetStatusOfEventPlay(int) {
    return {};
}  // UNBUILT
