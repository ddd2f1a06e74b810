#pragma once

#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

// A new window of the type, or none when there is no such type or it is not of that class.
template <class Tip> Tip* createTip(const String& type, const String& name) {
    if (!WindowFactoryManager::getSingleton().isFactoryPresent(type)) return nullptr;
    Window* const window = WindowManager::getSingleton().createWindow(type, name);
    Tip* const tip = dynamic_cast<Tip*>(window);
    if (!tip) WindowManager::getSingleton().destroyWindow(window);
    return tip;
}

}  // namespace GUI
