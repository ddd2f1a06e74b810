/*
 * Handles each touch event twice: first for the delegates that own the touch, then for gestures,
 * which go to every delegate that still exists. Ownership is settled in touchBegan() and lasts
 * until the touch ends or is cancelled. Gestures follow one finger, the first one down, through
 * finger_: Pressing may become Holding in update() or Dragging in follow(), and lifting or
 * cancelling returns it to Away. The times of touches and the `now` of update() must come from the
 * same clock.
 */
#include "platform/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace platform {
namespace {

// Times are in seconds, the radius in points of the game, the speed in such points per second.
constexpr double LongPressTime = 2.0;
constexpr double SpeedInterval = 0.03;
constexpr float ClickRadius = 15;
constexpr float SlideSpeed = 500;

}  // namespace

void TouchDispatcher::addTargetedDelegate(std::weak_ptr<TouchDelegate> delegate, int priority,
                                          bool swallows) {
    // Stops at the first higher number, so equal priorities keep the order in which they were
    // added. With 0, 5 and 9 present, a new 5 goes just before the 9.
    const auto behind =
        std::find_if(targets_.begin(), targets_.end(),
                     [priority](const Target& target) { return target.priority > priority; });
    targets_.insert(behind, {std::move(delegate), priority, swallows});
    // A new delegate has not received the last click, so that click must not count as the first
    // half of a double click.
    lastClick_.reset();
}

template <class Call> void TouchDispatcher::toAll(Call call) {
    // Loops over a copy because a delegate may add another one during its call, which would
    // invalidate iterators into targets_. The locked pointer keeps the delegate alive until its
    // call returns.
    for (const Target& target : std::vector(targets_))
        if (const auto delegate = target.delegate.lock()) call(*delegate);
}

template <class Call> void TouchDispatcher::toOwners(int touch, Call call) {
    const auto found = owners_.find(touch);
    if (found == owners_.end()) return;
    for (const auto& owner : std::vector(found->second))
        if (const auto delegate = owner.lock()) call(*delegate);
}

void TouchDispatcher::touchBegan(const Touch& touch) {
    // Drops owners left over from an earlier touch with the same id whose end was never reported.
    owners_[touch.id].clear();
    for (const Target& target : std::vector(targets_)) {
        const auto delegate = target.delegate.lock();
        if (!delegate || !delegate->onTouchBegan(touch)) continue;
        owners_[touch.id].push_back(delegate);
        // Reached only by a delegate that took the touch, so a swallowing delegate that declines
        // it still lets it through.
        if (target.swallows) break;
    }
    if (finger_ == Finger::Away) press(touch);
}

void TouchDispatcher::touchMoved(const Touch& touch) {
    toOwners(touch.id, [&](TouchDelegate& owner) { owner.onTouchMoved(touch); });
    // start_ keeps its old id after the finger is lifted, so finger_ must be checked too.
    if (finger_ != Finger::Away && touch.id == start_.id) follow(touch);
}

void TouchDispatcher::touchEnded(const Touch& touch) {
    toOwners(touch.id, [&](TouchDelegate& owner) { owner.onTouchEnded(touch); });
    owners_.erase(touch.id);
    if (finger_ != Finger::Away && touch.id == start_.id) release(touch);
}

void TouchDispatcher::touchCancelled(const Touch& touch) {
    // Cancels every touch, not just the given one. Each owner gets its own touch's id, but the
    // place and time of `touch`. Taking the first entry anew each time avoids holding an iterator
    // while delegates run.
    while (!owners_.empty()) {
        const int id = owners_.begin()->first;
        toOwners(id, [&](TouchDelegate& owner) {
            owner.onTouchCancelled({id, touch.x, touch.y, touch.time});
        });
        owners_.erase(id);
    }
    // Delegates that saw DragStart still get their DragEnd, at the gesture finger's last known
    // place. A mere press ends without a click.
    if (std::exchange(finger_, Finger::Away) == Finger::Dragging) endDrag(last_);
}

