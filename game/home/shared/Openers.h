// Messages of the server that open a dialog, for the Bind…Messages() of its folder.
#pragma once

#include "game/home/shared/Screens.h"
#include "protocols/Handlers.h"

// Shows the dialog and fills it: OpensWith(&CTiantiDlg::InitData).
template <class Dialog, class Message>
dravel::gsp::MessageBinding OpensWith(void (Dialog::*fill)(const Message&)) {
    return dravel::gsp::onMessage<Message>([fill](const Message& message) { Show(fill, message); });
}

// The same, but a dialog that is there stays as it is: hidden, or under another.
template <class Dialog, class Message>
dravel::gsp::MessageBinding CreatesWith(void (Dialog::*fill)(const Message&)) {
    return dravel::gsp::onMessage<Message>([fill](const Message& message) {
        if (Dialog* dialog = Dialog::GetSingletonDialog()) (dialog->*fill)(message);
    });
}
