#include "net/Marshal.h"

#include <gtest/gtest.h>

#include <climits>
#include <list>
#include <map>
#include <set>
#include <vector>

#include "tests/net/Bytes.h"

namespace {

using ZERU::Marshal;
using ZERU::Octets;
using Stream = Marshal::OctetsStream;

struct Troop {
    int32_t hero = 0;
    int8_t place = 0;
    std::wstring note;

    template <class Archive> void fields(Archive& a) { a(hero, place, note); }
    bool operator==(const Troop& o) const {
        return hero == o.hero && place == o.place && note == o.note;
    }
};

template <class T> void expectWire(const T& value, const std::string& bytes) {
    SCOPED_TRACE(bytes);
    Stream out;
    out << value;
    EXPECT_EQ(toHex(out), bytes);

    Stream in{fromHex(bytes)};
    T back{};
    in >> back;
    EXPECT_EQ(back, value);
    EXPECT_TRUE(in.eos());
}

TEST(Marshal, WireForms) {
    expectWire(int8_t(-2), "FE");
    expectWire(uint8_t(255), "FF");
    expectWire(true, "01");
    expectWire(int16_t(1), "00 01");
    expectWire(int32_t(-2), "FF FF FF FE");
    expectWire(int64_t(1), "00 00 00 00 00 00 00 01");
    expectWire(1.0f, "3F 80 00 00");
    expectWire(-2.0, "C0 00 00 00 00 00 00 00");
    expectWire(fromHex("AA BB"), "02 AA BB");
    expectWire(std::wstring(L"AB"), "04 41 00 42 00");
    expectWire(std::wstring(L"\u4E2D"), "02 2D 4E");
    expectWire(Troop{7, 3, L"A"}, "00 00 00 07 03 02 41 00");
    expectWire(std::list<int8_t>{1, -1}, "02 01 FF");
    expectWire(std::set<int16_t>{2, 1}, "02 00 01 00 02");
    expectWire(std::vector<Octets>{fromHex("AA"), {}}, "02 01 AA 00");
    expectWire(std::map<int, int>{{2, 5}, {1, 7}},
               "02 00 00 00 01 00 00 00 07 00 00 00 02 00 00 00 05");
    expectWire(std::map<int8_t, std::vector<Troop>>{{1, {Troop{}}}}, "01 01 01 00 00 00 00 00 00");
}

TEST(Marshal, CompactUnsigned) {
    const std::pair<uint32_t, const char*> cases[] = {
        {0, "00"},
        {0x7F, "7F"},
        {0x80, "80 80"},
        {0x3FFF, "BF FF"},
        {0x4000, "C0 00 40 00"},
        {0x1FFFFFFF, "DF FF FF FF"},
        {0x20000000, "E0 20 00 00 00"},
        {0xFFFFFFFF, "E0 FF FF FF FF"},
    };
    for (auto [value, bytes] : cases) {
        EXPECT_EQ(toHex(Stream().compact_uint32(value)), bytes);
        EXPECT_EQ(Stream(fromHex(bytes)).uncompact_uint32(), value);
    }
}

TEST(Marshal, CompactSigned) {
    const std::pair<int32_t, const char*> cases[] = {
        {0, "00"},
        {63, "3F"},
        {-63, "7F"},
        {64, "80 40"},
        {-64, "A0 40"},
        {0x1FFF, "9F FF"},
        {-0x1FFF, "BF FF"},
        {0x2000, "C0 00 20 00"},
        {-0x2000, "D0 00 20 00"},
        {0x0FFFFFFF, "CF FF FF FF"},
        {-0x0FFFFFFF, "DF FF FF FF"},
        {0x10000000, "E0 10 00 00 00"},
        {INT_MAX, "E0 7F FF FF FF"},
        {INT_MIN, "F0 80 00 00 00"},
    };
    for (auto [value, bytes] : cases) {
        EXPECT_EQ(toHex(Stream().compact_sint32(value)), bytes);
        EXPECT_EQ(Stream(fromHex(bytes)).uncompact_sint32(), value);
    }
}

template <class T> void expectRefused(const std::string& bytes, size_t position = 0) {
    SCOPED_TRACE(bytes);
    Stream in{fromHex(bytes)};
    T value{};
    EXPECT_THROW(in >> value, Marshal::Exception);
    EXPECT_EQ(in.position(), position);
}

TEST(Marshal, RefusesWhatIsCutShortOrTooLong) {
    expectRefused<int32_t>("01 02 03");
    expectRefused<Octets>("");
    expectRefused<Octets>("80");
    expectRefused<Octets>("E0 00 00 00");
    expectRefused<Octets>("03 01 02");
    expectRefused<Octets>("E0 FF FF FF FF 01");
    expectRefused<std::wstring>("03 41 00 42");
    expectRefused<std::vector<int>>("E0 FF FF FF FF 01", 5);
    expectRefused<std::vector<int>>("02 00 00 00 01 00", 5);
}

TEST(Marshal, FirstOfTwoEqualKeysStays) {
    Stream in{fromHex("02 01 0A 01 0B")};
    std::map<int8_t, int8_t> read;
    in >> read;
    EXPECT_EQ(read, (std::map<int8_t, int8_t>{{1, 10}}));
}

TEST(Marshal, CommitLetsGoOfManyBytesOnly) {
    for (size_t consumed : {0x3FFF, 0x4000}) {
        Stream stream{Octets().resize(0x5000)};
        std::vector<char> sink(consumed);
        stream.pop_byte(sink.data(), consumed);
        size_t left = stream.left();
        stream >> Marshal::Begin;
        stream >> Marshal::Commit;
        stream >> Marshal::Rollback;  // must return to the next unread byte
        EXPECT_EQ(stream.left(), left);
        EXPECT_EQ(stream.size(), consumed == 0x4000 ? left : 0x5000);
    }
}

TEST(Marshal, RollbackReturnsToTheMark) {
    Stream stream{fromHex("01 02 03")};
    int8_t value = 0;
    stream >> value;
    stream >> Marshal::Begin;
    stream >> value;
    stream >> Marshal::Rollback;
    stream >> value;
    EXPECT_EQ(value, 2);

    stream = Stream(stream);  // a copy made by the constructor is read from the start
    stream >> value;
    EXPECT_EQ(value, 1);

    stream.clear();
    stream >> Marshal::Rollback;  // the mark is beyond the end now
    EXPECT_THROW(stream >> value, Marshal::Exception);
}

TEST(Marshal, ChangedBytesNeverLeaveThePositionBehindTheirEnd) {
    ZERU::Marshal::OctetsStream stream(fromHex("01 02 03 04"));
    stream.insert(stream.begin() + 1, "\x09", 1);
    int32_t number = 0;
    stream >> number;
    EXPECT_EQ(number, 0x01090203);

    stream.erase(stream.begin(), stream.begin() + 3);
    EXPECT_EQ(toHex(stream), "03 04");
    EXPECT_THROW(stream >> number, ZERU::Marshal::Exception);

    ZERU::Marshal::OctetsStream other(fromHex("07"));
    other.swap(stream);
    EXPECT_EQ(toHex(other), "03 04");
    EXPECT_THROW(stream >> number, ZERU::Marshal::Exception);
}

}  // namespace
