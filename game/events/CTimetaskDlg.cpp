#include "game/events/CTimetaskDlg.h"

void CTimetaskDlg::Init() {}  // UNBUILT
