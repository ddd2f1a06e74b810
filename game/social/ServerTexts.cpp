/*
 * Turns byte strings into wide strings in the order given; a single malformed entry discards the
 * texts already decoded.
 */
#include "game/social/ServerTexts.h"

#include "util/StringCover.h"

std::optional<std::vector<std::wstring>> DecodeParameters(
    const std::vector<ZERU::Octets>& encoded) {
    std::vector<std::wstring> texts;
    for (const ZERU::Octets& bytes : encoded) {
        if (bytes.size() % sizeof(char16_t) != 0) return std::nullopt;
        texts.push_back(StringCover::OctectToWString(bytes));
    }
    return texts;
}
