/*
 * Checks which messages end a wait for a reply, and how one wait holds off another until it is
 * left. The first test gives a fresh wait to each row of its table, so no row inherits the state
 * of the former one. The second leads a single wait through refusal, expiry and release on a clock
 * that it moves itself.
 */
#include "game/shell/CWaitingState.h"

#include <gtest/gtest.h>

#include "platform/Clock.h"

namespace {

TEST(CWaitingState, EndsWithItsReplyOrARefusal) {
    constexpr int GameMessages = 0xC0000;
    const struct {
        int reply;
        int message;
        bool ends;
    } cases[] = {
        {1314, GameMessages + 1314, true},
        {1314, GameMessages + 1, false},
        {1314, GameMessages + 1201, true},  // a notice of the server
        {1314, GameMessages + 1012, true},  // not enough gold
        {CWaitingState::AnyReply, GameMessages + 1, true},
        {CWaitingState::AnyReply, 100, false},  // a keep-alive message
        {CWaitingState::LoginReply, 101, false},
        {CWaitingState::LoginReply, 106, false},
        {CWaitingState::LoginReply, 110, false},
        {CWaitingState::LoginReply, GameMessages + 7, true},
        {CWaitingState::TheWorld, GameMessages + 2, false},
        {CWaitingState::TheWorld, CWaitingState::TheWorld, true},
    };
    for (const auto& [reply, message, ends] : cases) {
        CWaitingState waiting;
        ASSERT_TRUE(waiting.Enter(reply, 5));
        EXPECT_EQ(waiting.IsEndedBy(message), ends) << reply << " " << message;
    }
}

TEST(CWaitingState, OneWaitAtATimeUntilItsTimeIsOver) {
    platform::ManualClock clock;
    CWaitingState waiting;
    EXPECT_FALSE(waiting.Enter(-1, 5)) << "a message without a reply";
    EXPECT_FALSE(waiting.HasTimedOut());
    EXPECT_TRUE(waiting.Enter(7, 5));
    // At 4.9 of 5 the wait for 7 still refuses the one for 8; a further 0.1 completes the first
    // wait's own time.
    clock.advance(4.9);
    EXPECT_FALSE(waiting.Enter(8, 5));
    EXPECT_FALSE(waiting.HasTimedOut());
    clock.advance(0.1);
    EXPECT_TRUE(waiting.HasTimedOut()) << "the second wait has not made it longer";
    // Running out of time does not release the wait: Leave still finds it and returns true, once.
    EXPECT_TRUE(waiting.Leave());
    EXPECT_FALSE(waiting.Leave());
    EXPECT_TRUE(waiting.Enter(8, 5));
}

}  // namespace
