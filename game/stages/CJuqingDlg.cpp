#include "game/stages/CJuqingDlg.h"

#include <algorithm>

#include "config/task.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/StageParts.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Font.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr const char* TextBox = "juqing/text";
constexpr const char* Hint = "juqing/tishi";
constexpr int NoStory = -1;
// The thousands of a story's id are the number of the camp. The rest is the same for the last story
// of each camp.
constexpr int IdsOfCamp = 1000;

int StoryAfter(int storyId) {
    if (storyId % IdsOfCamp == MainRole().onGetMaxJuqingNum() % IdsOfCamp) return NoStory;
    const std::vector<int> ids = idsOf(task::GetcjuqingconfigTableInstance());
    auto story = std::find(ids.begin(), ids.end(), storyId);
    return story == ids.end() || ++story == ids.end() ? storyId : *story;
}

}  // namespace

void CJuqingDlg::OnCreate() {
    CDialog::OnCreate();
    auto* const box = Child<GUI::RichEditbox>(TextBox);
    box->setReadOnly(true);
    box->d_centreVertically = true;
    ShowAdviser(Child("juqing/head"), countryInd);
    m_pWindow->setAlwaysOnTop(true);
    On(MainRole().m_eventFrame, &CJuqingDlg::Refresh);
}

void CJuqingDlg::Refresh() {
    KeepInFront(*GetWindow());
}

void CJuqingDlg::onInitDataWithRecord(int storyId) {
    if (storyId == 0) return OnClose();
    m_storyId = storyId;
    m_lines = StringCover::splitString(
        task::GetcjuqingconfigTableInstance().getRecorder(storyId).desc, L"$");
    m_line = 0;
    Child(Hint)->setText(L"点击任意位置继续");
    if (!m_lines.empty()) ShowLine();
}

// A line may have breaks of its own. The table writes them as a backslash and an "n".
void CJuqingDlg::ShowLine() {
    auto* const box = Child<GUI::RichEditbox>(TextBox);
    box->Clear();
    for (const std::wstring& piece : StringCover::splitString(m_lines[m_line], L"\\n")) {
        box->AppendText(piece);
        box->AppendBreak();
    }
    box->Refresh();
    box->HandleTop();
    m_top = 0;
}

// Scrolls a long line on by a page, unless the player has scrolled it since the last tap. False
// when the text has not moved since then. The line's last row is empty and need not be seen.
bool CJuqingDlg::ReadOn() {
    const auto* const box = Child<GUI::RichEditbox>(TextBox);
    GUI::Scrollbar& bar = *box->getVertScrollbar();
    const float row = box->getFont()->getLineSpacing();
    const float unseen = bar.getDocumentSize() - bar.getPageSize() - m_top;
    if (bar.getScrollPosition() == m_top && unseen > row + 1)
        bar.setScrollPosition(m_top + bar.getPageSize() - row);
    return std::exchange(m_top, bar.getScrollPosition()) != bar.getScrollPosition();
}

void CJuqingDlg::onMouseUpJuqing() {
    if (m_storyId == 0 || ReadOn()) return;
    if (m_line + 1 >= m_lines.size()) return Finish();
    ++m_line;
    ShowLine();
    if (m_line + 1 == m_lines.size()) Child(Hint)->setText(L"点击任意位置继续战斗");
}

void CJuqingDlg::Finish() {
    stage::CSavejuqingRecord request;
    request.storyRecord = StoryAfter(m_storyId);
    SendToServer(request);
    MainRole().GetRoleDetail().juqingRecord = request.storyRecord;
    PrepareStageBattle(MainRole().m_nLastBattleId);
    OnClose();
    GetGameApplication()->IgnoreHastyTaps();
}
