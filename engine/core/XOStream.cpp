/*
 * Writes a text as its length, then one 16-bit unit for each character.
 */
#include "engine/core/XOStream.h"

namespace Vendrake {

void XOStream::write(const std::wstring& text) {
    *this << static_cast<uint32_t>(text.size());
    for (wchar_t character : text) *this << static_cast<uint16_t>(character);
}

}  // namespace Vendrake
