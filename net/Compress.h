// Compression of the data that the server sends. The codes are those of RFC 2118, with a history of
// 8192 bytes. There are two differences. Each batch of bytes ends with a marker in place of a
// packet header; the marker is a copy from distance 0, padded to a whole byte. And a full history
// is emptied, not shifted.
#pragma once

#include <array>
#include <cstdint>

#include "net/Octets.h"

namespace ZERU {

constexpr uint32_t COMPRESS_HISTORY = 8192;

class Compress {
public:
    // Adds the bytes to the history. Replaces them with the codes of every history that became
    // full, which is often nothing.
    void Update(Octets& bytes);
    // Like Update, but also returns the codes of the remaining bytes, so that the receiver can
    // decode the whole batch.
    void Final(Octets& bytes);

private:
    void encodeBlock(Octets& codes);

    std::array<uint8_t, COMPRESS_HISTORY> history_{};
    // For each byte value, the last position at which a match beginning with it was searched.
    std::array<uint16_t, 256> candidates_{};
    uint32_t position_ = 0;  // position of the next byte to encode
    uint32_t end_ = 0;       // number of bytes in the history
};

class Decompress {
public:
    // Replaces the compressed bytes with the decoded ones. A code is decoded only when 8 more bits
    // follow it, so the last marker is kept for the next call. Throws std::runtime_error on a
    // corrupt code; the object cannot be used after that.
    void Update(Octets& bytes);

private:
    void literal(uint8_t byte);
    void copy(uint32_t distance, uint32_t length);

    std::array<uint8_t, COMPRESS_HISTORY> history_{};
    uint32_t position_ = 0;
    Octets queue_;      // codes that are not decoded yet
    uint32_t bit_ = 0;  // where the next code begins in the first byte of the queue
};

}  // namespace ZERU