void TouchDispatcher::update(double now) {
    // Only Pressing qualifies, so a press gives at most one long press, and none once it has
    // become a drag.
    if (finger_ != Finger::Pressing || now - start_.time <= LongPressTime) return;
    finger_ = Finger::Holding;
    // Delegates receive pointers into this copy, which are valid only during the call.
    const Touch at = last_;
    toAll([&](TouchDelegate& delegate) { delegate.onLongPress(1, &at.x, &at.y, at.id, now); });
}

bool TouchDispatcher::isNear(const Touch& a, const Touch& b) const {
    const float radius = ClickRadius * scale_;
    // Tests a square, not a circle: at scale 2, a shift of 30 in both x and y is still near.
    return std::abs(a.x - b.x) <= radius && std::abs(a.y - b.y) <= radius;
}

void TouchDispatcher::press(const Touch& touch) {
    finger_ = Finger::Pressing;
    isSecondPress_ = lastClick_ && touch.time - lastClick_->time <= DoubleClickTime &&
                     isNear(touch, *lastClick_);
    start_ = last_ = speedFrom_ = touch;
    speedX_ = speedY_ = 0;
}

void TouchDispatcher::follow(const Touch& touch) {
    measureSpeed(touch);
    // last_ advances even while the finger stays near. With scale 1 and x going 100, 110, 118, the
    // drag starts at 118 with dx 8, not 18.
    const Touch from = std::exchange(last_, touch);
    if (finger_ != Finger::Dragging && isNear(touch, start_)) return;

    const int state = finger_ == Finger::Dragging ? DragMove : DragStart;
    finger_ = Finger::Dragging;
    toAll([&](TouchDelegate& delegate) {
        delegate.onDrag(state, touch.x, touch.y, touch.x - from.x, touch.y - from.y, touch.time);
    });
}

void TouchDispatcher::release(const Touch& touch) {
    // A quick finger may be lifted far from its last reported place. follow() then starts a drag,
    // so that the touch does not count as a click.
    if (finger_ != Finger::Dragging) follow(touch);
    measureSpeed(touch);
    const Finger was = std::exchange(finger_, Finger::Away);
    // A finger lifted while Holding gives neither a click nor a drag.
    if (was == Finger::Pressing) click(touch);
    if (was != Finger::Dragging) return;
    endDrag(touch);
    slide(touch);
}

void TouchDispatcher::click(const Touch& touch) {
    // Keeps the press, not the lift, since press() compares press with press. A double click
    // clears it, so a third quick click starts a new pair.
    lastClick_ = isSecondPress_ ? std::nullopt : std::optional(start_);
    const auto gesture = isSecondPress_ ? &TouchDelegate::onDoubleClick : &TouchDelegate::onClick;
    toAll([&](TouchDelegate& delegate) { (delegate.*gesture)(touch.x, touch.y, touch.time); });
}

void TouchDispatcher::endDrag(const Touch& touch) {
    const Touch from = start_;
    toAll([&](TouchDelegate& delegate) {
        delegate.onDrag(DragEnd, from.x, from.y, touch.x, touch.y, touch.time);
    });
}

void TouchDispatcher::slide(const Touch& touch) {
    const float speed = std::hypot(speedX_, speedY_);
    if (speed <= SlideSpeed * scale_) return;
    // The larger component decides, and a tie counts as vertical. At scale 1, speeds of (300,
    // -450) give about 541, above 500, and so SlideUp.
    const bool sideways = std::abs(speedX_) > std::abs(speedY_);
    const int direction =
        sideways ? (speedX_ > 0 ? SlideRight : SlideLeft) : (speedY_ > 0 ? SlideDown : SlideUp);
    toAll([&](TouchDelegate& delegate) {
        delegate.onSlide(direction, touch.x, touch.y, speed, touch.time);
    });
}

// Does nothing before SpeedInterval has passed: over a shorter time, the speed would be mostly
// noise.
void TouchDispatcher::measureSpeed(const Touch& touch) {
    const auto seconds = static_cast<float>(touch.time - speedFrom_.time);
    // speedFrom_ stays put on this return, so short intervals add up: with events every 0.016 s,
    // every second one gives a new speed.
    if (seconds <= SpeedInterval) return;
    speedX_ = (touch.x - speedFrom_.x) / seconds;
    speedY_ = (touch.y - speedFrom_.y) / seconds;
    speedFrom_ = touch;
}

}  // namespace platform
