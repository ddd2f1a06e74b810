#pragma once

#include <string_view>

namespace StringCover {

// The comparison is case-sensitive.
constexpr bool beginsWith(std::wstring_view text, std::wstring_view beginning) {
    return text.substr(0, beginning.size()) == beginning;
}

}  // namespace StringCover
