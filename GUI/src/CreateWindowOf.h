#pragma once

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

// Creates a window of this type. Returns null if the type or an object that it needs does not
// exist, or if the window is not a `Widget`.
template <class Widget> Widget* createWindowOf(const String& type, const String& name) try {
    if (!WindowFactoryManager::getSingleton().isFactoryPresent(type)) return nullptr;
    Window* const window = WindowManager::getSingleton().createWindow(type, name);
    Widget* const widget = dynamic_cast<Widget*>(window);
    if (!widget) WindowManager::getSingleton().destroyWindow(window);
    return widget;
} catch (const UnknownObjectException&) {
    return nullptr;
}

}  // namespace GUI
