// Calculates with days and weeks, and turns times into texts. The functions for days and weeks take
// milliseconds since 1970-01-01 00:00 UTC. Those for texts take seconds, unless the parameter is
// called `minutes`.
#pragma once

#include <cstdint>
#include <ctime>
#include <string>

// `hourOffset` is how many hours the time zone lies east of UTC. A day begins at midnight in that
// zone, and a week on Monday.
namespace BWLD_UTILS {

constexpr int64_t HourMilliSeconds = 3600000;
constexpr int64_t DayMilliSeconds = 24 * HourMilliSeconds;
constexpr int64_t WeekMilliSeconds = 7 * DayMilliSeconds;

constexpr int64_t GetCurrentDay(int64_t time, int hourOffset) {
    return (time / HourMilliSeconds + hourOffset) / 24;
}
constexpr bool InTheSameDay(int64_t a, int64_t b, int hourOffset) {
    return GetCurrentDay(a, hourOffset) == GetCurrentDay(b, hourOffset);
}
constexpr int64_t GetDayFirstMilliSecond(int64_t time, int hourOffset) {
    return time - (time + hourOffset * HourMilliSeconds) % DayMilliSeconds;
}
constexpr int64_t GetWeekFirstMilliSecond(int64_t time, int hourOffset) {
    // The first of January 1970 was a Thursday, three days into its week.
    const int64_t sinceMonday = time + hourOffset * HourMilliSeconds + 3 * DayMilliSeconds;
    return time - sinceMonday % WeekMilliSeconds;
}
// Monday is 1, Sunday 7.
constexpr int64_t GetCurrentWeekday(int64_t time, int hourOffset) {
    return (time - GetWeekFirstMilliSecond(time, hourOffset)) / DayMilliSeconds + 1;
}

// Converts a time to the device's time zone, also after 2038.
std::tm LocalTime(int64_t seconds);

}  // namespace BWLD_UTILS

namespace StringCover {

// These turn a duration into a text, as shown beside them.
std::wstring intToTimeHMS(int seconds);               // 02:05, and 01:02:05 from an hour on
std::wstring intToTimeHMS1(int seconds);              // 00:02:05
std::wstring int64_tToTimeDHM(int64_t seconds);       // message 351 with days, hours and minutes
std::wstring int64_tToTimeDHMShort(int64_t seconds);  // 1天2时3分
std::wstring int64_tToTimeHM(int64_t minutes);        // 2时3分

// These turn a moment into a text, in the device's time zone.
std::wstring int64_tToDateTime(int64_t seconds);        // 2013-5-9
std::wstring int64_tToPrecisionTime(int64_t seconds);   // 2013-5-9  9:05
std::wstring int64_tToClockTime(int64_t seconds);       // 9:05
std::wstring int64_tToPrecisionTime3(int64_t seconds);  // diansha  9:05

}  // namespace StringCover
