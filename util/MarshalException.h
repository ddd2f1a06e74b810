#pragma once

#include <stdexcept>
#include <string>

namespace ZERU {

// Bytes of the server that end early or say what cannot be. Everybody knows it as
// Marshal::Exception; it lives below the network because the text conversions throw it too.
class MarshalException : public std::runtime_error {
public:
    explicit MarshalException(const std::string& text = "") : std::runtime_error(text) {}
};

}  // namespace ZERU
