// Messages of the server that open a dialog, for the Bind…Messages() of its folder. Each names the
// request with which the player asks for that page: OpensWith<CEnterLadder>(&CTiantiDlg::InitData).
// Whatever else the message answers, it does not bring back what he has left since. A dialog that
// it creates asks for nothing.
#pragma once

#include "game/home/shared/Screens.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/Journey.h"
#include "protocols/Handlers.h"

// Does what opens the dialog or fills it, unless the answer is late, or the player still chooses
// his role: that screen would not come back.
template <class Dialog, class... Requests, class Open>
void Answer(Open open, bool mayBeNews = false) {
    if (GetGameApplication()->GetGameState() == CGameApplication::StateLogin) return;
    if (GetJourney().TakeAnswer({Requests::TYPE...}, mayBeNews) || Dialog::m_sSingletonDlg) open();
}

// Shows the dialog and fills it. One that is shown stays where it is: another may lie over it, in
// which the player types.
template <class Dialog, class Content>
void ShowAnswer(void (Dialog::*fill)(const Content&), const Content& content) {
    const Dialog* const dialog = Dialog::m_sSingletonDlg;
    if (!dialog || !dialog->IsVisible()) Show<Dialog>();
    IfOpen(fill, content);
}

template <class... Requests, class Dialog, class Message>
dravel::gsp::MessageBinding OpensWith(void (Dialog::*fill)(const Message&)) {
    return dravel::gsp::onMessage<Message>([fill](const Message& message) {
        Answer<Dialog, Requests...>([&] { ShowAnswer(fill, message); });
    });
}

// The same, but a dialog that is there stays as it is: hidden, or under another.
template <class... Requests, class Dialog, class Message>
dravel::gsp::MessageBinding CreatesWith(void (Dialog::*fill)(const Message&)) {
    return dravel::gsp::onMessage<Message>([fill](const Message& message) {
        Answer<Dialog, Requests...>([&] {
            if (Dialog* dialog = Dialog::GetSingletonDialog()) (dialog->*fill)(message);
        });
    });
}

// For a handler that opens it in its own way.
template <class Dialog, class Message, class... Requests, class Handler>
dravel::gsp::MessageBinding Opens(Handler open) {
    return dravel::gsp::onMessage<Message>(
        [open](const Message& message) { Answer<Dialog, Requests...>([&] { open(message); }); });
}
