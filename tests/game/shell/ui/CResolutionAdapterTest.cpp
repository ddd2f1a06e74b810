/*
 * Checks that the largest area with sides of 2 to 3 is centred in the viewport, for screens of
 * several shapes.
 */
#include "game/shell/ui/CResolutionAdapter.h"

#include "tests/platform/GlTest.h"

namespace {

using CResolutionAdapterTest = platform::GlTest;

TEST_F(CResolutionAdapterTest, FitsTheGameIntoTheMiddleOfTheScreen) {
    // For 1536x2048 the height decides: 2048 * 2 / 3 gives 1365, and half of the remaining 171
    // gives the offset 85, both rounded down.
    const struct {
        int width, height;
        platform::gl::Rect display;
    } cases[] = {
        {640, 960, {0, 0, 640, 960}},       {480, 720, {0, 0, 480, 720}},
        {1080, 1920, {0, 150, 1080, 1620}}, {1536, 2048, {85, 0, 1365, 2048}},
        {1024, 768, {256, 0, 512, 768}},
    };
    for (const auto& screen : cases) {
        // Must precede init(), which works from the current viewport.
        platform::gl::setViewport({0, 0, screen.width, screen.height});
        CResolutionAdapter adapter;
        adapter.init();
        EXPECT_EQ(adapter.GetDisplayOffsetX(), screen.display.x) << screen.width;
        EXPECT_EQ(adapter.GetDisplayOffsetY(), screen.display.y) << screen.width;
        EXPECT_EQ(adapter.GetDisplayWidth(), screen.display.width) << screen.width;
        EXPECT_EQ(adapter.GetDisplayHeight(), screen.display.height) << screen.width;
    }
}

}  // namespace
