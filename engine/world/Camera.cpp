/*
 * Moves a rectangle of the world, the view, either by direct calls or after an attached sprite. In
 * each Update(), the last shake is taken back, tick() advances the smoother, Follow() picks the
 * new corner by one of five methods, and a new shake is added on top. The view's size is the
 * screen size divided by the scale. When it changes, SizeSmoother() must pass it on, since the
 * smoother has its own copy of the focus to work on.
 */
#include "engine/world/Camera.h"

#include <algorithm>
#include <utility>

#include "engine/core/ConfigManager.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// The full width and height of the zone, so the sprite may move 64 and 32 to each side of the
// middle.
constexpr CPOINT DeadZone{128, 64};

// Works in 64 bits, since the square of 50,000 already exceeds an int. Callers compare with
// squared limits and need no root.
int64_t squareOf(const CPOINT& way) {
    return int64_t{way.x} * way.x + int64_t{way.y} * way.y;
}

// The upper limit is applied last. In a world smaller than the view, the start becomes negative:
// size 800 and world 600 give -200. std::clamp() would not allow such crossed limits.
int withinWorld(int start, int size, int world) {
    return std::min(std::max(start, 0), world - size);
}

// These functions work on one axis of the view.
int keepInMiddle(int place, int start, int size, int zone) {
    // With size 800 and zone 128, `edge` is 336, so for start 0 the view stays while the place is
    // within 336 to 464. A place of 500 gives 36, which puts it back on the zone's border at 464.
    const int edge = (size - zone) / 2;
    if (place < start + edge) return place - edge;
    if (place > start + size - edge) return place + edge - size;
    return start;
}
bool isNearEnd(int place, int size, int world) {
    return place < size / 2 || place > world - size / 2;
}
bool isInMiddle(int place, int start, int size, int zone) {
    const int half = size / 2;
    return place >= start + half - zone / 2 && place <= start + size - half + zone / 2;
}

}  // namespace

void Camera::SetShakeScreenController(ShakeScreenController* controller) {
    shaker_ = controller;
    shake_ = {};
}

void Camera::SetCameraUpdateType(VKCAMERA_UPDATE_TYPE type) {
    type_ = type;
    // Relies on the order of the enum. A type outside this range is stored in type_, but the last
    // way to follow stays in force.
    if (type >= CAMERA_CENTRED && type <= CAMERA_SMOOTH) following_ = type;
}

void Camera::SetSize(int width, int height) {
    // Without this test, a repeated call with the same size would reset lastAim_ and disturb an
    // eased view.
    if (size_ == CPOINT{width, height}) return;
    size_ = {width, height};
    view_.right = view_.left + toWhole(float(width) / scale_);
    view_.bottom = view_.top + toWhole(float(height) / scale_);
    // Lets an eased view jump to its sprite, unless the view is near the map's top left corner.
    lastAim_ = {};
    isChanged_ = true;
    SizeSmoother();
}

// Keeps the middle of the view where it is.
void Camera::SetScale(float scale) {
    // Written this way, the test also rejects NaN, which `scale <= 0` would let through.
    if (!(scale > 0)) return;
    scale_ = scale;
    // Must be read before view_ changes below.
    const CPOINT middle = Middle();
    const int width = toWhole(float(size_.x) / scale), height = toWhole(float(size_.y) / scale);
    view_ = {middle.x - width / 2, middle.y - height / 2, 0, 0};
    view_.right = view_.left + width;
    view_.bottom = view_.top + height;
    isChanged_ = true;
    SizeSmoother();
}

void Camera::SizeSmoother() {
    smoother_.SetSize({float(view_.Width()), float(view_.Height())}, toFloat(world_));
}

void Camera::Shift(const CPOINT& way) {
    view_ = {view_.left + way.x, view_.top + way.y, view_.right + way.x, view_.bottom + way.y};
    isChanged_ = true;
}

void Camera::SetPosition(const CPOINT& leftTop) {
    Shift(leftTop - CPOINT{view_.left, view_.top});
}

CPOINT Camera::Middle() const {
    return {(view_.left + view_.right) / 2, (view_.top + view_.bottom) / 2};
}

void Camera::Reset(const CPOINT& centre, const CPOINT& worldSize) {
    // Must come first, since the clamp below and the smoother read world_.
    world_ = worldSize;
    isEasing_ = false;
    const CPOINT place{std::clamp(centre.x, 0, world_.x), std::clamp(centre.y, 0, world_.y)};
    // The sprite moves along, as the next Update() would otherwise follow it back to its old
    // location.
    if (sprite_) sprite_->SetLocation(place);
    SetPosition(GetLTPosFromCenterPos(place));
    ResetSmooth(place);
}

void Camera::ResetSmooth(const CPOINT& centre) {
    SizeSmoother();
    smoother_.SetFocus(toFloat(centre));
}

void Camera::Attach(ISprite* sprite) {
    sprite_ = sprite;
    if (sprite) smoother_.SetFocus(toFloat(sprite->GetLocation()));
}

