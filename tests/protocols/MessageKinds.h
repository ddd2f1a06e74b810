// Shared by the two files that list the messages. The list is split, since the compiler takes long
// for each message.
#pragma once

#include <cxxabi.h>

#include "tests/protocols/Filled.h"

namespace dravel::gsp {

using Kinds = std::vector<MessageKind>;

inline std::string nameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name.get();
}

template <class Message>
std::unique_ptr<aio::Protocol> make(FieldValues& values, const aio::Protocol* sample) {
    auto message = std::make_unique<Message>();
    if (sample) *message = static_cast<const Message&>(*sample);
    Filler filler(values);
    message->fields(filler);
    return message;
}

template <class... Each> void add(Kinds& kinds, MessageList<Each...>) {
    (kinds.push_back({nameOf(typeid(Each)), Each::TYPE, make<Each>}), ...);
}

template <class... Lists> void addAll(Kinds& kinds, Lists... lists) {
    (add(kinds, lists), ...);
}

void addPlayModes(Kinds& kinds);

}  // namespace dravel::gsp
