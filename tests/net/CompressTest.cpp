/*
 * Compares the codes of the compressor bit by bit with known ones, sends batches through
 * compressor and decompressor, and feeds the decompressor codes that it must refuse. Both sides
 * keep a history of up to 8192 bytes from which copies are taken, so one pair of objects has to
 * see all batches of a stream in order. The helpers convert between bytes and texts of bits,
 * because codes do not end at byte borders.
 */
#include "net/Compress.h"

#include <gtest/gtest.h>

#include <random>
#include <string>

#include "tests/net/Bytes.h"

namespace {

using ZERU::Compress;
using ZERU::Decompress;
using ZERU::Octets;

// Uses a new compressor for each call, so no code refers to an earlier text. Final() replaces the
// text by its codes in place.
Octets compressed(const std::string& text) {
    Octets bytes(text.data(), text.size());
    Compress().Final(bytes);
    return bytes;
}

// Takes the codes by value because Update() replaces them by the decoded bytes. The history stays
// in `stream` between calls.
std::string decompressed(Decompress& stream, Octets codes) {
    stream.Update(codes);
    return {codes.begin(), codes.end()};
}

std::string toBits(const Octets& bytes) {
    std::string bits;
    for (uint8_t byte : bytes) {
        for (int bit = 7; bit >= 0; --bit) bits += byte >> bit & 1 ? '1' : '0';
    }
    return bits;
}

// Converts a text of 0 and 1 to bytes. Blanks are ignored. The last byte is filled up with zeros.
Octets fromBits(const std::string& text) {
    Octets bytes;
    int count = 0;
    for (char bit : text) {
        if (bit == ' ') continue;
        // Begins a new byte before every eighth bit. The bits then go in from the highest down, so
        // bit 3 is set by 0x80 >> 3, which is 0x10.
        if (count % 8 == 0) *bytes.extend(1) = 0;
        if (bit == '1') bytes.end()[-1] |= uint8_t(0x80 >> count % 8);
        ++count;
    }
    return bytes;
}

// Closes each batch. It has the form of a copy code with distance 0, which no real copy can have.
const std::string End = "1111000000";

TEST(Compress, CodesOfAShortText) {
    // Three literals are followed by a copy of 6 bytes from 3 back, 1111 000011 10 10, and the end
    // code. Together they make exactly six bytes.
    EXPECT_EQ(toHex(compressed("abcabcabc")), "61 62 63 F0 EB C0");
}

TEST(Compress, CodesOfEveryRange) {
    // Distances from 64 are stored less 64, and those from 320 less 320, so 8000 becomes 7680. A
    // length from 4 on drops its highest bit: 7 is 111 and keeps 11 after the prefix 10.
    const struct {
        size_t distance, length;
        const char* code;
    } cases[] = {
        {1, 3, "1111 000001 0"},
        {1, 4, "1111 000001 10 00"},
        {1, 7, "1111 000001 10 11"},
        {1, 8, "1111 000001 110 000"},
        {1, 31, "1111 000001 1110 1111"},
        {1, 4096, "1111 000001 111111111110 000000000000"},
        {1, 8191, "1111 000001 111111111110 111111111111"},
        {63, 3, "1111 111111 0"},
        {64, 3, "1110 00000000 0"},
        {319, 3, "1110 11111111 0"},
        {320, 3, "110 0000000000000 0"},
        {8000, 3, "110 1111000000000 0"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.code);
        std::string text = "A" + std::string(c.distance - 1, '.');
        // Repeats the text from its beginning, reading bytes that this loop has just added when
        // the length exceeds the distance.
        for (size_t n = 0; n < c.length; ++n) text += text[n];
        std::string bits = toBits(compressed(text));
        std::string tail = c.code + End;
        tail.erase(std::remove(tail.begin(), tail.end(), ' '), tail.end());
        size_t found = bits.rfind(tail);
        ASSERT_NE(found, std::string::npos) << bits;
        // After the end code only the filling of the last byte may follow.
        EXPECT_LT(bits.size() - found - tail.size(), 8u);

        Decompress stream;
        EXPECT_EQ(decompressed(stream, compressed(text)), text);
    }
}

// Compresses batches as a server does, and decodes them in random pieces, as a socket delivers
// them. When all pieces of a batch have arrived, all of its bytes must be decoded.
TEST(Compress, BatchesOfAnySizeArriveWhole) {
    std::mt19937 random(7);
    for (int alphabet : {1, 3, 40, 256}) {
        SCOPED_TRACE(alphabet);
        Compress server;
        Decompress client;
        for (size_t size : {1, 2, 3, 5000, 3190, 1, 8192, 8191, 1, 40000, 24576, 700}) {
            std::string text;
            // One letter gives long copies, and 256 give bytes that hardly repeat.
            for (size_t n = 0; n < size; ++n) text += char(255 - random() % unsigned(alphabet));
            Octets codes(text.data(), text.size());
            server.Final(codes);

            std::string received;
            for (size_t at = 0; at < codes.size();) {
                // Pieces of 1 to 900 bytes can end within a code, so the client must keep the
                // unfinished bits for the next piece.
                size_t piece = std::min<size_t>(1 + random() % 900, codes.size() - at);
                received += decompressed(client, Octets(codes.begin() + at, piece));
                at += piece;
            }
            ASSERT_EQ(received, text) << "batch of " << size;
        }
    }
}

TEST(Compress, HistoryBeginsAnewWhenFull) {
    Decompress stream;
    decompressed(stream, compressed(std::string(8192, 'a')));
    EXPECT_EQ(decompressed(stream, compressed("abcabc")), "abcabc");
    // The history has 6 bytes now, and 9 after the first code, which copies 3 of them. The second
    // code would copy from 10 bytes back, which is before the beginning.
    EXPECT_EQ(decompressed(stream, fromBits("1111 000110 0" + End)), "abc");
    EXPECT_THROW(decompressed(stream, fromBits("1111 001010 0" + End)), std::runtime_error);
}

TEST(Compress, CorruptCodesThrow) {
    const std::string a = "01100001";
    // The third case has 2 bytes and copies 8191, one more than fits into 8192. The fourth fills
    // the history exactly and goes on without an end code between, so the history has not begun
    // anew.
    const struct {
        const char* what;
        std::string codes;
    } cases[] = {
        {"copy from before the history", a + "1111 000010 0" + End},
        {"length out of range", a + "1111 000001 111111111111 0000 0000 0000" + End},
        {"copy beyond the history", a + a + "1111 000001 111111111110 111111111111" + End},
        {"literal into a full history", a + "1111 000001 111111111110 111111111111" + a + End},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Decompress stream;
        EXPECT_THROW(decompressed(stream, fromBits(c.codes)), std::runtime_error);
    }
}

}  // namespace
