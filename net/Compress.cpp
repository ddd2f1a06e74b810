/*
 * Packs bytes into blocks of codes and unpacks them again. Compress gathers input in its history,
 * and encodeBlock turns the new part into literals, copies and a marker. Decompress queues the
 * codes, rebuilds the same history and returns what was added. Both sides go back to position 0
 * after a full history, so the codes of one Compress must reach one Decompress completely and in
 * order.
 */
#include "net/Compress.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace ZERU {
namespace {

constexpr uint32_t SHORTEST_COPY = 3;
constexpr size_t BITS_BEHIND = 8;  // bits that must follow a code before it is decoded

// Writes numbers as bits, the most significant bit first.
class BitWriter {
public:
    explicit BitWriter(Octets& to) : to_(to) {}

    void put(uint32_t value, int width) {
        // The value must fit into the width, or it would change bits that are still waiting. Bits
        // already written stay above count_, and the cast to a byte cuts them off.
        bits_ = bits_ << width | value;
        for (count_ += width; count_ >= 8;) {
            count_ -= 8;
            *to_.extend(1) = uint8_t(bits_ >> count_);
        }
    }

    void literal(uint8_t byte) {
        if (byte < 0x80) return put(byte, 8);
        // The prefix 10 replaces the top bit: 0x85 becomes the nine bits 100000101.
        put(0x100 | (byte & 0x7F), 9);
    }

    void copy(uint32_t distance, uint32_t length) {
        if (distance < 64) {
            put(0x3C0 | distance, 10);
        } else if (distance < 320) {
            // Each range stores the distance from its own start: 100 is stored as 36, which gives
            // 0xE24.
            put(0xE00 | (distance - 64), 12);
        } else {
            put(0xC000 | (distance - 320), 16);
        }
        if (length == SHORTEST_COPY) return put(0, 1);
        int log = 31 - __builtin_clz(length);
        uint32_t ones = (1u << (log - 1)) - 1;
        // The run of ones tells the decoder how many bits follow. Length 10 has log 3 and two
        // ones, so the six bits are 110010.
        put(ones << (log + 1) | (length - (1u << log)), 2 * log);
    }

    void endMarker() {
        put(0x3C0, 10);
        if (count_) put(0, 8 - count_);
    }

private:
    Octets& to_;
    uint64_t bits_ = 0;
    int count_ = 0;  // number of bits that are not written yet
};

constexpr size_t WINDOW = sizeof(uint64_t);

// Returns the codes from `bit` on, in the highest bits of the result. At least 57 bits are valid,
// and the longest code has 40.
uint64_t peek(const uint8_t* codes, size_t bit) {
    uint64_t word;
    std::memcpy(&word, codes + bit / 8, WINDOW);
    return byteorder_64(word) << bit % 8;
}

struct Copy {
    uint32_t distance;  // 0: the end marker
    uint32_t length;
    uint32_t bits;
};

[[noreturn]] void fail() {
    throw std::runtime_error("corrupt compressed data");
}

Copy readCopy(uint64_t window) {
    Copy copy{};
    if (window >> 60 == 0xF) {
        copy = {uint32_t(window >> 54 & 0x3F), 0, 10};
        if (copy.distance == 0) return copy;
    } else if (window >> 60 == 0xE) {
        copy = {uint32_t(window >> 52 & 0xFF) + 64, 0, 12};
    } else {
        copy = {uint32_t(window >> 48 & 0x1FFF) + 320, 0, 16};
    }
    window <<= copy.bits;
    // The shift has moved zeros into the low bits, so ~window is not 0, for which __builtin_clzll
    // has no defined result.
    uint32_t ones = uint32_t(__builtin_clzll(~window));
    if (ones == 0) {
        copy.length = SHORTEST_COPY;
        copy.bits += 1;
    } else {
        if (ones > 11) fail();
        uint32_t log = ones + 1;
        copy.length = (1u << log) + uint32_t(window << log >> (64 - log));
        copy.bits += 2 * log;
    }
    return copy;
}

}  // namespace

