/*
 * Reads a floating-point number by copying the plain decimal characters at the start of the range
 * and passing the copy to strtof or strtod in the "C" locale. Both overloads share one template,
 * which sets the number only on success.
 */
#include "util/FromChars.h"

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdlib>
#include <string>

#include "util/ClassicLocale.h"

namespace {

// Whether a plain decimal fraction can have this character. The C library would also read spaces,
// hexadecimal numbers and words such as "inf".
bool isPlain(char c) {
    return (c >= '0' && c <= '9') || c == '.' || c == 'e' || c == 'E' || c == '+' || c == '-';
}

template <class Number> std::from_chars_result ReadFraction(const char* at, const char* end,
                                                            Number& number,
                                                            Number (*read)(const char*, char**)) {
    // The C functions need a terminating zero, which the range may lack. From "1.5;2" only "1.5"
    // is copied.
    const std::string text(at, std::find_if_not(at, end, isPlain));
    char* behind = nullptr;
    const ClassicLocale classic;
    errno = 0;
    const Number value = read(text.c_str(), &behind);
    const auto length = behind - text.c_str();
    // The C functions accept a leading plus, but std::from_chars does not.
    if (length == 0 || text[0] == '+') return {at, std::errc::invalid_argument};
    // ERANGE may also come with a tiny value that is not zero; that one is kept. "1e999" becomes
    // infinite and is refused.
    if (errno == ERANGE && (value == 0 || std::isinf(value)))
        return {at + length, std::errc::result_out_of_range};
    number = value;
    return {at + length, std::errc()};
}

}  // namespace

std::from_chars_result FromChars(const char* at, const char* end, float& number) {
    return ReadFraction(at, end, number, std::strtof);
}

std::from_chars_result FromChars(const char* at, const char* end, double& number) {
    return ReadFraction(at, end, number, std::strtod);
}
