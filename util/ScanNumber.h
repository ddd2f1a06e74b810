// Reads a number from the beginning of a text, as the C library's scanf does for "%d", "%u" and
// "%f". Leading spaces and a sign are allowed, and anything after the number is ignored. A text
// that does not begin with a number gives 0. A signed integer that is out of range becomes the
// largest or smallest one of its type. The locale has no influence.
#pragma once

#include <limits>
#include <string_view>
#include <type_traits>

float ScanFloat(std::wstring_view text);

template <class Number> Number ScanNumber(std::wstring_view text) {
    if constexpr (std::is_floating_point_v<Number>) {
        return ScanFloat(text);
    } else {
        using Unsigned = std::make_unsigned_t<Number>;
        size_t at = 0;
        while (at < text.size() && (text[at] == L' ' || (text[at] >= L'\t' && text[at] <= L'\r')))
            ++at;
        const bool negative = at < text.size() && text[at] == L'-';
        if (negative || (at < text.size() && text[at] == L'+')) ++at;

        Unsigned limit = std::numeric_limits<Number>::max();
        if (std::is_signed_v<Number> && negative) ++limit;
        Unsigned value = 0;
        for (; at < text.size() && text[at] >= L'0' && text[at] <= L'9'; ++at) {
            const auto digit = static_cast<Unsigned>(text[at] - L'0');
            if (value > (limit - digit) / 10)
                return static_cast<Number>(negative && std::is_signed_v<Number> ? 0 - limit
                                                                                : limit);
            value = value * 10 + digit;
        }
        return static_cast<Number>(negative ? 0 - value : value);
    }
}
