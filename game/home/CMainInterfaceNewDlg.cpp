#include "game/home/CMainInterfaceNewDlg.h"

void CMainInterfaceNewDlg::OnSetShowQiandao(bool) {}   // UNBUILT
void CMainInterfaceNewDlg::OnSetShowHaoyou(bool) {}    // UNBUILT
void CMainInterfaceNewDlg::OnSetShowHuodong(bool) {}   // UNBUILT
void CMainInterfaceNewDlg::setNzhuanpanSteat(bool) {}  // UNBUILT
