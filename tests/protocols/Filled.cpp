/*
 * Gathers the kinds of messages into one list and makes a filled message from each kind. The list
 * is built at the first call, from the modules named here and those that addPlayModes appends.
 */
#include "tests/protocols/Filled.h"

#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Friends.h"
#include "protocols/Heroes.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "tests/protocols/MessageKinds.h"

namespace dravel::gsp {

const std::vector<MessageKind>& messageKinds() {
    static const Kinds AllKinds = [] {
        Kinds kinds;
        addAll(kinds, Messages{}, attr::Messages{}, item::Messages{}, exchange::Messages{},
               hero::Messages{}, stage::Messages{}, msg::Messages{}, friends::Messages{});
        addPlayModes(kinds);
        return kinds;
    }();
    return AllKinds;
}

std::vector<std::unique_ptr<aio::Protocol>> filledMessages() {
    std::vector<std::unique_ptr<aio::Protocol>> messages;
    for (const MessageKind& kind : messageKinds()) {
        SCOPED_TRACE(kind.name);
        // New values for each message let its numbers restart at 1, so its bytes do not depend on
        // its place.
        FieldValues values;
        messages.push_back(kind.make(values, nullptr));
    }
    return messages;
}

}  // namespace dravel::gsp
