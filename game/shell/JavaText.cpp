/*
 * Copies text from Java strings or std::string into plain character buffers, and spells out bytes
 * as hexadecimal digits.
 */
#include "game/shell/JavaText.h"

#include <algorithm>
#include <cstring>

#include "game/shell/ChannelPlatformInterface.h"
#include "platform/JavaBridge.h"

void CopyText(const std::string& text, char* buffer, int size) {
    // One byte is kept for the zero, so `size` must be at least 1.
    size_t length = std::min(text.size(), static_cast<size_t>(size - 1));
    // UTF-8 bytes of the form 10xxxxxx continue a character. With E2 82 AC and a size of 3, the
    // length starts at 2, and falls to 0 because AC and 82 are both continuations.
    const auto isContinuation = [&text](size_t at) {
        return at < text.size() && (text[at] & 0xC0) == 0x80;
    };
    while (length > 0 && isContinuation(length)) --length;
    std::memcpy(buffer, text.data(), length);
    buffer[length] = '\0';
}

std::string js2c(JNIEnv* environment, jstring text) {
    return platform::textFromJava(environment, text);
}

void jStringToBuffer(JNIEnv* environment, jstring text, char* buffer) {
    CopyText(js2c(environment, text), buffer, ChannelTextSize);
}

void stringToHex(const char* text, char* buffer) {
    for (; *text; ++text) {
        // As a signed char, a byte from 80 up would give a negative index.
        const auto byte = static_cast<unsigned char>(*text);
        *buffer++ = "0123456789ABCDEF"[byte >> 4];
        *buffer++ = "0123456789ABCDEF"[byte & 15];
    }
    *buffer = '\0';
}
