/*
 * Converts texts between wide characters, UTF-8 and octets, reads and writes numbers independently
 * of the locale, and splits texts. ws2s() and s2ws() stop at the first zero and return strings of
 * their own, while the functions with a capacity fill the caller's buffer. Decoding follows one of
 * two length rules: ShortLength in s2ws() and utf8toutf16(), LooseLength in the StringCover
 * functions.
 */
#include "util/StringCover.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "util/ClassicLocale.h"

namespace {

constexpr size_t TextLimit = 4096;

}  // namespace

float ScanFloat(std::wstring_view text) {
    // For a text of blanks only, the search returns npos; the minimum keeps the prefix within the
    // text.
    text.remove_prefix(std::min(text.find_first_not_of(L" \t\n\v\f\r"), text.size()));
    std::string number;
    for (const wchar_t c : text) {
        // Letters are let through for exponents and for words such as "inf". strtof itself ignores
        // what follows the number, so "12abc" gives 12.
        const bool fits = (c >= L'0' && c <= L'9') || (c >= L'a' && c <= L'z') ||
                          (c >= L'A' && c <= L'Z') || c == L'.' || c == L'+' || c == L'-';
        if (!fits) break;
        number += static_cast<char>(c);
    }
    const ClassicLocale classic;
    return std::strtof(number.c_str(), nullptr);
}

std::string ws2s(std::wstring_view text) {
    return utf8::Encoded(text.substr(0, text.find(L'\0')));
}

std::wstring s2ws(std::string_view text) {
    std::wstring wide = utf8::Decoded(text.substr(0, text.find('\0')), utf8::ShortLength);
    wide.resize(std::min(wide.find(L'\0'), wide.size()));  // a 0 may also be encoded in two bytes
    return wide;
}

size_t utf8toutf16(const char* source, size_t size, wchar_t* out, size_t capacity) {
    return utf8::Decode(source, size, out, capacity, utf8::ShortLength);
}

size_t utf16toutf8(const wchar_t* source, size_t count, char* out, size_t capacity) {
    return utf8::Encode(source, count, out, capacity);
}

namespace StringCover {

size_t encoded_size(const wchar_t* text, size_t count) {
    size_t size = 0;
    for (size_t i = 0; i < count; ++i) size += utf8::EncodedSize(static_cast<uint32_t>(text[i]));
    return size;
}

size_t encoded_size(const char* text, size_t size) {
    size_t characters = 0;
    for (size_t at = 0; at < size; ++characters) {
        const size_t length = utf8::LooseLength(static_cast<uint8_t>(text[at]));
        // A sequence that the end cuts off is not counted, such as one of length 3 with 2 bytes
        // left.
        if (length > size - at) break;
        at += length;
    }
    return characters;
}

size_t encode(const wchar_t* source, char* out, size_t capacity, size_t count) {
    // A count of 0 means that the source ends with a zero and is measured here.
    return utf8::Encode(source, count ? count : utf_length(source), out, capacity);
}

size_t encode(const char* source, wchar_t* out, size_t capacity, size_t size) {
    return utf8::Decode(source, size ? size : utf_length(source), out, capacity, utf8::LooseLength);
}

std::string SUNWstring2String(const std::wstring& text) {
    char bytes[TextLimit];
    return std::string(bytes, encode(text.c_str(), bytes, TextLimit));
}

std::wstring SUNString2Wstring(const std::string& text) {
    wchar_t characters[TextLimit];
    return std::wstring(characters, encode(text.c_str(), characters, TextLimit));
}

std::string WStringToOctets(std::wstring_view text) {
    std::string octets;
    octets.reserve(text.size() * 2);
    const auto append = [&](uint32_t unit) {
        // The low byte comes first: 'A' becomes 0x41, 0x00.
        octets += static_cast<char>(unit);
        octets += static_cast<char>(unit >> 8);
    };
    for (const wchar_t character : text) {
        auto unit = static_cast<uint32_t>(character);
        if (unit > 0xFFFF) {
            // Makes a UTF-16 surrogate pair. 0xD7C0 is 0xD800 less 0x40, the part of the shifted
            // value that stems from 0x10000. So 0x1F600 gives 0xD83D and 0xDE00.
            append(0xD7C0 + (unit >> 10));
            unit = 0xDC00 | (unit & 0x3FF);
        }
        append(unit);
    }
    return octets;
}

std::wstring FloatToWstring(double number) {
    char text[32];
    const ClassicLocale classic;
    const int length = std::snprintf(text, sizeof text, "%g", number);
    return std::wstring(text, text + length);
}

// Cuts at the earliest separator; if two begin at the same place, the one listed first wins. With
// "-" before "--", "a--b" gives "a", "" and "b". The pieces are appended, so the returned count
// includes those that the vector already held.
int split_string(const std::wstring& text, const std::vector<std::wstring>& separators,
                 std::vector<std::wstring>& pieces) {
    if (text.empty() || separators.empty()) return 0;
    for (size_t start = 0;;) {
        size_t end = std::wstring::npos;
        size_t next = end;
        for (const std::wstring& separator : separators) {
            // An empty separator would be found at the start each time, and the loop would never
            // advance.
            const size_t found = separator.empty() ? end : text.find(separator, start);
            if (found >= end) continue;
            end = found;
            next = found + separator.size();
        }
        pieces.push_back(text.substr(start, end - start));
        if (end == std::wstring::npos) return static_cast<int>(pieces.size());
        start = next;
    }
}

std::vector<std::wstring> splitString(const std::wstring& text, const std::wstring& separator) {
    std::vector<std::wstring> pieces;
    split_string(text, {separator}, pieces);
    // Drops just one empty piece at the end: "a,b," gives "a" and "b", but "a,," gives "a" and "".
    if (!pieces.empty() && pieces.back().empty()) pieces.pop_back();
    return pieces;
}

}  // namespace StringCover
