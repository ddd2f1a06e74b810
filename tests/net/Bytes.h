#pragma once

#include <sstream>
#include <string>

#include "net/Octets.h"

// fromHex() and toHex() convert between bytes and a text such as "C0 00 40 00".
inline ZERU::Octets fromHex(const std::string& text) {
    ZERU::Octets bytes;
    std::istringstream in(text);
    for (unsigned byte; in >> std::hex >> byte;) *bytes.extend(1) = uint8_t(byte);
    return bytes;
}

inline std::string toHex(const ZERU::Octets& bytes) {
    std::string text;
    char digits[4];
    for (uint8_t byte : bytes) {
        std::snprintf(digits, sizeof digits, text.empty() ? "%02X" : " %02X", byte);
        text += digits;
    }
    return text;
}
