/*
 * Fills windows and rich text boxes with numbers, table messages, attributes and times. Messages
 * pass through SetTaggedText(), and their parameters are escaped on the way. Functions that
 * replace a box's content clear it, append to it and refresh it, while those that append leave the
 * refresh to the caller. Times are measured against the role's serverTime.
 */
#include "game/home/shared/Texts.h"

#include <algorithm>
#include <climits>

#include "game/home/shared/Screens.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Task.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

void SetNumber(GUI::Window* window, int64_t number) {
    if (window) window->setText(std::to_string(number));
}

void SetTaggedText(GUI::Window* window, const GUI::String& text) {
    if (!window->isTextParsingEnabled()) window->setTextParsingEnabled(true);
    window->setText(text);
}

void SetMessage(GUI::Window* window, int message, const std::vector<std::wstring>& parameters) {
    SetTaggedText(window, StringCover::getMessageString(message, EscapeTags(parameters)));
}

std::wstring DescribeFragment(const std::wstring& description, int id, int color) {
    const int pieces = CMainRoleDataManager::getSuiPianNeedNumWithColor(id, color);
    return StringCover::getStringByParams(description, std::to_wstring(pieces));
}

void SetPicture(GUI::Window* window, const GUI::Image* picture) {
    window->setProperty("Image", GUI::PropertyHelper::imageToString(picture));
}

void ShowAdviser(GUI::Window* picture, int camp) {
    picture->setProperty("Image", "set:zuozhe image:" + std::to_string(camp));
}

void AppendRun(GUI::RichEditbox* box, const GUI::String& text, uint32_t colour) {
    box->AppendText(text, GUI::ColourRect(colour), true);
}

void AppendLines(GUI::RichEditbox* box, const std::wstring& text) {
    // For "a\n\nb" this appends a, two breaks and b, as an empty line adds only its break. Without
    // another newline, find() returns npos, which min() turns into the end of the text. A newline
    // at the very end adds nothing.
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find(L'\n', begin), text.size());
        if (begin > 0) box->AppendBreak();
        if (end > begin) AppendRun(box, text.substr(begin, end - begin));
        begin = end + 1;
    }
}

void SetMarkup(GUI::RichEditbox* box, const GUI::String& markup) {
    box->Clear();
    box->AppendParseText(markup);
    box->Refresh();
}

void AppendLabel(GUI::RichEditbox* box, const Attribute& attribute) {
    box->AppendImage("newbutton1", attribute.label);
}

void ShowNow(GUI::RichEditbox* box, const Attribute& attribute, int now) {
    box->Clear();
    AppendLabel(box, attribute);
    AppendRun(box, std::to_string(now));
    box->Refresh();
}

void ShowNext(GUI::RichEditbox* box, const Attribute& attribute, int now, int next) {
    box->Clear();
    AppendLabel(box, attribute);
    AppendRun(box, " ");
    AppendRun(box, std::to_string(next) + "(+" + std::to_string(int64_t{next} - now) + ")",
              TextGreen);
    box->Refresh();
}

void ShowClaimState(GUI::Window* button, int state) {
    using dravel::gsp::task::ClaimStates;
    // In the order of ClaimStates, counted from Open, so those values must stay consecutive.
    static constexpr const wchar_t* Captions[] = {L"领取", L"已领取", L"已过期", L"不可领"};
    if (state < ClaimStates::Open || state > ClaimStates::Closed) return;
    button->setText(Captions[state - ClaimStates::Open]);
    button->setEnabled(state == ClaimStates::Open);
}

int SecondsUntil(int64_t time) {
    const int64_t now = MainRole().GetRoleDetail().serverTime;
    if (time <= now) return 0;
    // Two int64_t times can lie further apart than int64_t can hold, so the subtraction is
    // unsigned; `time` is the later one here. The division rounds down: 1999 ms give 1 second.
    const uint64_t left = static_cast<uint64_t>(time) - static_cast<uint64_t>(now);
    return static_cast<int>(std::min<uint64_t>(left / 1000, INT_MAX));
}

void Countdown::Show(GUI::Window* window, int64_t end) {
    const bool runs = end > MainRole().GetRoleDetail().serverTime;
    const int seconds = SecondsUntil(end);
    // The -1 keeps the end apart from the last running second: with 400 ms left the value is 0 and
    // a time is shown, and at the end it becomes -1 and the dashes appear.
    if (m_seconds.Changes(runs ? seconds : -1))
        window->setText(runs ? StringCover::intToTimeHMS(seconds) : L"--:--:--");
}
