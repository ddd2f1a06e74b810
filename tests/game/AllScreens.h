#pragma once
// Every dialog of the game, for the tests and benchmarks that go through them all. They open for
// the role of "master".
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// What an opening throws when the role lacks the hero, the item or the level for it.
struct NothingToShow : std::runtime_error {
    NothingToShow() : runtime_error("the dialog does not open for this role") {}
};

struct Screen {
    std::string layout;
    std::function<void()> open;
    std::function<void()> close;
    std::function<bool()> isOpen;
};

// What its opener does next, such as InitData(1), goes into the function.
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
// The screens that need no role, from the login on; the table above leaves them out.
const std::vector<Screen>& ShellScreens();
