#pragma once

#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace GUI {

const inline String DefaultClickSound{"btn.wav"};

// The window's own sound, if it is to have one.
inline void playClickSound(const Window& window) {
    if (!window.isSoundEnabled()) return;
    const String& own = window.getSoundResource();
    System::getSingleton().PlayUISound(own.empty() ? DefaultClickSound : own);
}

}  // namespace GUI
