#pragma once
// The whole game on the demo's resources, without a screen, and with the demo's server in the same
// process. Time passes only during calls of these functions. Only one object may exist at a time;
// most tests use it through ScreenTest.
//
// A function throws when what it waits for does not happen. Functions that let time pass also throw
// for flaws such as a logged error, a missing resource, or a line that breaks inside a word. Names
// of windows are those of play scripts, where * matches anything. Texts are UTF-8.
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "demo/server/Goods.h"
#include "GUI/include/elements/ButtonBase.h"
#include "platform/WindowInput.h"

namespace GUI {
class ItemCell;
}

class Screens {
public:
    // The time from the end of a tap to the button's click, with a reserve because time passes in
    // whole frames.
    static constexpr int MillisecondsToClick = 1000 * GUI::ButtonBase::ClickDelay + 50;
    static constexpr int MillisecondsToSlideIn = 600;  // until a page or popup has slid in

    Screens();  // starts the game, up to the login screen
    ~Screens();

    // --- The role

    // Returns the server's data of the account's first role, to prepare it before it enters or to
    // check it afterwards. "veteran", "captain", "novice" and "master" have roles
    // (demo/server/Accounts.h). For any other account, the first call creates a role at level 1
    // with the hero `firstHero`.
    server::Player& RoleOf(const std::string& account, int firstHero = 9106);
    // Lets the account's first role enter the world. A role that is already in the world logs out
    // first. Also forgets the requests that were sent so far.
    server::Player& Enter(const std::string& account = "veteran");
    // The role in the world. Changes through Goods.h reach the game in the next frame.
    server::Player& Role();
    server::World& World();
    void Reconnect();  // loses the connection, and lets the role enter again
    // Returns to the login screen if necessary, then connects as this account. Does not ask for the
    // account's roles yet.
    void Connect(const std::string& account);
    void LogInAgain();  // connects anew as the last account, and asks for its roles

    // --- Actions. Most of them wait until the server has answered and the answer is shown.

    template <class Dialog> Dialog& Open() {
        Dialog::GetSingletonDialogAndShowIt();
        Frames(FramesToAnswer);
        if (!Dialog::m_sSingletonDlg) throw std::runtime_error("the dialog is not open");
        return *Dialog::m_sSingletonDlg;
    }
    // Scrolls the window into view, waits until it stands still, and taps it. Throws if it is
    // hidden, disabled or covered.
    void Tap(const std::string& name);
    void TapRow(const std::string& name, const std::string& textOfRow);
    void Drag(const std::string& from, const std::string& to);
    // Sends a touch at once. The game covers x from 0 to 640 and y from 0 to 960, whatever the size
    // of the screen. Each finger has an id of its own.
    void Touch(platform::Finger finger, float x, float y, int id = 0);
    // Taps the box, and types the text in place of what is before the cursor.
    void Type(const std::string& name, const std::string& text);
    void Play(const std::string& lines);        // lines of a play script; see app/PlayScript.h
    void PlayAtOnce(const std::string& lines);  // like Play(), but without the wait at its end
    void Frames(int count = 1);
    void Wait(int64_t milliseconds);  // lets time pass for game and server; even hours are quick

    // --- Reading

    bool IsShown(const std::string& name);
    // Whether a finger can reach the window without scrolling a list, once the window stands still.
    bool IsInView(const std::string& name);
    bool IsEnabled(const std::string& name);
    std::string TextOf(const std::string& name);  // of a visible window, without markup
    std::vector<std::string> TextsOf(const std::string& name);  // of all visible windows that match
    std::string PropertyOf(const std::string& name, const std::string& property);
    GUI::Window& WindowOf(const std::string& exactName);  // visible or not
    GUI::ItemCell& CellOf(const std::string& exactName);  // throws for any other type of window
    std::string LastTip();  // the newest tip that still floats; empty for none
    static std::string MessageText(int id, const std::vector<std::wstring>& parameters = {});
    bool IsWaiting();  // for the server's answer
    // Saves the screen as pictures/dialogs/SIZE/NAME.png in the build folder. From then on, cut
    // texts are reported as flaws. SIZE comes from the environment variable DRAVEL_SCREEN; default:
    // 640x960.
    void Picture(const std::string& name);
    void Allow(const std::string& flaw);  // ignores flaws that contain this text, from now on
    void AllowMissing();                  // ignores all flaws except logged errors and cut texts
    // Reports cut texts as flaws. By default this is off, since tests often use long texts.
    void LookForCutTexts();
    // Ignores lines that break inside a word, and texts that still show a placeholder. Saves time
    // in each frame.
    void IgnoreBrokenWords();

    // --- Messages

    // Sent() returns the requests of one type, SentTypes() the types of all requests, in order.
    // Both begin after the last call of ForgetSent() or Enter().
    template <class Request> std::vector<Request> Sent() const {
        std::vector<Request> found;
        for (const auto& request : Requests())
            if (request->getType() == Request::TYPE)
                found.push_back(static_cast<const Request&>(*request));
        return found;
    }
    std::vector<uint32_t> SentTypes() const;
    void ForgetSent();
    void SendAgain();  // all requests since ForgetSent()
    // Handles the message as if the server had sent it, whatever SetAnswers() has set.
    void Receive(const aio::Protocol& message);

    enum class Answers {
        On,
        Held,  // the server works, but its messages wait until answers are on again
        Off,   // requests do not reach the server, and its messages are lost
    };
    void SetAnswers(Answers answers);
    void ReverseHeld();  // reverses the order of the messages that wait

private:
    class Game;

    static constexpr int FramesToAnswer = 3;  // enough for an answer that leads to another request

    const std::vector<std::unique_ptr<aio::Protocol>>& Requests() const;

    const std::unique_ptr<Game> game_;
};