// A world size of 0 means no limits on that axis. The lower limit is applied last, so in a world
// smaller than the view the view starts at 0. With size 800 and world 2000, a middle of 100
// becomes 400, and the start is 0.
CPOINT Camera::GetLTPosFromCenterPos(const CPOINT& centre, const CPOINT& worldSize) const {
    const auto start = [](int middle, int size, int world) {
        const int half = size / 2;
        return (world == 0 ? middle : std::max(std::min(middle, world - half), half)) - half;
    };
    return {start(centre.x, view_.Width(), worldSize.x),
            start(centre.y, view_.Height(), worldSize.y)};
}

void Camera::Update(int now, int delta, bool suspend) {
    // The old shake has to go before anything reads view_. Otherwise the offsets would add up, and
    // the view would drift.
    if (shake_ != CPOINT{}) Shift(CPOINT{} - shake_);
    shake_ = {};
    tick(delta);
    if (sprite_ && !suspend) {
        const CPOINT leftTop = Follow(now);
        // Shift() marks the view as changed even for a distance of 0, so it is called only for a
        // real move.
        if (leftTop != CPOINT{view_.left, view_.top}) SetPosition(leftTop);
    }
    if (shaker_) Shift(shake_ = shaker_->Shake(now, delta));
}

CPOINT Camera::Follow(int now) {
    const CPOINT sprite = sprite_->GetLocation();
    switch (following_) {
        case CAMERA_EASED:
            return UpdateCameraPos2(sprite, now);
        case CAMERA_DEAD_ZONE:
            return UpdateCameraPos3(sprite);
        case CAMERA_BOX:
            return UpdateCameraPos4(sprite);
        case CAMERA_SMOOTH:
            return UpdateCameraPosSmooth();
        default:
            return GetLTPosFromCenterPos(sprite);
    }
}

// Eases the view towards the sprite. The distance is measured from the aim of the previous call:
// below 16 the view rests, above 2048 it jumps, and in between it goes part of the way.
CPOINT Camera::UpdateCameraPos2(const CPOINT& sprite, int now) {
    constexpr int Near = 16, Far = 2048;
    const CPOINT current{view_.left, view_.top};
    const CPOINT aim = GetLTPosFromCenterPos(sprite);
    const CPOINT middle = aim + CPOINT{view_.Width() / 2, view_.Height() / 2};
    const CPOINT last = std::exchange(lastAim_, middle);
    const int64_t distance = squareOf(last - Middle());
    if (distance < Near * Near || distance > Far * Far) {
        isEasing_ = false;
        return distance < Near * Near ? current : aim;
    }
    // The clock starts with the first step of an ease, so that step has a part of 0 and does not
    // move the view.
    if (!std::exchange(isEasing_, true)) easeStart_ = now;
    const float duration = middle == last ? 10'000 : 5'000;
    // The part grows with time and applies to the distance that is left. With a duration of
    // 10,000, after 1,000 a gap of 200 shrinks by 20 in this step.
    const float part = std::min(1.f, float(now - easeStart_) / duration);
    return current + CPOINT{toWhole(float(aim.x - current.x) * part),
                            toWhole(float(aim.y - current.y) * part)};
}

CPOINT Camera::UpdateCameraPos3(const CPOINT& sprite) const {
    const int width = view_.Width(), height = view_.Height();
    return {withinWorld(keepInMiddle(sprite.x, view_.left, width, DeadZone.x), width, world_.x),
            withinWorld(keepInMiddle(sprite.y, view_.top, height, DeadZone.y), height, world_.y)};
}

// Near an end of the map, this works like CAMERA_DEAD_ZONE. Elsewhere, the view moves as far as the
// sprite has moved, while the sprite is outside of the dead zone in the middle of the view.
CPOINT Camera::UpdateCameraPos4(const CPOINT& sprite) {
    // Stored before any return, so that `last` is up to date when the view leaves the end of the
    // map. On the first call it is the sprite's own place, and the view does not move.
    const CPOINT last = std::exchange(lastLocation_, sprite).value_or(sprite);
    const int width = view_.Width(), height = view_.Height();
    for (const CPOINT& place : {sprite, last})
        if (isNearEnd(place.x, width, world_.x) || isNearEnd(place.y, height, world_.y))
            return UpdateCameraPos3(sprite);
    const CPOINT current{view_.left, view_.top};
    if (isInMiddle(sprite.x, current.x, width, DeadZone.x) &&
        isInMiddle(sprite.y, current.y, height, DeadZone.y))
        return current;
    const CPOINT moved = current + sprite - last;
    return {withinWorld(moved.x, width, world_.x), withinWorld(moved.y, height, world_.y)};
}

void Camera::tick(int delta) {
    if (following_ != CAMERA_SMOOTH) return;
    smoother_.Update(float(delta) / 1000);
    if (!sprite_) return;
    sprite_->GetPath(path_);
    if (path_.empty()) return;
    // Looks ahead to the third point of the path, or to the last one if it is shorter. With two
    // points, the index is 1.
    const astar::Point& next = path_[std::min<size_t>(2, path_.size() - 1)];
    smoother_.FocusTo(toFloat(sprite_->GetLocation()), {next.x * WorldLogicCoord::N, next.y});
}

// The smoother's focus is the middle of the view, so half the size is taken off.
CPOINT Camera::UpdateCameraPosSmooth() const {
    const FPOINT middle = smoother_.GetFocus();
    return {toWhole(middle.x) - view_.Width() / 2, toWhole(middle.y) - view_.Height() / 2};
}

}  // namespace Vendrake
