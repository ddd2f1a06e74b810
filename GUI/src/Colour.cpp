/*
 * Converts a colour between float channels, packed ARGB and hue, saturation and lumination, where
 * hue is a fraction of a full turn.
 */
#include "GUI/include/Colour.h"

#include <algorithm>

#include "GUI/include/SafeNumbers.h"

namespace GUI {

uint32_t colour::calculateARGB() const {
    return toByte(d_alpha) << 24u | toByte(d_red) << 16 | toByte(d_green) << 8 | toByte(d_blue);
}

void colour::setARGB(uint32_t argb) {
    const auto channel = [argb](int shift) { return (argb >> shift & 0xFF) / 255.0f; };
    set(channel(16), channel(8), channel(0), channel(24));
    // Stored after set, so that the cache holds exactly the packed value given.
    d_argb = argb;
    d_argbValid = true;
}

float colour::getLumination() const {
    return (std::max({d_red, d_green, d_blue}) + std::min({d_red, d_green, d_blue})) / 2;
}

float colour::getSaturation() const {
    const float max = std::max({d_red, d_green, d_blue}), min = std::min({d_red, d_green, d_blue});
    if (max == min) return 0;
    return (max - min) / (getLumination() < 0.5f ? max + min : 2 - max - min);
}

float colour::getHue() const {
    const float max = std::max({d_red, d_green, d_blue}), min = std::min({d_red, d_green, d_blue});
    if (max == min) return 0;
    // Hue is counted in sixths of a turn from red: pure green gives 2, hence 1/3. Red 1, green 0,
    // blue 0.5 gives -0.5, which wraps to about 0.917.
    float hue = 4 + (d_red - d_green) / (max - min);
    if (max == d_green) hue = 2 + (d_blue - d_red) / (max - min);
    if (max == d_red) hue = (d_green - d_blue) / (max - min);
    return hue < 0 ? hue / 6 + 1 : hue / 6;
}

void colour::setHSL(float hue, float saturation, float lumination, float alpha) {
    if (saturation == 0) return set(lumination, lumination, lumination, alpha);

    const float high = lumination < 0.5f ? lumination * (1 + saturation)
                                         : lumination + saturation - lumination * saturation;
    const float low = 2 * lumination - high;
    // Wraps t into 0 to 1, then picks a section of the ramp between low and high. Hue 0,
    // saturation 1, lumination 0.5 gives high 1 and low 0, so red is 1 while green and blue are 0.
    const auto channel = [=](float t) {
        t += t < 0 ? 1 : t > 1 ? -1 : 0;
        if (6 * t < 1) return low + (high - low) * 6 * t;
        if (2 * t < 1) return high;
        if (3 * t < 2) return low + (high - low) * (2 / 3.0f - t) * 6;
        return low;
    };
    set(channel(hue + 1 / 3.0f), channel(hue), channel(hue - 1 / 3.0f), alpha);
}

}  // namespace GUI
