// Works like std::from_chars, which cannot read floating-point numbers in many Android toolchains.
// Infinity and not-a-number are refused.
#pragma once

#include <charconv>

std::from_chars_result FromChars(const char* at, const char* end, float& number);
std::from_chars_result FromChars(const char* at, const char* end, double& number);

template <class Integer>
std::from_chars_result FromChars(const char* at, const char* end, Integer& number, int base = 10) {
    return std::from_chars(at, end, number, base);
}
