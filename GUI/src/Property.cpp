#include "GUI/include/Property.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/PropertySet.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

bool Property::isDefault(const PropertyReceiver* receiver) const {
    return get(receiver) == d_default;
}

String Property::getDefault(const PropertyReceiver*) const {
    return d_default;
}

// A value of several lines is written as the element's text.
void Property::writeXMLToStream(const PropertyReceiver* receiver, XMLSerializer& xml) const {
    if (!d_writeXML) return;
    const String value = get(receiver);
    xml.openTag("Property").attribute("Name", d_name);
    if (value.find('\n') != String::npos)
        xml.text(value);
    else
        xml.attribute("Value", value);
    xml.closeTag();
}

void PropertySet::addProperty(Property* property) {
    if (!property) throw NullObjectException("The given Property object pointer is invalid.");
    if (!d_properties.emplace(property->getName(), property).second)
        throw AlreadyExistsException("A Property named '" + property->getName() +
                                     "' already exists in the PropertySet.");
}

Property& PropertySet::find(const String& name) const {
    const auto found = d_properties.find(name);
    if (found == d_properties.end())
        throw UnknownObjectException("There is no Property named '" + name +
                                     "' available in the set.");
    return *found->second;
}

}  // namespace GUI
