#pragma once
#include "GUI/include/String.h"

namespace GUI {

// Computes the values between two key frames, for one type of property. Values are passed as text.
// At position 0 the interpolated value is the first value, at position 1 the second.
class Interpolator {
public:
    virtual ~Interpolator() = default;

    virtual const String& getType() const = 0;
    virtual String interpolateAbsolute(const String& value1, const String& value2,
                                       float position) const = 0;
    // Adds the interpolated value to `base`. A Boolean value replaces `base` instead.
    virtual String interpolateRelative(const String& base, const String& value1,
                                       const String& value2, float position) const = 0;
    // Multiplies `base` by the interpolated value. `value1` and `value2` are plain numbers,
    // whatever the type of `base`. A text or a Boolean value as `base` is returned unchanged.
    virtual String interpolateRelativeMultiply(const String& base, const String& value1,
                                               const String& value2, float position) const = 0;
};

}  // namespace GUI
