#include "game/home/CBianQiangDlg.h"

void CBianQiangDlg::OnSetShowLianwuchang(bool) {}  // UNBUILT
void CBianQiangDlg::OnSetShowSuibian(bool) {}      // UNBUILT
void CBianQiangDlg::OnSetShowZhanmo(bool) {}       // UNBUILT
