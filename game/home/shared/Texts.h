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

// The next three functions set a window's text. They may be called often: a window ignores a text
// that it has already. For the names of players, use SetPlainText() of RichText.h.

void SetNumber(GUI::Window* window, int64_t number);  // ignores a null window
// Sets a text of the tables. Its tags are parsed whatever the layout says, so names in it must be
// escaped with EscapeTags.
void SetTaggedText(GUI::Window* window, const GUI::String& text);
// Sets a text of the message table. The parameters replace "$parameter1$" and so on, and tags in
// them are shown as plain text.
void SetMessage(GUI::Window* window, int message, const std::vector<std::wstring>& parameters = {});

// The numbers of messages that several source files show. Most other numbers stand in the file that
// shows the message.
constexpr int InTroopMessage = 35;
constexpr int NextPlaceMessage = 39;
constexpr int ViceHeroMessage = 168;
constexpr int BattleMessage = 198;
constexpr int BloodBattleLockedMessage = 205;
constexpr int NoSilverMessage = 212;
constexpr int LevelMessage = 303;
constexpr int ExchangeMessage = 309;
constexpr int CampWarRulesMessage = 353;
constexpr int CampWarTitleMessage = 358;  // CZhenyingDlg adds 1 or 2 for its other pages
constexpr int YesMessage = 367;
constexpr int NoMessage = 368;
constexpr int EmptyRankingMessage = 446;
constexpr int StageLevelMessage = 463;

// The description of a fragment. The number of fragments that make the item is filled in.
std::wstring DescribeFragment(const std::wstring& description, int id, int color);

void SetPicture(GUI::Window* window, const GUI::Image* picture);
void ShowAdviser(GUI::Window* picture, int camp);

constexpr uint32_t TextWhite = 0xFFFFFFFF;
constexpr uint32_t TextGreen = 0xFF00FF00;
constexpr uint32_t TextRed = 0xFFFF0000;
constexpr uint32_t TextYellow = 0xFFFFFF00;

// Appends plain text with a black border. To show it, call the box's Refresh().
void AppendRun(GUI::RichEditbox* box, const GUI::String& text, uint32_t colour = TextWhite);
// Like AppendRun(), with line breaks between the lines of the text.
void AppendLines(GUI::RichEditbox* box, const std::wstring& text);
// Replaces all that the box shows.
void SetMarkup(GUI::RichEditbox* box, const GUI::String& markup);

// The five attributes, in the order in which screens show them.
struct Attribute {
    int BattleStats::*value;
    const char* label;  // name of its image
};
inline constexpr std::array<Attribute, 5> Attributes{{{&BattleStats::army, "bing"},
                                                      {&BattleStats::attack, "gong"},
                                                      {&BattleStats::defend, "fang"},
                                                      {&BattleStats::wisdom, "ji"},
                                                      {&BattleStats::speed, "shi"}}};
void AppendLabel(GUI::RichEditbox* box, const Attribute& attribute);
// These show an attribute as it is now, such as "120", and as it will be, such as "135(+15)". They
// replace all that the box shows.
void ShowNow(GUI::RichEditbox* box, const Attribute& attribute, int now);
void ShowNext(GUI::RichEditbox* box, const Attribute& attribute, int now, int next);

// Sets a reward's button to a state of task::ClaimStates. Any other number leaves the button as it
// is.
void ShowClaimState(GUI::Window* button, int state);

// Returns the whole seconds until `time`, a time of the server in milliseconds; 0 when it has
// passed.
int SecondsUntil(int64_t time);

// Tells whether a value has changed, so that code that runs each frame sets a text only when it
// must.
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

// Shows the time that is left, such as "02:05", or "--:--:--" when there is none. Call Show() in
// each frame: it sets the text only when the seconds have changed.
class Countdown {
public:
    void Show(GUI::Window* window, int64_t end);
    void Forget() { m_seconds.Forget(); }  // for when other code has changed the text

private:
    Watched<int> m_seconds;
};
