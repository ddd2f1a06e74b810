#pragma once

#include <algorithm>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/XBuffer.h"
#include "engine/core/XMarshal.h"

namespace Vendrake {

// The fewest bytes that a value can take in a file.
template <class T> size_t smallestSize();

// Reads binary records, in the forms that XMarshal.h describes, from the start of the bytes on.
// Whatever the bytes cannot give throws XMarshal::Exception.
class XIStream {
public:
    explicit XIStream(XBuffer bytes)
        : bytes_(std::move(bytes)), at_(bytes_.constbegin()), end_(bytes_.constend()) {}

    size_t position() const { return at_ - bytes_.constbegin(); }
    size_t left() const { return end_ - at_; }

    template <class T> const XIStream& operator>>(T& value) const;
    // The form in which records name their fields.
    template <class... Fields> void operator()(Fields&... field) const { (*this >> ... >> field); }

    uint8_t pop_byte_8() const { return pop<uint8_t>(); }
    uint16_t pop_byte_16() const { return pop<uint16_t>(); }
    uint32_t pop_byte_32() const { return pop<uint32_t>(); }
    uint64_t pop_byte_64() const { return pop<uint64_t>(); }
    void pop_byte(void* to, size_t count) const {
        std::copy_n(skip(count), count, static_cast<uint8_t*>(to));
    }
    // Where the next bytes lie, which are passed over.
    const uint8_t* skip(size_t count) const {
        if (count > left()) throw XMarshal::Exception("the bytes end early");
        return std::exchange(at_, at_ + count);
    }

    // A 4-byte count of elements, none of which is smaller than this: there are never more of them
    // than the bytes that are left can hold, so it is safe to make room for all.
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
