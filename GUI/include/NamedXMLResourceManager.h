#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/String.h"

namespace GUI {

// What happens to a new resource if its name is already taken.
enum XMLResourceExistsAction {
    ExistsActionReturn,   // the existing resource is kept, the new one dropped
    ExistsActionReplace,  // the new resource replaces the existing one
    ExistsActionThrow,
};

// Fires events when a resource of one type is created, destroyed or replaced.
class ResourceEventSet : public EventSet {
public:
    static const String EventNamespace;  // "ResourceManager"
    static const String EventResourceCreated;
    static const String EventResourceDestroyed;
    static const String EventResourceReplaced;

    const String& getResourceType() const { return d_resourceType; }

protected:
    explicit ResourceEventSet(const String& resourceType) : d_resourceType(resourceType) {}

    void notify(const String& event, const String& name);
    void notifyDestroyed(const String& name, const void* object);
    // Called when the name is already taken. Logs whether the existing resource is kept or
    // replaced, or throws.
    void checkExistingObjectAction(const String& name, XMLResourceExistsAction action) const;
    [[noreturn]] void throwMissing(const String& name) const;
    std::vector<String> findFiles(const String& pattern, const String& group) const;

private:
    const String d_resourceType;
};

// Owns the resources of one type. create() reads a resource and its name from an XML file. The
// constructor of a Handler reads the file; getObjectName() and getObject() return what it has read.
template <class T, class Handler> class NamedXMLResourceManager : public ResourceEventSet {
public:
    using ObjectRegistry = std::map<String, std::unique_ptr<T>, String::FastLessCompare>;

    T& create(const String& xmlFile, const String& group = String(),
              XMLResourceExistsAction action = ExistsActionReturn) {
        Handler handler(xmlFile, group);
        const String name = handler.getObjectName();
        return doExistingObjectAction(name, handler.getObject(), action);
    }
    // Creates a resource from each file in the group's directory that matches the pattern.
    void createAll(const String& pattern, const String& group) {
        for (const String& file : findFiles(pattern, group)) create(file, group);
    }
    T& doExistingObjectAction(const String& name, std::unique_ptr<T> object,
                              XMLResourceExistsAction action);

    // destroy() and retire() fire "ResourceDestroyed". Use destroy() only if nothing points to the
    // object any more. After retire(), the name is free, but the object stays alive, usually until
    // the user interface ends.
    void destroy(const String& name) { remove(name); }
    void destroy(const T& object) { remove(object); }
    void retire(const String& name) { keep(remove(name)); }
    void retire(const T& object) { keep(remove(object)); }

    T& get(const String& name) const {
        if (T* object = find(name)) return *object;
        throwMissing(name);
    }
    T* find(const String& name) const {
        const auto entry = d_objects.find(name);
        return entry == d_objects.end() ? nullptr : entry->second.get();
    }
    bool isDefined(const String& name) const { return d_objects.count(name) != 0; }
    const ObjectRegistry& getIterator() const { return d_objects; }

protected:
    using ResourceEventSet::ResourceEventSet;

    // Called after a new object has been added, and before the event for it is fired.
    virtual void doPostObjectAdditionAction(T&) {}

    // Includes retired objects, because windows may still draw with them.
    template <class Function> void forEach(Function function) const {
        for (const auto& [name, object] : d_objects) function(*object);
        for (const auto& object : d_retired) function(*object);
    }
    void destroyAll() {
        while (!d_objects.empty()) destroy(d_objects.begin()->first);
        d_retired.clear();
    }

    ObjectRegistry d_objects;
    std::vector<std::unique_ptr<T>> d_retired;

private:
    std::unique_ptr<T> remove(String name);
    std::unique_ptr<T> remove(const T& object) {
        for (const auto& [name, held] : d_objects)
            if (held.get() == &object) return remove(name);
        return nullptr;
    }
    void keep(std::unique_ptr<T> object) {
        if (object) d_retired.push_back(std::move(object));
    }
};

template <class T, class Handler>
T& NamedXMLResourceManager<T, Handler>::doExistingObjectAction(const String& name,
                                                               std::unique_ptr<T> object,
                                                               XMLResourceExistsAction action) {
    const bool exists = isDefined(name);
    if (exists) {
        checkExistingObjectAction(name, action);
        if (action == ExistsActionReturn) return get(name);
        retire(name);
    }
    T& added = *object;
    d_objects[name] = std::move(object);
    doPostObjectAdditionAction(added);
    notify(exists ? EventResourceReplaced : EventResourceCreated, name);
    return added;
}

template <class T, class Handler>
std::unique_ptr<T> NamedXMLResourceManager<T, Handler>::remove(String name) {
    const auto entry = d_objects.find(name);
    if (entry == d_objects.end()) return nullptr;
    std::unique_ptr<T> object = std::move(entry->second);
    d_objects.erase(entry);
    notifyDestroyed(name, object.get());
    return object;
}

}  // namespace GUI
