#pragma once

#include <algorithm>
#include <vector>

#include "engine/particles/ParticleMath.h"

namespace Vendrake {

// One particle: what it is on its way from and to, and what it is now. Sizes are factors of the
// picture's size, the spin of the particle and the angle of the picture within it are in degrees.
struct CParticle {
    struct Change {
        float start = 0;
        float end = 0;
        float curve = 0;  // as GetPowfLerpValue takes it
        float Now(float left) const { return Between(GetPowfLerpValue(left, curve), start, end); }
    };
    struct Colour {
        uint8_t red = 255;
        uint8_t green = 255;
        uint8_t blue = 255;
        uint8_t alpha = 255;
        VKCOLOR Bytes() const {  // in this order in memory, as vertices have them
            return VKCOLOR(red) | VKCOLOR(green) << 8 | VKCOLOR(blue) << 16 | VKCOLOR(alpha) << 24;
        }
    };

    static float Between(float part, float start, float end) { return end + part * (start - end); }

    // Grows older and looks it; false when it has died.
    bool Update(float seconds);

    bool alive = false;
    float life = 0;  // in seconds, like its age
    float age = 0;
    float ageOffset = 0;  // what it had lived before its age began anew

    FPOINT position;
    FPOINT velocity;
    FPOINT initialVelocity;  // before it was drawn anywhere
    float speed = 0;
    float emissionAngle = 0;  // in radians

    FPOINT size;
    float spin = 0;
    float angle = 0;
    Colour colour;

    FPOINT startSize;
    FPOINT endSize;
    float sizeCurve = 0;
    Change spinChange;
    Change angleChange;
    Colour startColour;
    Colour endColour;
    float colourCurve = 0;
    float alphaCurve = 0;
    float middleAlpha = 0;
    float middleAlphaTime = 0.5f;  // the part of its life before the middle

    float frameRate = 10;
    int startFrame = 0;  // of the picture
    int frame = 0;
    int startPathIndex = 0;
    int pathIndex = 0;
};

// A fixed number of places that are used again and again, in turn.
template <class T> class CRecyclingArray {
public:
    explicit CRecyclingArray(int count) { Resize(count); }

    int GetTotal() const { return int(elements_.size()); }
    int GetUsed() const { return used_; }
    T* GetAt(int index) { return index >= 0 && index < GetTotal() ? &elements_[index] : nullptr; }

    // Null when all are in use. It is as it was when it was last in use.
    T* New() {
        if (used_ >= GetTotal()) return nullptr;
        while (elements_[next_].alive) next_ = After(next_);
        T& element = elements_[next_];
        next_ = After(next_);
        element.alive = true;
        ++used_;
        return &element;
    }
    void Delete(T& element) {
        if (element.alive) --used_;
        element.alive = false;
    }
    void DeleteAll() {
        for (T& element : elements_) element.alive = false;
        used_ = next_ = 0;
    }
    void Resize(int count) {
        DeleteAll();
        elements_.resize(std::max(count, 0));
    }

    // Calls for those in use, which it may delete.
    template <class Function> void ForEach(Function function) {
        int left = used_;
        for (size_t i = 0; left > 0; ++i) {
            if (!elements_[i].alive) continue;
            function(elements_[i], int(i));
            --left;
        }
    }

private:
    int After(int index) const { return index + 1 < GetTotal() ? index + 1 : 0; }

    std::vector<T> elements_;
    int used_ = 0;
    int next_ = 0;
};

}  // namespace Vendrake
