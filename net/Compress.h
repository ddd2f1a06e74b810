// Compression of the data that the server sends. The codes are those of RFC 2118, with a history of
// 8192 bytes. There are no packet headers. Instead, each block of codes ends with a marker: a copy
// from distance 0, padded to a whole byte. A full history is emptied.
#pragma once

#include <array>
#include <cstdint>

#include "net/Octets.h"

namespace ZERU {

constexpr uint32_t COMPRESS_HISTORY = 8192;

class Compress {
public:
    // Collects the bytes in the history, and encodes them whenever it is full. Replaces `bytes`
    // with the codes, so the result is often empty.
    void Update(Octets& bytes);
    // Like Update, but also returns the codes of the remaining bytes, so that the receiver can
    // decode the whole batch.
    void Final(Octets& bytes);

private:
    void encodeBlock(Octets& codes);

    std::array<uint8_t, COMPRESS_HISTORY> history_{};
    // For each byte value, the position in the history that is tried as the source of the next copy
    // that begins with this byte.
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
