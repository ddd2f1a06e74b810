#include "net/Marshal.h"

#include <algorithm>

namespace ZERU {
namespace {

using Stream = Marshal::OctetsStream;

// Commit removes the bytes that have been read, but only if there are more than this many.
constexpr size_t COMMIT_THRESHOLD = 0x3FFF;

}  // namespace

Stream& Stream::operator=(const OctetsStream& other) {
    data_ = other.data_;
    position_ = other.position_;
    return *this;
}

void Stream::clear() {
    data_.clear();
    position_ = 0;
}

void Stream::erase(const uint8_t* first, const uint8_t* last) {
    data_.erase(first, last);
    keepPositionInside();
}

void Stream::swap(OctetsStream& other) {
    data_.swap(other.data_);
    keepPositionInside();
    other.keepPositionInside();
}

void Stream::keepPositionInside() {
    position_ = std::min(position_, size());
    mark_ = std::min(mark_, size());
}

const Stream& Stream::operator>>(Transaction step) {
    switch (step) {
        case Begin:
            mark_ = position_;
            break;
        case Rollback:
            position_ = std::min(mark_, size());
            break;
        case Commit:
            if (position_ <= COMMIT_THRESHOLD) break;
            data_.erase(0, position_);
            position_ = mark_ = 0;
            break;
    }
    return *this;
}

Stream& Stream::push_byte(const void* bytes, size_t count) {
    if (count) std::memcpy(data_.extend(count), bytes, count);
    return *this;
}

void Stream::pop_byte(void* to, size_t count) const {
    if (count > left()) throw Exception();
    std::memcpy(to, begin() + position_, count);
    position_ += count;
}

Stream& Stream::compact_uint32(uint32_t value) {
    if (value < 0x80) return *this << uint8_t(value);
    if (value < 0x4000) return *this << uint16_t(value | 0x8000);
    if (value < 0x20000000) return *this << (value | 0xC0000000);
    return *this << uint8_t(0xE0) << value;
}

uint32_t Stream::uncompact_uint32() const {
    need(1);
    uint8_t first = begin()[position_];
    if (first < 0x80) return pop<uint8_t>();
    if (first < 0xC0) return pop<uint16_t>() & 0x7FFF;
    if (first < 0xE0) return pop<uint32_t>() & 0x3FFFFFFF;
    need(5);
    ++position_;
    return pop<uint32_t>();
}

Stream& Stream::compact_sint32(int32_t value) {
    bool negative = value < 0;
    uint32_t magnitude = negative ? 0 - uint32_t(value) : uint32_t(value);
    if (magnitude < 0x40) return *this << uint8_t(magnitude | (negative ? 0x40 : 0));
    if (magnitude < 0x2000) return *this << uint16_t(magnitude | (negative ? 0xA000 : 0x8000));
    if (magnitude < 0x10000000) {
        return *this << (magnitude | (negative ? 0xD0000000 : 0xC0000000));
    }
    return *this << uint8_t(negative ? 0xF0 : 0xE0) << magnitude;
}

int32_t Stream::uncompact_sint32() const {
    if (eos()) throw Exception("uncompact_sint32\n");
    uint8_t first = begin()[position_];
    if (first < 0x40) return pop<uint8_t>();
    if (first < 0x80) return -(pop<uint8_t>() & 0x3F);
    if (first < 0xA0) return pop<uint16_t>() & 0x7FFF;
    if (first < 0xC0) return -(pop<uint16_t>() & 0x1FFF);
    if (first < 0xD0) return pop<int32_t>() & 0x3FFFFFFF;
    if (first < 0xE0) return -(pop<int32_t>() & 0x0FFFFFFF);
    need(5);
    ++position_;
    uint32_t magnitude = pop<uint32_t>();
    return int32_t(first < 0xF0 ? magnitude : 0 - magnitude);
}

std::pair<const uint8_t*, size_t> Stream::popBlock() const {
    size_t start = position_;
    size_t count = uncompact_uint32();
    if (count > left()) {
        position_ = start;
        throw Exception();
    }
    const uint8_t* bytes = begin() + position_;
    position_ += count;
    return {bytes, count};
}

void Stream::pushText(const std::wstring& text) {
    size_t count = text.size() * 2;
    compact_uint32(uint32_t(count));
    if (count == 0) return;
    uint8_t* to = data_.extend(count);
    for (wchar_t unit : text) {
        *to++ = uint8_t(unit);
        *to++ = uint8_t(unit >> 8);
    }
}

void Stream::popText(std::wstring& text) const {
    size_t start = position_;
    auto [bytes, count] = popBlock();
    if (count % 2) {
        position_ = start;
        throw Exception();
    }
    text.resize(count / 2);
    for (wchar_t& unit : text) {
        unit = wchar_t(bytes[0] | bytes[1] << 8);
        bytes += 2;
    }
}

}  // namespace ZERU
