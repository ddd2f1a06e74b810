#include "game/home/CConfirm2Dlg.h"

void CConfirm2Dlg::Init(EConfirm2DlgEnterType) {}  // UNBUILT
