#include "pfs/CStringHelper.h"

#include <gtest/gtest.h>

using PFSX::CStringHelper;

TEST(CStringHelper, HashesAreWrittenLowestByteFirst) {
    EXPECT_EQ(CStringHelper::Hash2String(0x0123456789ABCDEF), L"efcdab8967452301");
    EXPECT_EQ(CStringHelper::String2Hash(L"EFcdab8967452301"), 0x0123456789ABCDEFu);
    EXPECT_EQ(CStringHelper::String2Hash(L"ff01"), 0x01FFu);
}

TEST(CStringHelper, DataOfAnOddNumberOfDigits) {
    EXPECT_EQ(CStringHelper::String2Data(L"abc"), PFS::CDataBlock("\xAB\x0C", 2));
    EXPECT_TRUE(CStringHelper::String2Data(L"").empty());
}

TEST(CStringHelper, FileSizesHave64Bits) {
    EXPECT_EQ(CStringHelper::String2FileSize(L" 18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(CStringHelper::FileSize2String(UINT64_MAX), L"18446744073709551615");
}
