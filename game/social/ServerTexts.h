#pragma once

#include <optional>
#include <string>
#include <vector>

#include "net/Octets.h"

// Decodes the parameters of a notice or a letter, which are UTF-16. No value when one of them has
// an odd number of bytes.
std::optional<std::vector<std::wstring>> DecodeParameters(const std::vector<ZERU::Octets>& encoded);
