#include "game/events/CEventDlg.h"

void CEventDlg::Init() {}  // UNBUILT
