/*
 * Computes the text of a property value that lies between two key frame values. Each call starts
 * from text and ends in text, and nothing is kept between calls but the type name. For values that
 * support arithmetic, Read parses the texts, blend() mixes them, add() or scale() brings in the
 * base value, and Write formats the result. Texts and booleans switch from one value to the other
 * instead. The aliases at the end pair a parser with its formatter, so a further type needs only
 * such a pair and a value type with ==, + and *.
 */
#pragma once
// Interpolators for the usual types of window properties.
#include <functional>
#include <type_traits>

#include "GUI/include/Interpolator.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/SafeNumbers.h"

namespace GUI {

class BasicInterpolator : public Interpolator {
public:
    explicit BasicInterpolator(const String& type) : d_type(type) {}
    // Returns a reference to the member, so it is valid only as long as the interpolator lives.
    const String& getType() const override { return d_type; }

private:
    const String d_type;
};

// Texts have no values in between: the first value is used up to half-way, then the second.
class StringInterpolator : public BasicInterpolator {
public:
    using BasicInterpolator::BasicInterpolator;

    String interpolateAbsolute(const String& value1, const String& value2,
                               float position) const override {
        // Exactly 0.5 already gives the second value.
        return position < 0.5f ? value1 : value2;
    }
    String interpolateRelative(const String& base, const String& value1, const String& value2,
                               float position) const override {
        // The base stays in front: base "ab" with the values "c" and "d" gives "abd" at position
        // 0.7.
        return base + interpolateAbsolute(value1, value2, position);
    }
    String interpolateRelativeMultiply(const String& base, const String&, const String&,
                                       float) const override {
        // A text cannot be multiplied, so the target keeps the value it had at the start.
        return base;
    }
};

class BoolInterpolator : public StringInterpolator {
public:
    using StringInterpolator::StringInterpolator;

    String interpolateRelative(const String&, const String& value1, const String& value2,
                               float position) const override {
        // Appending to the base, as for texts, would join two words into something that is no
        // boolean, so the base is ignored here. Multiplying is inherited and returns the base.
        return interpolateAbsolute(value1, value2, position);
    }
};

// Blends values that can be added and scaled. Read and Write convert them from and to text.
template <auto Read, auto Write> class BlendingInterpolator : public BasicInterpolator {
public:
    using BasicInterpolator::BasicInterpolator;

    String interpolateAbsolute(const String& value1, const String& value2,
                               float position) const override {
        return Write(blend(Read(value1), Read(value2), position));
    }
    String interpolateRelative(const String& base, const String& value1, const String& value2,
                               float position) const override {
        // The key frames hold offsets of the same type as the base. Base 100 with offsets 0 and 40
        // gives 110 at position 0.25.
        return Write(add(Read(base), blend(Read(value1), Read(value2), position)));
    }
    String interpolateRelativeMultiply(const String& base, const String& value1,
                                       const String& value2, float position) const override {
        // The key frames hold plain factors here, even if the property is a size or a colour.
        // Factors 1 and 2 at position 0.5 give 1.5, which turns a base of 200 into 300.
        const float factor1 = PropertyHelper::stringToFloat(value1);
        const float factor2 = PropertyHelper::stringToFloat(value2);
        return Write(scale(Read(base), factor1 * (1 - position) + factor2 * position));
    }

private:
    using Value = decltype(Read(String()));
    // Whole numbers are calculated in floating point and converted back by toWhole(), because a
    // fractional weight would be lost in integer arithmetic.
    static constexpr bool IsWhole = std::is_integral_v<Value>;

    static Value blend(const Value& a, const Value& b, float position) {
        if (a == b) return a;  // otherwise rounding would make a constant whole number flicker
        if constexpr (IsWhole)
            return toWhole<Value>(static_cast<float>(a) * (1 - position) +
                                  static_cast<float>(b) * position);
        else
            return scale(a, 1 - position) + scale(b, position);
    }
    static Value add(const Value& a, const Value& b) {
        // A double holds every 32-bit integer exactly, while a float loses digits above 16777216.
        // The sum is also formed outside the integer type, so it cannot overflow before toWhole()
        // gets it.
        if constexpr (IsWhole)
            return toWhole<Value>(static_cast<double>(a) + b);
        else
            return a + b;
    }
    static Value scale(const Value& value, float factor) {
        if constexpr (IsWhole)
            return toWhole<Value>(static_cast<float>(value) * factor);
        else if constexpr (std::is_invocable_v<std::multiplies<>, Value, UDim>)
            return value * UDim(factor, factor);
        else
            return value * factor;
    }
};

// clang-format off
using FloatInterpolator = BlendingInterpolator<PropertyHelper::stringToFloat, PropertyHelper::floatToString>;
using IntInterpolator = BlendingInterpolator<PropertyHelper::stringToInt, PropertyHelper::intToString>;
using UintInterpolator = BlendingInterpolator<PropertyHelper::stringToUint, PropertyHelper::uintToString>;
using SizeInterpolator = BlendingInterpolator<PropertyHelper::stringToSize, PropertyHelper::sizeToString>;
using PointInterpolator = BlendingInterpolator<PropertyHelper::stringToVector2, PropertyHelper::vector2ToString>;
using Vector3Interpolator = BlendingInterpolator<PropertyHelper::stringToVector3, PropertyHelper::vector3ToString>;
using RectInterpolator = BlendingInterpolator<PropertyHelper::stringToRect, PropertyHelper::rectToString>;
using ColourInterpolator = BlendingInterpolator<PropertyHelper::stringToColour, PropertyHelper::colourToString>;
using ColourRectInterpolator = BlendingInterpolator<PropertyHelper::stringToColourRect, PropertyHelper::colourRectToString>;
using UDimInterpolator = BlendingInterpolator<PropertyHelper::stringToUDim, PropertyHelper::udimToString>;
using UVector2Interpolator = BlendingInterpolator<PropertyHelper::stringToUVector2, PropertyHelper::uvector2ToString>;
using URectInterpolator = BlendingInterpolator<PropertyHelper::stringToURect, PropertyHelper::urectToString>;
using UBoxInterpolator = BlendingInterpolator<PropertyHelper::stringToUBox, PropertyHelper::uboxToString>;
// clang-format on

}  // namespace GUI
