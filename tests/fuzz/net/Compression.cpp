// The server's compressed stream. It decodes to the same bytes however it is cut into pieces, and
// compressed data can be decompressed again.
#include <optional>
#include <stdexcept>

#include "net/Compress.h"

namespace {

using ZERU::Octets;

void Check(bool holds) {
    if (!holds) __builtin_trap();
}

// Returns nothing when the data contains an invalid code.
std::optional<Octets> Decoded(const Octets& codes, size_t cut) {
    ZERU::Decompress stream;
    Octets first(codes.begin(), cut);
    Octets second(codes.begin() + cut, codes.size() - cut);
    try {
        stream.Update(first);
        stream.Update(second);
    } catch (const std::runtime_error&) {
        return {};
    }
    return first.insert(first.end(), second.begin(), second.size());
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const Octets input(data, size);
    const size_t cut = size ? data[0] % size : 0;
    Check(Decoded(input, cut) == Decoded(input, 0));

    ZERU::Compress compress;
    Octets codes = input;
    compress.Final(codes);
    Check(Decoded(codes, codes.size() / 2) == input);
    return 0;
}
