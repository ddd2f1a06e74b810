// Gives each test a GL context of 64 x 64 pixels, and functions to draw a rectangle and a texture.
#pragma once

#include <gtest/gtest.h>

#include <array>
#include <memory>

#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "platform/Picture.h"
#include "platform/RenderTexture.h"
#include "platform/Shaders.h"
#include "platform/Texture.h"

namespace platform {

using Rgba = std::array<uint8_t, 4>;

inline Rgba pixel(const Picture& picture, int x, int y) {
    const uint8_t* at = &picture.pixels[(size_t(y) * picture.width + x) * 4];
    return {at[0], at[1], at[2], at[3]};
}

class GlTest : public testing::Test {
protected:
    void SetUp() override {
        window = GlWindow::create("test", 64, 64, GlWindow::Hidden);
        ASSERT_TRUE(window);
        projection().loadIdentity();
        modelView().loadIdentity();
    }
    void TearDown() override { EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR)); }

    // Draws a rectangle from (0, 0) with the current shader and matrices. The bound texture is
    // stretched over it.
    static void drawRectangle(float width, float height, const Rgba& color = {255, 255, 255, 255}) {
        const std::array<float, 8> corners{0, 0, width, 0, 0, height, width, height};
        constexpr std::array<float, 8> TexCoords{0, 0, 1, 0, 0, 1, 1, 1};
        const std::array<Rgba, 4> colors{color, color, color, color};
        gl::enableAttributes(gl::PositionColorTexCoord);
        glVertexAttribPointer(gl::Position, 2, GL_FLOAT, GL_FALSE, 0, corners.data());
        glVertexAttribPointer(gl::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, 0, colors.data());
        glVertexAttribPointer(gl::TexCoord, 2, GL_FLOAT, GL_FALSE, 0, TexCoords.data());
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    }

    // Draws the texture with this shader and vertex colour, one pixel for each texel, and returns
    // the result.
    static Picture look(const Texture& texture,
                        std::string_view shader = "ShaderPositionTextureColor",
                        const Rgba& color = {255, 255, 255, 255}) {
        const int width = texture.pixelsWide();
        const int height = texture.pixelsHigh();
        const auto target = RenderTexture::create(width, height);
        target->begin(0, 0, 0, 0);
        projection().load(Matrix::orthographic(0, float(width), float(height), 0));
        gl::blendFunc(GL_ONE, GL_ZERO);
        if (texture.alphaName()) gl::bindTexture(1, texture.alphaName());
        gl::bindTexture(0, texture.name());
        pushShader(shader);
        drawRectangle(float(width), float(height), color);
        popShader();
        Picture seen = gl::capture({0, 0, width, height});
        target->end();
        return seen;
    }

    std::unique_ptr<GlWindow> window;
};

}  // namespace platform
