#pragma once

#include <cstdint>

// The wait for a reply of the server, which keeps the player from doing anything else. There is one
// at a time.
class CWaitingState {
public:
    // What the game can wait for, besides a message with a certain number.
    enum Reply {
        AnyReply = 0,
        TheWorld = 1,    // until the role has entered it
        LoginReply = 2,  // the list of roles, or any other message
    };

    // False when another wait is active, which goes on, or when the reply is negative.
    bool Enter(int reply, int seconds);
    bool Leave();  // false when there was none
    bool IsActive() const { return m_iWaitingDeadline > 0; }
    bool IsEndedBy(int messageType) const;
    bool HasTimedOut() const;
    int GetReply() const { return m_iWaitingProtocol; }

private:
    int m_iWaitingProtocol = -1;
    int64_t m_iWaitingDeadline = 0;  // milliseconds of the clock; 0 for no wait
};
