#pragma once
#include <initializer_list>
#include <vector>

#include "GUI/include/Property.h"

namespace GUI {

// The properties of an object whose class derives from this one. The set does not own them, since
// many objects share the same Property.
class PropertySet : public PropertyReceiver {
public:
    void addProperty(Property* property);
    void addProperties(std::initializer_list<Property*> properties) {
        for (Property* property : properties) addProperty(property);
    }
    void removeProperty(const String& name);
    void clearProperties() { d_properties.clear(); }
    Property* findProperty(const String& name) const;  // null when there is none
    bool isPropertyPresent(const String& name) const { return findProperty(name) != nullptr; }
    const std::vector<Property*>& getIterator() const { return d_properties; }

    // These throw if there is no property of that name.
    String getProperty(const String& name) const { return find(name).get(this); }
    void setProperty(const String& name, const String& value) { find(name).set(this, value); }
    bool isPropertyDefault(const String& name) const { return find(name).isDefault(this); }
    String getPropertyDefault(const String& name) const { return find(name).getDefault(this); }

private:
    Property& find(const String& name) const;

    std::vector<Property*> d_properties;  // sorted by name with FastLessCompare
};

}  // namespace GUI
