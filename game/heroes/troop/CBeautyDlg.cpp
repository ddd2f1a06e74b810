#include "game/heroes/troop/CBeautyDlg.h"

int CBeautyDlg::GetSelectedBeautyId() const {
    return 0;  // UNBUILT
}
