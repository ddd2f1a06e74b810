#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/role/BattleStats.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/String.h"

namespace GUI {
class Image;
class RichEditbox;
class Window;
}  // namespace GUI

// What screens write into their windows. A window does nothing about a text that it has already.
// Where a layout lacks the window, SetNumber does nothing. Names go through SetPlainText of
// RichText.h.

void SetNumber(GUI::Window* window, int64_t number);
// A text of the tables. Its tags count, whatever the layout says, so names in it are escaped
// (EscapeTags).
void SetTaggedText(GUI::Window* window, const GUI::String& text);
// A text of the table of messages, with "$parameter1$" and so on filled in as they are.
void SetMessage(GUI::Window* window, int message, const std::vector<std::wstring>& parameters = {});

// The numbers of the messages that several sources show. Any other stands in the source itself.
constexpr int InTroopMessage = 35;
constexpr int NextPlaceMessage = 39;
constexpr int ViceHeroMessage = 168;
constexpr int BattleMessage = 198;
constexpr int BloodBattleLockedMessage = 205;
constexpr int NoSilverMessage = 212;
constexpr int LevelMessage = 303;
constexpr int ExchangeMessage = 309;
constexpr int CampWarRulesMessage = 353;
constexpr int CampWarTitleMessage = 358;  // its other pages follow
constexpr int YesMessage = 367;
constexpr int NoMessage = 368;
constexpr int EmptyRankingMessage = 446;
constexpr int StageLevelMessage = 463;

// A fragment's description, with the number of pieces that make a whole one filled in.
std::wstring DescribeFragment(const std::wstring& description, int id, int color);

void SetPicture(GUI::Window* window, const GUI::Image* picture);
// The portrait of a camp's adviser.
void ShowAdviser(GUI::Window* picture, int camp);

constexpr uint32_t TextWhite = 0xFFFFFFFF;
constexpr uint32_t TextGreen = 0xFF00FF00;
constexpr uint32_t TextRed = 0xFFFF0000;
constexpr uint32_t TextYellow = 0xFFFFFF00;

// A run of plain text with a black border. It shows after the box's Refresh().
void AppendRun(GUI::RichEditbox* box, const GUI::String& text, uint32_t colour = TextWhite);
// Runs with breaks between them, where the text has line feeds.
void AppendLines(GUI::RichEditbox* box, const std::wstring& text);
// Replaces all that the box shows.
void SetMarkup(GUI::RichEditbox* box, const GUI::String& markup);

// The five attributes, in the order in which they are always shown.
struct Attribute {
    int BattleStats::*value;
    const char* label;  // image
};
inline constexpr std::array<Attribute, 5> Attributes{{{&BattleStats::army, "bing"},
                                                      {&BattleStats::attack, "gong"},
                                                      {&BattleStats::defend, "fang"},
                                                      {&BattleStats::wisdom, "ji"},
                                                      {&BattleStats::speed, "shi"}}};
void AppendLabel(GUI::RichEditbox* box, const Attribute& attribute);
// The two halves of a now-and-next row, each all that its box shows: "120", and "135(+15)".
void ShowNow(GUI::RichEditbox* box, const Attribute& attribute, int now);
void ShowNext(GUI::RichEditbox* box, const Attribute& attribute, int now, int next);

// A reward's button, by its state of task::ClaimStates. Others leave it as it is.
void ShowClaimState(GUI::Window* button, int state);

// Whole seconds until a time of the server's clock, in milliseconds; 0 when it has passed.
int SecondsUntil(int64_t time);

// Tells whether a value differs from the one before, so that a tick makes its text only then.
template <class T> class Watched {
public:
    bool Changes(const T& value) {
        if (m_last == value) return false;
        m_last = value;
        return true;
    }
    void Forget() { m_last.reset(); }

private:
    std::optional<T> m_last;
};

// The time left, as "02:05", and "--:--:--" when there is none. Call it each frame: it writes its
// window once a second.
class Countdown {
public:
    void Show(GUI::Window* window, int64_t end);
    void Forget() { m_seconds.Forget(); }  // after somebody else has written the window

private:
    Watched<int> m_seconds;
};
