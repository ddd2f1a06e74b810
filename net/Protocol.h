#pragma once

#include <exception>
#include <memory>

#include "net/Marshal.h"

namespace aio {

class Manager;

// A message of the server connection. On the wire it is its type and its length, both compact,
// then its fields.
class Protocol : public ZERU::Marshal {
public:
    // Makes a message of one type.
    using Stub = Protocol* (*)();

    explicit Protocol(uint32_t type) : type_(type) {}

    uint32_t getType() const { return type_; }
    virtual int PriorPolicy() const { return 0; }
    // The local id of the reply that the game waits for after sending this; 0 for any reply, -1
    // for none.
    virtual int WaitingProtocol() const { return -1; }
    // Whether a body of this size may be sent. Nothing that arrives is measured by it.
    virtual bool SizePolicy(size_t) const { return true; }
    // The way of a decoded message, which this takes over: to its manager's Dispatch. On the
    // network thread.
    virtual void Dispatch(unsigned session, Manager* manager);
    // What the message does on arrival.
    virtual void Process(Manager* manager, unsigned session) = 0;
    // The caller owns the copy.
    virtual Protocol* Clone() const = 0;

    // The message as it is sent; nothing when SizePolicy refuses it.
    ZERU::Octets encode() const;
    // Takes the next message that has arrived whole, or nothing. Messages of unknown types are
    // passed over. Throws ProtocolException.
    static std::unique_ptr<Protocol> decode(OctetsStream& input);

    // The messages that can arrive. A type that is already there ends the program: two messages
    // would share it.
    static void AddStub(uint32_t type, Stub stub);
    static void DelStub(uint32_t type);
    // A new message of that type, the caller's, or null when the type is not registered.
    static Protocol* Create(uint32_t type);

private:
    uint32_t type_;
};

template <class T, class = void> struct HasValidator : std::false_type {};
template <class T>
struct HasValidator<T, std::void_t<decltype(std::declval<const T&>()._validator_())>>
    : std::true_type {};

// Base of a message that is a list of fields: the class names itself, its type, the largest body
// that may be sent and the reply to wait for.
//
//     struct KeepAlive : aio::Message<KeepAlive, 100, 16> {
//         int32_t tick = 0;
//
//         template <class Archive> void fields(Archive& a) { a(tick); }
//         void Process(aio::Manager* manager, unsigned session) override;
//     };
//
// A message with `bool _validator_() const` is checked by it before it is written and after it
// was read.
template <class Self, uint32_t TYPE_ID, size_t MAX_BODY = 65535, int WAITS_FOR = -1> class Message
    : public Protocol {
public:
    static constexpr uint32_t TYPE = TYPE_ID;

    Message() : Protocol(TYPE) {}

    void marshal(OctetsStream& to) const override {
        validate();
        to.writeFields(self());
    }
    void unmarshal(const OctetsStream& from) override {
        from.readFields(static_cast<Self&>(*this));
        validate();
    }
    int PriorPolicy() const override { return 1; }
    int WaitingProtocol() const override { return WAITS_FOR; }
    bool SizePolicy(size_t body) const override { return body <= MAX_BODY; }
    Protocol* Clone() const override { return new Self(self()); }

private:
    const Self& self() const { return static_cast<const Self&>(*this); }

    void validate() const {
        if constexpr (HasValidator<Self>::value) {
            if (!self()._validator_()) throw Exception();
        }
    }
};

// Makes messages known to Protocol::Create, or unknown again.
template <class Message> void setStub(bool known) {
    if (!known) return Protocol::DelStub(Message::TYPE);
    Protocol::AddStub(Message::TYPE, []() -> Protocol* { return new Message; });
}
template <class... Messages> void setStubs(bool known) {
    (setStub<Messages>(known), ...);
}

// A frame that cannot be decoded. It ends its session, which tells this text.
class ProtocolException : public std::exception {
public:
    ProtocolException(uint32_t type, size_t size, const std::string& description);
    const char* what() const noexcept override { return text_.c_str(); }

private:
    std::string text_;
};

}  // namespace aio
