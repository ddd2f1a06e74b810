#pragma once

#include <stdexcept>

namespace Vendrake {

class XIStream;
class XOStream;

// Base of types that write themselves to a binary file and read themselves from it. A record that
// only consists of fields need not derive from this class. It lists its fields once, in the order
// of the file, and both streams can then use it:
//
//     struct Light {
//         CPOINT place;
//         float strength = 0;
//         std::wstring name;
//
//         template <class Archive> void fields(Archive& a) { a(place, strength, name); }
//     };
//
// The file format:
// - a number takes as many bytes as its type, with the low byte first;
// - a text is a 4-byte count and that many 16-bit units;
// - a list is a 4-byte count and the elements;
// - a record is written as its fields.
class XMarshal {
public:
    // Thrown when a record cannot be read or written.
    struct Exception : std::runtime_error {
        using runtime_error::runtime_error;
    };

    virtual ~XMarshal() = default;
    virtual void marshal(XOStream& to) const = 0;
    virtual void unmarshal(const XIStream& from) = 0;
};

}  // namespace Vendrake
