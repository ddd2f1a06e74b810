/*
 * Implements named properties and the set that holds them. The set keeps pointers sorted by name,
 * and every lookup, insertion and removal goes through the binary search in findPlace. A property
 * holds no receiver; the object to read from is passed to each call.
 */
#include "GUI/include/Property.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/PropertySet.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

bool Property::isDefault(const PropertyReceiver* receiver) const {
    // Compares texts, so a value equal to the default but spelt differently counts as changed.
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

// Returns the position of the property with this name, or the position where it would be inserted.
static auto findPlace(const std::vector<Property*>& properties, const String& name) {
    return std::lower_bound(properties.begin(), properties.end(), name,
                            [](const Property* property, const String& wanted) {
                                // The list must be sorted by this same comparison, or the binary
                                // search misses entries.
                                return String::FastLessCompare()(property->getName(), wanted);
                            });
}

void PropertySet::addProperty(Property* property) {
    if (!property) throw NullObjectException("The given Property object pointer is invalid.");
    const String& name = property->getName();
    const auto place = findPlace(d_properties, name);
    // The search yields the first name that is not less than the wanted one, so equality needs its
    // own test.
    if (place != d_properties.end() && (*place)->getName() == name)
        throw AlreadyExistsException("A Property named '" + name +
                                     "' already exists in the PropertySet.");
    // Inserting at this place keeps the order. The pointer is stored, not a copy, so the property
    // must outlive its use in the set.
    d_properties.insert(place, property);
}

void PropertySet::removeProperty(const String& name) {
    // An unknown name is ignored.
    if (isPropertyPresent(name)) d_properties.erase(findPlace(d_properties, name));
}

Property* PropertySet::findProperty(const String& name) const {
    const auto place = findPlace(d_properties, name);
    return place != d_properties.end() && (*place)->getName() == name ? *place : nullptr;
}

Property& PropertySet::find(const String& name) const {
    // Unlike findProperty, which returns null, this throws for an unknown name.
    if (Property* const property = findProperty(name)) return *property;
    throw UnknownObjectException("There is no Property named '" + name + "' available in the set.");
}

}  // namespace GUI
