/*
 * Glides a view over a map, with one Smooth for each axis. A wanted middle becomes target_, the
 * start edge of the view after Limited(), and Update() then draws start_ towards it. SetFocus()
 * jumps there at once, while FocusTo() only moves the target. focus_ is kept as it was asked for,
 * so SetSize() can aim at it again with new limits.
 */
#include "engine/render/CameraSmoother.h"

#include <algorithm>
#include <cmath>

namespace Vendrake {
namespace {

// How far ahead of the sprite to look: the further the view lags behind, the less.
float lookAhead(float view, float lag, float sprite, float next) {
    const float rest = std::abs(lag - next);
    // With the lag already at the next place the divisor could be zero, so the view keeps its
    // focus.
    if (!(rest > 0)) return view;
    const float part = std::abs(lag - sprite) / std::max(rest, std::abs(sprite - next));
    return std::round(sprite + part * (next - sprite));
}

}  // namespace

void Smooth::SetSize(float view, float world) {
    const bool wasArrived = IsArrived();
    // Keeps the middle in place: from a view of 800 to one of 600 the start moves on by 100.
    start_ += (view_ - view) / 2;
    view_ = view;
    world_ = world;
    // A view at rest jumps to its new limits, a moving one goes on gliding.
    wasArrived ? SetFocus(focus_) : FocusTo(focus_);
}

void Smooth::SetFocus(float focus) {
    focus_ = focus;
    start_ = target_ = Limited(focus - view_ / 2);
    elapsed_ = 0;
}

void Smooth::FocusTo(float focus) {
    focus_ = focus;
    target_ = Limited(focus - view_ / 2);
    const bool isForward = target_ >= start_;
    if (isForward != isForward_) velocity_ = -velocity_;
    isForward_ = isForward;
}

// A critically damped spring.
void Smooth::Update(float seconds) {
    if (IsArrived()) return;
    elapsed_ += seconds;
    constexpr float omega = 2 / 50.f;
    const float x = omega * elapsed_;
    const float damping = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = start_ - target_;
    const float push = (velocity_ + omega * change) * elapsed_;
    velocity_ = (velocity_ - omega * push) * damping;
    start_ = Limited(target_ + (change + push) * damping);
    if (IsArrived()) elapsed_ = 0;
}

// A world smaller than the view stands in its middle.
float Smooth::Limited(float start) const {
    // In a world of 600 a view of 800 starts at -100, which leaves 100 free on both sides.
    const float room = world_ - view_;
    return room > 0 ? std::clamp(start, 0.f, room) : room / 2;
}

bool Smooth::IsArrived() const {
    // A start past the target also counts as arrived, so an overshoot ends the glide.
    return isForward_ ? start_ >= target_ - 1 : start_ <= target_ + 1;
}

void CCameraSmoother::SetSize(const FPOINT& view, const FPOINT& world) {
    x_.SetSize(view.x, world.x);
    y_.SetSize(view.y, world.y);
}

void CCameraSmoother::SetFocus(const FPOINT& focus) {
    x_.SetFocus(focus.x);
    y_.SetFocus(focus.y);
}

void CCameraSmoother::FocusTo(const FPOINT& sprite, const FPOINT& next) {
    const FPOINT view = GetFocus();
    const FPOINT way{next.x - sprite.x, next.y - sprite.y};
    // The square of the length, which makes part 0 at the sprite and 1 at the next place.
    const float length = way.x * way.x + way.y * way.y;
    // A sprite that stands still has no direction. The earlier target stays, and nothing is
    // divided by zero.
    if (!(length > 0)) return;
    // The place on the way that lies nearest to the middle of the view.
    const float part = ((view.x - sprite.x) * way.x + (view.y - sprite.y) * way.y) / length;
    const auto focus = [&](const Smooth& side, float now, float then) {
        if (side.IsNearEnd(now)) return now;
        return lookAhead(side.GetFocus(), now + part * (then - now), now, then);
    };
    x_.FocusTo(focus(x_, sprite.x, next.x));
    y_.FocusTo(focus(y_, sprite.y, next.y));
}

void CCameraSmoother::Update(float seconds) {
    x_.Update(seconds);
    y_.Update(seconds);
}

}  // namespace Vendrake
