/*
 * Holds a colour as four floating point channels and offers the arithmetic that blending needs.
 * Changes to the channels go through set() or setARGB(), and set() marks the packed value as
 * outdated. getARGB() then packs the channels again at its next call. The operators work on the
 * channels alone, and on alpha as well as on red, green and blue.
 */
#pragma once
#include <cstdint>

namespace GUI {

// Red, green, blue and alpha, each from 0 to 1. The packed value 0xAARRGGBB is computed on demand
// and cached until a channel changes.
class colour {
public:
    colour() = default;
    colour(float red, float green, float blue, float alpha = 1.0f) { set(red, green, blue, alpha); }
    colour(uint32_t argb) { setARGB(argb); }

    float getAlpha() const { return d_alpha; }
    float getRed() const { return d_red; }
    float getGreen() const { return d_green; }
    float getBlue() const { return d_blue; }
    uint32_t getARGB() const {
        if (!d_argbValid) {
            d_argb = calculateARGB();
            d_argbValid = true;
        }
        return d_argb;
    }

    void setAlpha(float alpha) { set(d_red, d_green, d_blue, alpha); }
    void setRed(float red) { set(red, d_green, d_blue, d_alpha); }
    void setGreen(float green) { set(d_red, green, d_blue, d_alpha); }
    void setBlue(float blue) { set(d_red, d_green, blue, d_alpha); }
    void setRGB(float red, float green, float blue) { set(red, green, blue, d_alpha); }
    // Values are stored as given, without limiting them to 0 to 1. If alpha is left out, the
    // colour becomes opaque; setRGB() keeps the current alpha.
    void set(float red, float green, float blue, float alpha = 1.0f) {
        d_alpha = alpha;
        d_red = red;
        d_green = green;
        d_blue = blue;
        d_argbValid = false;
    }
    void setARGB(uint32_t argb);

    float getHue() const;
    float getSaturation() const;
    float getLumination() const;
    void setHSL(float hue, float saturation, float lumination, float alpha = 1.0f);

    void invertColour() { set(1 - d_red, 1 - d_green, 1 - d_blue, d_alpha); }
    void invertColourWithAlpha() { set(1 - d_red, 1 - d_green, 1 - d_blue, 1 - d_alpha); }

    colour operator+(const colour& c) const {
        return {d_red + c.d_red, d_green + c.d_green, d_blue + c.d_blue, d_alpha + c.d_alpha};
    }
    // Channels may become negative. Gradients depend on this, since they add a fraction of such a
    // difference to the first colour.
    colour operator-(const colour& c) const {
        return {d_red - c.d_red, d_green - c.d_green, d_blue - c.d_blue, d_alpha - c.d_alpha};
    }
    // Alpha is scaled too, so weighted sums come out right: 0.25 and 0.75 of two opaque colours
    // add up to alpha 1.
    colour operator*(float factor) const {
        return {d_red * factor, d_green * factor, d_blue * factor, d_alpha * factor};
    }
    colour& operator*=(const colour& c) {
        set(d_red * c.d_red, d_green * c.d_green, d_blue * c.d_blue, d_alpha * c.d_alpha);
        return *this;
    }
    // Compares the channels exactly and ignores the cached value, which may be outdated on either
    // side.
    bool operator==(const colour& c) const {
        return d_red == c.d_red && d_green == c.d_green && d_blue == c.d_blue &&
               d_alpha == c.d_alpha;
    }
    bool operator!=(const colour& c) const { return !(*this == c); }

private:
    uint32_t calculateARGB() const;

    float d_alpha = 1;
    float d_red = 0;
    float d_green = 0;
    float d_blue = 0;
    // Has to match the default channels, opaque black, because the cache counts as valid from the
    // start.
    mutable uint32_t d_argb = 0xFF000000;
    mutable bool d_argbValid = true;
};

}  // namespace GUI
