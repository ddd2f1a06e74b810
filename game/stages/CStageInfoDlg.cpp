#include "game/stages/CStageInfoDlg.h"

void CStageInfoDlg::ShowLastStage() {}   // UNBUILT
void CStageInfoDlg::InitData(int) {}     // UNBUILT
void CStageInfoDlg::RefreshPanePos() {}  // UNBUILT
