// std::from_chars for all numbers. The C++ library of many Android toolchains cannot read fractions
// with its own version. Infinity and not-a-number are refused.
#pragma once

#include <charconv>

std::from_chars_result FromChars(const char* at, const char* end, float& number);
std::from_chars_result FromChars(const char* at, const char* end, double& number);

template <class Integer>
std::from_chars_result FromChars(const char* at, const char* end, Integer& number, int base = 10) {
    return std::from_chars(at, end, number, base);
}
