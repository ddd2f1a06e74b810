// What the screens of the play modes do alike.
#pragma once

#include <cstdint>
#include <string>

#include "game/home/shared/Screens.h"
#include "protocols/Handlers.h"

constexpr int EmptyRankingMessage = 446;

void ShowRules(int message);     // in the notice dialog
void WatchRole(int64_t roleId);  // the server's answer opens the view of that player

// For a button that turns the page: the page's name stands below the button's picture.
std::wstring PageButtonText(int nameMessage);

// Binds a message that shows a dialog and fills it: OpensWith(&CTiantiDlg::InitData).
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
