#pragma once

#include <exception>
#include <memory>

#include "net/Marshal.h"

namespace aio {

class Manager;

// A message between client and server. It is sent as its type and its length, both as a
// CompactUINT, and then its fields.
class Protocol : public ZERU::Marshal {
public:
    // Creates a message of one type.
    using Stub = Protocol* (*)();

    explicit Protocol(uint32_t type) : type_(type) {}

    uint32_t getType() const { return type_; }
    virtual int PriorPolicy() const { return 0; }
    // The lower 16 bits of the type of the reply that the game waits for after sending this
    // message. 0: any reply; -1: none, unless the sender names one.
    virtual int WaitingProtocol() const { return -1; }
    // Whether a body of this size may be sent. Not used for received messages.
    virtual bool SizePolicy(size_t) const { return true; }
    // Hands this message, with its ownership, to the manager's Dispatch. Called on the network
    // thread.
    virtual void Dispatch(unsigned session, Manager* manager);
    // Handles the message after its arrival.
    virtual void Process(Manager* manager, unsigned session) = 0;
    // The caller owns the copy.
    virtual Protocol* Clone() const = 0;

    // Returns the bytes to send, or none when SizePolicy refuses the message.
    ZERU::Octets encode() const;
    // Returns the next complete message of the input, or null when there is none. Skips messages of
    // unknown types. Throws ProtocolException for a message that is too long or cannot be decoded.
    static std::unique_ptr<Protocol> decode(OctetsStream& input);

    // Registers a message type that can be received. Ends the program when the type is registered
    // already, since two messages would then have the same number.
    static void AddStub(uint32_t type, Stub stub);
    static void DelStub(uint32_t type);
    // Returns a new message, which the caller owns, or null when the type is not registered.
    static Protocol* Create(uint32_t type);

private:
    uint32_t type_;
};

template <class T, class = void> struct HasValidator : std::false_type {};
template <class T>
struct HasValidator<T, std::void_t<decltype(std::declval<const T&>()._validator_())>>
    : std::true_type {};

// Base of a message that consists of fields. Its parameters are the class itself, the message type,
// the size of the largest body that may be sent, and the reply to wait for:
//
//     struct KeepAlive : aio::Message<KeepAlive, 100, 16> {
//         uint32_t tick = 0;
//
//         template <class Archive> void fields(Archive& a) { a(tick); }
//         void Process(aio::Manager* manager, unsigned session) override;
//     };
//
// If a message has a function `bool _validator_() const`, it is called before writing and after
// reading. When it returns false, marshal() or unmarshal() throws.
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

// These register messages for Protocol::Create if `known` is true, and remove them if it is false.
template <class Message> void setStub(bool known) {
    if (!known) return Protocol::DelStub(Message::TYPE);
    Protocol::AddStub(Message::TYPE, []() -> Protocol* { return new Message; });
}
template <class... Messages> void setStubs(bool known) {
    (setStub<Messages>(known), ...);
}

// Thrown for a received message that is too long or cannot be decoded. A NetSession then closes,
// with what() as the reason.
class ProtocolException : public std::exception {
public:
    ProtocolException(uint32_t type, size_t size, const std::string& description);
    const char* what() const noexcept override { return text_.c_str(); }

private:
    std::string text_;
};

}  // namespace aio
