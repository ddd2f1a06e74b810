// Functions of the C library for zero-terminated wide texts, with "_x" at the end of their names.
// Only the letters A to Z have a lower and an upper case here.
#pragma once

#include <cstring>
#include <cwchar>

constexpr wchar_t tolower_x(wchar_t unit) {
    return unit >= L'A' && unit <= L'Z' ? unit - L'A' + L'a' : unit;
}

// These change the text in place, and return it.
wchar_t* tolower_x(wchar_t* text);
wchar_t* toupper_x(wchar_t* text);

// These return the difference between the first two units that differ, and 0 for equal texts.
// wcscasecmp_x() and wcsncasecmp_x() ignore the case. `count` is the most units to compare.
int wcscmp_x(const wchar_t* a, const wchar_t* b);
int wcscasecmp_x(const wchar_t* a, const wchar_t* b);
int wcsncasecmp_x(const wchar_t* a, const wchar_t* b, size_t count);

// clang-format off
inline size_t wcslen_x(const wchar_t* text) { return std::wcslen(text); }
inline size_t wcsnlen_x(const wchar_t* text, size_t count) { return wcsnlen(text, count); }
inline size_t wcscspn_x(const wchar_t* text, const wchar_t* set) { return std::wcscspn(text, set); }
inline const wchar_t* wcschr_x(const wchar_t* text, wchar_t unit) { return std::wcschr(text, unit); }
inline const wchar_t* wcsstr_x(const wchar_t* text, const wchar_t* part) { return std::wcsstr(text, part); }
inline wchar_t* wcscat_x(wchar_t* to, const wchar_t* from) { return std::wcscat(to, from); }
inline wchar_t* wcsncat_x(wchar_t* to, const wchar_t* from, size_t count) { return std::wcsncat(to, from, count); }
inline wchar_t* wcsncpy_x(wchar_t* to, const wchar_t* from, size_t count) { return std::wcsncpy(to, from, count); }
inline wchar_t* wcpcpy_x(wchar_t* to, const wchar_t* from) { return wcpcpy(to, from); }
inline wchar_t* wcpncpy_x(wchar_t* to, const wchar_t* from, size_t count) { return wcpncpy(to, from, count); }
// The caller frees the copy with free().
inline wchar_t* wcsdup_x(const wchar_t* text) { return wcsdup(text); }
// clang-format on
inline const wchar_t* wcschrnul_x(const wchar_t* text, wchar_t unit) {
    const wchar_t* found = std::wcschr(text, unit);
    return found ? found : text + std::wcslen(text);
}
