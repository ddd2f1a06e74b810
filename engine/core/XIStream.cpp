#include "engine/core/XIStream.h"

namespace Vendrake {

uint32_t XIStream::readCount(size_t smallestElement) const {
    uint32_t count = 0;
    *this >> count;
    if (count > left() / smallestElement) throw XMarshal::Exception("more elements than bytes");
    return count;
}

void XIStream::read(std::wstring& text) const {
    text.resize(readCount(sizeof(uint16_t)));
    for (wchar_t& character : text) {
        uint16_t unit = 0;
        *this >> unit;
        character = unit;
    }
}

}  // namespace Vendrake
