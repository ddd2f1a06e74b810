#pragma once

#include <optional>
#include <string>
#include <vector>

#include "net/Octets.h"

// Decodes the parameters of a notice or a letter. No value when one of them is not whole UTF-16.
std::optional<std::vector<std::wstring>> DecodeParameters(const std::vector<ZERU::Octets>& encoded);
