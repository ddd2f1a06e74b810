// The update of a window in each frame: its effects of opening and closing, flying and flashing.
// Also its modal state.
#include <cmath>

#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/Logger.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/src/WindowWalk.h"
#include "platform/Guard.h"

namespace GUI {

namespace {

constexpr float Pi = 3.14159265f;

enum EffectState { NoEffect, WaitsTwoFrames, WaitsOneFrame, Opens, Closes };

// Each number is the index of the effect's name in WindowProperties.cpp.
enum CreateEffect { Drop = 1, FromLeft = 2, ZoomOut = 4 };
enum CloseEffect { Up = 1, Down = 2, ToRight = 4, ZoomIn = 5 };

// Rises from 0 to 1, fast at first and slowly at the end.
float easeOut(float part) {
    return std::sin(part * 0.5f * Pi);
}

}  // namespace

void Window::update(float elapsed) {
    d_age += elapsed;
    if (d_autoDestroy && d_age >= d_lifetime) return destroy();
    platform::guarded("updating a window", [&] {
        updateSelf(elapsed);
        if (d_destructionStarted) return;
        if (d_dying && d_dieTime > 0) setDieTime(d_dieTime - elapsed);
        if (RenderingWindow* const surface = getRenderingWindow()) surface->update(elapsed);

        UpdateEventArgs e(this, elapsed);
        if (!d_gestures->update(e)) fire(EventWindowUpdated, e);
    });
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) child->update(elapsed);
}

void Window::updateSelf(float elapsed) {
    updateAutoRepeat(elapsed);
    if (d_flashing) {
        d_flashTime += elapsed;
        setAlpha(std::fabs(std::cos(d_flashTime * d_flashRate * Pi)));
    }
    UpdateWndEffect(elapsed);
    UpdateFlyPos(elapsed);
    if (d_windowRenderer) d_windowRenderer->update(elapsed);
}

void Window::setDieTime(float seconds) {
    d_dieTime = seconds;
    WindowEventArgs e(this);
    fire(EventDieTimeTick, e);
    invalidate();
}

void Window::StartFlash(float rate) {
    d_flashRate = rate;
    d_flashing = true;
    d_flashTime = 0;
    invalidate();
}

void Window::StopFlash() {
    d_flashing = false;
    d_flashTime = 0;
    setAlpha(1);
}

// --- Opening and closing

// How an effect slides the window. `direction` is 1 for down or to the right, and -1 for up or to
// the left.
struct Window::Slide {
    bool vertical;
    float direction;

    static Slide opening(int type) {
        return {type == Drop, type == Drop || type == FromLeft ? 1.f : -1.f};
    }
    static Slide closing(int type) {
        return {type == Up || type == Down, type == Down || type == ToRight ? 1.f : -1.f};
    }
    float lengthOf(const Size& size) const { return vertical ? size.d_height : size.d_width; }
};

// Moves the window along the axis of the slide. `distance` leads from the centre of its parent to
// its own centre, and is positive in the direction of the slide.
void Window::placeOnSlide(const Slide& slide, float distance) {
    const float centre = slide.lengthOf(getParentPixelSize()) / 2 + slide.direction * distance;
    if (slide.vertical)
        SetWndCenterInParentYPos(centre);
    else
        SetWndCenterInParentXPos(centre);
}

void Window::placeScaled(float scale) {
    const Size room = getParentPixelSize();
    setPosition({{0, (room.d_width - scale * d_pixelSize.d_width) / 2},
                 {0, (room.d_height - scale * d_pixelSize.d_height) / 2}});
    setScale({scale, scale, 1});
}

void Window::endZoom() {
    setScale({1, 1, 1});
    setUsingAutoRenderingSurface(false);
}

void Window::BeginCreateEffect() {
    constexpr float FarOutside = -1000;
    trace("*********Begin create********** \n");
    d_effectState = WaitsTwoFrames;
    d_effectTime = 0;
    if (d_createEffectType == Drop) SetWndCenterInParentYPos(FarOutside);
    if (d_createEffectType == FromLeft) SetWndCenterInParentXPos(FarOutside);
    setAlpha(0);
}

void Window::BeginCloseEffect() {
    d_effectState = Closes;
    d_effectTime = 0;
}

void Window::UpdateWndEffect(float elapsed) {
    switch (d_effectState) {
        case WaitsTwoFrames:
        case WaitsOneFrame:
            ++d_effectState;
            break;
        case Opens:
            UpdateCreateEffect(elapsed);
            break;
        case Closes:
            UpdateCloseEffect(elapsed);
            break;
    }
}

