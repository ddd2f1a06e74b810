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

// Building or laying out a text again would allocate memory too.
TEST_F(HomeAtRestTest, AllocatesNothing) {
    ASSERT_TRUE(IsShown("MessageTips/Text"));
    // AllocationsIn(0) is what the fixture itself allocates
    EXPECT_EQ(AllocationsIn(SomeSeconds), AllocationsIn(0));
}

}  // namespace
