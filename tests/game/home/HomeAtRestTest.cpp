// The home screen, with its bars and notices, does no needless work in a frame in which nothing
// happens.
#include "tests/game/ScreenTest.h"
#include "tests/platform/Allocations.h"

namespace {

class HomeAtRestTest : public ScreenTest {
protected:
    static constexpr int FramesBeforeNotices = 500;
    static constexpr int SomeSeconds = 200;  // in frames

    HomeAtRestTest() {
        IgnoreBrokenWords();
        Enter("master");
        Frames(FramesBeforeNotices + SomeSeconds);
    }

    size_t AllocationsIn(int frames) {
        const size_t before = countAllocations();
        Frames(frames);
        return countAllocations() - before;
    }
};

// A text that is built or laid out again would allocate memory, and so fail this test.
TEST_F(HomeAtRestTest, AllocatesNothing) {
    ASSERT_TRUE(IsShown("MessageTips/Text"));
    // AllocationsIn(0) counts what the call of Frames() itself allocates.
    EXPECT_EQ(AllocationsIn(SomeSeconds), AllocationsIn(0));
}

}  // namespace
