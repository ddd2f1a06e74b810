/*
 * Compares wide texts and changes their case in place. The public functions choose a fold, such as
 * Lower(), and Compare() or Change() applies it to one unit after another. Upper() changes just a
 * to z.
 */
#include "util/WideText.h"

#include <cstdint>

namespace {

template <class Fold> int Compare(const wchar_t* a, const wchar_t* b, size_t count, Fold fold) {
    for (; count > 0; --count, ++a, ++b) {
        const int difference = fold(*a) - fold(*b);
        // Testing `a` is enough: if only one text ends here, the difference is already not 0. So
        // "ab" comes before "abc".
        if (difference != 0 || *a == 0) return difference;
    }
    return 0;
}

wchar_t AsItIs(wchar_t unit) {
    return unit;
}

wchar_t Lower(wchar_t unit) {
    return tolower_x(unit);
}

wchar_t Upper(wchar_t unit) {
    return unit >= L'a' && unit <= L'z' ? unit - L'a' + L'A' : unit;
}

template <class Fold> wchar_t* Change(wchar_t* text, Fold fold) {
    for (wchar_t* unit = text; *unit != 0; ++unit) *unit = fold(*unit);
    return text;
}

}  // namespace

wchar_t* tolower_x(wchar_t* text) {
    return Change(text, Lower);
}

wchar_t* toupper_x(wchar_t* text) {
    return Change(text, Upper);
}

int wcscmp_x(const wchar_t* a, const wchar_t* b) {
    return Compare(a, b, SIZE_MAX, AsItIs);
}

int wcscasecmp_x(const wchar_t* a, const wchar_t* b) {
    return Compare(a, b, SIZE_MAX, Lower);
}

int wcsncasecmp_x(const wchar_t* a, const wchar_t* b, size_t count) {
    return Compare(a, b, count, Lower);
}
