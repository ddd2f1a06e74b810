#include "net/Protocol.h"

#include <cstdlib>
#include <map>
#include <mutex>

#include "platform/Log.h"

namespace aio {
namespace {

std::map<uint32_t, const Protocol::Stub*>& stubMap() {
    static std::map<uint32_t, const Protocol::Stub*> stubs;
    return stubs;
}

std::mutex& stubMutex() {
    static std::mutex mutex;
    return mutex;
}

}  // namespace

ZERU::Octets Protocol::encode() const {
    OctetsStream body;
    marshal(body);
    if (!SizePolicy(body.size())) {
        platform::log(platform::LogPriority::Warn, "net",
                      "message %u is too large to send: %zu bytes", type_, body.size());
        return {};
    }
    OctetsStream frame;
    frame.reserve(body.size() + 10);
    frame.compact_uint32(type_) << static_cast<const ZERU::Octets&>(body);
    return frame;
}

void Protocol::AddStub(const Stub& stub) {
    std::lock_guard lock(stubMutex());
    if (stubMap().emplace(stub.type, &stub).second) return;
    platform::log(platform::LogPriority::Fatal, "net", "two messages have the type %u", stub.type);
    std::abort();
}

void Protocol::DelStub(const Stub& stub) {
    DelStub(stub.type);
}

void Protocol::DelStub(uint32_t type) {
    std::lock_guard lock(stubMutex());
    stubMap().erase(type);
}

Protocol* Protocol::Create(uint32_t type) {
    std::lock_guard lock(stubMutex());
    auto found = stubMap().find(type);
    return found == stubMap().end() ? nullptr : found->second->create();
}

ProtocolException::ProtocolException(uint32_t type, size_t size, const std::string& description)
    : text_("ProtocolException type=" + std::to_string(type) + " size=" + std::to_string(size) +
            " desc='" + description + "'") {}

}  // namespace aio
