// Colours, rectangles, unified dimensions, and the conversion of floats to whole numbers.
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "GUI/include/ColourRect.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/UDim.h"

namespace GUI {
namespace {

// Values outside the range of the type end at its nearest limit, and NaN becomes 0. A half goes
// away from zero here, so -2.5 gives -3. An index is cut to a whole number and held below the
// count: 7.9 with 5 entries gives 4, and with no entries the result is 0.
TEST(SafeNumbers, ClampAndTakeNotANumberAsZero) {
    const float infinity = std::numeric_limits<float>::infinity();
    EXPECT_EQ(toWhole<uint8_t>(-3), 0);
    EXPECT_EQ(toWhole<uint8_t>(256), 255);
    EXPECT_EQ(toWhole<int64_t>(1e30), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(toWhole<uint32_t>(NAN), 0u);
    EXPECT_EQ(toPixel(-infinity), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(toPixel(-2.5f), -3);
    EXPECT_EQ(pixelAligned(NAN), 0);
    EXPECT_EQ(toIndex(7.9, 5), 4u);
    EXPECT_EQ(toIndex(infinity, 0), 0u);
}

TEST(Colour, KeepsEveryPackedByteThroughItsChannels) {
    for (uint32_t byte = 0; byte < 256; ++byte) {
        // The product repeats the byte in all four channels, so 0x7F becomes 0x7F7F7F7F and one
        // comparison checks them all.
        colour c(byte * 0x01010101);
        c.setAlpha(c.getAlpha());  // so that getARGB() packs the channels again
        EXPECT_EQ(c.getARGB(), byte * 0x01010101);
    }
}

TEST(Colour, PacksChannelsOutsideTheirRangeWithoutSpilling) {
    // Red 2 is held at FF, green -1 and blue NaN become 00, and alpha 0.5 is 127.5, cut to 7F. No
    // channel may carry into its neighbour.
    EXPECT_EQ(colour(2, -1, NAN, 0.5f).getARGB(), 0x7FFF0000u);
    EXPECT_EQ((colour(0xFFFFFFFF) * 3).getARGB(), 0xFFFFFFFFu);
}

// Alpha stays at 80, while red goes from FF to 00 and green and blue from 00 to FF.
TEST(Colour, Inverts) {
    colour c(0x80FF0000);
    c.invertColour();
    EXPECT_EQ(c.getARGB(), 0x8000FFFFu);
}

// Hue is a fraction of a full turn, with green at 1/3 and blue at 2/3. For 00FF33, blue is 0.2 of
// green, so the hue is (2 + 0.2) / 6 = 11/30. Grey has no hue and is given as 0.
TEST(Colour, GoesThroughHueSaturationAndLumination) {
    const struct {
        uint32_t argb;
        float hue, saturation, lumination;
    } cases[] = {
        {0xFFFF0000, 0, 1, 0.5f},           {0xFF00FF00, 1 / 3.0f, 1, 0.5f},
        {0xFF0000FF, 2 / 3.0f, 1, 0.5f},    {0xFFFF00FF, 5 / 6.0f, 1, 0.5f},
        {0xFF330000, 0, 1, 0.1f},           {0xFFCCCCCC, 0, 0, 0.8f},
        {0xFF00FF33, 11 / 30.0f, 1, 0.5f},  {0xFF3300FF, 21 / 30.0f, 1, 0.5f},
        {0xFFFFCCCC, 0, 1, 0.9f},           {0xFFCC9966, 1 / 12.0f, 0.5f, 0.6f},
        {0xFF99CC66, 1 / 4.0f, 0.5f, 0.6f}, {0xFF336699, 7 / 12.0f, 0.5f, 0.4f},
    };
    for (const auto& [argb, hue, saturation, lumination] : cases) {
        const colour c(argb);
        EXPECT_NEAR(c.getHue(), hue, 1e-5) << std::hex << argb;
        EXPECT_NEAR(c.getSaturation(), saturation, 1e-5) << std::hex << argb;
        EXPECT_NEAR(c.getLumination(), lumination, 1e-5) << std::hex << argb;
        colour back;
        // Alpha differs from the FF of the cases, to show that it comes from the argument.
        back.setHSL(hue, saturation, lumination, 0.25f);
        EXPECT_NEAR(back.getRed(), c.getRed(), 1e-5) << std::hex << argb;
        EXPECT_NEAR(back.getGreen(), c.getGreen(), 1e-5) << std::hex << argb;
        EXPECT_NEAR(back.getBlue(), c.getBlue(), 1e-5) << std::hex << argb;
        EXPECT_EQ(back.getAlpha(), 0.25f);
    }
}

TEST(ColourRect, BlendsItsCorners) {
    const ColourRect corners(0xFF000000, 0xFFFF0000, 0xFF0000FF, 0xFFFF00FF);
    EXPECT_EQ(corners.getColourAtPoint(1, 0), colour(0xFFFF0000));
    // The arguments are left, right, top and bottom. The left top corner lies midway between black
    // and red, so red is 127.5, packed as 7F.
    const ColourRect part = corners.getSubRectangle(0.5f, 1, 0, 0.5f);
    EXPECT_EQ(part.d_top_left.getARGB(), 0xFF7F0000u);
    EXPECT_EQ(part.d_bottom_right.getARGB(), 0xFFFF007Fu);
    EXPECT_FALSE(corners.isMonochromatic());
}

TEST(Rect, IntersectsOnlyWhatOverlaps) {
    const Rect area(10, 10, 20, 20);
    EXPECT_EQ(area.getIntersection({15, 5, 30, 12}), Rect(15, 10, 20, 12));
    // The two only touch at x = 20. The right and bottom edges do not belong to a rectangle, so
    // nothing is shared and the result is empty.
    EXPECT_EQ(area.getIntersection({20, 10, 30, 20}), Rect());
    EXPECT_TRUE(area.isPointInRect({10, 10}));
    EXPECT_FALSE(area.isPointInRect({20, 15}));
    EXPECT_FALSE(area.isPointInRect({15, 20}));
}

TEST(Rect, ConstrainsItsSizeFromTheLeftTop) {
    // The size is 100 x 5, the maximum comes first and the minimum second, which gives 50 x 10.
    // The left top corner stays.
    EXPECT_EQ(Rect(5, 5, 105, 10).constrainSize({50, 50}, {10, 10}), Rect(5, 5, 55, 15));
}

TEST(UDim, RoundsTheScaledPartOnly) {
    // 0.5 * 101 is 50.5, rounded to 51, plus 3 is 54. The pixel part is left as it is, so 0.25
    // stays 0.25 below.
    EXPECT_EQ(UDim(0.5f, 3).asAbsolute(101), 54);
    EXPECT_EQ(UDim(-0.5f, 0).asAbsolute(3), -2);
    EXPECT_EQ(UDim(0, 0.25f).asAbsolute(100), 0.25f);
    EXPECT_EQ(URect({0.5f, 0}, {0, 2}, {1, -1}, {1, 0}).asAbsolute({100, 50}), Rect(50, 2, 99, 50));
}

}  // namespace
}  // namespace GUI
