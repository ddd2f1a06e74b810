#pragma once

#include <cstdint>

// A wait for the server's reply. Meanwhile, CWaitingDlg covers the other dialogs. There is at most
// one wait at a time.
class CWaitingState {
public:
    // Values for `reply` in Enter(). A greater number is the lower 16 bits of the type of the
    // message that the game waits for.
    enum Reply {
        AnyReply = 0,
        TheWorld = 1,    // until the role has entered the world
        LoginReply = 2,  // the list of roles; any other message of the game ends the wait, too
    };

    // Returns false when another wait is active, which then goes on, or when `reply` is below 0.
    bool Enter(int reply, int seconds);
    bool Leave();  // false when no wait was active
    bool IsActive() const { return m_iWaitingDeadline > 0; }
    bool IsEndedBy(int messageType) const;
    bool HasTimedOut() const;
    int GetReply() const { return m_iWaitingProtocol; }

private:
    int m_iWaitingProtocol = -1;
    int64_t m_iWaitingDeadline = 0;  // milliseconds of platform::Clock; 0: no wait
};
