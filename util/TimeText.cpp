/*
 * Turns durations and moments into texts. Durations are split by division and remainder, and what
 * is smaller than the last unit shown is dropped. Moments first pass through LocalTime(), which
 * yields the calendar fields. Longer texts are built from shorter ones, as when
 * int64_tToPrecisionTime() joins a date and a clock time.
 */
#include "util/TimeText.h"

#include <limits>

#include "util/MessageText.h"

namespace BWLD_UTILS {

// A time_t of 32 bits ends in 2038. For a later time, this looks up the date 28 years before (or a
// multiple of that) and adds the years again. Until 2100, the calendar repeats every 28 years.
std::tm LocalTime(int64_t seconds) {
    constexpr int64_t Last = std::numeric_limits<std::time_t>::max();
    // 28 years have 7 leap days, which makes 10227 days or exactly 1461 weeks, so the weekday
    // stays right too.
    constexpr int64_t Cycle = int64_t{28 * 365 + 7} * 24 * 60 * 60;
    // Rounds up, so that the time looked up is not after Last. With 32 bits, 2147483648 gives one
    // cycle and is looked up in January 2010. With 64 bits, this is 0 for every time.
    const int64_t cycles = seconds > Last ? (seconds - Last - 1) / Cycle + 1 : 0;
    const auto known = static_cast<std::time_t>(seconds - cycles * Cycle);
    std::tm local{};
    localtime_r(&known, &local);
    local.tm_year += static_cast<int>(28 * cycles);
    return local;
}

}  // namespace BWLD_UTILS

namespace StringCover {

using BWLD_UTILS::LocalTime;

namespace {

constexpr int MessageDaysHoursMinutes = 351;

template <class... Values> std::wstring Format(const wchar_t* format, Values... values) {
    std::wstring text;
    FormatString(text, format, values...);
    return text;
}

// A number from 100 on keeps all its digits: 123 gives "12" and "3".
std::wstring TwoDigits(int number) {
    return Format(L"%d%d", number / 10, number % 10);
}

}  // namespace

std::wstring intToTimeHMS(int seconds) {
    if (seconds / 3600 > 0) return intToTimeHMS1(seconds);
    return TwoDigits(seconds % 3600 / 60) + L":" + TwoDigits(seconds % 60);
}

std::wstring intToTimeHMS1(int seconds) {
    return TwoDigits(seconds / 3600) + L":" + TwoDigits(seconds % 3600 / 60) + L":" +
           TwoDigits(seconds % 60);
}

// For example, 93784 seconds are 1 day, 2 hours and 3 minutes, and the last 4 seconds are dropped.
std::wstring int64_tToTimeDHM(int64_t seconds) {
    return getMessageString(MessageDaysHoursMinutes, NumTowstring(seconds / 86400),
                            NumTowstring(seconds % 86400 / 3600),
                            NumTowstring(seconds % 3600 / 60));
}

std::wstring int64_tToTimeDHMShort(int64_t seconds) {
    return NumTowstring(seconds / 86400) + L"天" + NumTowstring(seconds % 86400 / 3600) + L"时" +
           NumTowstring(seconds % 3600 / 60) + L"分";
}

std::wstring int64_tToTimeHM(int64_t minutes) {
    return NumTowstring(minutes / 60) + L"时" + NumTowstring(minutes % 60) + L"分";
}

std::wstring int64_tToDateTime(int64_t seconds) {
    const std::tm local = LocalTime(seconds);
    return Format(L"%d-%d-%d", local.tm_year + 1900, local.tm_mon + 1, local.tm_mday);
}

std::wstring int64_tToPrecisionTime(int64_t seconds) {
    return int64_tToDateTime(seconds) + L"  " + int64_tToClockTime(seconds);
}

std::wstring int64_tToClockTime(int64_t seconds) {
    const std::tm local = LocalTime(seconds);
    return Format(L"%d:%.2d", local.tm_hour, local.tm_min);
}

std::wstring int64_tToPrecisionTime3(int64_t seconds) {
    const std::tm local = LocalTime(seconds);
    // %2d fills up with a space and %02d with a zero.
    return Format(L"diansha %2d:%02d", local.tm_hour, local.tm_min);
}

}  // namespace StringCover
