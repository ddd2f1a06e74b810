/*
 * Helpers for finding words, stepping over characters, trimming and escaping in a String.
 * Positions are indexes of units, and a character outside the 16-bit range may take two of them, a
 * surrogate pair. The functions that step or cut by characters share one test that keeps such a
 * pair together, whereas the word functions compare single units with sets of ASCII characters.
 */
#include "GUI/include/TextUtils.h"

#include <algorithm>

namespace GUI {

namespace {

const char* entity(utf32 unit) {
    switch (unit) {
        case '<':
            return "&lt;";
        case '>':
            return "&gt;";
        case '&':
            return "&amp;";
        case '\'':
            return "&apos;";
        case '"':
            return "&quot;";
        default:
            return nullptr;
    }
}

// True if idx falls between the two halves of a pair. The mask keeps the top six of 16 bits, so
// D800 to DBFF matches as first half and DC00 to DFFF as second. At the start or end of the string
// the answer is false.
bool isInsideChar(const String& str, String::size_type idx) {
    return idx > 0 && idx < str.length() && (str[idx - 1] & 0xFC00) == 0xD800 &&
           (str[idx] & 0xFC00) == 0xDC00;
}

}  // namespace

const String TextUtils::DefaultWhitespace(" \n\t\r");
const String TextUtils::DefaultAlphanumerical(
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890");
const String TextUtils::DefaultWrapDelimiters(" \n\t\r");

// Skips the run of like characters at idx, then the whitespace after it. Punctuation is a run of
// its own: in "ab, cd", index 0 leads to 2, the comma, and 2 leads to 4.
String::size_type TextUtils::getNextWordStartIdx(const String& str, String::size_type idx) {
    if (idx >= str.length()) return str.length();

    if (DefaultAlphanumerical.find(str[idx]) != String::npos)
        idx = str.find_first_not_of(DefaultAlphanumerical, idx);
    else if (DefaultWhitespace.find(str[idx]) == String::npos)
        idx = str.find_first_of(DefaultAlphanumerical + DefaultWhitespace, idx);

    if (idx != String::npos) idx = str.find_first_not_of(DefaultWhitespace, idx);
    // A run that reaches the end gives npos, which the minimum turns into the length.
    return std::min(idx, str.length());
}

// Whitespace directly before idx is skipped first: in "ab cd ", index 6 gives 3, the start of
// "cd".
String::size_type TextUtils::getWordStartIdx(const String& str, String::size_type idx) {
    String before = str.substr(0, idx);
    trimTrailingChars(before, DefaultWhitespace);
    if (before.length() <= 1) return 0;

    const bool word = DefaultAlphanumerical.find(before[before.length() - 1]) != String::npos;
    const String::size_type end =
        word ? before.find_last_not_of(DefaultAlphanumerical)
             : before.find_last_of(DefaultAlphanumerical + DefaultWhitespace);
    return end == String::npos ? 0 : end + 1;
}

// Delimiters before the word stay in the result, so the caller can advance by its length: "  ab
// cd" from 0 gives "  ab". If only delimiters are left, the result is empty.
String TextUtils::getNextWord(const String& str, String::size_type start,
                              const String& delimiters) {
    String::size_type word = str.find_first_not_of(delimiters, start);
    if (word == String::npos) word = start;
    return str.substr(start, std::min(str.find_first_of(delimiters, word), str.length()) - start);
}

// With a pair at indexes 1 and 2, index 3 goes back to 1, because 2 lies inside the pair.
String::size_type TextUtils::getPreviousCharIdx(const String& str, String::size_type idx) {
    return idx == 0 ? 0 : idx - (isInsideChar(str, idx - 1) ? 2 : 1);
}

String::size_type TextUtils::getNextCharIdx(const String& str, String::size_type idx) {
    return std::min(idx + (isInsideChar(str, idx + 1) ? 2 : 1), str.length());
}

// If the limit would split a pair, the whole pair is dropped and the result is one unit shorter.
String TextUtils::getWholeChars(const String& str, String::size_type maxLength) {
    return str.substr(0, isInsideChar(str, maxLength) ? maxLength - 1 : maxLength);
}

String TextUtils::getOneLine(const String& str) {
    String line;
    bool isBroken = false;
    for (const utf32 unit : str) {
        const bool isEnd = unit == '\n' || unit == '\r';
        // The space is added only when more text follows, so breaks at either end vanish and
        // several in a row give one space: "\na\r\nb\n" becomes "a b".
        if (!isEnd && isBroken && !line.empty()) line += ' ';
        if (!isEnd) line += unit;
        isBroken = isEnd;
    }
    return line;
}

// If the string consists only of such characters, npos as the count erases all of it.
void TextUtils::trimLeadingChars(String& str, const String& chars) {
    str.erase(0, str.find_first_not_of(chars));
}

void TextUtils::trimTrailingChars(String& str, const String& chars) {
    const String::size_type last = str.find_last_not_of(chars);
    str.resize(last == String::npos ? 0 : last + 1);
}

// Text that is already escaped gets escaped again: "&lt;" becomes "&amp;lt;". So it should be
// applied just once.
String escapeMarkup(const String& text) {
    String escaped;
    for (const utf32 unit : text) {
        if (const char* name = entity(unit))
            escaped += name;
        else
            escaped += unit;
    }
    return escaped;
}

}  // namespace GUI
