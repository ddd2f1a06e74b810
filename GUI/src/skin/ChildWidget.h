#pragma once

#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

// Finds the window whose name is the owner's name followed by the suffix. Returns null if there is
// none. The window is nearly always a child, so the children are searched first, without composing
// the whole name.
inline Window* findChildWidget(const Window& owner, const String& suffix) {
    const String& name = owner.getName();
    for (Window* child : owner.getChildren()) {
        const String& childName = child->getName();
        if (childName.length() == name.length() + suffix.length() &&
            childName.compare(name.length(), String::npos, suffix) == 0 &&
            childName.compare(0, name.length(), name) == 0)
            return child;
    }
    const WindowManager& windows = WindowManager::getSingleton();
    return owner.isDestructionStarted() ? windows.findBuriedPart(owner, name + suffix)
                                        : windows.findWindow(name + suffix);
}

// Like findChildWidget(), but returns the owner itself if the suffix is empty, and throws if there
// is no such window.
template <class AnyWindow> AnyWindow& getWidget(AnyWindow& owner, const String& suffix) {
    if (suffix.empty()) return owner;
    if (Window* const child = findChildWidget(owner, suffix)) return *child;
    return *WindowManager::getSingleton().getWindow(owner.getName() + suffix);
}

}  // namespace GUI
