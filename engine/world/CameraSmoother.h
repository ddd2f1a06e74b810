#pragma once

#include "engine/core/Types.h"

namespace Vendrake {

// Whether `place` has come within 1 of `target`, or has passed it. The sign of `way` is the
// direction of the movement.
template <class Number> bool ArrivalTarget(Number place, Number way, Number target) {
    return way >= 0 ? place >= target - 1 : place <= target + 1;
}

// One coordinate of a view. It glides to its target like a weight on a spring.
class Smooth {
public:
    void SetSize(float view, float world);  // keeps the middle where it is
    void SetSmoothTime(float time);         // the longer the time, the softer the spring
    void SetFocus(float focus);             // centres the view there, as far as the world allows
    void FocusTo(float focus);              // the view glides there, as far as the world allows
    bool Update(float seconds);             // returns whether the view has moved
    void Rest() { elapsed_ = 0; }           // lets the next movement begin slowly

    bool IsArrived() const { return ArrivalTarget(start_, way_, target_); }
    float GetStart() const { return start_; }
    float GetFocus() const { return start_ + view_ / 2; }
    // Whether the place is so near to an end of the world that it cannot be in the middle of the
    // view.
    bool IsNearEnd(float place) const { return place < view_ / 2 || place > world_ - view_ / 2; }

private:
    float Limited(float start) const;

    float view_ = 0;
    float world_ = 0;
    float start_ = 0;
    float target_ = 0;  // the value to which start_ moves
    float way_ = 0;     // signed distance from start_ to target_ when the target was last set
    float velocity_ = 0;
    float smoothTime_ = 50;
    float elapsed_ = 0;  // seconds of movement since the view last rested
};

struct CTargetChooser {
    // `middle` is the present middle of the view, and `next` a point ahead on the sprite's path.
    // Returns the point at which the view should look: a point on the sprite's way, which lies
    // further ahead when the view lags further behind the sprite. If the sprite moves along one
    // axis only, the other coordinate is that of `middle`.
    static FPOINT ChooseTarget(const FPOINT& sprite, const FPOINT& next, const FPOINT& middle);
};

// A view that glides after a sprite and looks ahead on the sprite's way. Sizes and positions are in
// map pixels.
class CCameraSmoother {
public:
    void SetSize(const FPOINT& view, const FPOINT& world);
    void SetViewScale(float scale);  // scales the size of the view; ignored unless above 0
    void SetFocus(const FPOINT& focus);
    void FocusTo(const FPOINT& focus);
    // `next` is a point ahead on the sprite's path.
    void FocusTo(const FPOINT& sprite, const FPOINT& next);
    bool Update(float seconds);  // returns whether the view has moved
    FPOINT GetFocus() const { return {x_.GetFocus(), y_.GetFocus()}; }

    // These only add or subtract the top left corner of the view. They do not scale the point.
    FPOINT ScreenToWorld(const FPOINT& point) const { return point + Corner(); }
    FPOINT WorldToScreen(const FPOINT& point) const { return point - Corner(); }

private:
    FPOINT Corner() const { return {x_.GetStart(), y_.GetStart()}; }
    bool IsArrived() const { return x_.IsArrived() && y_.IsArrived(); }

    Smooth x_;
    Smooth y_;
    FPOINT view_;  // the size before scaling
    FPOINT world_;
    float scale_ = 1;
    FPOINT focus_;  // the last focus that was set
};

}  // namespace Vendrake
