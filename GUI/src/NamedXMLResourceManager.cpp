/*
 * Supplies the events, messages and file search for a collection of named resources of one type.
 * The objects themselves are not handled here: the methods work with names and with
 * d_resourceType, which appears in the texts and in the event arguments. The three events go
 * through notify, which fires them in one namespace.
 */
#include "GUI/include/NamedXMLResourceManager.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"

namespace GUI {

const String ResourceEventSet::EventNamespace("ResourceManager");
const String ResourceEventSet::EventResourceCreated("ResourceCreated");
const String ResourceEventSet::EventResourceDestroyed("ResourceDestroyed");
const String ResourceEventSet::EventResourceReplaced("ResourceReplaced");

void ResourceEventSet::notify(const String& event, const String& name) {
    ResourceEventArgs args(d_resourceType, name);
    fireEvent(event, args, EventNamespace);
}

// The address is only printed, so the object may be gone already.
void ResourceEventSet::notifyDestroyed(const String& name, const void* object) {
    logLine(Informative, "Object of type '", d_resourceType, "' named '", name,
            "' has been destroyed. ", Logger::address(object));
    notify(EventResourceDestroyed, name);
}

// Decides what happens when a name is taken. A normal return means that the caller may go on, and
// it is the caller that has to return or replace the object, since this method only logs the
// choice. ExistsActionThrow and values outside the enumeration end in an exception.
void ResourceEventSet::checkExistingObjectAction(const String& name,
                                                 XMLResourceExistsAction action) const {
    switch (action) {
        case ExistsActionReturn:
            return logLine(Standard, "---- Returning existing instance of ", d_resourceType,
                           " named '", name, "'.");
        case ExistsActionReplace:
            return logLine(Standard, "---- Replacing existing instance of ", d_resourceType,
                           " named '", name, "' (DANGER!).");
        case ExistsActionThrow:
            throw AlreadyExistsException(
                "NamedXMLResourceManager::checkExistingObjectAction: an object of type '" +
                d_resourceType + "' named '" + name + "' already exists in the collection.");
    }
    throw InvalidRequestException(
        "NamedXMLResourceManager::checkExistingObjectAction: Invalid "
        "GUI::XMLResourceExistsAction was specified.");
}

void ResourceEventSet::throwMissing(const String& name) const {
    throw UnknownObjectException("NamedXMLResourceManager::get: No object of type '" +
                                 d_resourceType + "' named '" + name +
                                 "' is present in the collection.");
}

// The list is empty if the system has no resource provider.
std::vector<String> ResourceEventSet::findFiles(const String& pattern, const String& group) const {
    std::vector<String> names;
    if (const ResourceProvider* const provider = System::getSingleton().getResourceProvider())
        provider->getResourceGroupFileNames(names, pattern, group);
    return names;
}

}  // namespace GUI
