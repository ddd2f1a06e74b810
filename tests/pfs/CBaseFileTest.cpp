/*
 * Drives the in-memory files through runs of seeks, reads and writes and compares positions,
 * contents and errors with fixed values. The calls within a test share one file object, so an
 * expectation depends on the position that the steps before it left behind. `Text` turns an image
 * into a string with an explicit length, which keeps zero bytes comparable.
 */
#include "pfs/CBaseFile.h"

#include <gtest/gtest.h>

#include "pfs/CEnv.h"

namespace PFS {
namespace {

std::string Text(const CImageData& image) {
    return {reinterpret_cast<const char*>(image.GetData()), size_t(image.GetSize())};
}

TEST(ImageFile, SeekStaysInTheImage) {
    CImageFile file;
    file.Open(CDataBlock("abcdef", 6));
    char buffer[8] = {};
    EXPECT_EQ(file.Seek(4, FILE_SEEK_BEGIN), 4u);
    EXPECT_EQ(file.Read(buffer, sizeof buffer), 2u);
    EXPECT_EQ(file.Seek(0, FILE_SEEK_END), 6u);
    EXPECT_EQ(file.Read(buffer, sizeof buffer), 0u);
    // The position is 6 in an image of 6 bytes here. So -7 from the current position would give
    // -1, and INT64_MAX from the end would overflow the sum.
    const std::pair<int64_t, FILE_SEEK_METHOD> outside[] = {
        {1, FILE_SEEK_END},         {-7, FILE_SEEK_CURRENT},  {-1, FILE_SEEK_BEGIN},
        {INT64_MAX, FILE_SEEK_END}, {0, FILE_SEEK_METHOD(3)},
    };
    for (const auto& [offset, method] : outside)
        EXPECT_EQ(file.Seek(offset, method), FilePositionError) << offset;
    EXPECT_EQ(file.GetPos(), 6u);
}

TEST(ImageFile, ReadAllNeedsRoomForAll) {
    CImageFile file;
    file.Open(CDataBlock("abcd", 4));
    char buffer[4];
    EXPECT_FALSE(file.ReadAll(buffer, 3));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUFFER_TOO_SMALL);
    EXPECT_TRUE(file.ReadAll(buffer, 4));
    EXPECT_EQ(std::string(buffer, 4), "abcd");
}

TEST(MemFile, WritesOverBehindAndPastTheEnd) {
    CMemFile file;
    file.Write("abcd", 4);
    file.Seek(1, FILE_SEEK_BEGIN);
    file.Write("X", 1);
    EXPECT_EQ(Text(file.GetImage()), "aXcd");
    file.Seek(3, FILE_SEEK_BEGIN);
    file.Write("YZ", 2);
    EXPECT_EQ(Text(file.GetImage()), "aXcYZ");
    EXPECT_EQ(file.Seek(2, FILE_SEEK_END), 7u);
    char byte = 0;
    EXPECT_EQ(file.Read(&byte, 1), 0u);
    // Five bytes are stored and the position is 7, so the write has to fill offsets 5 and 6 with
    // zeros before it puts the new byte at offset 7.
    file.Write("!", 1);
    EXPECT_EQ(Text(file.GetImage()), std::string("aXcYZ\0\0!", 8));
    file.Seek(2, FILE_SEEK_BEGIN);
    EXPECT_TRUE(file.SetEnd());
    EXPECT_EQ(Text(file.GetImage()), "aX");
}

TEST(DataFile, RefusesPositionsItCannotHold) {
    CDataFile file;
    EXPECT_EQ(file.Seek(-1, FILE_SEEK_CURRENT), FilePositionError);
    EXPECT_EQ(file.Seek(int64_t{1} << 32, FILE_SEEK_BEGIN), FilePositionError);
    // The largest size is still a valid position, but one byte written there would make the block
    // longer than MaxSize. The write fails and the size stays 0.
    EXPECT_EQ(file.Seek(CDataBlock::MaxSize, FILE_SEEK_BEGIN), CDataBlock::MaxSize);
    EXPECT_EQ(file.Write("x", 1), FileIOError);
    EXPECT_EQ(file.GetSize(), 0u);
    EXPECT_EQ(file.Read(nullptr, 1), FileIOError);
    EXPECT_EQ(CEnv::GetLastError(), ERROR_WRITE_ONLY);
}

}  // namespace
}  // namespace PFS
