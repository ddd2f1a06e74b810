/*
 * Shows a screen of three pages with a countdown to the next start or end of the daily war.
 * RefreshTime() compares the server's clock with today's start and closing hour and picks the
 * label and time to show. RefreshCommonInfo() hides the score labels that RefreshTime() shows
 * during a war, so the order of these two calls decides whether they are seen.
 */
#include "game/stages/campwar/CZhenyingDlg.h"

#include "config/campwar.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/Window.h"
#include "util/StringCover.h"
#include "util/TimeText.h"

using namespace BWLD_UTILS;

namespace {

constexpr const char* Time = "zhenying/case/time";
constexpr const char* TimeLabel = "zhenying/case/case4/text";
constexpr const char* OwnScoreLabel = "zhenying/case/case4/text1";
constexpr const char* FactionScoreLabel = "zhenying/case/case4/text11";

constexpr int PageCount = 3;
constexpr int ClosingHour = 22;
enum Text {
    OwnScoreMessage = 381,
    FactionScoreMessage = 382,
    EndsMessage = 384,
    BeginsMessage = 385,
    NoWarMessage = 389,
};

// The table holds the hour as text in record 1, so "20" becomes 20.
int StartHour() {
    const auto& schedule = dravel::gsp::campwar::GetCCampwarInfoTableInstance().getRecorder(1);
    return StringCover::WStrToNum<int>(schedule.starttime);
}

}  // namespace

void CZhenyingDlg::OnCreate() {
    CZhenyingFightDlg::CloseDialog();  // both dialogs have windows of the same names
    CDialog::OnCreate();
    ShowStatusBar(false);
    // Not every layout has this window. Where it exists, it takes the place of the image.
    if (GUI::Window* const ownPart = FindChild("zhenying/case/former")) {
        Child("zhenying/case/image")->hide();
        ownPart->show();
    }

    // Two steps forward are one step back among three pages. This way the page number never
    // becomes negative.
    OnClick("zhenying/case/up", [this] { TurnPage(PageCount - 1); });
    OnClick("zhenying/case/down", [this] { TurnPage(1); });
    OnClick("zhenying/case/image/zhandou/flag/info", [] { ShowRules(CampWarRulesMessage); });
    // Zero steps keep the page and only fill in the names.
    TurnPage(0);
    RefreshTime();
}

void CZhenyingDlg::TurnPage(int steps) {
    // From page 0, two steps lead to 2; from page 2, one step leads to 0.
    m_page = (m_page + steps) % PageCount;
    // The titles must have consecutive message numbers in the order of the pages.
    const auto nameAfter = [this](int pages) {
        return CampWarTitleMessage + (m_page + pages) % PageCount;
    };
    SetMessage(Child("zhenying/case/name"), nameAfter(0));
    Child("zhenying/case/down")->setText(PageButtonText(nameAfter(1)));
    // Two pages ahead is also the page before, which is where the up button leads.
    Child("zhenying/case/up")->setText(PageButtonText(nameAfter(2)));
}

void CZhenyingDlg::RefreshTime() {
    const auto& role = MainRole().GetRoleDetail();
    // All times are in milliseconds of the server's clock. With a start hour of 20, the war runs
    // from midnight plus 20 hours up to, but not including, midnight plus 22 hours.
    const int64_t midnight = GetDayFirstMilliSecond(role.serverTime, role.dayHourOffset);
    const int64_t start = midnight + StartHour() * HourMilliSeconds;
    const int64_t close = midnight + ClosingHour * HourMilliSeconds;
    if (role.serverTime < start) return ShowCountdown(BeginsMessage, start);
    if (role.serverTime < close) {
        SetMessage(Child(OwnScoreLabel), OwnScoreMessage);
        SetMessage(Child(FactionScoreLabel), FactionScoreMessage);
        Child(OwnScoreLabel)->show();
        Child(FactionScoreLabel)->show();
        return ShowCountdown(EndsMessage, close);
    }
    // Tomorrow's war counts only if it starts by the end of the season. m_endTime is 0 until
    // SetEndTime() is called, which leads to the message below, so RefreshTime() must be called
    // again after setting it.
    if (start + DayMilliSeconds <= m_endTime)
        return ShowCountdown(BeginsMessage, start + DayMilliSeconds);
    Child(Time)->hide();
    SetMessage(Child(TimeLabel), NoWarMessage);
}

// Writes the remaining time once; a later value needs another call. It also shows the window again
// that RefreshTime() hides when no war is left.
void CZhenyingDlg::ShowCountdown(int message, int64_t end) {
    SetMessage(Child(TimeLabel), message);
    Child(Time)->setText(StringCover::intToTimeHMS(SecondsUntil(end)));
    Child(Time)->show();
}

void CZhenyingDlg::RefreshCommonInfo(int score, int rank, int merit) {
    for (const char* name : {OwnScoreLabel, FactionScoreLabel, "zhenying/case/case4/text111",
                             "zhenying/case/image/zhandou/beizhan"})
        Child(name)->hide();
    SetNumber(Child("zhenying/case/recent"), score);
    SetNumber(Child("zhenying/case/paiming"), rank);
    SetNumber(Child("zhenying/case/gongxun"), merit);
}
