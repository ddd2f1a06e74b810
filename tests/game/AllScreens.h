#pragma once
// The dialogs of the game, for the tests and benchmarks that go through them all. Those of
// AllScreens() open for the role of "master".
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// Thrown by Screen::open when the dialog does not open, or when there is no hero or item for it.
struct NothingToShow : std::runtime_error {
    NothingToShow() : runtime_error("the dialog does not open for this role") {}
};

struct Screen {
    std::string layout;
    std::function<void()> open;
    std::function<void()> close;
    std::function<bool()> isOpen;
};

// `fill` gives the open dialog its content, for example with InitData() or by a request to the
// server.
template <class Dialog> Screen screen(
    const char* layout, void (*fill)(Dialog&) = [](Dialog&) {}) {
    const auto open = [fill] {
        Dialog* const dialog = Dialog::GetSingletonDialogAndShowIt();
        if (!dialog) throw NothingToShow();
        fill(*dialog);
    };
    return {layout, open, Dialog::CloseDialog, [] { return Dialog::m_sSingletonDlg != nullptr; }};
}

const std::vector<Screen>& AllScreens();
// The screens that need no role, such as the login. AllScreens() does not contain them.
const std::vector<Screen>& ShellScreens();
