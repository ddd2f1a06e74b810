// Binds messages of the server that open a dialog. Each binding names the requests with which the
// player asks for the dialog: OpensWith<CWatchRole>(&CLookDlg::InitData). When the player has gone
// elsewhere since (see Journey), the answer no longer creates the dialog. A dialog that the answer
// creates does not send the request again.
#pragma once

#include "game/home/shared/Screens.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/Journey.h"
#include "protocols/Handlers.h"

// Calls `open`, which shows or fills the dialog. While the dialog does not exist, an answer for
// which the player no longer waits is ignored. On the login screens every message is ignored,
// because a page would close the list of roles. `mayBeNews`: the server also sends this message
// unasked, and it may create the dialog then.
template <class Dialog, class... Requests, class Open>
void Answer(Open open, bool mayBeNews = false) {
    if (GetGameApplication()->GetGameState() == CGameApplication::StateLogin) return;
    if (GetJourney().TakeAnswer({Requests::TYPE...}, mayBeNews) || Dialog::m_sSingletonDlg) open();
}

// Shows the dialog and fills it. A dialog that is visible already is not brought to the front,
// because the player may be typing in another one above it.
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

// Like OpensWith, but a dialog that exists already is only filled: it stays hidden, or behind
// another one.
template <class... Requests, class Dialog, class Message>
dravel::gsp::MessageBinding CreatesWith(void (Dialog::*fill)(const Message&)) {
    return dravel::gsp::onMessage<Message>([fill](const Message& message) {
        Answer<Dialog, Requests...>([&] {
            if (Dialog* dialog = Dialog::GetSingletonDialog()) (dialog->*fill)(message);
        });
    });
}

// Like OpensWith, for a handler that opens the dialog in its own way.
template <class Dialog, class Message, class... Requests, class Handler>
dravel::gsp::MessageBinding Opens(Handler open) {
    return dravel::gsp::onMessage<Message>(
        [open](const Message& message) { Answer<Dialog, Requests...>([&] { open(message); }); });
}
