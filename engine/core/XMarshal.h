#pragma once

#include <stdexcept>

namespace Vendrake {

class XIStream;
class XOStream;

// What writes itself to a binary file and reads itself back. A record that only has fields need not
// derive from this: it names them once, in the order of the file, and both streams take it.
//
//     struct Light {
//         CPOINT place;
//         float strength = 0;
//         std::wstring name;
//
//         template <class Archive> void fields(Archive& a) { a(place, strength, name); }
//     };
//
// In a file, numbers stand with their own width and the low byte first; texts are a 4-byte count
// and that many 16-bit units; lists a 4-byte count and the elements; records stand inline.
class XMarshal {
public:
    // The bytes ended early, or say what cannot be.
    struct Exception : std::runtime_error {
        using runtime_error::runtime_error;
    };

    virtual ~XMarshal() = default;
    virtual void marshal(XOStream& to) const = 0;
    virtual void unmarshal(const XIStream& from) = 0;
};

}  // namespace Vendrake
