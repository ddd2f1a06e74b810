/*
 * Checks that data blocks share their bytes until one of them is changed, and that sizes are
 * checked before memory is touched. A copy starts with the same pointer as its original, and a
 * changing call separates the two. The tests compare contents through the const `GetData`, because
 * the other overload counts as a write.
 */
#include "pfs/CDataBlock.h"

#include <gtest/gtest.h>

#include <cstring>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace PFS {
namespace {

std::string Text(const CDataBlock& block) {
    return {reinterpret_cast<const char*>(block.GetData()), block.GetSize()};
}

TEST(DataBlock, CopiesPartWhenOneOfThemWrites) {
    const std::vector<void (*)(CDataBlock&)> writes = {
        [](CDataBlock& block) { block.GetData()[0] = 'x'; },
        [](CDataBlock& block) { block.Append("more", 4); },
        [](CDataBlock& block) { block.Resize(2); },
        [](CDataBlock& block) { block.Assign("other", 5); },
        [](CDataBlock& block) { block.Clear(); },
    };
    for (size_t i = 0; i < writes.size(); ++i) {
        const CDataBlock original("text", 4);
        CDataBlock copy = original;
        // Without `as_const` this call would choose the writable `GetData`, which gives the copy
        // bytes of its own, and the pointers would differ.
        EXPECT_EQ(std::as_const(copy).GetData(), original.GetData());
        writes[i](copy);
        EXPECT_EQ(Text(original), "text") << i;
        EXPECT_NE(copy, original) << i;
    }
}

TEST(DataBlock, TakesBytesOfItsOwn) {
    CDataBlock block("abcd", 4);
    // The source lies inside the block that grows, so the old bytes must live until they are
    // copied. A size n becomes 2n - 1: 4, 7, 13, 25 and so on, up to 3 * 1024 + 1 after ten
    // rounds.
    for (int i = 0; i < 10; ++i)
        block.Append(std::as_const(block).GetData() + 1, block.GetSize() - 1);
    EXPECT_EQ(block.GetSize(), 3u * 1024 + 1);
    EXPECT_EQ(Text(block).substr(0, 13), "abcdbcdbcdbcd");
    block.Assign(std::as_const(block).GetData() + 2, 2);
    EXPECT_EQ(Text(block), "cd");
}

TEST(DataBlock, NewBytesAreZero) {
    CDataBlock block("abcd", 4);
    // Shrinking may keep the memory, so growing again has to clear it. Otherwise "bcd" would come
    // back.
    block.Resize(1);
    block.Resize(4);
    EXPECT_EQ(Text(block), std::string("a\0\0\0", 4));
}

TEST(DataBlock, RefusesImpossibleSizes) {
    CDataBlock block("abcd", 4);
    EXPECT_THROW(block.Resize(0xFFFFFFFF), std::invalid_argument);
    EXPECT_THROW(block.Reserve(size_t(-1)), std::invalid_argument);
    // With a 32-bit size_t the value 1 << 32 would wrap to 0, which is a valid size.
    if (sizeof(size_t) > 4) {
        EXPECT_THROW(block.Resize(size_t(uint64_t{1} << 32)), std::length_error);
    }
    // 4 + 0xFFFFFFFC is exactly 1 << 32 and would wrap to 0 in 32 bits. The check must precede the
    // copying, because the source does not have that many bytes.
    EXPECT_THROW(block.Append("", 0xFFFFFFFC), std::length_error);
    EXPECT_EQ(Text(block), "abcd");
}

TEST(DataBlock, CopiesLiveOnSeveralThreads) {
    const CDataBlock shared("text", 4);
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([copy = shared]() mutable {
            for (int i = 0; i < 1000; ++i) {
                CDataBlock own = copy;
                // The first write separates `own` from bytes that the other threads share as well,
                // so the count of sharers changes on several threads at once.
                own.GetData()[0] = 'n';
                copy = CDataBlock(own);
            }
        });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(Text(shared), "text");
}

}  // namespace
}  // namespace PFS
