#pragma once

#include "engine/core/Types.h"

namespace Vendrake {

// One side of a view, which glides to where it is wanted like a weight on a spring.
class Smooth {
public:
    void SetSize(float view, float world);
    void SetFocus(float focus);  // the place that is to be in the middle: at once
    void FocusTo(float focus);   // from now on
    void Update(float seconds);

    float GetFocus() const { return start_ + view_ / 2; }
    // Near an end of the world the view stays behind.
    bool IsNearEnd(float place) const { return place < view_ / 2 || place > world_ - view_ / 2; }

private:
    float Limited(float start) const;
    bool IsArrived() const;

    float view_ = 0;
    float world_ = 0;
    float start_ = 0;
    float focus_ = 0;   // wanted
    float target_ = 0;  // the start for that
    bool isForward_ = true;
    float velocity_ = 0;
    float elapsed_ = 0;  // seconds, since it last stood still
};

// A view that glides after a sprite and looks ahead on its way. Sizes and places are in map pixels.
class CCameraSmoother {
public:
    void SetSize(const FPOINT& view, const FPOINT& world);
    void SetFocus(const FPOINT& focus);
    void FocusTo(const FPOINT& sprite, const FPOINT& next);  // where the sprite is, and will be
    void Update(float seconds);
    FPOINT GetFocus() const { return {x_.GetFocus(), y_.GetFocus()}; }

private:
    Smooth x_;
    Smooth y_;
};

}  // namespace Vendrake
