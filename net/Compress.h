// Compression of the server's stream. The codes are those of RFC 2118 with a history of 8192
// bytes. Instead of packet headers, each batch of bytes ends with a marker (a copy from distance
// 0, filled up to a whole byte), and a full history begins anew instead of sliding on.
#pragma once

#include <array>
#include <cstdint>

#include "net/Octets.h"

namespace ZERU {

constexpr uint32_t COMPRESS_HISTORY = 8192;

class Compress {
public:
    // Takes the bytes into the history and replaces them with the codes of every history that they
    // filled, often nothing.
    void Update(Octets& bytes);
    // As Update, and the codes of all that is left: the receiver can decode the whole batch.
    void Final(Octets& bytes);

private:
    void encodeBlock(Octets& codes);

    std::array<uint8_t, COMPRESS_HISTORY> history_{};
    // For each byte value, where a match beginning with it was last looked for.
    std::array<uint16_t, 256> candidates_{};
    uint32_t position_ = 0;  // of the next byte to encode
    uint32_t end_ = 0;       // of the bytes in the history
};

class Decompress {
public:
    // Replaces the bytes with what they and those before them decode to. A code is taken only when
    // 8 more bits follow it, so the last marker waits for the next batch. Throws
    // std::runtime_error on a corrupt code, and the stream is then at its end.
    void Update(Octets& bytes);

private:
    void literal(uint8_t byte);
    void copy(uint32_t distance, uint32_t length);

    std::array<uint8_t, COMPRESS_HISTORY> history_{};
    uint32_t position_ = 0;
    Octets queue_;      // codes not taken yet
    uint32_t bit_ = 0;  // of the next code in the queue's first byte
};

}  // namespace ZERU
