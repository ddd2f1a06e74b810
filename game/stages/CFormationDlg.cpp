#include "game/stages/CFormationDlg.h"

void CFormationDlg::Edit() {}  // UNBUILT
