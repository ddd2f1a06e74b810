/*
 * Redirects drawing into a texture through a framebuffer object that has the texture as its colour
 * attachment. create() makes the texture first, then build() attaches it; restore() runs build()
 * again for a new context. begin() saves the framebuffer and viewport it finds on outers_ and
 * pushes both matrices. end() takes back the latest begin(), so the two must be called in pairs.
 */
#include "platform/RenderTexture.h"

#include <array>
#include <utility>

#include "platform/Matrix.h"

namespace platform {

std::unique_ptr<RenderTexture> RenderTexture::create(int width, int height) {
    std::shared_ptr<Texture> texture =
        Texture::create({PixelFormat::Rgba8888, width, height, {}, {}});
    // A missing texture holds a single pixel in GL instead of the size asked for, so it cannot
    // serve as a target.
    if (!texture || texture->isMissing()) return nullptr;
    std::unique_ptr<RenderTexture> target(new RenderTexture(std::move(texture)));
    return target->build() ? std::move(target) : nullptr;
}

RenderTexture::RenderTexture(std::shared_ptr<Texture> texture) : texture_(std::move(texture)) {}

RenderTexture::~RenderTexture() {
    glDeleteFramebuffers(1, &framebuffer_);
}

bool RenderTexture::build() {
    GLint outer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &outer);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->name(),
                           0);
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, outer);
    return complete;
}

void RenderTexture::restore() {
    build();
}

void RenderTexture::begin() {
    // Must come before the framebuffer changes, so that what it draws still goes to the outer
    // target.
    gl::drawHeld();
    const int width = texture_->pixelsWide();
    const int height = texture_->pixelsHigh();
    Outer& outer = outers_.emplace_back(Outer{0, gl::viewport()});
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &outer.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    gl::setViewport({0, 0, width, height});
    projection().push();
    projection().load(Matrix::orthographic(0, width, 0, height));
    modelView().push();
    modelView().loadIdentity();
}

void RenderTexture::begin(float red, float green, float blue, float alpha) {
    begin();
    std::array<GLfloat, 4> outerColor{};
    glGetFloatv(GL_COLOR_CLEAR_VALUE, outerColor.data());
    const gl::Scissor outerScissor = gl::scissor();
    gl::setScissor({});  // no clipping, so that glClear() clears the whole texture
    glClearColor(red, green, blue, alpha);
    glClear(GL_COLOR_BUFFER_BIT);
    glClearColor(outerColor[0], outerColor[1], outerColor[2], outerColor[3]);
    gl::setScissor(outerScissor);
}

void RenderTexture::end() {
    // Without an open begin() there is nothing to bring back, and popping would remove matrices
    // that other code pushed.
    if (outers_.empty()) return;
    modelView().pop();
    projection().pop();
    gl::setViewport(outers_.back().viewport);
    glBindFramebuffer(GL_FRAMEBUFFER, outers_.back().framebuffer);
    outers_.pop_back();
}

}  // namespace platform
