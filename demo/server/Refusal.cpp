/*
 * Turns a message number and its parameters into a thrown Refusal or a notice ready to send, whose
 * texts encoded() converts to bytes.
 */
#include "demo/server/Refusal.h"

#include "protocols/Msg.h"
#include "util/StringCover.h"

namespace server {

void refuse(int message, Parameters parameters) {
    throw Refusal(message, std::move(parameters));
}

dravel::gsp::msg::SSendMsgNotify notice(int message, const Parameters& parameters) {
    dravel::gsp::msg::SSendMsgNotify notify;
    notify.messageId = message;
    notify.parameters = encoded(parameters);
    return notify;
}

std::vector<ZERU::Octets> encoded(const Parameters& parameters) {
    std::vector<ZERU::Octets> all;
    for (const std::wstring& parameter : parameters) {
        const std::string bytes = StringCover::WStringToOctets(parameter);
        // The size is passed along because UTF-16 text contains zero bytes, which would end a C
        // string early.
        all.emplace_back(bytes.data(), bytes.size());
    }
    return all;
}

}  // namespace server
