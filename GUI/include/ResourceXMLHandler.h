#pragma once

#include <memory>
#include <utility>

#include "GUI/include/Exceptions.h"
#include "GUI/include/XMLHandler.h"

namespace GUI {

// Base class of the handlers that read one named resource from an XML file. A derived class has to
// read the file in its constructor. getObject() hands over the resource; if nobody takes it, it is
// destroyed with the handler.
template <class T> class ResourceXMLHandler : public XMLHandler {
public:
    const String& getObjectName() const { return object("getName").getName(); }
    std::unique_ptr<T> getObject() {
        object("getObject");
        return std::move(d_object);
    }

protected:
    explicit ResourceXMLHandler(const String& name) : d_handlerName(name) {}

    // Returns the resource. If there is none, this throws an exception that names the operation.
    T& object(const char* operation) const {
        if (d_object) return *d_object;
        throw InvalidRequestException(d_handlerName + "::" + operation +
                                      ": Attempt to access null object.");
    }

    std::unique_ptr<T> d_object;

private:
    const String d_handlerName;
};

}  // namespace GUI
