#pragma once

#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

// The window whose name is the owner's with the suffix behind it; null when there is none. It is
// nearly always a child, and found without putting its name together.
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

// The owner itself without a suffix; throws when there is no such window.
template <class AnyWindow> AnyWindow& getWidget(AnyWindow& owner, const String& suffix) {
    if (suffix.empty()) return owner;
    if (Window* const child = findChildWidget(owner, suffix)) return *child;
    return *WindowManager::getSingleton().getWindow(owner.getName() + suffix);
}

}  // namespace GUI
