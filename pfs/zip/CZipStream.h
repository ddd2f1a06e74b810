// Compression with deflate, as in packages and files.meta. Also CRC-32 and Base64.
#pragma once

#include <zlib.h>

#include <cstddef>
#include <cstdint>
#include <exception>

#include "pfs/CDataBlock.h"

namespace ZIPFILE::helper {

// One byte of a deflate stream decompresses to at most this many bytes.
constexpr uint64_t HighestRatio = 1032;

class CZipStreamException : public std::exception {
public:
    explicit CZipStreamException(int code) : m_code(code) {}
    int GetCode() const { return m_code; }  // zlib's error code
    const char* what() const noexcept override { return "damaged or unfinished deflate stream"; }

private:
    int m_code;
};

// Decompresses a stream that arrives in pieces.
class CZipStreamInflate {
public:
    explicit CZipStreamInflate(bool raw = true) { Start(raw); }
    ~CZipStreamInflate() { inflateEnd(&m_stream); }
    CZipStreamInflate(const CZipStreamInflate&) = delete;
    CZipStreamInflate& operator=(const CZipStreamInflate&) = delete;

    void Reset(bool raw = true);
    // Decompresses a piece. The result replaces the content of `out`. Returns its size.
    uint32_t Inflate(const void* bytes, uint32_t length, PFS::CDataBlock& out);
    uint32_t Inflate(const PFS::CDataBlock& in, PFS::CDataBlock& out) {
        return Inflate(in.GetData(), in.GetSize(), out);
    }
    bool IsAtEnd() const { return m_isAtEnd; }

    // Decompresses a whole raw stream. Returns the size of the output, which is 0 for an empty
    // input. Throws when the stream is damaged or incomplete, or the output does not fit.
    static uint32_t InflateAll(const void* input, uint32_t length, void* out, uint32_t capacity);

private:
    void Start(bool raw);

    z_stream m_stream{};
    bool m_isAtEnd = false;
};

// Compresses pieces of data into one raw stream. Concatenate the outputs of Deflate() and End().
class CZipStreamDeflate {
public:
    explicit CZipStreamDeflate(int level = Z_DEFAULT_COMPRESSION) { Start(level); }
    ~CZipStreamDeflate() { deflateEnd(&m_stream); }
    CZipStreamDeflate(const CZipStreamDeflate&) = delete;
    CZipStreamDeflate& operator=(const CZipStreamDeflate&) = delete;

    void SetLevel(int level);  // starts a new stream
    uint32_t Deflate(const void* bytes, uint32_t length, PFS::CDataBlock& out);
    uint32_t Deflate(const PFS::CDataBlock& in, PFS::CDataBlock& out) {
        return Deflate(in.GetData(), in.GetSize(), out);
    }
    // Ends the stream; the next Deflate() starts a new one. `out` gets the last bytes of the
    // stream, or none when nothing was compressed. Returns their number.
    uint32_t End(PFS::CDataBlock& out);
    uint32_t Bound(uint32_t length) {
        return static_cast<uint32_t>(deflateBound(&m_stream, length));
    }

private:
    void Start(int level);
    uint32_t Run(int flush, PFS::CDataBlock& out);

    z_stream m_stream{};
};

uint32_t crc32_nn(uint32_t crc, const void* bytes, uint32_t length);

class CCRC32 {
public:
    uint32_t Update(const void* bytes, uint32_t length) {
        return m_crc = crc32_nn(m_crc, bytes, length);
    }
    uint32_t Update(const PFS::CDataBlock& block) {
        return Update(block.GetData(), block.GetSize());
    }
    void Reset() { m_crc = 0; }
    uint32_t GetValue() const { return m_crc; }

private:
    uint32_t m_crc = 0;
};

// Base64 with padding. Both outputs end with a 0 byte. The two _len functions and the result of
// Base64encode count this byte; the result of Base64decode does not.
constexpr int Base64encode_len(int size) {
    return (size + 2) / 3 * 4 + 1;
}
int Base64encode(char* out, const char* input, int size);
int Base64decode_len(const char* text);
int Base64decode(char* out, const char* text);

}  // namespace ZIPFILE::helper
