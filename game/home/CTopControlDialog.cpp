#include "game/home/CTopControlDialog.h"

void CTopControlDialog::InitData() {}          // UNBUILT
void CTopControlDialog::ShowInfoWnd(bool) {}   // UNBUILT
void CTopControlDialog::ShowMsgFree(bool) {}   // UNBUILT
void CTopControlDialog::ShowChengjiu(bool) {}  // UNBUILT
void CTopControlDialog::showNewGuide() {}      // UNBUILT
