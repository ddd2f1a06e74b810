#include "game/social/CTypeshareDlg.h"

void CTypeshareDlg::Share(Subject, const std::wstring&) {}  // UNBUILT
void CTypeshareDlg::initView() {}                           // UNBUILT
