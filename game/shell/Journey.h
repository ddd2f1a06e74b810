#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

// The player's way from screen to screen. By it an answer that he waits for is told from one that
// comes when he has gone on, and must not take him back. Requests are known by their types. Main
// thread only.
class Journey {
public:
    using Requests = std::vector<uint32_t>;

    void Ask(uint32_t request);
    void ForgetRequests() { m_asked.clear(); }  // no answer can come any more

    // Around the creation of a dialog; a screen takes the place of others.
    void BeginDialog(bool isScreen);
    void EndDialog() { --m_dialogsBegun; }

    // Calls what handles a message of the server. A screen that it opens is not the player's step.
    void TakeMessage(const std::function<void()>& handle);
    // Whether a handler may open the screen that its message is for, for which these requests ask.
    // Not when the player has opened another screen since he last asked for it. A message for a
    // screen that he has never asked for may, and so may news: what the server also sends by
    // itself, when no answer is on its way.
    bool IsWelcome(const Requests& requests, bool mayBeNews = false);
    // Whether a dialog asks in its creation for the very answer that opens it.
    bool IsAnswered(uint32_t request) const;

private:
    struct Asked {
        int step = 0;  // of the last request
        int open = 0;  // requests without an answer
    };

    std::map<uint32_t, Asked> m_asked;
    int m_step = 0;
    int m_lastScreen = 0;  // what was asked for up to this step is over
    int m_dialogsBegun = 0;
    bool m_takesMessage = false;
    Requests m_answered;  // by that message
};

Journey& GetJourney();
