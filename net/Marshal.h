#pragma once

#include <cstring>
#include <stdexcept>
#include <string>
#include <type_traits>

#include "net/Octets.h"
#include "util/MarshalException.h"

namespace ZERU {

// Helpers of the templates below, which write and read values.
namespace wire {

struct AnyArchive {
    template <class... Fields> void operator()(Fields&&...) {}
};

template <class T, class = void> struct HasFields : std::false_type {};
template <class T>
struct HasFields<T, std::void_t<decltype(std::declval<T&>().fields(std::declval<AnyArchive&>()))>>
    : std::true_type {};

template <class T> struct IsPair : std::false_type {};
template <class A, class B> struct IsPair<std::pair<A, B>> : std::true_type {};

// The type of the variable into which an element of a container is read. The value_type of a map
// has a const key, so it cannot be used for that.
template <class T> struct ElementOf { using Type = T; };
template <class Key, class Value> struct ElementOf<std::pair<const Key, Value>> {
    using Type = std::pair<Key, Value>;
};
template <class T> using Element = typename ElementOf<T>::Type;

// The unsigned type that has the same size as Number. byteorder() below converts it to and from the
// byte order of the wire.
template <class Number> using BitsOf = std::conditional_t<
    sizeof(Number) == 1, uint8_t,
    std::conditional_t<sizeof(Number) == 2, uint16_t,
                       std::conditional_t<sizeof(Number) == 4, uint32_t, uint64_t>>>;
inline uint8_t byteorder(uint8_t bits) {
    return bits;
}
inline uint16_t byteorder(uint16_t bits) {
    return byteorder_16(bits);
}
inline uint32_t byteorder(uint32_t bits) {
    return byteorder_32(bits);
}
inline uint64_t byteorder(uint64_t bits) {
    return byteorder_64(bits);
}

}  // namespace wire

// Base of types that convert themselves to bytes and back. A record that only consists of fields
// need not derive from this class. It lists its fields once, in wire order, and a stream can then
// write and read it:
//
//     struct Troop {
//         int32_t hero = 0;
//         int8_t place = 0;
//         std::wstring note;
//
//         template <class Archive> void fields(Archive& a) { a(hero, place, note); }
//     };
//
// The wire format:
// - a number takes as many bytes as its type, with the most significant byte first;
// - Octets are their length and the bytes;
// - a text is written like Octets, in 16-bit units with the low byte first;
// - a container is the number of its elements, and the elements; those of a map are key and value;
// - a record is written as its fields.
// Lengths and numbers of elements are written by compact_uint32(). For a number of one byte, use
// int8_t or uint8_t and not char, which is signed on some processors only.
class Marshal {
public:
    using Exception = MarshalException;
    class OctetsStream;
    enum Transaction { Begin, Commit, Rollback };

    virtual ~Marshal() = default;
    virtual void marshal(OctetsStream& to) const = 0;
    virtual void unmarshal(const OctetsStream& from) = 0;
};

// Writes at the end of its bytes, and reads at its position. A read that fails throws
// Marshal::Exception. A failed read of a number, a text or Octets does not move the position.
class Marshal::OctetsStream {
public:
    OctetsStream() = default;
    explicit OctetsStream(Octets data) : data_(std::move(data)) {}
    // A copy made by this constructor is read from the start. operator= also copies the position.
    OctetsStream(const OctetsStream& other) : data_(other.data_) {}
    OctetsStream& operator=(const OctetsStream& other);

    operator Octets&() { return data_; }
    operator const Octets&() const { return data_; }
    const uint8_t* begin() const { return data_.begin(); }
    const uint8_t* end() const { return data_.end(); }
    size_t size() const { return data_.size(); }
    size_t position() const { return position_; }
    size_t left() const { return size() - position_; }
    bool eos() const { return position_ == size(); }
    void reserve(size_t count) { data_.reserve(count); }
    void clear();
    // insert(), erase() and swap() keep the position. If it would then lie beyond the end of the
    // bytes, it moves to the end.
    void insert(const uint8_t* at, const void* bytes, size_t count) {
        data_.insert(at, bytes, count);
    }
    void erase(const uint8_t* first, const uint8_t* last);
    void swap(OctetsStream& other);
    bool operator==(const OctetsStream& other) const { return data_ == other.data_; }
    bool operator!=(const OctetsStream& other) const { return data_ != other.data_; }

    template <class T> OctetsStream& operator<<(const T& value);
    template <class T> const OctetsStream& operator>>(T& value) const;

    // Begin marks the position, and Rollback returns to the mark. Commit removes the bytes that
    // were read, but only when there are enough of them to make moving the rest worthwhile.
    const OctetsStream& operator>>(Transaction step);

    OctetsStream& push_byte(const void* bytes, size_t count);
    void pop_byte(void* to, size_t count) const;