void Compress::Update(Octets& bytes) {
    Octets codes;
    const uint8_t* from = std::as_const(bytes).begin();
    for (size_t left = bytes.size(); left;) {
        size_t taken = std::min<size_t>(left, COMPRESS_HISTORY - end_);
        std::memcpy(history_.data() + end_, from, taken);
        end_ += uint32_t(taken);
        from += taken;
        left -= taken;
        if (end_ < COMPRESS_HISTORY) break;
        encodeBlock(codes);
        position_ = end_ = 0;
    }
    bytes.swap(codes);
}

void Compress::Final(Octets& bytes) {
    Update(bytes);
    // Update has already put the codes of full blocks into `bytes`, and this appends the rest. The
    // history stays, so later batches can copy from it.
    if (position_ < end_) encodeBlock(bytes);
}

void Compress::encodeBlock(Octets& codes) {
    BitWriter out(codes);
    const uint8_t* history = history_.data();
    while (position_ < end_) {
        uint32_t here = position_;
        uint32_t length = 0;
        if (end_ - here >= SHORTEST_COPY) {
            uint32_t before = std::exchange(candidates_[history[here]], uint16_t(here));
            const uint8_t* first = history + here;
            // Candidates are not reset between blocks. An old entry at or beyond `here` is
            // refused, and a lower one is harmless because the bytes are compared. The source may
            // overlap the target: "aaaa" becomes a literal and a copy of length 3 from distance 1.
            if (before < here) {
                length =
                    uint32_t(std::mismatch(first, history + end_, history + before).first - first);
            }
            if (length >= SHORTEST_COPY) out.copy(here - before, length);
        }
        if (length < SHORTEST_COPY) {
            out.literal(history[here]);
            length = 1;
        }
        position_ += length;
    }
    out.endMarker();
}

inline void Decompress::literal(uint8_t byte) {
    if (position_ == COMPRESS_HISTORY) fail();
    history_[position_++] = byte;
}

inline void Decompress::copy(uint32_t distance, uint32_t length) {
    // position_ never exceeds the history size, so the subtraction cannot wrap.
    if (distance > position_ || length > COMPRESS_HISTORY - position_) fail();
    uint8_t* to = history_.data() + position_;
    const uint8_t* from = to - distance;
    // Byte by byte, since a copy may repeat bytes that it has just written.
    for (uint32_t n = 0; n < length; ++n) to[n] = from[n];
    position_ += length;
}

void Decompress::Update(Octets& bytes) {
    queue_.insert(std::as_const(queue_).end(), std::as_const(bytes).begin(), bytes.size());
    const size_t end = queue_.size() * 8;
    // peek reads 8 bytes at once, and this padding keeps it inside the queue. `end` was taken
    // before, so the zeros are not decoded as literals.
    std::memset(queue_.extend(WINDOW), 0, WINDOW);
    const uint8_t* codes = std::as_const(queue_).begin();
    size_t bit = bit_;
    auto take = [&](uint32_t bits) {
        if (bit + bits + BITS_BEHIND > end) return false;
        bit += bits;
        return true;
    };

    Octets decoded;
    // Bytes before this position were returned by earlier calls and serve only as sources for
    // copies.
    uint32_t delivered = position_;
    auto deliver = [&] {
        uint32_t count = position_ - delivered;
        if (count) std::memcpy(decoded.extend(count), history_.data() + delivered, count);
    };

    for (;;) {
        uint64_t window = peek(codes, bit);
        if (window >> 63 == 0) {
            if (!take(8)) break;
            literal(uint8_t(window >> 56));
        } else if (window >> 62 == 2) {
            if (!take(9)) break;
            literal(uint8_t(0x80 | (window >> 55 & 0x7F)));
        } else {
            Copy code = readCopy(window);
            if (!take(code.bits)) break;
            if (code.distance) {
                copy(code.distance, code.length);
                continue;
            }
            // The marker was padded to a whole byte, so a position of 21 moves on to 24.
            bit = (bit + 7) / 8 * 8;
            if (position_ == COMPRESS_HISTORY) {
                // The bytes must be handed out before the position restarts and new ones overwrite
                // them.
                deliver();
                position_ = delivered = 0;
            }
        }
    }
    deliver();

    // Drops the padding and the bytes that are used up. At bit 21, two bytes go and bit_ becomes
    // 5.
    queue_.resize(end / 8).erase(0, bit / 8);
    bit_ = bit % 8;
    bytes.swap(decoded);
}

}  // namespace ZERU
