// Encodes and decodes UTF-8. Callers of Decode() differ in the first bytes that they accept for a
// sequence. So each passes a function that returns the length of a sequence from its first byte.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace utf8 {

constexpr size_t EncodedSize(uint32_t character) {
    return character < 0x80 ? 1 : character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
}

// The length of the sequence that begins with this byte. 0 for a continuation byte, and for 0xF8
// and above.
constexpr size_t StrictLength(uint8_t lead) {
    return lead < 0x80   ? 1
           : lead < 0xC0 ? 0
           : lead < 0xE0 ? 2
           : lead < 0xF0 ? 3
           : lead < 0xF8 ? 4
                         : 0;
}

// Like StrictLength(), but 0 for characters beyond U+FFFF. So a reader ends the text there.
constexpr size_t ShortLength(uint8_t lead) {
    return lead < 0xF0 ? StrictLength(lead) : 0;
}

// The length for readers that accept any byte as the first one of a sequence.
constexpr size_t LooseLength(uint8_t lead) {
    return lead < 0x80 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

// Much text is ASCII, so sixteen ASCII bytes in a row are handled at once. `source` must have that
// many bytes, and `out` room for as many characters. Both functions return false when a byte is not
// ASCII.
constexpr size_t AsciiRun = 16;
inline bool IsAsciiRun(const char* source) {
    uint64_t halves[2];
    std::memcpy(halves, source, sizeof halves);
    return ((halves[0] | halves[1]) & 0x8080808080808080) == 0;
}
inline bool CopyAsciiRun(const char* source, wchar_t* out) {
    char run[AsciiRun];
    std::memcpy(run, source, sizeof run);
    if (!IsAsciiRun(run)) return false;
    for (size_t i = 0; i < AsciiRun; ++i) out[i] = run[i];
    return true;
}

// Decodes until the source ends or the capacity is reached. Also stops at a sequence that begins
// with an invalid byte, or that the end of the source cuts off. Does not check continuation bytes.
// Returns the number of characters written.
template <class SequenceLength> size_t Decode(const char* source, size_t size, wchar_t* out,
                                              size_t capacity, SequenceLength lengthOf) {
    constexpr uint8_t LeadMask[] = {0, 0x7F, 0x1F, 0x0F, 0x07};
    size_t written = 0;
    for (size_t at = 0; at < size && written < capacity;) {
        if (size - at >= AsciiRun && capacity - written >= AsciiRun &&
            CopyAsciiRun(source + at, out + written)) {
            at += AsciiRun;
            written += AsciiRun;
            continue;
        }
        const size_t length = lengthOf(static_cast<uint8_t>(source[at]));
        if (length == 0 || length > size - at) break;
        uint32_t character = static_cast<uint8_t>(source[at]) & LeadMask[length];
        for (size_t i = 1; i < length; ++i) character = character << 6 | (source[at + i] & 0x3F);
        out[written++] = static_cast<wchar_t>(character);
        at += length;
    }
    return written;
}

// Whether every sequence has a first byte that StrictLength() accepts, and all its continuation
// bytes.
inline bool IsValid(std::string_view text) {
    const char* const source = text.data();
    const size_t size = text.size();
    for (size_t at = 0; at < size;) {
        if (size - at >= AsciiRun && IsAsciiRun(source + at)) {
            at += AsciiRun;
            continue;
        }
        const size_t length = StrictLength(static_cast<uint8_t>(source[at]));
        if (length == 0 || length > size - at) return false;
        for (size_t i = 1; i < length; ++i)
            if ((source[at + i] & 0xC0) != 0x80) return false;
        at += length;
    }
    return true;
}

// Encodes as many whole characters as fit into the capacity. Returns the number of bytes written.
template <class Character>
size_t Encode(const Character* source, size_t count, char* out, size_t capacity) {
    constexpr uint8_t LeadMark[] = {0, 0, 0xC0, 0xE0, 0xF0};
    size_t written = 0;
    for (size_t at = 0; at < count; ++at) {
        uint32_t character = static_cast<uint32_t>(source[at]);
        const size_t length = EncodedSize(character);
        if (length > capacity - written) break;
        for (size_t i = length - 1; i > 0; --i, character >>= 6)
            out[written + i] = static_cast<char>(0x80 | (character & 0x3F));
        out[written] = static_cast<char>(LeadMark[length] | character);
        written += length;
    }
    return written;
}

inline std::string Encoded(std::wstring_view text) {
    size_t size = 0;
    for (const wchar_t character : text) size += EncodedSize(static_cast<uint32_t>(character));
    std::string bytes(size, '\0');
    Encode(text.data(), text.size(), bytes.data(), size);
    return bytes;
}

template <class SequenceLength>
std::wstring Decoded(std::string_view bytes, SequenceLength lengthOf) {
    std::wstring text(bytes.size(), L'\0');
    text.resize(Decode(bytes.data(), bytes.size(), text.data(), text.size(), lengthOf));
    return text;
}

}  // namespace utf8