    OctetsStream& compact_uint32(uint32_t value);
    uint32_t uncompact_uint32() const;
    OctetsStream& compact_sint32(int32_t value);
    int32_t uncompact_sint32() const;

    // Write or read only the fields of a record, even if it has its own marshal and unmarshal.
    template <class Record> void writeFields(const Record& record);
    template <class Record> void readFields(Record& record) const;

private:
    template <class Number> void push(Number value);
    template <class Number> Number pop() const;
    void need(size_t count) const {
        if (count > left()) throw Exception("marshal::pop_byte\n");
    }
    // Reads a compact length and that many bytes. If they are not complete, throws without moving
    // the position.
    std::pair<const uint8_t*, size_t> popBlock() const;
    void keepPositionInside();
    void pushText(const std::wstring& text);
    void popText(std::wstring& text) const;

    Octets data_;
    mutable size_t position_ = 0;
    size_t mark_ = 0;
};

// A number in the compact format of lengths and counts, which takes 1, 2, 4 or 5 bytes.
class CompactUINT final : public Marshal {
public:
    explicit CompactUINT(uint32_t& value) : value_(value) {}
    void marshal(OctetsStream& to) const override { to.compact_uint32(value_); }
    void unmarshal(const OctetsStream& from) override { value_ = from.uncompact_uint32(); }

private:
    uint32_t& value_;
};

// A standard container, written as its count in compact format and its elements.
template <class Container> class STLContainer final : public Marshal {
public:
    explicit STLContainer(Container& container) : container_(container) {}

    void marshal(OctetsStream& to) const override {
        to.compact_uint32(uint32_t(container_.size()));
        for (const auto& element : container_) to << element;
    }

    // If a map gets a key twice, the first entry counts.
    void unmarshal(const OctetsStream& from) override {
        container_.clear();
        uint32_t count = from.uncompact_uint32();
        if (count > from.left()) throw Exception("more elements than bytes\n");
        while (count--) {
            wire::Element<typename Container::value_type> element{};
            from >> element;
            container_.insert(container_.end(), std::move(element));
        }
    }

private:
    Container& container_;
};

template <class Number> void Marshal::OctetsStream::push(Number value) {
    wire::BitsOf<Number> bits;
    std::memcpy(&bits, &value, sizeof bits);
    bits = wire::byteorder(bits);
    std::memcpy(data_.extend(sizeof bits), &bits, sizeof bits);
}

template <class Number> Number Marshal::OctetsStream::pop() const {
    wire::BitsOf<Number> bits;
    need(sizeof bits);
    std::memcpy(&bits, begin() + position_, sizeof bits);
    position_ += sizeof bits;
    bits = wire::byteorder(bits);
    Number value;
    std::memcpy(&value, &bits, sizeof value);
    return value;
}

template <class T> Marshal::OctetsStream& Marshal::OctetsStream::operator<<(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        push<uint8_t>(value);
    } else if constexpr (std::is_arithmetic_v<T>) {
        push(value);
    } else if constexpr (std::is_same_v<T, Octets>) {
        compact_uint32(uint32_t(value.size())).push_byte(value.begin(), value.size());
    } else if constexpr (std::is_same_v<T, std::wstring>) {
        pushText(value);
    } else if constexpr (std::is_base_of_v<Marshal, T>) {
        value.marshal(*this);
    } else if constexpr (wire::HasFields<T>::value) {
        writeFields(value);
    } else if constexpr (wire::IsPair<T>::value) {
        *this << value.first << value.second;
    } else {
        STLContainer<T>(const_cast<T&>(value)).marshal(*this);
    }
    return *this;
}

template <class T> const Marshal::OctetsStream& Marshal::OctetsStream::operator>>(T& value) const {
    if constexpr (std::is_same_v<T, bool>) {
        value = pop<uint8_t>() != 0;
    } else if constexpr (std::is_arithmetic_v<T>) {
        value = pop<T>();
    } else if constexpr (std::is_same_v<T, Octets>) {
        auto [bytes, count] = popBlock();
        value.replace(bytes, count);
    } else if constexpr (std::is_same_v<T, std::wstring>) {
        popText(value);
    } else if constexpr (std::is_base_of_v<Marshal, T>) {
        value.unmarshal(*this);
    } else if constexpr (wire::HasFields<T>::value) {
        readFields(value);
    } else if constexpr (wire::IsPair<T>::value) {
        *this >> value.first >> value.second;
    } else {
        STLContainer<T>(value).unmarshal(*this);
    }
    return *this;
}

template <class Record> void Marshal::OctetsStream::writeFields(const Record& record) {
    auto write = [this](const auto&... field) { ((*this << field), ...); };
    const_cast<Record&>(record).fields(write);
}

template <class Record> void Marshal::OctetsStream::readFields(Record& record) const {
    auto read = [this](auto&&... field) { ((*this >> field), ...); };
    record.fields(read);
}

}  // namespace ZERU
