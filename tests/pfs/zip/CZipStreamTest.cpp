/*
 * Checks the zip streams, the files built on them, CRC-32 and Base64, by sending data there and
 * back or by comparing with known results. Long texts come from Noise, are packed in several
 * pieces and must come back unchanged, however they were cut. A packed stream has to be ended
 * before it is read back, with End for the bare stream and SetEnd for a file. Data that is cut
 * short, damaged or cannot be written must show as an exception or as false.
 */
#include "pfs/zip/CZipStream.h"

#include <gtest/gtest.h>

#include "pfs/zip/CZipFile.h"

namespace PFS {
namespace {

using namespace ZIPFILE::helper;

// The top four bits of a 32-bit value, which wraps around on overflow, choose a letter from a to
// p; the first value, 1, gives 'a'. Sixteen letters carry about half a byte each, so the text
// shrinks when packed but still makes a long stream.
std::string Noise(size_t size) {
    std::string text;
    for (uint32_t value = 1; text.size() < size; value = value * 1664525 + 1013904223)
        text += char('a' + (value >> 28));
    return text;
}

TEST(ZipStream, PiecesMakeOneStream) {
    const std::string first = Noise(100000), second = "the end";
    CZipStreamDeflate deflate(9);
    CDataBlock packed, piece;
    // The empty text in the middle must neither end the stream nor disturb it.
    for (const std::string& text : {first, std::string(), second}) {
        deflate.Deflate(text.data(), uint32_t(text.size()), piece);
        packed.Append(piece);
    }
    EXPECT_GT(deflate.End(piece), 0u);
    packed.Append(piece);
    EXPECT_EQ(deflate.End(piece), 0u);

    std::string plain(first.size() + second.size(), '\0');
    // Captures by reference, so each call sees the current buffers, even after plain has grown or
    // packed has lost its last byte.
    const auto inflateInto = [&](uint32_t capacity) {
        return CZipStreamInflate::InflateAll(packed.GetData(), packed.GetSize(), plain.data(),
                                             capacity);
    };
    EXPECT_EQ(inflateInto(uint32_t(plain.size())), plain.size());
    EXPECT_EQ(plain, first + second);
    EXPECT_THROW(inflateInto(uint32_t(plain.size() - 1)), CZipStreamException);
    plain += ' ';
    EXPECT_EQ(inflateInto(uint32_t(plain.size())), plain.size() - 1);
    packed.Resize(packed.GetSize() - 1);
    EXPECT_THROW(inflateInto(uint32_t(plain.size())), CZipStreamException);
}

TEST(ZipFile, ReadsBackInPieces) {
    const std::string text = Noise(10000);
    CMemFile file;
    PFSX::CZipWriteFile out(file, 9);
    for (size_t begin = 0; begin < text.size(); begin += 700) {
        const std::string piece = text.substr(begin, 700);
        EXPECT_EQ(out.Write(piece.data(), uint32_t(piece.size())), piece.size());
    }
    EXPECT_TRUE(out.SetEnd());
    EXPECT_EQ(out.Write("late", 4), FileIOError);
    EXPECT_EQ(out.Seek(0, FILE_SEEK_BEGIN), FilePositionError);
    EXPECT_LT(file.GetSize(), text.size());

    file.Seek(0, FILE_SEEK_BEGIN);
    PFSX::CZipReadFile in(file, text.size());
    for (int round = 0; round < 2; ++round) {
        std::string read;
        char piece[333];
        while (const uint32_t count = in.Read(piece, sizeof piece)) read.append(piece, count);
        EXPECT_EQ(read, text);
        EXPECT_EQ(in.Seek(0, FILE_SEEK_BEGIN), 0u);
    }
    std::string all(text.size(), '\0');
    EXPECT_TRUE(in.ReadAll(all.data(), all.size()));
    EXPECT_EQ(all, text);

    file.Seek(0, FILE_SEEK_BEGIN);
    // Deflate data cannot start with FF: its low bits ask for the reserved block type, and as a
    // zlib header it names no valid method.
    file.Write("\xFF\xFF\xFF\xFF", 4);
    EXPECT_FALSE(in.ReadAll(all.data(), all.size())) << "damaged";
}

TEST(ZipFile, SaysWhenTheEndCouldNotBeWritten) {
    // Claims to have written half of what it is given, so 4 bytes count as 2. Write may still
    // accept the text, but SetEnd must report the loss.
    class CFullFile : public CMemFile {
        uint32_t Write(const void*, uint32_t length) override { return length / 2; }
    } full;
    PFSX::CZipWriteFile out(full, 9);
    EXPECT_EQ(out.Write("text", 4), 4u);
    EXPECT_FALSE(out.SetEnd());
}

TEST(Crc, IsTheCommonOne) {
    CCRC32 crc;
    crc.Update("a", 1);
    crc.Update(nullptr, 0);
    EXPECT_EQ(crc.Update("bc", 2), 0x352441C2u);
}

TEST(Base64, BothWays) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {"\xFF\xFE\xFD\xFC", "//79/A=="}};
    for (const auto& [plain, coded] : cases) {
        char out[16];
        // The returned length counts the closing zero: "abc" becomes "YWJj", which gives 5.
        EXPECT_EQ(Base64encode(out, plain.data(), int(plain.size())), int(coded.size()) + 1);
        EXPECT_EQ(out, coded);
        EXPECT_EQ(Base64encode_len(int(plain.size())), int(coded.size()) + 1);
        EXPECT_GT(Base64decode_len(coded.c_str()), int(plain.size()));
        EXPECT_EQ(Base64decode(out, coded.c_str()), int(plain.size()));
        EXPECT_EQ(std::string(out), plain);
    }
}

}  // namespace
}  // namespace PFS
