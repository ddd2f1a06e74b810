#include "net/Security.h"

#include <gtest/gtest.h>

#include "tests/net/Bytes.h"

namespace {

using ZERU::Octets;
using ZERU::Security;

Octets text(const std::string& text) {
    return {text.data(), text.size()};
}
Octets repeated(uint8_t byte, size_t count) {
    return text(std::string(count, char(byte)));
}

std::string digest(uint32_t type, const Octets& key, Octets bytes) {
    auto hash = Security::Create(type);
    hash->SetParameter(key);
    hash->Update(bytes);
    hash->Final(bytes);
    return toHex(bytes);
}

TEST(Security, PublishedDigests) {
    // The examples are those of RFC 1321, RFC 2202 and FIPS 180-1.
    const struct {
        uint32_t type;
        Octets key;
        std::string message;
        const char* digest;
    } cases[] = {
        {Security::MD5, {}, "", "D4 1D 8C D9 8F 00 B2 04 E9 80 09 98 EC F8 42 7E"},
        {Security::MD5, {}, "abc", "90 01 50 98 3C D2 4F B0 D6 96 3F 7D 28 E1 7F 72"},
        {Security::HMAC_MD5, repeated(0x0B, 16), "Hi There",
         "92 94 72 7A 36 38 BB 1C 13 F4 8E F8 15 8B FC 9D"},
        {Security::HMAC_MD5, text("Jefe"), "what do ya want for nothing?",
         "75 0C 78 3E 6A B0 B5 03 EA A8 6E 31 0A 5D B7 38"},
        {Security::HMAC_MD5, repeated(0xAA, 80),
         "Test Using Larger Than Block-Size Key - Hash Key First",
         "6B 1A B7 FE 4B D7 BF 8F 0B 62 E6 CE 61 B9 D0 CD"},
        {Security::SHA1, {}, "abc", "A9 99 3E 36 47 06 81 6A BA 3E 25 71 78 50 C2 6C 9C D0 D8 9D"},
    };
    for (const auto& c : cases) EXPECT_EQ(digest(c.type, c.key, text(c.message)), c.digest);
}

TEST(Security, PublishedKeystream) {
    // The first example of RFC 6229, with a key of 40 bits.
    auto cipher = Security::Create(Security::ARCFOUR);
    cipher->SetParameter(fromHex("01 02 03 04 05"));
    Octets stream = repeated(0, 4096);
    auto untouched = cipher->Clone();
    // Encrypts pieces of different sizes, as a socket delivers them.
    Octets joined;
    for (size_t at = 0, size = 1; at < stream.size(); at += size, size = size * 2 + 1) {
        Octets piece = repeated(0, std::min(size, stream.size() - at));
        cipher->Update(piece);
        joined.insert(joined.end(), piece.begin(), piece.size());
    }
    untouched->Update(stream);
    EXPECT_EQ(joined, stream);
    EXPECT_EQ(toHex(Octets(stream.begin(), 16)), "B2 39 63 05 F0 3D C0 27 CC C3 52 4A 0A 11 18 A8");
    EXPECT_EQ(toHex(Octets(stream.begin() + 4080, 16)),
              "06 83 26 A2 11 84 16 D2 1F 9D 04 B2 CD 1C A0 50");
}

TEST(Security, ServerStreamComesBack) {
    auto server = Security::Create(Security::COMPRESS_ARCFOUR);
    auto client = Security::Create(Security::DECOMPRESS_ARCFOUR);
    server->SetParameter(text("key"));
    client->SetParameter(text("key"));
    for (const char* message : {"first first first", "second, and first again"}) {
        Octets bytes = text(message);
        server->Update(bytes);
        client->Update(bytes);
        EXPECT_EQ(bytes, text(message));
    }
}

TEST(Security, RandomFillsEveryByte) {
    // A byte that is 0 in all 64 draws was not filled. Random bytes are practically never 0 so
    // often.
    auto random = Security::Create(Security::RANDOM);
    Octets seen = repeated(0, 300);
    for (int draw = 0; draw < 64; ++draw) {
        Octets drawn = repeated(0, seen.size());
        random->Update(drawn);
        for (size_t n = 0; n < seen.size(); ++n) seen.begin()[n] |= drawn.begin()[n];
    }
    EXPECT_EQ(std::count(seen.begin(), seen.end(), 0), 0);
}

TEST(Security, UnknownTypeIsNull) {
    EXPECT_EQ(Security::Create(8), nullptr);
}

}  // namespace
