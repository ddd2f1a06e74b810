#pragma once
#include "GUI/include/String.h"

namespace GUI {

// Works out the values between two key frames for one type of property. Values go in and out in
// their text form; the position runs from 0, the first value, to 1, the second.
class Interpolator {
public:
    virtual ~Interpolator() = default;

    virtual const String& getType() const = 0;
    virtual String interpolateAbsolute(const String& value1, const String& value2,
                                       float position) const = 0;
    // The result is added to the base.
    virtual String interpolateRelative(const String& base, const String& value1,
                                       const String& value2, float position) const = 0;
    // The values are plain factors, whatever the type of the base.
    virtual String interpolateRelativeMultiply(const String& base, const String& value1,
                                               const String& value2, float position) const = 0;
};

}  // namespace GUI
