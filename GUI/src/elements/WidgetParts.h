#pragma once
// What a widget reaches through its look: the renderer that answers for it, and its own children.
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

}  // namespace GUI
