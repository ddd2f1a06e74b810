#include "pfs/zip/CZipStream.h"

#include <cstring>

namespace ZIPFILE::helper {

namespace {

constexpr int RawWindowBits = -15;
constexpr int MemoryLevel = 8;

void Check(int code) {
    if (code < 0 || code == Z_NEED_DICT) throw CZipStreamException(code);
}

Bytef* InputOf(const void* bytes) {
    return static_cast<Bytef*>(const_cast<void*>(bytes));
}

// Runs zlib repeatedly, with an empty output buffer each time, until all input is used or the
// stream ends.
template <class Step> uint32_t RunStream(z_stream& stream, Step step, PFS::CDataBlock& out) {
    uint8_t room[16384];
    out.Clear();
    int code = Z_OK;
    do {
        stream.next_out = room;
        stream.avail_out = sizeof room;
        code = step(stream);
        if (code == Z_BUF_ERROR) break;
        Check(code);
        out.Append(room, sizeof room - stream.avail_out);
    } while (code != Z_STREAM_END);
    return out.GetSize();
}

}  // namespace

void CZipStreamInflate::Start(bool raw) {
    Check(inflateInit2(&m_stream, raw ? RawWindowBits : -RawWindowBits));
}

void CZipStreamInflate::Reset(bool raw) {
    inflateEnd(&m_stream);
    m_stream = {};
    m_isAtEnd = false;
    Start(raw);
}

uint32_t CZipStreamInflate::Inflate(const void* bytes, uint32_t length, PFS::CDataBlock& out) {
    m_stream.next_in = InputOf(bytes);
    m_stream.avail_in = length;
    const auto step = [this](z_stream& stream) {
        const int code = inflate(&stream, Z_SYNC_FLUSH);
        m_isAtEnd = code == Z_STREAM_END;
        return code;
    };
    return RunStream(m_stream, step, out);
}

uint32_t CZipStreamInflate::InflateAll(const void* input, uint32_t length, void* out,
                                       uint32_t capacity) {
    if (length == 0) return 0;
    CZipStreamInflate inflater;
    z_stream& stream = inflater.m_stream;
    stream.next_in = InputOf(input);
    stream.avail_in = length;
    stream.next_out = static_cast<Bytef*>(out);
    stream.avail_out = capacity;
    const int code = inflate(&stream, Z_FINISH);
    if (code != Z_STREAM_END) throw CZipStreamException(code == Z_OK ? Z_BUF_ERROR : code);
    return capacity - stream.avail_out;
}

void CZipStreamDeflate::Start(int level) {
    Check(
        deflateInit2(&m_stream, level, Z_DEFLATED, RawWindowBits, MemoryLevel, Z_DEFAULT_STRATEGY));
}

void CZipStreamDeflate::SetLevel(int level) {
    deflateEnd(&m_stream);
    m_stream = {};
    Start(level);
}

uint32_t CZipStreamDeflate::Run(int flush, PFS::CDataBlock& out) {
    return RunStream(
        m_stream, [flush](z_stream& stream) { return deflate(&stream, flush); }, out);
}

uint32_t CZipStreamDeflate::Deflate(const void* bytes, uint32_t length, PFS::CDataBlock& out) {
    m_stream.next_in = InputOf(bytes);
    m_stream.avail_in = length;
    if (length > 0) return Run(Z_SYNC_FLUSH, out);
    out.Clear();
    return 0;
}

uint32_t CZipStreamDeflate::End(PFS::CDataBlock& out) {
    out.Clear();
    if (m_stream.total_in == 0) return 0;
    m_stream.avail_in = 0;
    Run(Z_FINISH, out);
    deflateReset(&m_stream);
    return out.GetSize();
}

uint32_t crc32_nn(uint32_t crc, const void* bytes, uint32_t length) {
    if (length == 0) return crc;  // with a null pointer, zlib would start a new checksum
    return static_cast<uint32_t>(crc32(crc, static_cast<const Bytef*>(bytes), length));
}

namespace {

constexpr char Alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int DigitsOf(const char* text) {
    return static_cast<int>(std::strspn(text, Alphabet));
}

}  // namespace

int Base64encode(char* out, const char* input, int size) {
    char* end = out;
    for (int i = 0; i < size; i += 3) {
        uint32_t bits = 0;
        for (int k = 0; k < 3; ++k)
            bits = bits << 8 | (i + k < size ? static_cast<uint8_t>(input[i + k]) : 0);
        for (int k = 0; k < 4; ++k)
            *end++ = i + k <= size ? Alphabet[bits >> (18 - 6 * k) & 63] : '=';
    }
    *end++ = 0;
    return static_cast<int>(end - out);
}

int Base64decode_len(const char* text) {
    return (DigitsOf(text) + 3) / 4 * 3 + 1;
}

int Base64decode(char* out, const char* text) {
    const int digits = DigitsOf(text);
    char* end = out;
    uint32_t bits = 0;
    for (int i = 0; i < digits; ++i) {
        bits = bits << 6 | static_cast<uint32_t>(std::strchr(Alphabet, text[i]) - Alphabet);
        if (i % 4 != 0) *end++ = static_cast<char>(bits >> (6 - 2 * (i % 4)));
    }
    *end = 0;
    return static_cast<int>(end - out);
}

}  // namespace ZIPFILE::helper
