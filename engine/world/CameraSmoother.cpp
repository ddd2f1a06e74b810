#include "engine/world/CameraSmoother.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Vendrake {
namespace {

// Returns one coordinate of the point at which the view should look. The parameters are coordinates
// on the same axis: `view` of the middle of the view, `next` of a point ahead on the sprite's path,
// and `lag` of the middle of the view, projected onto the line from the sprite to `next`.
float lookAhead(float view, float lag, float sprite, float next) {
    const float rest = std::abs(lag - next);
    if (!(rest > 0)) return view;
    const float part = std::abs(lag - sprite) / std::max(rest, std::abs(sprite - next));
    return std::round(sprite + part * (next - sprite));
}

}  // namespace

void Smooth::SetSize(float view, float world) {
    start_ += (view_ - view) / 2;
    view_ = view;
    world_ = world;
}

void Smooth::SetSmoothTime(float time) {
    if (time > 0) smoothTime_ = time;
}

void Smooth::SetFocus(float focus) {
    start_ = target_ = Limited(focus - view_ / 2);
    way_ = elapsed_ = 0;
}

void Smooth::FocusTo(float focus) {
    // The target's direction is not read from way_, which keeps its sign when the view passes the
    // target.
    const bool wasForward = target_ - start_ >= 0;
    target_ = Limited(focus - view_ / 2);
    way_ = target_ - start_;
    if (wasForward != (way_ >= 0)) velocity_ = -velocity_;
}

// Uses the formula of a critically damped spring, but with elapsed_ in place of `seconds`. So the
// view starts slowly.
bool Smooth::Update(float seconds) {
    if (IsArrived()) return false;
    elapsed_ += seconds;
    const float omega = 2 / smoothTime_;
    const float x = omega * elapsed_;
    const float damping = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = start_ - target_;
    const float push = (velocity_ + omega * change) * elapsed_;
    velocity_ = (velocity_ - omega * push) * damping;
    const float before = std::exchange(start_, Limited(target_ + (change + push) * damping));
    return start_ != before;
}

// If the world is smaller than the view, centres the world in the view.
float Smooth::Limited(float start) const {
    const float room = world_ - view_;
    return room > 0 ? std::clamp(start, 0.f, room) : room / 2;
}

FPOINT CTargetChooser::ChooseTarget(const FPOINT& sprite, const FPOINT& next,
                                    const FPOINT& middle) {
    const FPOINT way = next - sprite, off = middle - sprite;
    const float length = way.x * way.x + way.y * way.y;
    const FPOINT lag = length > 0 ? sprite + way * ((off.x * way.x + off.y * way.y) / length)
                                  : FPOINT{sprite.x, middle.y};
    return {lookAhead(middle.x, lag.x, sprite.x, next.x),
            lookAhead(middle.y, lag.y, sprite.y, next.y)};
}

void CCameraSmoother::SetSize(const FPOINT& view, const FPOINT& world) {
    view_ = view;
    world_ = world;
    SetViewScale(scale_);
}

void CCameraSmoother::SetViewScale(float scale) {
    if (!(scale > 0)) return;
    scale_ = scale;
    const bool wasArrived = IsArrived();
    x_.SetSize(view_.x * scale, world_.x);
    y_.SetSize(view_.y * scale, world_.y);
    wasArrived ? SetFocus(focus_) : FocusTo(focus_);
}

void CCameraSmoother::SetFocus(const FPOINT& focus) {
    focus_ = focus;
    x_.SetFocus(focus.x);
    y_.SetFocus(focus.y);
}

void CCameraSmoother::FocusTo(const FPOINT& focus) {
    focus_ = focus;
    x_.FocusTo(focus.x);
    y_.FocusTo(focus.y);
}

void CCameraSmoother::FocusTo(const FPOINT& sprite, const FPOINT& next) {
    const FPOINT ahead = CTargetChooser::ChooseTarget(sprite, next, GetFocus());
    FocusTo(
        {x_.IsNearEnd(sprite.x) ? sprite.x : ahead.x, y_.IsNearEnd(sprite.y) ? sprite.y : ahead.y});
}

// When both axes have arrived, the next movement begins slowly again.
bool CCameraSmoother::Update(float seconds) {
    const bool movedAcross = x_.Update(seconds), movedDown = y_.Update(seconds);
    if (IsArrived()) {
        x_.Rest();
        y_.Rest();
    }
    return movedAcross || movedDown;
}

}  // namespace Vendrake
