// Functions for texts: conversions, numbers, splitting and a small printf. Wide strings hold one
// character per unit, narrow strings hold UTF-8. ws2s and s2ws convert between them.
//
// Some functions exist twice, inside and outside the namespace StringCover. The comment at the
// outer one says how they differ.
#pragma once

#include <cstdarg>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <cwchar>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "util/MarshalException.h"
#include "util/ScanNumber.h"
#include "util/Utf8.h"

// Both stop at a 0 inside the text. s2ws also stops at the first character beyond U+FFFF, and at
// the first byte that cannot begin a character.
std::string ws2s(std::wstring_view text);
std::wstring s2ws(std::string_view text);

namespace StringCover {

// In these functions, a text ends at its first 0 unless a count is given. encoded_size() returns
// how many bytes a wide text needs in UTF-8, or how many characters a UTF-8 text has. Any byte is
// accepted as the beginning of a UTF-8 character.
inline size_t utf_length(const char* text) {
    return std::strlen(text);
}
inline size_t utf_length(const wchar_t* text) {
    return std::wcslen(text);
}
inline size_t encoded_size(unsigned character) {
    return utf8::EncodedSize(character);
}
size_t encoded_size(const wchar_t* text, size_t count);
inline size_t encoded_size(const wchar_t* text) {
    return encoded_size(text, utf_length(text));
}
size_t encoded_size(const char* text, size_t size);  // the number of characters
inline size_t encoded_size(const char* text) {
    return encoded_size(text, utf_length(text));
}

// Convert as many whole characters as fit into the capacity. If `count` or `size` is 0, the text
// ends at its first 0. They write no terminating 0, and return how many units they have written.
size_t encode(const wchar_t* source, char* out, size_t capacity, size_t count = 0);
size_t encode(const char* source, wchar_t* out, size_t capacity, size_t size = 0);

// SUNWstring2String returns at most 4096 bytes, SUNString2Wstring at most 4096 characters.
std::string SUNWstring2String(const std::wstring& text);
std::wstring SUNString2Wstring(const std::string& text);

// Decodes a text from the server, whose little-endian 16-bit units become one character each. Takes
// any byte buffer. Throws ZERU::MarshalException for an odd number of bytes.
template <class Octets> std::wstring OctectToWString(const Octets& octets) {
    if (octets.size() % 2 != 0) throw ZERU::MarshalException("odd number of bytes in a text");
    std::wstring text;
    text.reserve(octets.size() / 2);
    for (auto byte = octets.begin(); byte != octets.end();) {
        const auto low = static_cast<uint8_t>(*byte++);
        const auto high = static_cast<uint8_t>(*byte++);
        text += static_cast<wchar_t>(high << 8 | low);
    }
    return text;
}

// The reverse of OctectToWString. A character beyond U+FFFF becomes two units, which
// OctectToWString turns into two characters.
std::string WStringToOctets(std::wstring_view text);

std::wstring FloatToWstring(double number);  // six significant digits
template <class Number> std::wstring NumTowstring(const Number& number) {
    if constexpr (std::is_floating_point_v<Number>)
        return FloatToWstring(number);
    else
        return std::to_wstring(number);
}
template <class Number> Number WStrToNum(const std::wstring& text) {
    return ScanNumber<Number>(text);
}
inline std::string intToString(int number) {
    return std::to_string(number);
}

// Splits the text at each of the separators, and appends the pieces to the list, even empty ones.
// Returns the size of the list, or 0 when there is no text or no separator.
int split_string(const std::wstring& text, const std::vector<std::wstring>& separators,
                 std::vector<std::wstring>& pieces);
// Like split_string() with one separator, but drops an empty last piece.
std::vector<std::wstring> splitString(const std::wstring& text, const std::wstring& separator);

// A printf for wide texts. %s, %S and %ls take a wide text. A number can have one flag, and then a
// width of up to two digits, or a width and a precision of at most one digit each. Floats are
// printed in single precision, and %c writes the low byte of its argument. An unknown conversion
// takes no argument and only loses its percent sign: %ld gives "ld".
enum fmt_arg_type {
    NoArgument = 0,
    FloatArgument = 1,
    IntegerArgument = 2,
    CharacterArgument = 4,
    Int64Argument = 5
};
int xfind_fmt_tag(std::string& tag, const wchar_t* format, fmt_arg_type& type);
int vsnwprintf_x(wchar_t* out, int capacity, const wchar_t* format, va_list arguments);
int SprintfW(wchar_t* out, int capacity, const wchar_t* format, ...);
int FormatString(std::wstring& out, const wchar_t* format, ...);  // at most 1023 characters

// Sorts texts in the order that the process's locale defines.
struct ComparePinyin {
    uint32_t descending = 0;
    bool operator()(const std::wstring& a, const std::wstring& b) const {
        const int order = std::wcscoll(a.c_str(), b.c_str());
        return descending ? order > 0 : order < 0;
    }
};

}  // namespace StringCover

using StringCover::encode;
using StringCover::encoded_size;
using StringCover::fmt_arg_type;
using StringCover::utf_length;

inline std::string SHARE_Wstring2String(const std::wstring& text) {
    return StringCover::SUNWstring2String(text);
}
inline std::wstring SHARE_String2Wstring(const std::string& text) {
    return StringCover::SUNString2Wstring(text);
}

// Convert as much as fits into the capacity, and return the number of units written. Unlike
// encode(), utf8toutf16 stops at a character beyond U+FFFF and at a byte that cannot begin a
// character.
size_t utf8toutf16(const char* source, size_t size, wchar_t* out, size_t capacity);
size_t utf16toutf8(const wchar_t* source, size_t count, char* out, size_t capacity);

// A second printf, which the program does not call. Unlike the one in the namespace StringCover, it
// takes a narrow text for %s, and it knows %lld for 64-bit numbers.
int xfind_fmt_tag(std::string& tag, const wchar_t* format, fmt_arg_type& type);
int vsnwprintf_x(wchar_t* out, int capacity, const wchar_t* format, va_list arguments);
int SprintfW(wchar_t* out, int capacity, const wchar_t* format, ...);
int FormatString(std::wstring& out, const wchar_t* format, ...);

// The number at the start of a text; 0 when there is none.
inline int _wtoi(const wchar_t* text) {
    return ScanNumber<int>(text);
}
inline float _wtof(const wchar_t* text) {
    return ScanNumber<float>(text);
}
inline long long _wtoi64(const wchar_t* text) {
    return ScanNumber<long long>(text);
}
inline long _wtol(const wchar_t* text) {
    return ScanNumber<long>(text);
}
inline unsigned long _wtou(const wchar_t* text) {
    return ScanNumber<unsigned long>(text);
}

namespace BWLD_UTILS {
inline int char2int(char byte) {
    return static_cast<signed char>(byte);
}
}  // namespace BWLD_UTILS
