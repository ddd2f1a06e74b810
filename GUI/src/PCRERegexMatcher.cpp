/*
 * Tests whether a regular expression matches a whole text, by means of PCRE. setRegexString
 * compiles the pattern and must succeed before matchRegex is called, which otherwise throws.
 * Pattern and text both pass through joinedUtf8, because PCRE_UTF8 demands valid UTF-8.
 */
#include "GUI/include/PCRERegexMatcher.h"

#include <pcre.h>

#include "GUI/include/Exceptions.h"
#include "util/StringCover.h"

namespace GUI {

namespace {

// Converts to UTF-8, with surrogate pairs joined. String's own conversion encodes the two halves of
// a pair separately, which PCRE refuses.
std::string joinedUtf8(const String& text) {
    std::wstring characters;
    for (const wchar_t unit : text) {
        // The second half of a pair lies in 0xDC00 to 0xDFFF and the first in 0xD800 to 0xDBFF.
        // Each carries ten bits: 0xD83D and 0xDE00 become 0x10000 + 0x3D * 0x400 + 0x200 =
        // 0x1F600. A half without its partner is copied unchanged.
        const bool second = (unit & 0xFC00) == 0xDC00;
        if (second && !characters.empty() && (characters.back() & ~0x3FF) == 0xD800)
            characters.back() = 0x10000 + (characters.back() & 0x3FF) * 0x400 + (unit & 0x3FF);
        else
            characters += unit;
    }
    return ws2s(characters);
}

}  // namespace

void PCRERegexMatcher::FreePattern::operator()(void* pattern) const {
    pcre_free(pattern);
}

void PCRERegexMatcher::setRegexString(const String& regex) {
    const char* error = nullptr;
    int errorOffset = 0;
    // Cleared first and set again only after success, so a bad pattern leaves neither the old
    // expression nor its text behind.
    d_string.clear();
    d_regex.reset(
        pcre_compile(joinedUtf8(regex).c_str(), PCRE_UTF8, &error, &errorOffset, nullptr));
    if (!d_regex)
        throw InvalidRequestException("PCRERegexMatcher::setRegexString: Bad RegEx set: '" + regex +
                                      "'.  Additional Information: " + error);
    d_string = regex;
}

bool PCRERegexMatcher::matchRegex(const String& text) const {
    if (!d_regex)
        throw InvalidRequestException(
            "PCRERegexMatcher::matchRegex: Attempt to use invalid RegEx '" + d_string + "'.");

    const std::string subject = joinedUtf8(text);
    const int length = static_cast<int>(subject.size());
    // PCRE puts the start and end of the match in the first two numbers and needs the third as
    // working space. If the pattern has groups, their positions do not fit and the result is 0,
    // which still means a match.
    int match[3];
    const int result = pcre_exec(static_cast<const pcre*>(d_regex.get()), nullptr, subject.c_str(),
                                 length, 0, 0, match, 3);
    // A match of only a part does not count: "ab" found in "abc" covers 2 of 3 bytes, so the
    // answer is false.
    if (result >= 0) return match[1] - match[0] == length;
    if (result == PCRE_ERROR_NOMATCH || result == PCRE_ERROR_NULL) return false;
    throw InvalidRequestException(
        "PCRERegexMatcher::matchRegex: An internal error occurred while attempting to match the "
        "RegEx '" +
        d_string + "'.");
}

}  // namespace GUI
