#pragma once
#include "GUI/include/String.h"

namespace GUI {

// Tells whether a whole text matches a pattern; edit boxes ask it before they take a change.
class RegexMatcher {
public:
    virtual ~RegexMatcher() = default;

    // Throws InvalidRequestException for a bad pattern, and then has none.
    virtual void setRegexString(const String& regex) = 0;
    virtual const String& getRegexString() const = 0;
    // Throws InvalidRequestException without a pattern, and for a text that is no valid Unicode.
    virtual bool matchRegex(const String& text) const = 0;
};

}  // namespace GUI
