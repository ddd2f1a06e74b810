#include "game/events/shop/CExchangeDlg.h"

void CExchangeDlg::Init() {}  // UNBUILT
