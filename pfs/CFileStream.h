#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <vector>

#include "pfs/CBaseFile.h"

namespace PFS {

class CFileStream;

// These reverse the order of the bytes.
constexpr uint16_t bigendian_16(uint16_t value) {
    return __builtin_bswap16(value);
}
constexpr uint32_t bigendian_32(uint32_t value) {
    return __builtin_bswap32(value);
}
constexpr uint64_t byteorder_64(uint64_t value) {
    return __builtin_bswap64(value);
}

// Thrown when fewer bytes than wanted are read or written, or when a stored length exceeds the rest
// of the file.
class CFileStreamException : public std::exception {
public:
    const char* what() const noexcept override { return "short read or write"; }
};

// A record that can write itself to a stream and read itself from it.
class CFileMarshal {
public:
    virtual ~CFileMarshal() = default;
    virtual void marshal(CFileStream& stream) const = 0;
    virtual void unmarshal(CFileStream& stream) = 0;
};

// Reads and writes typed values at the position of an open file, which it does not own. Numbers are
// little-endian. A text or a data block is stored after its length in bytes, which takes 1, 2, 4 or
// 5 bytes and is big-endian. Texts consist of 16-bit units.
class CFileStream : public CUncopyableObject {
public:
    explicit CFileStream(CBaseFile& file) : m_file(file) {}

    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) { return m_file.Seek(offset, method); }
    CBaseFile& GetFile() { return m_file; }

    void push_byte(const void* bytes, uint32_t count);
    void pop_byte(void* buffer, uint32_t count);
    void push_size(uint32_t size);
    uint32_t pop_size();
    void push_data(const CDataBlock& data);
    void pop_data(CDataBlock& data);
    void push_string(const std::wstring& text);
    void pop_string(std::wstring& text);
    uint8_t pop_byte_8();
    uint16_t pop_byte_16();
    uint32_t pop_byte_32();
    uint64_t pop_byte_64();

    CFileStream& operator<<(char value);
    CFileStream& operator<<(unsigned char value);
    CFileStream& operator<<(bool value);
    CFileStream& operator<<(short value);
    CFileStream& operator<<(unsigned short value);
    CFileStream& operator<<(int value);
    CFileStream& operator<<(unsigned int value);
    // A long is stored in 4 bytes. On systems where int64_t is a long, cast an int64_t to long long
    // to store all 8 bytes.
    CFileStream& operator<<(long value);
    CFileStream& operator<<(unsigned long value);
    CFileStream& operator<<(long long value);
    CFileStream& operator<<(unsigned long long value);
    CFileStream& operator<<(double value);
    CFileStream& operator<<(const std::wstring& value);
    CFileStream& operator<<(const CDataBlock& value);
    CFileStream& operator<<(const CFileMarshal& value);

    CFileStream& operator>>(char& value);
    CFileStream& operator>>(unsigned char& value);
    CFileStream& operator>>(bool& value);
    CFileStream& operator>>(short& value);
    CFileStream& operator>>(unsigned short& value);
    CFileStream& operator>>(int& value);
    CFileStream& operator>>(unsigned int& value);
    CFileStream& operator>>(long& value);
    CFileStream& operator>>(unsigned long& value);
    CFileStream& operator>>(long long& value);
    CFileStream& operator>>(unsigned long long& value);
    CFileStream& operator>>(double& value);
    CFileStream& operator>>(std::wstring& value);
    CFileStream& operator>>(CDataBlock& value);
    CFileStream& operator>>(CFileMarshal& value);

    // A list is stored as its count, an unsigned int, and then its elements.
    template <class T> CFileStream& operator<<(const std::vector<T>& list) {
        *this << static_cast<unsigned int>(list.size());
        for (const T& element : list) *this << element;
        return *this;
    }
    template <class T> CFileStream& operator>>(std::vector<T>& list) {
        list.clear();
        for (uint32_t left = pop_byte_32(); left > 0; --left) {
            list.emplace_back();
            *this >> list.back();
        }
        return *this;
    }

private:
    // Throws when fewer than `count` bytes are left in the file, unless the count is small. Called
    // before memory for them is allocated, since a damaged file may name any length.
    void CheckLeft(uint32_t count);

    CBaseFile& m_file;
};

}  // namespace PFS
