/*
 * Checks the calendar arithmetic and the texts for times. The functions for days and weeks take
 * milliseconds since 1970 and the zone as hours east of UTC, so they don't depend on the system's
 * settings. The texts for moments take seconds and follow the local zone of the process, which
 * their test sets and then removes again.
 */
#include "util/TimeText.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

using namespace BWLD_UTILS;

TEST(TimeText, DaysBeginAtMidnightOfTheZone) {
    // 16:00 UTC is midnight eight hours further east.
    const int64_t midnightInTheEast = 16 * HourMilliSeconds;
    EXPECT_FALSE(InTheSameDay(midnightInTheEast - 1, midnightInTheEast, 8));
    EXPECT_TRUE(InTheSameDay(midnightInTheEast - 1, midnightInTheEast, 0));
    EXPECT_EQ(GetDayFirstMilliSecond(100000000, 0), DayMilliSeconds);
    // 100000000 ms is 03:46:40 UTC on 2 January 1970, or 11:46:40 in zone 8, whose day began at
    // 16:00 UTC on 1 January.
    EXPECT_EQ(GetDayFirstMilliSecond(100000000, 8), midnightInTheEast);
}

TEST(TimeText, WeeksBeginOnMonday) {
    // 1 January 1970 was a Thursday, day 4, so the first Monday came four days later.
    const int64_t monday = 4 * DayMilliSeconds;
    EXPECT_EQ(GetCurrentWeekday(0, 0), 4);
    EXPECT_EQ(GetCurrentWeekday(monday, 0), 1);
    EXPECT_EQ(GetCurrentWeekday(monday - 1, 0), 7);
    EXPECT_EQ(GetWeekFirstMilliSecond(monday + HourMilliSeconds, 0), monday);
    EXPECT_EQ(GetWeekFirstMilliSecond(monday + HourMilliSeconds, 8), monday - 8 * HourMilliSeconds);
}

TEST(TimeText, Durations) {
    using namespace StringCover;
    EXPECT_EQ(intToTimeHMS(0), L"00:00");
    EXPECT_EQ(intToTimeHMS(125), L"02:05");
    EXPECT_EQ(intToTimeHMS(3725), L"01:02:05");
    EXPECT_EQ(intToTimeHMS(360000), L"100:00:00");
    EXPECT_EQ(intToTimeHMS1(125), L"00:02:05");
    EXPECT_EQ(int64_tToTimeDHMShort(86400 + 2 * 3600 + 180), L"1\u59292\u65F63\u5206");
}

TEST(TimeText, MomentsAreLocalAndGoBeyond2038) {
    // In this notation the sign is reversed: UTC-8 lies eight hours east of UTC, so 01:05 UTC
    // becomes 9:05.
    setenv("TZ", "UTC-8", 1);
    tzset();
    using namespace StringCover;
    const int64_t moment = 4102448700;  // 2100-01-01 01:05 UTC
    EXPECT_EQ(int64_tToDateTime(moment), L"2100-1-1");
    EXPECT_EQ(int64_tToPrecisionTime(moment), L"2100-1-1  9:05");
    EXPECT_EQ(int64_tToPrecisionTime(moment + 600), L"2100-1-1  9:15");
    EXPECT_EQ(int64_tToPrecisionTime3(moment), L"diansha  9:05");
    unsetenv("TZ");
    tzset();
}
