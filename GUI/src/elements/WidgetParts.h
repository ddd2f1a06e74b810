#pragma once
// Helpers for widgets: they find the renderer and the children that the look has created, and keep
// or write properties.
#include <initializer_list>
#include <vector>

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

// Returns the widget's renderer. Throws if it is not of this class; the message begins with
// `operation`.
template <class Renderer> Renderer& getRenderer(const Window& widget, const char* operation) {
    if (auto* const renderer = dynamic_cast<Renderer*>(widget.getWindowRenderer()))
        return *renderer;
    throw InvalidRequestException(
        String(operation) + "This function must be implemented by the window renderer module");
}

// Returns the child with this name suffix. Throws if there is none, or if it is not of this class.
template <class Child> Child* getOwnChild(const Window& widget, const String& suffix) {
    if (auto* const child = dynamic_cast<Child*>(findChildWidget(widget, suffix))) return child;
    throw UnknownObjectException("The window '" + widget.getName() + "' has no child '" + suffix +
                                 "' of the kind that it needs.");
}

// Saved layouts omit these properties of a part that a look has created.
inline void leaveToLook(Window& part, std::initializer_list<const char*> properties) {
    if (!part.isAutoWindow()) return;
    for (const char* name : properties) part.banPropertyFromXML(*part.findProperty(name));
}

// Keeps the values of these properties while `change` gives the widget a new look. The new look
// replaces the child widgets that use the values.
template <class Change>
void keepValues(std::initializer_list<Property*> properties, Window& widget, const Change& change) {
    std::vector<String> values;
    for (const Property* property : properties) values.push_back(property->get(&widget));
    change();
    auto value = values.begin();
    for (Property* property : properties) property->set(&widget, *value++);
}

// Writes properties that Window::writePropertiesXML() omits, because a layout has to set them after
// the others. Returns `written` plus the number of properties written here.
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
