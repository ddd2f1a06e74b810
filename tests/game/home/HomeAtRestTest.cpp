// What the home screen with its bars and notices does in a frame in which nothing happens.
#include "tests/game/ScreenTest.h"
#include "tests/platform/Allocations.h"

namespace {

class HomeAtRestTest : public ScreenTest {
protected:
    static constexpr int FramesBeforeNotices = 500;
    static constexpr int SomeSeconds = 200;  // frames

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

// A text that is built or laid out anew would ask for memory too.
TEST_F(HomeAtRestTest, AllocatesNothing) {
    ASSERT_TRUE(IsShown("MessageTips/Text"));
    EXPECT_EQ(AllocationsIn(SomeSeconds), AllocationsIn(0));  // the fixture's own
}

}  // namespace
