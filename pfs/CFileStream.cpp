#include "pfs/CFileStream.h"

#include <algorithm>

namespace PFS {

namespace {

// Values are copied between file and memory without conversion. That is right only on little-endian
// machines.
static_assert(__BYTE_ORDER__ == __ORDER_LITTLE_ENDIAN__);

template <class T> CFileStream& Put(CFileStream& stream, T value) {
    stream.push_byte(&value, sizeof value);
    return stream;
}

template <class T> T Get(CFileStream& stream) {
    T value;
    stream.pop_byte(&value, sizeof value);
    return value;
}

constexpr uint32_t UnitsAtOnce = 512;

}  // namespace

void CFileStream::push_byte(const void* bytes, uint32_t count) {
    if (m_file.Write(bytes, count) != count) throw CFileStreamException();
}

void CFileStream::pop_byte(void* buffer, uint32_t count) {
    if (m_file.Read(buffer, count) != count) throw CFileStreamException();
}

void CFileStream::CheckLeft(uint32_t count) {
    constexpr uint32_t Harmless = 4096;  // counts up to this are not checked, to save time
    if (count <= Harmless) return;
    const uint64_t size = m_file.GetSize();
    const uint64_t position = m_file.GetPos();
    if (size == FilePositionError || position > size || size - position < count)
        throw CFileStreamException();
}

void CFileStream::push_size(uint32_t size) {
    const uint8_t bytes[] = {0xE0, uint8_t(size >> 24), uint8_t(size >> 16), uint8_t(size >> 8),
                             uint8_t(size)};
    if (size < 0x80) {
        push_byte(bytes + 4, 1);
    } else if (size < 0x4000) {
        const uint8_t both[] = {uint8_t(bytes[3] | 0x80), bytes[4]};
        push_byte(both, 2);
    } else if (size < 0x20000000) {
        const uint8_t all[] = {uint8_t(bytes[1] | 0xC0), bytes[2], bytes[3], bytes[4]};
        push_byte(all, 4);
    } else {
        push_byte(bytes, 5);
    }
}

uint32_t CFileStream::pop_size() {
    const uint8_t first = pop_byte_8();
    const auto followedBy = [this](uint32_t high, uint32_t count) {
        uint8_t rest[4];
        pop_byte(rest, count);
        for (uint32_t i = 0; i < count; ++i) high = high << 8 | rest[i];
        return high;
    };
    switch (first >> 4) {
        case 0x8:
        case 0x9:
        case 0xA:
        case 0xB:
            return followedBy(first & 0x3F, 1);
        case 0xC:
        case 0xD:
            return followedBy(first & 0x1F, 3);
        case 0xE:
            return followedBy(0, 4);
        default:
            return first;
    }
}

void CFileStream::push_data(const CDataBlock& data) {
    push_size(data.GetSize());
    push_byte(data.GetData(), data.GetSize());
}

void CFileStream::pop_data(CDataBlock& data) {
    const uint32_t size = pop_size();
    CheckLeft(size);
    data.Resize(size);
    pop_byte(data.GetData(), size);
}

void CFileStream::push_string(const std::wstring& text) {
    push_size(static_cast<uint32_t>(text.size() * 2));
    uint16_t units[UnitsAtOnce];
    for (size_t begin = 0; begin < text.size(); begin += UnitsAtOnce) {
        const size_t count = std::min<size_t>(text.size() - begin, UnitsAtOnce);
        for (size_t i = 0; i < count; ++i) units[i] = static_cast<uint16_t>(text[begin + i]);
        push_byte(units, static_cast<uint32_t>(count * 2));
    }
}

void CFileStream::pop_string(std::wstring& text) {
    const uint32_t bytes = pop_size();
    CheckLeft(bytes);
    text.clear();
    text.reserve(bytes / 2);
    uint16_t units[UnitsAtOnce];
    for (uint32_t left = bytes; left > 0;) {
        const uint32_t count = std::min<uint32_t>(left, sizeof units);
        pop_byte(units, count);
        text.append(units, units + count / 2);
        left -= count;
    }
}

uint8_t CFileStream::pop_byte_8() {
    return Get<uint8_t>(*this);
}
uint16_t CFileStream::pop_byte_16() {
    return Get<uint16_t>(*this);
}
uint32_t CFileStream::pop_byte_32() {
    return Get<uint32_t>(*this);
}
uint64_t CFileStream::pop_byte_64() {
    return Get<uint64_t>(*this);
}

// clang-format off
CFileStream& CFileStream::operator<<(char value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(unsigned char value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(bool value) { return Put<uint8_t>(*this, value ? 1 : 0); }
CFileStream& CFileStream::operator<<(short value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(unsigned short value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(int value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(unsigned int value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(long value) { return Put(*this, static_cast<int32_t>(value)); }
CFileStream& CFileStream::operator<<(unsigned long value) { return Put(*this, static_cast<uint32_t>(value)); }
CFileStream& CFileStream::operator<<(long long value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(unsigned long long value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(double value) { return Put(*this, value); }
CFileStream& CFileStream::operator<<(const std::wstring& value) { push_string(value); return *this; }
CFileStream& CFileStream::operator<<(const CDataBlock& value) { push_data(value); return *this; }
CFileStream& CFileStream::operator<<(const CFileMarshal& value) { value.marshal(*this); return *this; }

CFileStream& CFileStream::operator>>(char& value) { value = Get<char>(*this); return *this; }
CFileStream& CFileStream::operator>>(unsigned char& value) { value = pop_byte_8(); return *this; }
CFileStream& CFileStream::operator>>(bool& value) { value = pop_byte_8() != 0; return *this; }
CFileStream& CFileStream::operator>>(short& value) { value = Get<short>(*this); return *this; }
CFileStream& CFileStream::operator>>(unsigned short& value) { value = pop_byte_16(); return *this; }
CFileStream& CFileStream::operator>>(int& value) { value = Get<int>(*this); return *this; }
CFileStream& CFileStream::operator>>(unsigned int& value) { value = pop_byte_32(); return *this; }
CFileStream& CFileStream::operator>>(long& value) { value = Get<int32_t>(*this); return *this; }
CFileStream& CFileStream::operator>>(unsigned long& value) { value = pop_byte_32(); return *this; }
CFileStream& CFileStream::operator>>(long long& value) { value = Get<long long>(*this); return *this; }
CFileStream& CFileStream::operator>>(unsigned long long& value) { value = pop_byte_64(); return *this; }
CFileStream& CFileStream::operator>>(double& value) { value = Get<double>(*this); return *this; }
CFileStream& CFileStream::operator>>(std::wstring& value) { pop_string(value); return *this; }
CFileStream& CFileStream::operator>>(CDataBlock& value) { pop_data(value); return *this; }
CFileStream& CFileStream::operator>>(CFileMarshal& value) { value.unmarshal(*this); return *this; }
// clang-format on

}  // namespace PFS
