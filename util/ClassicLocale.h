#pragma once

#include <clocale>

// While such an object lives, the calling thread reads and writes numbers in the "C" locale,
// whatever locale the process has.
class ClassicLocale {
public:
    ClassicLocale() : m_before(uselocale(Classic())) {}
    ~ClassicLocale() { uselocale(m_before); }
    ClassicLocale(const ClassicLocale&) = delete;
    ClassicLocale& operator=(const ClassicLocale&) = delete;

private:
    static locale_t Classic() {
        static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
        return locale;
    }

    locale_t m_before;
};
