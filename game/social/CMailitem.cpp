/*
 * Builds the row for one letter and holds the functions that change a list of letters. A row turns
 * the letter into a title and a text, grows until the text fits, and passes a tap on its delete
 * button to the function its owner supplied. That function is expected to end in DeleteLetter(),
 * which keeps positions in the list in step with those on the server. ShowRowText() also serves
 * the rows of invitations in CMsglistDlg.cpp.
 */
#include "game/social/CMailitem.h"

#include <cmath>

#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/RichText.h"
#include "game/social/CTypeinDlg.h"
#include "game/social/ServerTexts.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "protocols/Fight.h"
#include "util/MessageText.h"
#include "util/SystemUIUtil.h"

using namespace dravel::gsp;

namespace {

constexpr const char* ActionButton = "msgitem/go";
constexpr const char* TimeText = "msgitem/time";

constexpr int ReplyMessage = 294;
constexpr int ToLadderMessage = 295;

struct Wording {
    std::wstring title;
    std::wstring text;
};

// Escapes line by line, so that the line breaks themselves stay outside the escaping. For "a\nb",
// the first pass adds "a" and the second adds a break and "b".
std::wstring EscapeLines(const std::wstring& text) {
    std::wstring escaped;
    for (const std::wstring& line : StringCover::splitString(text, L"\n"))
        escaped += (escaped.empty() ? L"" : L"\n") + EscapeTags(line);
    return escaped;
}

// A letter with a message id of 1 or more takes its wording from the message table and fills in
// its parameters. Other letters carry their own text. Escaping covers what comes with the letter,
// not the table's wording, whose tags keep working.
std::wstring FullTextOf(const msg::SysMsg& letter) {
    if (letter.messageId < 1) return EscapeLines(letter.text);
    const auto parameters = DecodeParameters(letter.parameters);
    // The empty result makes WordingOf() use its placeholder title and text.
    if (!parameters) return {};
    return StringCover::getMessageString(letter.messageId, EscapeTags(*parameters));
}

// The text of a letter usually has the form "title@text".
Wording WordingOf(const msg::SysMsg& letter) {
    const std::wstring full = FullTextOf(letter);
    if (full.empty()) return {L"title", L"msg"};
    std::vector<std::wstring> parts;
    // Without an "@" there are fewer than two parts, so the whole text goes under a general title.
    if (StringCover::split_string(full, {L"@"}, parts) < 2) return {L"消息", full};
    return {parts[0], parts[1]};
}

}  // namespace

CMailitem::CMailitem(int index, msg::SysMsg letter, Deleter deleter)
    : PaneItemUnit(index, "msgitem.layout"),
      m_letter(std::move(letter)),
      m_deleter(std::move(deleter)) {}

void CMailitem::InitSelf() {
    PaneItemUnit::InitSelf();
    OnClick(ActionButton, &CMailitem::HandleMsgitem_goBtnClicked);
    OnClick("msgitem/del", &CMailitem::HandleMsgitem_delBtnClicked);
    ShowAction();
    // Without a time, the window stays as the layout has it.
    if (m_letter.time > 0) {
        Child(TimeText)->setText(SystemUIUtil::getTimeStr(m_letter.time));
        Child(TimeText)->show();
    }
    const Wording wording = WordingOf(m_letter);
    SetTaggedText(Child("msgitem/text1"), wording.title);
    ShowRowText(GetWindow(), Child("msgitem/text"), wording.text);
}

void CMailitem::ShowAction() {
    GUI::Window* const button = Child(ActionButton);
    button->setVisible(m_letter.action == msg::MailActions::Reply ||
                       m_letter.action == msg::MailActions::ToLadder);
    // The label is set for a hidden button too; the ladder wording then goes unseen.
    SetMessage(button, m_letter.action == msg::MailActions::Reply ? ReplyMessage : ToLadderMessage);
}

void CMailitem::HandleMsgitem_goBtnClicked() {
    if (m_letter.action == msg::MailActions::Reply)
        Show(&CTypeinDlg::Init, CTypeinDlg::PrivateMessage, m_letter.senderId);
    else if (m_letter.action == msg::MailActions::ToLadder)
        SendToServer(fight::msg::CEnterLadder());
}

void CMailitem::HandleMsgitem_delBtnClicked() {
    // Keep this as the last step: the owners refill their list after a deletion, which can replace
    // this very row.
    m_deleter(static_cast<int>(GetIndex()));
}

void ShowRowText(GUI::Window* row, GUI::Window* window, const std::wstring& text) {
    SetTaggedText(window, text);
    // The property holds the height of the laid-out text, so it has to be read after the text is
    // set. A window without it leaves the row as it is.
    if (!window->isPropertyPresent("VertExtent")) return;
    const float lacking = GUI::PropertyHelper::stringToFloat(window->getProperty("VertExtent")) -
                          window->getPixelSize().d_height;
    if (lacking <= 0) return;
    // Rounds up so that no part of a pixel is cut off. A text 100.4 high in a window of 60 lacks
    // 40.4, and a row of 90 grows to 131.
    const GUI::UDim height{0, row->getPixelSize().d_height + std::ceil(lacking)};
    // The limit goes up first, since a height above the old maximum would be cut back to it.
    row->setMaxSize({row->getMaxSize().d_x, height});
    row->setHeight(height);
}

// --- The list

void AddLetters(Letters& letters, const std::list<msg::SysMsg>& oldestFirst) {
    // Walks the new letters backwards: 1, 2, 3 put before an existing 0 gives 3, 2, 1, 0.
    letters.insert(letters.begin(), oldestFirst.rbegin(), oldestFirst.rend());
}

// The server counts letters from the oldest one.
bool DeleteLetter(Letters& letters, int index) {
    const int count = static_cast<int>(letters.size());
    if (index < 0 || index >= count || !SystemUIUtil::testConnectWeb({})) return false;
    msg::CDeleteSysMsg request;
    // Turns a position counted from the newest letter into one counted from the oldest. With five
    // letters, index 0 is sent as 4 and index 4 as 0.
    request.index = static_cast<int16_t>(count - index - 1);
    // The local letter goes only after the request has been sent. Otherwise the two lists would
    // differ in length and later positions would point to other letters.
    if (!SendToServer(request)) return false;
    letters.erase(letters.begin() + index);
    return true;
}
