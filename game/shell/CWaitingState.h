#pragma once

#include <cstdint>

// The wait for a reply of the server, which keeps the player from doing anything else. There is one
// at a time.
class CWaitingState {
public:
    // What can be waited for besides a message by its number.
    enum Reply {
        AnyReply = 0,
        TheWorld = 1,    // that the role has entered it
        LoginReply = 2,  // the role list, or whatever the server says instead
    };

    bool Enter(int reply, int seconds);  // false when there is a wait, which goes on as it was
    bool Leave();                        // false when there was none
    bool IsActive() const { return m_iWaitingDeadline > 0; }
    bool IsEndedBy(int messageType) const;
    bool HasTimedOut() const;
    int GetReply() const { return m_iWaitingProtocol; }

private:
    int m_iWaitingProtocol = -1;
    int64_t m_iWaitingDeadline = 0;  // milliseconds of the clock; 0 for no wait
};
