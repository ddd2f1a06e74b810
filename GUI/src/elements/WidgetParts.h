#pragma once
// Between a widget and its look: the renderer that answers for it, and the children that are its
// parts.
#include <initializer_list>
#include <vector>

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLSerializer.h"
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

// Gives a widget another look by the call, and to its new parts the values of these properties that
// the former parts had.
template <class Change>
void keepValues(std::initializer_list<Property*> properties, Window& widget, const Change& change) {
    std::vector<String> values;
    for (const Property* property : properties) values.push_back(property->get(&widget));
    change();
    auto value = values.begin();
    for (Property* property : properties) property->set(&widget, *value++);
}

// Writes properties that a layout names behind the others, which make room for their values. They
// do not write themselves. Takes and answers how many the widget has written.
inline int writeBehind(int written, std::initializer_list<const Property*> properties,
                       const Window& widget, XMLSerializer& xml) {
    for (const Property* property : properties) {
        if (property->isDefault(&widget)) continue;
        xml.openTag("Property").attribute("Name", property->getName());
        xml.attribute("Value", property->get(&widget)).closeTag();
        ++written;
    }
    return written;
}

}  // namespace GUI
