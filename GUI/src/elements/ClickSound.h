#pragma once

#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace GUI {

const inline String DefaultClickSound{"btn.wav"};

// Plays the window's own sound, or the default one, unless the window's sound is off.
inline void playClickSound(const Window& window) {
    if (!window.isSoundEnabled()) return;
    const String& own = window.getSoundResource();
    System::getSingleton().PlayUISound(own.empty() ? DefaultClickSound : own);
}

}  // namespace GUI
