#include "net/Protocol.h"

#include <cstdlib>
#include <map>
#include <mutex>

#include "net/Manager.h"
#include "platform/Log.h"

namespace aio {
namespace {

std::map<uint32_t, Protocol::Stub>& stubMap() {
    static std::map<uint32_t, Protocol::Stub> stubs;
    return stubs;
}

std::mutex& stubMutex() {
    static std::mutex mutex;
    return mutex;
}

// The longest message body that is accepted, in bytes. Without a limit, a few megabytes of
// compressed data could fill the memory.
constexpr uint32_t MAX_LENGTH = 1 << 20;

struct Header {
    uint32_t type = 0;
    uint32_t length = 0;

    template <class Archive> void fields(Archive& a) {
        a(ZERU::CompactUINT(type), ZERU::CompactUINT(length));
    }
};

// Returns false when the header has not arrived completely.
bool readHeader(const ZERU::Marshal::OctetsStream& input, Header& header) {
    if (input.eos()) return false;
    try {
        input >> header;
        return true;
    } catch (const ZERU::Marshal::Exception&) {
        return false;
    }
}

void unmarshalAll(Protocol& message, const ZERU::Octets& body) {
    auto refuse = [&](const char* why) {
        throw ProtocolException(message.getType(), body.size(), why);
    };
    ZERU::Marshal::OctetsStream stream(body);
    try {
        message.unmarshal(stream);
    } catch (const ZERU::Marshal::Exception&) {
        refuse("Marshal::Exception");
    } catch (const std::exception& e) {
        refuse(e.what());
    }
    if (!stream.eos()) refuse("data.size not match");
}

}  // namespace

void Protocol::Dispatch(unsigned session, Manager* manager) {
    manager->Dispatch(session, std::unique_ptr<Protocol>(this));
}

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
    frame << Header{type_, uint32_t(body.size())};
    return frame.push_byte(body.begin(), body.size());
}

std::unique_ptr<Protocol> Protocol::decode(OctetsStream& input) {
    for (;;) {
        input >> Begin;
        Header header;
        bool whole = readHeader(input, header);
        if (header.length > MAX_LENGTH) {
            throw ProtocolException(header.type, header.length, "too long");
        }
        if (!whole || header.length > input.left()) {
            input >> Rollback;
            return nullptr;
        }
        ZERU::Octets body;
        input.pop_byte(body.resize(header.length).begin(), header.length);
        if (std::unique_ptr<Protocol> message{Create(header.type)}) {
            unmarshalAll(*message, body);
            return message;
        }
        platform::log(platform::LogPriority::Debug, "net", "unknown protocol type:%u", header.type);
    }
}

void Protocol::AddStub(uint32_t type, Stub stub) {
    std::lock_guard lock(stubMutex());
    if (stubMap().emplace(type, stub).second) return;
    platform::log(platform::LogPriority::Fatal, "net", "two messages have the number %u",
                  type & 0xFFFF);
    std::abort();
}

void Protocol::DelStub(uint32_t type) {
    std::lock_guard lock(stubMutex());
    stubMap().erase(type);
}

Protocol* Protocol::Create(uint32_t type) {
    std::lock_guard lock(stubMutex());
    auto found = stubMap().find(type);
    return found == stubMap().end() ? nullptr : found->second();
}

ProtocolException::ProtocolException(uint32_t type, size_t size, const std::string& description)
    : text_("ProtocolException type=" + std::to_string(type) + " size=" + std::to_string(size) +
            " desc='" + description + "'") {}

}  // namespace aio
