#include "game/shell/login/CLogininfoDlg.h"

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/game/ScreenTest.h"

namespace {

using CLogininfoDlgTest = ScreenTest;

TEST_F(CLogininfoDlgTest, LongNewsAreReadFromTheirBeginning) {
    CLogininfoDlg::SetText(std::vector<std::wstring>(60, L"<T t=\"News\"></T>"));
    Open<CLogininfoDlg>().Refresh();
    const auto& box = dynamic_cast<GUI::RichEditbox&>(WindowOf("baseinfomation/case/text"));
    EXPECT_GT(box.getVertScrollbar()->getDocumentSize(), box.getVertScrollbar()->getPageSize());
    EXPECT_EQ(box.getVertScrollbar()->getScrollPosition(), 0);
    CLogininfoDlg::m_vecText.clear();
}

}  // namespace
