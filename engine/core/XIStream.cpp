/*
 * Reads element counts and texts, whose characters take 16 bits each.
 */
#include "engine/core/XIStream.h"

namespace Vendrake {

uint32_t XIStream::readCount(size_t smallestElement) const {
    const uint32_t count = pop_byte_32();
    // With 10 bytes left and 2-byte elements, a count of 5 passes and 6 throws.
    if (count > left() / smallestElement) throw XMarshal::Exception("more elements than bytes");
    return count;
}

void XIStream::read(std::wstring& text) const {
    text.resize(readCount(sizeof(uint16_t)));
    for (wchar_t& character : text) character = pop_byte_16();
}

}  // namespace Vendrake
