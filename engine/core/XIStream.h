#pragma once

#include <algorithm>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/XBuffer.h"
#include "engine/core/XMarshal.h"

namespace Vendrake {

// The smallest number of bytes that a value of this type takes in a file.
template <class T> size_t smallestSize();

// Reads binary records from the beginning of the bytes. XMarshal.h describes their format. Throws
// XMarshal::Exception when the bytes end early or are invalid.
class XIStream {
public:
    explicit XIStream(XBuffer bytes)
        : bytes_(std::move(bytes)), at_(bytes_.constbegin()), end_(bytes_.constend()) {}

    size_t position() const { return at_ - bytes_.constbegin(); }
    size_t left() const { return end_ - at_; }

    template <class T> const XIStream& operator>>(T& value) const;
    // A record's fields() passes its fields to this function.
    template <class... Fields> void operator()(Fields&... field) const { (*this >> ... >> field); }

    uint8_t pop_byte_8() const { return pop<uint8_t>(); }
    uint16_t pop_byte_16() const { return pop<uint16_t>(); }
    uint32_t pop_byte_32() const { return pop<uint32_t>(); }
    uint64_t pop_byte_64() const { return pop<uint64_t>(); }
    void pop_byte(void* to, size_t count) const {
        std::copy_n(skip(count), count, static_cast<uint8_t*>(to));
    }
    // Skips bytes, and returns a pointer to the first of them.
    const uint8_t* skip(size_t count) const {
        if (count > left()) throw XMarshal::Exception("the bytes end early");
        return std::exchange(at_, at_ + count);
    }

    // Reads a 4-byte count of elements. `smallestElement` is the smallest size that an element can
    // have. Throws when the remaining bytes cannot hold that many. So it is safe to allocate memory
    // for all elements.
    uint32_t readCount(size_t smallestElement) const;

private:
    template <class Number> Number pop() const {
        Number number = 0;
        pop_byte(&number, sizeof number);
        return number;
    }
    void read(std::wstring& text) const;
    template <class T> void read(std::vector<T>& list) const {
        list.clear();
        list.resize(readCount(smallestSize<T>()));
        for (T& element : list) *this >> element;
    }

    XBuffer bytes_;
    mutable const uint8_t* at_;
    const uint8_t* end_;
};

namespace marshal {

static_assert(__BYTE_ORDER__ == __ORDER_LITTLE_ENDIAN__, "files have the low byte first");

template <class T> constexpr bool isNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

template <class T> struct IsList : std::false_type {};
template <> struct IsList<std::wstring> : std::true_type {};
template <class T> struct IsList<std::vector<T>> : std::true_type {};

struct SizeCount {
    template <class... Fields> void operator()(Fields&...) {
        size += (smallestSize<Fields>() + ... + 0);
    }
    size_t size = 0;
};

}  // namespace marshal

template <class T> size_t smallestSize() {
    if constexpr (marshal::isNumber<T>) {
        return sizeof(T);
    } else if constexpr (marshal::IsList<T>::value) {
        return sizeof(uint32_t);
    } else {
        marshal::SizeCount count;
        T{}.fields(count);
        return count.size;
    }
}

template <class T> const XIStream& XIStream::operator>>(T& value) const {
    if constexpr (marshal::isNumber<T>) {
        pop_byte(&value, sizeof value);
    } else if constexpr (marshal::IsList<T>::value) {
        read(value);
    } else if constexpr (std::is_base_of_v<XMarshal, T>) {
        value.unmarshal(*this);
    } else {
        value.fields(*this);
    }
    return *this;
}

}  // namespace Vendrake