// The window slides in with growing speed, goes a little too far and returns to the centre. With
// the effect ZoomOut, it grows instead, becomes a little too large, and then shrinks to its size.
void Window::UpdateCreateEffect(float elapsed) {
    const bool zooms = d_createEffectType == ZoomOut;
    const float duration = zooms ? 0.3f : 0.4f;
    const float half = duration / 2;
    if (d_alpha < 0.99f) setAlpha(1);
    d_effectTime += elapsed;
    const float time = d_effectTime;
    if (time > duration) return EndCreateEffect();

    if (zooms) {
        const float scale = time <= half ? 1.1f * easeOut(time / duration) + 0.1f
                                         : (1 - easeOut((time - half) / half)) * 0.2f + 1;
        trace("scale %3.2f \n", scale);
        return placeScaled(scale);
    }
    const Slide slide = Slide::opening(d_createEffectType);
    if (time >= half) {
        constexpr float Overshoot = 50;
        const float beyond = Overshoot * std::sin((time - half) / half * Pi);
        trace("time %d create sinf %d \n", toWhole<int>((time - half) * 1000),
              toWhole<int>(beyond));
        return placeOnSlide(slide, beyond);
    }
    constexpr float StartSpeed = 100;  // pixels a second
    const float way = slide.lengthOf(d_pixelSize) + slide.lengthOf(getParentPixelSize());
    const float acceleration = (way - 2 * StartSpeed * half) / (half * half);
    placeOnSlide(slide, StartSpeed * time + acceleration * 0.5f * time * time - way / 2);
}

void Window::EndCreateEffect() {
    d_effectState = NoEffect;
    d_effectTime = 0;
    WindowEventArgs e(this);
    fire(EventCreateWndEffectEnd, e);
    if (d_createEffectType == ZoomOut) endZoom();
    // If the look defines the property "KeepsTop", the window is centred only sideways, so that it
    // does not cover a bar at the top or the bottom of the screen.
    const UDim top = getYPosition();
    CenterInParent();
    if (isPropertyPresent("KeepsTop")) setYPosition(top);
}

void Window::UpdateCloseEffect(float elapsed) {
    constexpr float Duration = 0.3f;
    d_effectTime += elapsed;
    if (d_effectTime > Duration) return EndCloseEffect();

    const float part = d_effectTime / Duration;
    if (d_closeEffectType == ZoomIn) return placeScaled((1 - easeOut(part)) * 0.9f + 0.1f);
    constexpr float StaysInside = 30;
    const Slide slide = Slide::closing(d_closeEffectType);
    const float way = slide.lengthOf(d_pixelSize) + slide.lengthOf(getParentPixelSize());
    placeOnSlide(slide, (way / 2 - StaysInside) * part * part);
}

void Window::EndCloseEffect() {
    d_effectState = NoEffect;
    d_effectTime = 0;
    WindowEventArgs e(this);
    fire(EventCloseWndEffectEnd, e);
    if (d_closeEffectType == ZoomIn) endZoom();
}

// --- Flying: the window's centre moves along a line on the screen

void Window::FlyToScreenPoint(const Vector2& point, float duration) {
    fly(GetScreenPosOfCenter(), point, duration);
}

void Window::FlyToWndCenter(const Window& window, float duration) {
    fly(GetScreenPosOfCenter(), window.GetScreenPosOfCenter(), duration);
}

void Window::FlyFromPointToWndCenter(const Vector2& point, const Window& window, float duration) {
    fly(point, window.GetScreenPosOfCenter(), duration);
}

void Window::fly(const Vector2& start, const Vector2& end, float duration) {
    d_flying = true;
    d_flyStart = start;
    d_flyEnd = end;
    d_flyDuration = duration;
    d_flyTime = 0;
    MoveToStartFlyPoint();
}

void Window::UpdateFlyPos(float elapsed) {
    if (!d_flying) return;
    d_flyTime += elapsed;
    if (d_flyTime < d_flyDuration)
        return placeCentreAt(d_flyStart + (d_flyEnd - d_flyStart) * (d_flyTime / d_flyDuration));

    placeCentreAt(d_flyEnd);
    d_flying = false;
    d_flyTime = 0;
    WindowEventArgs e(this);
    fire(EventFlyToTargetPosition, e);
}

void Window::placeCentreAt(const Vector2& screenPoint) {
    if (!d_parent) return;
    const Vector2 fromCentre = screenPoint - d_parent->GetScreenPosOfCenter();
    SetWndCenterInParentXPos(getParentPixelWidth() / 2 + fromCentre.d_x);
    SetWndCenterInParentYPos(getParentPixelHeight() / 2 + fromCentre.d_y);
}

// --- Modal state

bool Window::getModalState() const {
    return System::getSingleton().getModalTarget() == this;
}

void Window::setModalState(bool setting) {
    if (setting == getModalState()) return;
    if (setting) activate();
    System::getSingleton().setModalTarget(setting ? this : nullptr);
}

bool Window::isAllowModalState(bool) const {
    return d_allowModalStateClick || (d_parent && d_parent->isAllowModalState());
}

void Window::SetAllChildAlphaButModal(float alpha) {
    const bool all = alpha > 0.95f;
    const Window* const modal = System::getSingleton().getModalTarget();
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        const bool isModal = child->holds(modal);
        if (all || !(isModal || child->isAllowModalState() || child->d_topMost))
            child->setAlpha(alpha);
        else if (isModal && child->d_alpha == 0 && child->d_effectState == NoEffect)
            child->setAlpha(1);  // it became transparent while another window was modal
    }
}

}  // namespace GUI
