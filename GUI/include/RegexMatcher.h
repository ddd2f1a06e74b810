#pragma once
#include "GUI/include/String.h"

namespace GUI {

// Tests whether the first match of a pattern covers a whole text. An Editbox uses it before it
// accepts what a player types.
class RegexMatcher {
public:
    virtual ~RegexMatcher() = default;

    // Throws InvalidRequestException if the pattern is invalid. The matcher then has no pattern.
    virtual void setRegexString(const String& regex) = 0;
    virtual const String& getRegexString() const = 0;
    // Throws InvalidRequestException if there is no pattern, or if the text cannot be tested, for
    // example because it is no valid Unicode.
    virtual bool matchRegex(const String& text) const = 0;
};

}  // namespace GUI
