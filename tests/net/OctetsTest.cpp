#include "net/Octets.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace {

using ZERU::Octets;

Octets octets(const std::string& text) {
    return {text.data(), text.size()};
}
std::string text(const Octets& octets) {
    return {octets.begin(), octets.end()};
}

TEST(Octets, CopyKeepsItsBytesWhateverIsDoneToTheOther) {
    struct Case {
        const char* what;
        void (*change)(Octets&);
        std::string after;
    };
    const Case cases[] = {
        {"write", [](Octets& o) { *o.begin() = 'X'; }, "Xbcdef"},
        {"clear", [](Octets& o) { o.clear(); }, ""},
        {"erase the front", [](Octets& o) { o.erase(0, 2); }, "cdef"},
        {"erase a range", [](Octets& o) { o.erase(o.begin() + 1, o.end()); }, "a"},
        {"insert", [](Octets& o) { o.insert(o.begin() + 1, "123", 3); }, "a123bcdef"},
        {"replace", [](Octets& o) { o.replace("new", 3); }, "new"},
        {"replace by a part", [](Octets& o) { o.replace(o.begin() + 1, 4); }, "bcde"},
        {"insert a range", [](Octets& o) { o.insert(o.begin(), o.begin() + 4, o.end()); },
         "efabcdef"},
        {"make of a range", [](Octets& o) { o = Octets(o.begin() + 2, o.end()); }, "cdef"},
        {"shrink", [](Octets& o) { o.resize(3); }, "abc"},
        {"extend", [](Octets& o) { *o.extend(1) = '!'; }, "abcdef!"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Octets first = octets("abcdef");
        Octets second = first;
        c.change(second);
        EXPECT_EQ(text(first), "abcdef");
        EXPECT_EQ(text(second), c.after);
    }
}

TEST(Octets, OnlyHolderWritesInPlace) {
    Octets alone = octets("abc");
    const uint8_t* before = std::as_const(alone).begin();
    *alone.begin() = 'X';
    EXPECT_EQ(std::as_const(alone).begin(), before);
}

TEST(Octets, CapacityIsExactAtFirstAndGrowsToPowersOfTwo) {
    EXPECT_EQ(Octets().reserve(1).capacity(), 16u);
    EXPECT_EQ(Octets().reserve(17).capacity(), 32u);
    EXPECT_EQ(Octets().reserve(8193).capacity(), 16384u);

    Octets full(100);
    EXPECT_EQ(full.capacity(), 100u);
    full.resize(100).insert(full.end(), "x", 1);
    EXPECT_EQ(full.capacity(), 128u);
    EXPECT_EQ(full.clear().capacity(), 128u);
}

TEST(Octets, TakesItsOwnBytes) {
    Octets doubled = octets("0123456789abcdef");  // full, so insert() needs a larger block
    doubled.insert(doubled.begin() + 4, std::as_const(doubled).begin() + 2, 14);
    EXPECT_EQ(text(doubled),
              "0123"
              "23456789abcdef"
              "456789abcdef");
}

TEST(Octets, RefusesSizesThatWouldWrap) {
    Octets some = octets("abc");
    EXPECT_THROW(some.reserve(SIZE_MAX / 2 + 1), std::length_error);
    EXPECT_THROW(some.extend(SIZE_MAX - 1), std::length_error);
    EXPECT_EQ(text(some), "abc");
}

// Without a sanitizer, this test finds a race only by chance.
TEST(Octets, CopiesMayLiveOnSeveralThreads) {
    const Octets shared = octets("shared between threads");
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([copy = shared] {
            for (int round = 0; round < 2000; ++round) {
                Octets mine = copy;
                Octets empty;
                if (round % 2) *mine.begin() = uint8_t(round);
                mine.swap(empty);
            }
        });
    }
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(text(shared), "shared between threads");
}

TEST(Octets, ReplacingKeepsTheCapacity) {
    Octets buffer(8192);
    EXPECT_EQ(text(buffer.replace("abc", 3)), "abc");
    EXPECT_EQ(buffer.capacity(), 8192u);
}

}  // namespace
