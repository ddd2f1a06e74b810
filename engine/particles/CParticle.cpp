/*
 * Ages a particle and blends its colour, alpha, size, spin and angle by the share of its life that
 * is left, each with a curve of its own.
 */
#include "engine/particles/CParticle.h"

namespace Vendrake {
namespace {

uint8_t toByte(float value) {
    return uint8_t(std::max(0.f, std::min(255.f, value)));
}

}  // namespace

bool CParticle::Update(float seconds) {
    age += seconds;
    // `ageOffset` counts towards death but not towards the look, so a particle whose `age`
    // restarted at 0 looks new yet dies on time.
    if (age + ageOffset > life) return false;
    // A life of 0 counts as fully passed, which avoids a division by zero.
    const float passed = life > 0 ? age / life : 1;
    const float left = 1 - passed;

    const float colourLeft = GetPowfLerpValue(left, colourCurve);
    const auto mix = [&](uint8_t start, uint8_t end) {
        return toByte(Between(colourLeft, start, end));
    };
    const float alphaLeft = GetPowfLerpValue(left, alphaCurve);
    const float alpha = passed < middleAlphaTime
                            ? Between(alphaLeft, startColour.alpha, middleAlpha)
                            : Between(alphaLeft, middleAlpha, endColour.alpha);
    colour = {mix(startColour.red, endColour.red), mix(startColour.green, endColour.green),
              mix(startColour.blue, endColour.blue), toByte(alpha)};

    const float sizeLeft = GetPowfLerpValue(left, sizeCurve);
    size = {Between(sizeLeft, startSize.x, endSize.x), Between(sizeLeft, startSize.y, endSize.y)};
    spin = spinChange.Now(left);
    angle = angleChange.Now(left);
    return true;
}

}  // namespace Vendrake
