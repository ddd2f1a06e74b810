#pragma once

#include <stdexcept>
#include <string>

namespace ZERU {

// Thrown when received bytes end too early, and when a message that is read or written has
// impossible values. Callers know it as Marshal::Exception. It is defined here and not in the
// network code, because a text conversion throws it too.
class MarshalException : public std::runtime_error {
public:
    explicit MarshalException(const std::string& text = "") : std::runtime_error(text) {}
};

}  // namespace ZERU
