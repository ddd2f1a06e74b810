#include "util/TimeText.h"

#include <ctime>

#include "util/MessageText.h"

namespace StringCover {

namespace {

constexpr int MessageDaysHoursMinutes = 351;

template <class... Values> std::wstring Format(const wchar_t* format, Values... values) {
    std::wstring text;
    FormatString(text, format, values...);
    return text;
}

std::wstring TwoDigits(int number) {
    return Format(L"%d%d", number / 10, number % 10);
}

std::tm LocalTime(int64_t seconds) {
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    return local;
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
    return Format(L"diansha %2d:%02d", local.tm_hour, local.tm_min);
}

}  // namespace StringCover
