/*
 * Checks that a text matches only if the pattern's first match covers all of it, that characters
 * are counted rather than UTF-16 units, and that unusable patterns and texts throw.
 */
#include <gtest/gtest.h>

#include "GUI/include/Exceptions.h"
#include "GUI/include/PCRERegexMatcher.h"

namespace GUI {
namespace {

TEST(PCRERegexMatcher, WantsTheWholeTextFromItsFirstMatch) {
    const String emoji(L"ab\xD83D\xDE00");  // a surrogate pair counts as one character
    // `a|ab` finds `a` first in `ab`. That leaves the b over, so the result is false although the
    // other alternative would fit.
    const struct {
        const char* pattern;
        String text;
        bool matches;
    } cases[] = {
        {".*", "", true},         {".*", fromUtf8("\xE4\xB8\xAD\xE6\x96\x87"), true},
        {"[0-9]*", "12a", false}, {"a|ab", "ab", false},
        {"[0-9]+", "abc", false}, {"...", emoji, true},
        {".{4}", emoji, false},   {"ab\\x{1F600}", emoji, true},
        {"(a)(b)", "ab", true},
    };
    PCRERegexMatcher matcher;
    for (const auto& [pattern, text, matches] : cases) {
        matcher.setRegexString(pattern);
        EXPECT_EQ(matcher.matchRegex(text), matches) << pattern << " " << text;
    }
}

TEST(PCRERegexMatcher, ThrowsForBadPatternsAndTexts) {
    PCRERegexMatcher matcher;
    // No pattern has been set yet.
    EXPECT_THROW(matcher.matchRegex("a"), InvalidRequestException);
    matcher.setRegexString(".*");
    EXPECT_THROW(matcher.matchRegex(String(L"\xD83D")), InvalidRequestException);
    EXPECT_THROW(matcher.setRegexString("("), InvalidRequestException);
    // The failed call has also discarded the former pattern, so matching throws again as it did at
    // the start.
    EXPECT_EQ(matcher.getRegexString(), "");
    EXPECT_THROW(matcher.matchRegex("a"), InvalidRequestException);
}

}  // namespace
}  // namespace GUI
