#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

// The player's way from screen to screen. By it an answer that he waits for is told from one that
// comes when he has gone on, and must not take him back. Requests are known by their types. Main
// thread only.
//
// The player taps "Ladder", and the game asks for that page: a step. The line is slow, so he taps
// "Shop", which opens at once: the next step. What then comes of the ladder is the answer to the
// first, and no longer opens its page. Had the server sent it unasked, it would be news.
class Journey {
public:
    using Requests = std::vector<uint32_t>;

    void Ask(uint32_t request);
    // Calls what asks anew for the views of open pages. That is no step of the player's, nor does
    // he wait for the answers.
    void Refresh(const std::function<void()>& ask);
    bool IsRefreshing() const { return m_refreshes; }
    void ForgetRequests() { m_asked.clear(); }  // no answer can come any more

    // Around the creation of a dialog. A step is one that the player opens: a page that he has
    // asked for before would take it away.
    void BeginDialog(bool isStep);
    void EndDialog() { --m_dialogsBegun; }
    // The player gives up what he has asked for.
    void GiveUp() { m_lastStep = m_step; }

    // Calls what handles a message of the server. What it opens is not the player's step.
    void TakeMessage(const std::function<void()>& handle);
    // Takes a message for a screen, for which these requests ask, and answers whether it may open
    // that screen. Not when the player has opened something else since he last asked for it. A
    // message for a screen that he has never asked for may, and so may news: what the server also
    // sends by itself, when no answer is on its way.
    bool TakeAnswer(const Requests& requests, bool mayBeNews = false);
    int CountAwaited(uint32_t request) const;  // answers that are on their way
    // Whether a dialog asks in its creation for the very answer that opens it.
    bool IsAnswered(uint32_t request) const;

private:
    struct Asked {
        int step = 0;  // of the player's last request
        int open = 0;  // requests without an answer
    };

    std::map<uint32_t, Asked> m_asked;
    int m_step = 0;
    int m_lastStep = 0;  // what was asked for up to this step is over
    int m_dialogsBegun = 0;
    bool m_takesMessage = false;
    bool m_refreshes = false;
    Requests m_answered;  // by that message
};

Journey& GetJourney();
