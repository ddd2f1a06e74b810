#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

// Follows the player from screen to screen, and so knows whether he still waits for an answer. An
// answer that comes after he has gone elsewhere must not take him back. A request is identified by
// the type of its message. Main thread only.
//
// For example, the player taps a button, and the game asks the server for a page: a step. The
// answer is late, so he opens the shop: the next step. The answer belongs to the first step and no
// longer opens its page. Had the server sent the same message unasked, it would be news and could
// open the page.
class Journey {
public:
    using Requests = std::vector<uint32_t>;

    void Ask(uint32_t request);
    // Calls a function that refreshes data, such as that of open pages. Its requests are no step of
    // the player's, and he does not wait for their answers.
    void Refresh(const std::function<void()>& ask);
    bool IsRefreshing() const { return m_refreshes; }
    void ForgetRequests() { m_asked.clear(); }  // called when no answer can come any more

    // Called before and after a dialog is created. With `isStep`, pages that the player asked for
    // earlier no longer open, because they would replace the dialog. A dialog that a message of the
    // server opens has no such effect.
    void BeginDialog(bool isStep);
    void EndDialog() { --m_dialogsBegun; }
    // Answers to the requests that the player has made so far no longer open their pages.
    void GiveUp() { m_lastStep = m_step; }

    // Calls a function that handles a message of the server. Dialogs that it opens are no step of
    // the player's.
    void TakeMessage(const std::function<void()>& handle);
    // Takes note of a message that answers one of these requests, and returns whether it may open
    // its screen. Usually it may not when the player has opened something else since he asked for
    // the screen. `mayBeNews`: the server also sends this message unasked, so it may open its
    // screen whenever no answer is expected.
    bool TakeAnswer(const Requests& requests, bool mayBeNews = false);
    int CountAwaited(uint32_t request) const;  // how many answers are still expected
    // Whether a message that answers this request is creating a dialog. Then the dialog need not
    // send the request.
    bool IsAnswered(uint32_t request) const;

private:
    struct Asked {
        int step = 0;  // the step in which the player last sent this request; 0: none
        int open = 0;  // how many answers to this request are still expected
    };

    std::map<uint32_t, Asked> m_asked;
    int m_step = 0;
    int m_lastStep = 0;  // answers to requests up to this step open nothing any more
    int m_dialogsBegun = 0;
    bool m_takesMessage = false;
    bool m_refreshes = false;
    Requests m_answered;  // the requests that the current message may answer
};

Journey& GetJourney();
