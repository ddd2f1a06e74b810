#pragma once
// Between a widget and its look: the renderer that answers for it, and the children that are its
// parts.
#include <initializer_list>

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

// Throws without such a renderer; the operation begins the message.
template <class Renderer> Renderer& getRenderer(const Window& widget, const char* operation) {
    if (auto* const renderer = dynamic_cast<Renderer*>(widget.getWindowRenderer()))
        return *renderer;
    throw InvalidRequestException(
        String(operation) + "This function must be implemented by the window renderer module");
}

// Throws when the look has not made a child of that class.
template <class Child> Child* getOwnChild(const Window& widget, const String& suffix) {
    if (auto* const child = dynamic_cast<Child*>(findChildWidget(widget, suffix))) return child;
    throw UnknownObjectException("The window '" + widget.getName() + "' has no child '" + suffix +
                                 "' of the kind that it needs.");
}

// What the look that made a part decides about it, no layout writes.
inline void leaveToLook(Window& part, std::initializer_list<const char*> properties) {
    if (!part.isAutoWindow()) return;
    for (const char* name : properties) part.banPropertyFromXML(*part.findProperty(name));
}

}  // namespace GUI
