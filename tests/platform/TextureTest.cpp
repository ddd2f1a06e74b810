#include "platform/Texture.h"

#include "tests/platform/GlTest.h"

namespace platform {
namespace {

TEST_F(GlTest, DrawsRawPixelsAsTheyAre) {
    const std::vector<uint8_t> pixels{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16};
    const auto texture = Texture::create({PixelFormat::Rgba8888, 2, 2, pixels, {}});
    ASSERT_TRUE(texture);
    EXPECT_EQ(look(*texture).pixels, pixels);
}

}  // namespace
}  // namespace platform
