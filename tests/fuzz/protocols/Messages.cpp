// Reads messages of the login and of the game. A message must stay the same when it is written and
// read again.
#include "net/LoginProtocols.h"
#include "protocols/ProtocolDef.h"

namespace {

std::unique_ptr<aio::Protocol> Read(const ZERU::Octets& bytes) {
    ZERU::Marshal::OctetsStream input(bytes);
    try {
        return aio::Protocol::decode(input);
    } catch (const aio::ProtocolException&) {
        return nullptr;
    }
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    authc::RegisterProtocols();
    ProtocolDef::RegisterProtocols();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const auto message = Read({data, size});
    if (!message) return 0;
    const ZERU::Octets written = message->encode();
    if (written.size() == 0) return 0;  // too large to be sent
    const auto again = Read(written);
    if (!again || again->encode() != written) __builtin_trap();
    return 0;
}
