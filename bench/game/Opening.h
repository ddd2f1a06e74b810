#pragma once
// How the opening of a dialog is measured, with the role of "master". All figures are processor
// time of the main thread in milliseconds, so they hold on a busy machine. They include the demo's
// server, and leave out the driver's pixels.
//
//   CPU    a later opening, up to the end of the frame that shows the server's answer
//   first  the first opening, until its pictures are drawn
//   worst  the longest frame in the second after that, in which it slides in and its lists grow
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

struct Screen {
    std::string layout;
    std::function<void()> open;
    std::function<void()> close;
};

// What its opener does next, such as InitData(1), goes into the function.
template <class Dialog> Screen screen(
    const char* layout, void (*fill)(Dialog&) = [](Dialog&) {}) {
    const auto open = [fill] {
        Dialog* const dialog = Dialog::GetSingletonDialogAndShowIt();
        if (!dialog) throw std::runtime_error("the dialog does not open");
        fill(*dialog);
    };
    return {layout, open, Dialog::CloseDialog};
}

// Makes the benchmark openScreen/<layout> of each.
bool registerOpenings(const std::vector<Screen>& screens);
