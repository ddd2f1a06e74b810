#pragma once
// The whole game on the demo's resources, without a screen, and with the demo's server in the same
// process. Time passes only when it is told to. One at a time; tests have it as ScreenTest.
//
// What does not come about throws, and says what stood there instead. So does every flaw that would
// fail a play script: an error that was caught and logged, a missing resource, a broken word. Names
// of windows are those of play scripts, where * stands for anything; texts are UTF-8.
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "demo/server/Goods.h"
#include "GUI/include/elements/ButtonBase.h"
#include "platform/WindowInput.h"

class Screens {
public:
    // After which a button has clicked, in whole frames.
    static constexpr int MillisecondsToClick = 1000 * GUI::ButtonBase::ClickDelay + 50;
    static constexpr int MillisecondsToSlideIn = 600;  // for a page or a popup that has opened

    Screens();  // at the login screen
    ~Screens();

    // --- The role

    // The account's first role as the server has it, to be prepared before it enters or looked at
    // afterwards. "veteran", "master" and "captain" have theirs; any other creates one at level 1.
    server::Player& RoleOf(const std::string& account, int firstHero = 9106);
    // Brings it into the world; one that is there logs out before. Forgets the requests so far.
    server::Player& Enter(const std::string& account = "veteran");
    server::Player& Role();  // that has entered; what Goods.h gives it arrives with the next frame
    server::World& World();
    void Reconnect();  // the connection is lost, and the role comes back
    // At the login screen, as when the server has just accepted the account; one that is in the
    // world logs out before. Roles are not asked for yet.
    void Connect(const std::string& account);
    void LogInAgain();  // as that account, on a new connection, and asks for its roles

    // --- Doing. Each lets the server answer, and the answer be shown.

    template <class Dialog> Dialog& Open() {
        Dialog::GetSingletonDialogAndShowIt();
        Frames(FramesToAnswer);
        if (!Dialog::m_sSingletonDlg) throw std::runtime_error("the dialog is not open");
        return *Dialog::m_sSingletonDlg;
    }
    // Once it is scrolled into view and stands still; fails if it stays hidden, disabled or
    // covered.
    void Tap(const std::string& name);
    void TapRow(const std::string& name, const std::string& textOfRow);
    void Drag(const std::string& from, const std::string& to);
    // What a finger does at once, in logic coordinates; a second one has another id.
    void Touch(platform::Finger finger, float x, float y, int id = 0);
    void Type(const std::string& name, const std::string& text);  // in place of what the box holds
    void Play(const std::string& lines);        // of a play script; see app/PlayScript.h
    void PlayAtOnce(const std::string& lines);  // and no time passes after them
    void Frames(int count = 1);
    void Wait(int64_t milliseconds);  // the server's time too; hours take a moment

    // --- Looking

    bool IsShown(const std::string& name);
    // Once it stands still: a finger reaches it there, and no list has to be scrolled.
    bool IsInView(const std::string& name);
    bool IsEnabled(const std::string& name);
    std::string TextOf(const std::string& name);  // of a visible window, without markup
    std::vector<std::string> TextsOf(const std::string& name);  // of all that are visible
    std::string PropertyOf(const std::string& name, const std::string& property);
    GUI::Window& WindowOf(const std::string& exactName);  // visible or not
    std::string LastTip();  // the newest that still floats; empty for none
    static std::string MessageText(int id, const std::vector<std::wstring>& parameters = {});
    bool IsWaiting();  // for the server
    // Saves the screen as pictures/dialogs/SIZE/NAME.png in the build folder; no text may have been
    // cut off. The size is that of the environment variable DRAVEL_SCREEN, or 640x960.
    void Picture(const std::string& name);
    void Allow(const std::string& flaw);  // from here on, one that holds this text is none
    void AllowMissing();                  // pictures, records and the like; errors are still flaws
    void LookForCutTexts();               // as play scripts do; tests like to give too long ones
    void IgnoreBrokenWords();             // the search for them takes time in each frame

    // --- Messages

    // The requests of that class so far, or the types of all, in order.
    template <class Request> std::vector<Request> Sent() const {
        std::vector<Request> found;
        for (const auto& request : Requests())
            if (request->getType() == Request::TYPE)
                found.push_back(static_cast<const Request&>(*request));
        return found;
    }
    std::vector<uint32_t> SentTypes() const;
    void ForgetSent();
    void SendAgain();                            // all that was sent since ForgetSent()
    void Receive(const aio::Protocol& message);  // as if from the server, whatever SetAnswers says

    enum class Answers {
        On,
        Held,  // the server does its work, but what it says waits until they are on again
        Off,   // the server hears nothing, and what it says is lost
    };
    void SetAnswers(Answers answers);
    void ReverseHeld();  // the last answer that waits will be the first

private:
    class Game;

    static constexpr int FramesToAnswer = 3;  // enough for an answer that leads to another request

    const std::vector<std::unique_ptr<aio::Protocol>>& Requests() const;

    const std::unique_ptr<Game> game_;
};
