#pragma once

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

// A new window of the type, or none when there is no such type, something that it is made of is
// missing, or it is not of that class.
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
