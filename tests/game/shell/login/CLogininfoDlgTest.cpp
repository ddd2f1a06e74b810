/*
 * Checks that the news dialog shows a long text from its top and drops older news when others
 * come. The texts are static and outlive the dialog, so each test empties them at its end.
 */
#include "game/shell/login/CLogininfoDlg.h"

#include <gmock/gmock.h>

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/game/ScreenTest.h"

namespace {

using CLogininfoDlgTest = ScreenTest;

TEST_F(CLogininfoDlgTest, LongNewsAreReadFromTheirBeginning) {
    CLogininfoDlg::SetText(std::vector<std::wstring>(60, L"<T t=\"News\"></T>"));
    Open<CLogininfoDlg>().Refresh();
    const auto& box = dynamic_cast<GUI::RichEditbox&>(WindowOf("baseinfomation/case/text"));
    // The sixty texts must be longer than a page, or position 0 would prove nothing.
    EXPECT_GT(box.getVertScrollbar()->getDocumentSize(), box.getVertScrollbar()->getPageSize());
    EXPECT_EQ(box.getVertScrollbar()->getScrollPosition(), 0);
    CLogininfoDlg::m_vecText.clear();
}

TEST_F(CLogininfoDlgTest, OtherNewsTakeThePlaceOfTheFormer) {
    Open<CLogininfoDlg>();
    // Both are set while the dialog is open.
    for (const wchar_t* news : {L"<T t=\"Fair\"/>", L"<T t=\"Flood\"/>"})
        CLogininfoDlg::SetText(std::vector<std::wstring>{news});
    Frames();
    EXPECT_THAT(
        TextOf("baseinfomation/case/text"),
        testing::AllOf(testing::HasSubstr("Flood"), testing::Not(testing::HasSubstr("Fair"))));
    CLogininfoDlg::m_vecText.clear();
}

}  // namespace
