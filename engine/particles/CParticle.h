#pragma once

#include <algorithm>
#include <vector>

#include "engine/particles/ParticleMath.h"

namespace Vendrake {

// One particle, with its current look and the values between which the look changes. Sizes are
// factors of the picture's size. `spin` rotates the particle, and `angle` the picture within it, in
// degrees.
struct CParticle {
    struct Change {
        float start = 0;
        float end = 0;
        // 0.5: the value changes evenly; below 0.5: late in the life; above 0.5: early.
        float curve = 0;
        float Now(float left) const { return Between(GetPowfLerpValue(left, curve), start, end); }
    };
    struct Colour {
        uint8_t red = 255;
        uint8_t green = 255;
        uint8_t blue = 255;
        uint8_t alpha = 255;
        VKCOLOR Bytes() const {  // red is the first byte in memory, as in vertices
            return VKCOLOR(red) | VKCOLOR(green) << 8 | VKCOLOR(blue) << 16 | VKCOLOR(alpha) << 24;
        }
    };

    static float Between(float part, float start, float end) { return end + part * (start - end); }

    // Lets the particle age and updates its look. Returns false when its life is over.
    bool Update(float seconds);

    bool alive = false;
    float life = 0;  // in seconds, like its age
    float age = 0;
    float ageOffset = 0;  // seconds that it had lived before `age` started again from 0

    FPOINT position;
    FPOINT velocity;
    FPOINT initialVelocity;  // without accelerations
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
    // Up to this fraction of the life, alpha moves towards middleAlpha, and then towards the end
    // colour's alpha.
    float middleAlphaTime = 0.5f;

    float frameRate = 10;
    int startFrame = 0;  // the first frame that the particle shows
    int frame = 0;
    int startPathIndex = 0;
    int pathIndex = 0;
};

// An array that hands out its elements in turn, and uses them again after Delete().
template <class T> class CRecyclingArray {
public:
    explicit CRecyclingArray(int count) { Resize(count); }

    int GetTotal() const { return int(elements_.size()); }
    int GetUsed() const { return used_; }
    T* GetAt(int index) { return index >= 0 && index < GetTotal() ? &elements_[index] : nullptr; }

    // Returns null when all elements are in use. The element may still have the values of its last
    // use.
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

    // Calls the function for each element in use. The function may delete the element.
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
