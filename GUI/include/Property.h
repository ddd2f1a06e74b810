#pragma once
#include "GUI/include/String.h"

namespace GUI {

class XMLSerializer;

// An object that has properties. A property casts it to the class for which the property was made.
class PropertyReceiver {
public:
    virtual ~PropertyReceiver() = default;
};

// A named attribute of an object. Its value is a text, so that layouts, looks and the game can set
// it. One Property can serve many objects. MemberProperty.h has the usual kind, which calls a
// getter and a setter.
class Property {
public:
    explicit Property(const String& name, const String& defaultValue = String(),
                      bool writesXML = true)
        : d_name(name), d_default(defaultValue), d_writeXML(writesXML) {}
    virtual ~Property() = default;

    const String& getName() const { return d_name; }

    virtual String get(const PropertyReceiver* receiver) const = 0;
    virtual void set(PropertyReceiver* receiver, const String& value) = 0;

    virtual bool isDefault(const PropertyReceiver* receiver) const;
    virtual String getDefault(const PropertyReceiver* receiver) const;
    virtual void writeXMLToStream(const PropertyReceiver* receiver, XMLSerializer& xml) const;

protected:
    String d_name;
    String d_default;
    bool d_writeXML;
};

}  // namespace GUI
