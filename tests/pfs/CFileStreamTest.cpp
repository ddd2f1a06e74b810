/*
 * Pins down the byte format of the stream and checks that damaged lengths are refused. A
 * `CFileStream` keeps no data: it reads and writes at the position of the file it was given, so a
 * test has to rewind the file between writing and reading. Formats are compared with literal
 * bytes, because a round trip alone would not notice a change that affects both directions.
 */
#include "pfs/CFileStream.h"

#include <gmock/gmock.h>

namespace PFS {
namespace {

using Bytes = std::vector<uint8_t>;

Bytes Content(const CDataFile& file) {
    const CDataBlock& block = file.GetBlock();
    return {block.GetData(), block.GetData() + block.GetSize()};
}

// Leaves the position at the start, where the reading calls of the tests begin.
void Fill(CMemFile& file, const Bytes& bytes) {
    file.Write(bytes.data(), uint32_t(bytes.size()));
    file.Seek(0, FILE_SEEK_BEGIN);
}

TEST(FileStream, CompactSizes) {
    // The leading bits tell the width, high byte first: 0 for one byte, 10 for two, 110 for four.
    // Larger sizes follow a byte 0xE0. The cases sit on both sides of the limits, for example
    // 0x3FFF | 0x8000 = 0xBFFF.
    const std::pair<uint32_t, Bytes> cases[] = {
        {0x7F, {0x7F}},
        {0x80, {0x80, 0x80}},
        {0x3FFF, {0xBF, 0xFF}},
        {0x4000, {0xC0, 0x00, 0x40, 0x00}},
        {0x1FFFFFFF, {0xDF, 0xFF, 0xFF, 0xFF}},
        {0x20000000, {0xE0, 0x20, 0x00, 0x00, 0x00}},
    };
    for (const auto& [size, bytes] : cases) {
        CMemFile file;
        CFileStream stream(file);
        stream.push_size(size);
        EXPECT_EQ(Content(file), bytes);
        file.Seek(0, FILE_SEEK_BEGIN);
        EXPECT_EQ(stream.pop_size(), size);
    }
    CMemFile file;
    Fill(file, {0xF5});
    EXPECT_EQ(CFileStream(file).pop_size(), 0xF5u);
}

TEST(FileStream, WidthsAreThoseOfTheFiles) {
    CMemFile file;
    CFileStream stream(file);
    // A long takes 4 bytes even where the platform gives it 8. A text has a compact size in bytes,
    // 4 for "AB", and 2 bytes per character, while a vector has a count of 4 bytes.
    stream << 'c' << true << short{-2} << 3 << 4L << 5LL << std::wstring(L"AB")
           << std::vector<int>{6};
    EXPECT_EQ(Content(file), (Bytes{'c', 1, 0xFE, 0xFF, 3,   0, 0,   0, 4, 0, 0, 0, 5, 0, 0, 0, 0,
                                    0,   0, 0,    4,    'A', 0, 'B', 0, 1, 0, 0, 0, 6, 0, 0, 0}));
}

TEST(FileStream, ReadsBackWhatItWrote) {
    const std::wstring longText(3000, L'\x4E2D');
    const std::vector<std::wstring> texts = {L"", L"one", longText};
    CMemFile file;
    CFileStream stream(file);
    // -1L is stored in 4 bytes, so reading has to extend the sign. Otherwise a wide long would
    // become 4294967295.
    stream << -1L << 0.25 << texts << CDataBlock("data", 4);

    file.Seek(0, FILE_SEEK_BEGIN);
    long number = 0;
    double fraction = 0;
    std::vector<std::wstring> readTexts;
    CDataBlock data;
    stream >> number >> fraction >> readTexts >> data;
    EXPECT_EQ(number, -1);
    EXPECT_EQ(fraction, 0.25);
    EXPECT_EQ(readTexts, texts);
    EXPECT_EQ(data, CDataBlock("data", 4));
}

TEST(FileStream, LengthsBeyondTheFileThrowBeforeAnythingIsAllocated) {
    // The size claims 0xFFFFFFFF bytes where three follow. Read from offset 4, the last four bytes
    // are the count 0x030201FF with nothing behind it.
    const Bytes huge = {0xE0, 0xFF, 0xFF, 0xFF, 0xFF, 1, 2, 3};
    CMemFile file;
    Fill(file, huge);
    CFileStream stream(file);
    CDataBlock data;
    EXPECT_THROW(stream >> data, CFileStreamException);
    file.Seek(0, FILE_SEEK_BEGIN);
    std::wstring text;
    EXPECT_THROW(stream >> text, CFileStreamException);
    file.Seek(4, FILE_SEEK_BEGIN);
    std::vector<int> list;
    EXPECT_THROW(stream >> list, CFileStreamException);
    // Three bytes remain, one fewer than an int needs.
    file.Seek(-3, FILE_SEEK_END);
    int number = 0;
    EXPECT_THROW(stream >> number, CFileStreamException);
}

}  // namespace
}  // namespace PFS
