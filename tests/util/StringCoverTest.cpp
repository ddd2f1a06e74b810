/*
 * Pins down how texts are converted between UTF-8, wide characters, server bytes and numbers, and
 * how they are formatted, split and compared. Global functions such as s2ws and FormatString have
 * relatives in StringCover that do similar work by other rules, so the tests show where the two
 * agree and where they must not be exchanged. Many cases fix limits and odd inputs, since callers
 * can come to depend on exactly these results.
 */
#include "util/StringCover.h"

#include <gtest/gtest.h>

#include "util/FromChars.h"
#include "util/WideText.h"

namespace {

using Pieces = std::vector<std::wstring>;

TEST(StringCover, Utf8PassesBothWays) {
    const std::wstring text = L"a\u00E9\u4E2D";
    EXPECT_EQ(ws2s(text), "a\xC3\xA9\xE4\xB8\xAD");
    EXPECT_EQ(s2ws("a\xC3\xA9\xE4\xB8\xAD"), text);
    EXPECT_EQ(ws2s(L"\U0001F600"), "\xF0\x9F\x98\x80");
    // The length is given so that the string really holds the 0, at which the conversion stops.
    EXPECT_EQ(ws2s(std::wstring(L"a\0b", 3)), "a");
    EXPECT_EQ(s2ws("a\xC0\x80z"), L"a") << "a 0 in two bytes";
}

TEST(StringCover, ConvertersDifferInWhatEndsAText) {
    // s2ws stops at a sequence of four bytes, though ws2s writes them; the dialogs' converter
    // reads it. A sequence that is cut short ends both. The bytes A9 A9 are no valid UTF-8, but
    // the dialogs' converter takes them for a pair: the low 5 bits of the first are 9, the low 6
    // bits of the second 41, and 9 * 64 + 41 is 0x269.
    struct {
        const char* bytes;
        const wchar_t* files;
        const wchar_t* dialogs;
    } const cases[] = {
        {"x\xF0\x9F\x98\x80y", L"x", L"x\U0001F600y"},
        {"x\xE4\xB8", L"x", L"x"},
        {"x\xA9\xA9y", L"x", L"x\u0269y"},
    };
    for (const auto& [bytes, files, dialogs] : cases) {
        EXPECT_EQ(s2ws(bytes), files) << bytes;
        EXPECT_EQ(StringCover::SUNString2Wstring(bytes), dialogs) << bytes;
    }
}

TEST(StringCover, FixedBuffersCutAtAWholeCharacter) {
    EXPECT_EQ(StringCover::SUNWstring2String(std::wstring(5000, L'a')).size(), 4096u);
    // Each character takes 3 bytes, so 1365 of them fill 4095 bytes, and the last byte stays
    // unused instead of holding a part of the next one.
    EXPECT_EQ(StringCover::SUNWstring2String(std::wstring(2000, L'\u4E2D')).size(), 4095u);
    EXPECT_EQ(StringCover::SUNString2Wstring(std::string(5000, 'a')).size(), 4096u);
}

TEST(StringCover, ServerTextsAreLittleEndianUnits) {
    // Two bytes make one unit with the low byte first, so 2D 4E is 0x4E2D. An odd number of bytes
    // throws.
    EXPECT_EQ(StringCover::OctectToWString(std::string("A\0\x2D\x4E", 4)), L"A\u4E2D");
    EXPECT_EQ(StringCover::OctectToWString(std::string()), L"");
    EXPECT_THROW(StringCover::OctectToWString(std::string("A\0B", 3)), ZERU::MarshalException);
}

TEST(StringCover, FormatsLikeThePrintfOfTheDialogs) {
    std::wstring text;
    const auto format = [&](const wchar_t* form, auto... values) {
        const int count = StringCover::FormatString(text, form, values...);
        EXPECT_EQ(count, static_cast<int>(text.size()));
        return text;
    };
    EXPECT_EQ(format(L"%d:%.2d", 7, 5), L"7:05");
    EXPECT_EQ(format(L"%ls-%s", L"\u4E2D", L"b"), L"\u4E2D-b");
    EXPECT_EQ(format(L"%f", 0.1), L"0.100000");
    // 16777217 is 2^24 + 1, the first whole number that a float can't hold, so this shows that the
    // value passes through a float.
    EXPECT_EQ(format(L"%f", 16777217.0), L"16777216.000000");
    // Only the low byte 0x2D is left of the character, and that is "-".
    EXPECT_EQ(format(L"%c", 0x4E2D), L"-");
    // A form that is not known loses its "%" and is copied, without using up a value. A width of
    // two digits is known and one of three is not; in the next case the 1 is still there for %d
    // after %ld and %5s.
    EXPECT_EQ(format(L"100%% %12d|%123d", 5, 6), L"100%            5|123d");
    EXPECT_EQ(format(L"%ld %5s %d %", 1), L"ld 5s 1 ");
    EXPECT_EQ(format(L"%s", std::wstring(3000, L'x').c_str()).size(), 1023u);
}

TEST(StringCover, EnginePrintfTakesNarrowTextsAndLongNumbers) {
    std::wstring text;
    // Here %s takes a narrow text and %S a wide one, whereas %s is wide in
    // StringCover::FormatString.
    FormatString(text, L"%s %S %lld %d", "a", L"b", 1LL << 40, 3);
    EXPECT_EQ(text, L"a b 1099511627776 3");
}

TEST(StringCover, NumbersAreReadAsScanDoes) {
    struct {
        const wchar_t* text;
        int value;
    } const cases[] = {{L"  -7", -7},
                       {L"12abc", 12},
                       {L"abc", 0},
                       {L"", 0},
                       {L"+5", 5},
                       {L"- 5", 0},
                       {L"2147483647", 2147483647},
                       {L"2147483648", 2147483647},
                       {L"-2147483648", INT32_MIN},
                       {L"-99999999999999999999999", INT32_MIN}};
    for (const auto& [text, value] : cases) {
        EXPECT_EQ(_wtoi(text), value) << text;
        EXPECT_EQ(StringCover::WStrToNum<int>(text), value) << text;
    }
    EXPECT_EQ(_wtoi64(L"9223372036854775807"), INT64_MAX);
    EXPECT_EQ(ScanNumber<uint32_t>(L"4294967295"), UINT32_MAX);
    // For an unsigned type a minus sign wraps around, so -1 gives the same as a number that is too
    // large.
    EXPECT_EQ(ScanNumber<uint32_t>(L"-1"), UINT32_MAX);
    EXPECT_EQ(ScanNumber<uint32_t>(L"4294967296"), UINT32_MAX);
    EXPECT_EQ(_wtof(L" -0.1x"), -0.1f);
    EXPECT_EQ(_wtof(L"1.5e3,"), 1500.0f);
    EXPECT_EQ(_wtof(L"x"), 0.0f);
}

TEST(FromChars, FractionsHaveThePlainFormOnly) {
    constexpr double None = 42;
    constexpr std::errc Good{}, Bad = std::errc::invalid_argument,
                                TooFar = std::errc::result_out_of_range;
    const struct {
        std::string text;
        size_t length;
        std::errc error;
        double value;
    } cases[] = {
        {"-1.5e3,", 6, Good, -1500}, {".5", 2, Good, 0.5},        {"1.e", 2, Good, 1},
        {"0x10", 1, Good, 0},        {"1,5", 1, Good, 1},         {"1e-310", 6, Good, 1e-310},
        {"1e400", 5, TooFar, None},  {"1e-400", 6, TooFar, None}, {"", 0, Bad, None},
        {" 1", 0, Bad, None},        {"+1", 0, Bad, None},        {"-.", 0, Bad, None},
        {"inf", 0, Bad, None},       {"nan", 0, Bad, None},
    };
    for (const auto& [text, length, error, value] : cases) {
        // Starts at None for each case, so that an error is seen to leave the number alone, even
        // where the length shows that the digits were used up.
        double number = None;
        const auto result = FromChars(text.data(), text.data() + text.size(), number);
        EXPECT_EQ(result.ptr - text.data(), length) << text;
        EXPECT_EQ(result.ec, error) << text;
        EXPECT_EQ(number, value) << text;
    }
    // A float must be rounded once, and not to a double first.
    const std::string text = "1.00000005960464477540";
    // The text lies just above 1 + 2^-24, the middle between the floats 1 and 1 + 2^-23. As a
    // double it would become exactly that middle, and rounding again would go to the even
    // neighbour 1.
    float number = 0;
    FromChars(text.data(), text.data() + text.size(), number);
    EXPECT_EQ(number, 1 + std::numeric_limits<float>::epsilon());
}

TEST(StringCover, NumberTexts) {
    EXPECT_EQ(StringCover::NumTowstring(-1234567), L"-1234567");
    EXPECT_EQ(StringCover::NumTowstring(1.5f), L"1.5");
    EXPECT_EQ(StringCover::NumTowstring(1234567.0f), L"1.23457e+06");
    EXPECT_EQ(BWLD_UTILS::char2int('\x80'), -128);
}

TEST(StringCover, Splitting) {
    Pieces pieces{L"before"};
    // Pieces are appended to what the vector holds, and the 5 counts "before" along with the four
    // new ones.
    EXPECT_EQ(StringCover::split_string(L"a,b;;c", {L",", L";"}, pieces), 5);
    EXPECT_EQ(pieces, (Pieces{L"before", L"a", L"b", L"", L"c"}));
    pieces.clear();
    StringCover::split_string(L"a,", {L","}, pieces);
    EXPECT_EQ(pieces, (Pieces{L"a", L""}));
    pieces.clear();
    StringCover::split_string(L"a<br>b", {L"<", L"<br>"}, pieces);
    // Both separators match at the same place, and "<" wins over the longer one listed after it.
    EXPECT_EQ(pieces, (Pieces{L"a", L"br>b"}));
    EXPECT_EQ(StringCover::split_string(L"", {L","}, pieces), 0);
    // Unlike split_string, this drops the empty piece after a separator at the end, but it keeps
    // the one at the start.
    EXPECT_EQ(StringCover::splitString(L",a,b,", L","), (Pieces{L"", L"a", L"b"}));
}

TEST(WideText, OnlyAToZAreFolded) {
    EXPECT_EQ(wcscasecmp_x(L"ABCz", L"abcZ"), 0);
    EXPECT_NE(wcscasecmp_x(L"\u00C9", L"\u00E9"), 0);
    // The result is the difference of the first characters that differ, here the closing 0 minus
    // "c".
    EXPECT_EQ(wcscasecmp_x(L"ab", L"abc"), -L'c');
    EXPECT_EQ(wcsncasecmp_x(L"abX", L"ABy", 2), 0);
}

TEST(WideText, CaseChangesInPlaceFromAToZOnly) {
    // "@", "[", "`" and "{" are the direct neighbours of the two ranges of letters, so a limit
    // that is off by one would show.
    wchar_t text[] = L"@Az[`aZ{\u00C9";
    EXPECT_STREQ(tolower_x(text), L"@az[`az{\u00C9");
    toupper_x(text);
    EXPECT_STREQ(text, L"@AZ[`AZ{\u00C9");
}

}  // namespace
