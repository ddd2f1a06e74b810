#include "tests/protocols/Filled.h"

#include <cxxabi.h>

#include "protocols/Attr.h"
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Exchange.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Heroes.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"

namespace dravel::gsp {
namespace {

using Kinds = std::vector<MessageKind>;

std::string nameOf(const std::type_info& type) {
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

template <class... Lists> Kinds join(Lists... lists) {
    Kinds kinds;
    (add(kinds, lists), ...);
    return kinds;
}

}  // namespace

const Kinds& messageKinds() {
    static const Kinds AllKinds =
        join(Messages{}, attr::Messages{}, item::Messages{}, exchange::Messages{}, hero::Messages{},
             fight::msg::Messages{}, stage::Messages{}, task::Messages{}, msg::Messages{},
             friends::Messages{}, play::Messages{}, play::turntable::Messages{},
             play::raidboss::Messages{}, play::explore::Messages{}, gm::Messages{},
             helper::msg::Messages{}, form::msg::Messages{}, chips::msg::Messages{},
             campwar::msg::Messages{});
    return AllKinds;
}

std::vector<std::unique_ptr<aio::Protocol>> filledMessages() {
    std::vector<std::unique_ptr<aio::Protocol>> messages;
    for (const MessageKind& kind : messageKinds()) {
        FieldValues values;
        messages.push_back(kind.make(values, nullptr));
    }
    return messages;
}

}  // namespace dravel::gsp
