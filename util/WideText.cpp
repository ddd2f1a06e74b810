#include "util/WideText.h"

#include <cstdint>

namespace {

template <class Fold> int Compare(const wchar_t* a, const wchar_t* b, size_t count, Fold fold) {
    for (; count > 0; --count, ++a, ++b) {
        const int difference = fold(*a) - fold(*b);
        if (difference != 0 || *a == 0) return difference;
    }
    return 0;
}

wchar_t AsItIs(wchar_t unit) {
    return unit;
}

}  // namespace

int wcscmp_x(const wchar_t* a, const wchar_t* b) {
    return Compare(a, b, SIZE_MAX, AsItIs);
}

int wcscasecmp_x(const wchar_t* a, const wchar_t* b) {
    return Compare(a, b, SIZE_MAX, tolower_x);
}

int wcsncasecmp_x(const wchar_t* a, const wchar_t* b, size_t count) {
    return Compare(a, b, count, tolower_x);
}
