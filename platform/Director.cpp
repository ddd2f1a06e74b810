/*
 * Runs the game's frames. drawFrame() updates touches, textures and the scene's actions before it
 * draws, and ends with the drawing that is still held back. setOpenGLView() takes the projection
 * from the view's size, so the view needs its size first; without one, the projection stays as it
 * was.
 */
#include "platform/Director.h"

#include <GLES2/gl2.h>

#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/GlState.h"
#include "platform/Matrix.h"
#include "platform/Texture.h"

namespace platform {
namespace {

// Makes the whole surface opaque. Some blend modes lower its alpha, and whatever lies behind the
// surface would shine through there.
void makeOpaque() {
    gl::setScissor({});
    // With only alpha writable, the clear keeps the colours and writes the clear colour's alpha of
    // 1.
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

}  // namespace

Director& Director::instance() {
    static Director director;
    return director;
}

void Director::setOpenGLView(std::shared_ptr<GlView> view) {
    view_ = std::move(view);
    if (view_) setGLDefaults();
}

Size Director::windowSizeInPixels() const {
    return view_ ? view_->frameSize() : Size{};
}

void Director::runWithScene(std::shared_ptr<Scene> scene) {
    if (const auto old = std::exchange(scene_, std::move(scene))) old->exit();
    lastFrame_ = Clock::seconds();
    if (scene_) scene_->enter();
}

bool Director::drawFrame() {
    // This copy keeps the scene alive until the frame ends, even if runWithScene() replaces it
    // meanwhile.
    const auto scene = scene_;
    if (!animating_ || !scene) {
        glClear(GL_COLOR_BUFFER_BIT);
        return false;
    }

    const double now = Clock::seconds();
    // lastFrame_ also moves on while paused, so the first step after resume() does not cover the
    // whole pause.
    const double since = now - std::exchange(lastFrame_, now);
    touches_.update(now);
    Texture::tryMissingAgain(now);
    if (!paused_) scene->step(static_cast<float>(since));

    if (gl::needsPixels()) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    scene->drawAll();
    statistics_.count(now);
    if (showsStatistics_) statistics_.draw();
    gl::drawHeld();
    if (gl::needsPixels()) makeOpaque();
    return true;
}

void Director::setDefaultProjection() {
    const Size size = windowSizeInPixels();
    if (size.width <= 0 || size.height <= 0) return;
    gl::setViewport({0, 0, static_cast<int>(size.width), static_cast<int>(size.height)});

    constexpr float FieldOfView = 60;
    const float x = size.width / 2;
    const float y = size.height / 2;
    // Half the view angle, 30 degrees, has to span half the height. For a height of 1080, y is 540
    // and the distance 540 / 0.577, about 935.
    const float distance = y / std::tan(FieldOfView / 2 * static_cast<float>(M_PI) / 180);
    projection().load(
        Matrix::perspective(FieldOfView, size.width / size.height, 0.1f, distance * 2));
    modelView().load(Matrix::lookAt({x, y, distance}, {x, y, 0}, {0, 1, 0}));
}

void Director::setGLDefaults() {
    gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glClearColor(0, 0, 0, 1);
    setDefaultProjection();
}

}  // namespace platform
