/*
 * Holds a pattern's text and solely owns its compiled form, for matching strings through the
 * RegexMatcher interface.
 */
#pragma once
#include <memory>

#include "GUI/include/RegexMatcher.h"

namespace GUI {

class PCRERegexMatcher : public RegexMatcher {
public:
    void setRegexString(const String& regex) override;
    const String& getRegexString() const override { return d_string; }
    bool matchRegex(const String& text) const override;

private:
    // The default deleter does not compile for void, so d_regex needs its own.
    struct FreePattern {
        void operator()(void* pattern) const;
    };

    String d_string;
    std::unique_ptr<void, FreePattern> d_regex;  // PCRE's compiled pattern
};

}  // namespace GUI
