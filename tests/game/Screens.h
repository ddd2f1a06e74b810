#pragma once
// The whole game on the demo's resources, without a screen, and with the demo's server in the same
// process. Time passes only during calls of these functions. Only one object may exist at a time;
// tests use it through ScreenTest.
//
// A function throws when what it waits for does not happen, and says what was there instead. It
// also throws for every flaw that would fail a play script: a logged error, a missing resource, a
// broken word. Names of windows are those of play scripts, where * matches anything. Texts are
// UTF-8.
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "demo/server/Goods.h"
#include "GUI/include/elements/ButtonBase.h"
#include "platform/WindowInput.h"

class Screens {
public:
    // The time until a tapped button has clicked, with a reserve because frames are whole.
    static constexpr int MillisecondsToClick = 1000 * GUI::ButtonBase::ClickDelay + 50;
    static constexpr int MillisecondsToSlideIn = 600;  // until a page or popup has slid in

    Screens();  // starts the game, up to the login screen
    ~Screens();

    // --- The role

    // The server's data of the account's first role, to prepare it before it enters or to check it
    // afterwards. "veteran", "captain", "novice" and "master" have roles (demo/server/Accounts.h);
    // any other account creates one at level 1.
    server::Player& RoleOf(const std::string& account, int firstHero = 9106);
    // Lets that role enter the world. A role that is there logs out before. Forgets the requests so
    // far.
    server::Player& Enter(const std::string& account = "veteran");
    // The role in the world. Changes through Goods.h reach the game in the next frame.
    server::Player& Role();
    server::World& World();
    void Reconnect();  // loses the connection, and lets the role enter again
    // Connects at the login screen, as after the server has accepted the account. A role in the
    // world logs out before. The game has not asked for the account's roles yet.
    void Connect(const std::string& account);
    void LogInAgain();  // connects anew with that account, and asks for its roles

    // --- Actions. Each one waits until the server has answered and the answer is shown.

    template <class Dialog> Dialog& Open() {
        Dialog::GetSingletonDialogAndShowIt();
        Frames(FramesToAnswer);
        if (!Dialog::m_sSingletonDlg) throw std::runtime_error("the dialog is not open");
        return *Dialog::m_sSingletonDlg;
    }
    // Waits until the window is scrolled into view and stands still, and taps it. Throws if it
    // stays hidden, disabled or covered.
    void Tap(const std::string& name);
    void TapRow(const std::string& name, const std::string& textOfRow);
    void Drag(const std::string& from, const std::string& to);
    // Sends a touch at once, in logic coordinates. Each finger has an id of its own.
    void Touch(platform::Finger finger, float x, float y, int id = 0);
    void Type(const std::string& name, const std::string& text);  // replaces the text of the box
    void Play(const std::string& lines);        // lines of a play script; see app/PlayScript.h
    void PlayAtOnce(const std::string& lines);  // does not wait for an answer after them
    void Frames(int count = 1);
    void Wait(int64_t milliseconds);  // for the server too; even hours pass quickly

    // --- Reading

    bool IsShown(const std::string& name);
    // Whether a finger can reach the window without scrolling a list, once the window stands still.
    bool IsInView(const std::string& name);
    bool IsEnabled(const std::string& name);
    std::string TextOf(const std::string& name);  // of a visible window, without markup
    std::vector<std::string> TextsOf(const std::string& name);  // of all visible ones
    std::string PropertyOf(const std::string& name, const std::string& property);
    GUI::Window& WindowOf(const std::string& exactName);  // visible or not
    std::string LastTip();  // the newest that still floats; empty for none
    static std::string MessageText(int id, const std::vector<std::wstring>& parameters = {});
    bool IsWaiting();  // for the server's answer
    // Saves the screen as pictures/dialogs/SIZE/NAME.png in the build folder, and throws if a text
    // is cut off. SIZE comes from the environment variable DRAVEL_SCREEN; default: 640x960.
    void Picture(const std::string& name);
    void Allow(const std::string& flaw);  // ignores flaws that contain this text, from now on
    void AllowMissing();                  // ignores missing pictures, records and the like
    // Reports cut texts as flaws. By default this is off, since tests often use long texts.
    void LookForCutTexts();
    void IgnoreBrokenWords();  // saves the time to look for them in each frame

    // --- Messages

    // The requests of this type so far, or the types of all requests, in order.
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
    // Handles the message as if the server had sent it. SetAnswers() does not matter.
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
