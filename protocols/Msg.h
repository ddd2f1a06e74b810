// World chat, the server's notices and the mail box. Players write the names and many of the texts,
// so these may contain anything.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::msg {

struct ChatMsg {
    std::wstring name;
    std::wstring text;

    template <class A> void fields(A& a) { a(name, text); }
};

struct MailActions : Constants {
    enum : int8_t { None, Reply, ToLadder };
};

struct SysMsg {
    int32_t messageId = 0;  // in the table of messages; below 1: `text` is the message
    std::vector<ZERU::Octets> parameters;  // UTF-16, low byte first
    std::wstring text;
    int64_t senderId = 0;
    int8_t action = 0;  // MailActions
    std::wstring extra;
    int64_t time = 0;  // milliseconds, 0: none

    template <class A> void fields(A& a) {
        a(messageId, parameters, text, senderId, action, extra, time);
    }
};

struct SSendMsgNotify : Message<SSendMsgNotify, 1201> {
    int32_t messageId = 0;
    std::vector<ZERU::Octets> parameters;  // UTF-16, low byte first

    template <class A> void fields(A& a) { a(messageId, parameters); }
};

struct CEnterChat : Message<CEnterChat, 1202, 535> {
    int8_t extra = 0;  // how many past lines of chat to send; the game asks for 50

    template <class A> void fields(A& a) { a(extra); }
};

struct SSendChatMsg : Message<SSendChatMsg, 1203> {
    std::list<ChatMsg> messages;

    template <class A> void fields(A& a) { a(messages); }
};

struct CLeaveChat : Message<CLeaveChat, 1204, 535> {};

struct SNotifyNewSysMsg : Message<SNotifyNewSysMsg, 1205, 535> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CRequestSysMsg : Message<CRequestSysMsg, 1206, 535> {};

struct SReplySysMsg : Message<SReplySysMsg, 1207> {
    std::list<SysMsg> messages;

    template <class A> void fields(A& a) { a(messages); }
};

struct CDeleteSysMsg : Message<CDeleteSysMsg, 1208, 535> {
    int16_t index = 0;  // from 0 for the oldest

    template <class A> void fields(A& a) { a(index); }
};

struct CSendChatMsg : Message<CSendChatMsg, 1209, 535> {
    std::wstring text;  // at most 266 UTF-16 units, or the request is too large to be sent

    template <class A> void fields(A& a) { a(text); }
};

struct CClearSysMsg : Message<CClearSysMsg, 1210, 535> {};

struct SClearSysMsgResult : Message<SClearSysMsgResult, 1211, 535> {};

using Messages = MessageList<SSendMsgNotify, CEnterChat, SSendChatMsg, CLeaveChat, SNotifyNewSysMsg,
                             CRequestSysMsg, SReplySysMsg, CDeleteSysMsg, CSendChatMsg,
                             CClearSysMsg, SClearSysMsgResult>;

}  // namespace dravel::gsp::msg
