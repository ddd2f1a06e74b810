#pragma once

#include "engine/core/Types.h"

namespace Vendrake {

// Whether something that set out on a way of this length and direction is within 1 of its target.
template <class Number> bool ArrivalTarget(Number place, Number way, Number target) {
    return way >= 0 ? place >= target - 1 : place <= target + 1;
}

// One side of a view, which glides to where it is wanted like a weight on a spring.
class Smooth {
public:
    void SetSize(float view, float world);  // the middle stays
    void SetSmoothTime(float time);         // the longer, the softer the spring
    void SetFocus(float focus);             // the place that is to be in the middle: at once
    void FocusTo(float focus);              // from now on
    bool Update(float seconds);             // whether it has moved
    void Rest() { elapsed_ = 0; }           // the next move begins slowly

    bool IsArrived() const { return ArrivalTarget(start_, way_, target_); }
    float GetStart() const { return start_; }
    float GetFocus() const { return start_ + view_ / 2; }
    // Near an end of the world the view stays behind.
    bool IsNearEnd(float place) const { return place < view_ / 2 || place > world_ - view_ / 2; }

private:
    float Limited(float start) const;

    float view_ = 0;
    float world_ = 0;
    float start_ = 0;
    float target_ = 0;  // the start that is wanted
    float way_ = 0;     // to there, when it set out
    float velocity_ = 0;
    float smoothTime_ = 50;
    float elapsed_ = 0;  // seconds of moving, since it last rested
};

struct CTargetChooser {
    // Where on a sprite's way to look: the further the view's middle lags behind, the less far.
    static FPOINT ChooseTarget(const FPOINT& sprite, const FPOINT& next, const FPOINT& middle);
};

// A view that glides after a sprite and looks ahead on its way. Sizes and places are in map pixels.
class CCameraSmoother {
public:
    void SetSize(const FPOINT& view, const FPOINT& world);
    void SetViewScale(float scale);  // times that size, around its middle; ignored unless above 0
    void SetFocus(const FPOINT& focus);
    void FocusTo(const FPOINT& focus);
    void FocusTo(const FPOINT& sprite, const FPOINT& next);  // where the sprite is, and will be
    bool Update(float seconds);                              // whether it has moved
    FPOINT GetFocus() const { return {x_.GetFocus(), y_.GetFocus()}; }

    // Only by the view's corner, without its scale.
    FPOINT ScreenToWorld(const FPOINT& point) const { return point + Corner(); }
    FPOINT WorldToScreen(const FPOINT& point) const { return point - Corner(); }

private:
    FPOINT Corner() const { return {x_.GetStart(), y_.GetStart()}; }
    bool IsArrived() const { return x_.IsArrived() && y_.IsArrived(); }

    Smooth x_;
    Smooth y_;
    FPOINT view_;  // before it is scaled
    FPOINT world_;
    float scale_ = 1;
    FPOINT focus_;  // wanted
};

}  // namespace Vendrake
