/*
 * Appends values to one growing block, choosing the way to write them by their type at compile
 * time. The parts of lists and records come back to operator<<, so the order of the calls is the
 * order in the file.
 */
#pragma once

#include "engine/core/XIStream.h"

namespace Vendrake {

// Writes binary records one after another. XMarshal.h describes their format.
class XOStream {
public:
    template <class T> XOStream& operator<<(const T& value);
    // A record's fields() passes its fields to this function.
    template <class... Fields> void operator()(const Fields&... field) { (*this << ... << field); }

    // The type of the argument decides how many bytes are written: a uint16_t adds 2, a uint32_t
    // adds 4. Cast to the width that the reader expects.
    template <class Number> XOStream& push_byte(Number number) {
        static_assert(marshal::isNumber<Number>);
        return push_byte(&number, sizeof number);
    }
    XOStream& push_byte(const void* bytes, size_t count) {
        bytes_.Append(bytes, count);
        return *this;
    }

    XBuffer buffer() const { return XBuffer(PFS::CImageData(bytes_)); }

private:
    void write(const std::wstring& text);
    template <class T> void write(const std::vector<T>& list) {
        *this << static_cast<uint32_t>(list.size());
        for (const T& element : list) *this << element;
    }

    PFS::CDataBlock bytes_;
};

template <class T> XOStream& XOStream::operator<<(const T& value) {
    if constexpr (marshal::isNumber<T>) {
        push_byte(value);
    } else if constexpr (marshal::IsList<T>::value) {
        write(value);
    } else if constexpr (std::is_base_of_v<XMarshal, T>) {
        value.marshal(*this);
    } else {
        // fields() is not const, because reading uses it too. Here it only passes the fields on to
        // operator(), which takes them as const.
        const_cast<T&>(value).fields(*this);
    }
    return *this;
}

}  // namespace Vendrake
