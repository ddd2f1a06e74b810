#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/String.h"

namespace GUI {

// What becomes of a new resource whose name is taken.
enum XMLResourceExistsAction {
    ExistsActionReturn,   // it is dropped for the one that is there
    ExistsActionReplace,  // it takes the place of the one that is there
    ExistsActionThrow,
};

// Tells of the resources of one type as they come and go.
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
    // Writes down what the action does about a taken name, or throws.
    void checkExistingObjectAction(const String& name, XMLResourceExistsAction action) const;
    [[noreturn]] void throwMissing(const String& name) const;
    std::vector<String> findFiles(const String& pattern, const String& group) const;

private:
    const String d_resourceType;
};

// Keeps resources that are each described by one XML file, under the name that the file gives.
// The handler reads the file as it is made, and then has getObjectName() and getObject().
template <class T, class Handler> class NamedXMLResourceManager : public ResourceEventSet {
public:
    using ObjectRegistry = std::map<String, std::unique_ptr<T>, String::FastLessCompare>;

    T& create(const String& xmlFile, const String& group = String(),
              XMLResourceExistsAction action = ExistsActionReturn) {
        Handler handler(xmlFile, group);
        const String name = handler.getObjectName();
        return doExistingObjectAction(name, handler.getObject(), action);
    }
    // From all files of the group's directory that match.
    void createAll(const String& pattern, const String& group) {
        for (const String& file : findFiles(pattern, group)) create(file, group);
    }
    T& doExistingObjectAction(const String& name, std::unique_ptr<T> object,
                              XMLResourceExistsAction action);

    // Nobody may point to the object any more. Otherwise retire() it: it leaves its name and lives
    // on until the user interface ends.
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

    // A new object is in its place, and nobody has been told yet.
    virtual void doPostObjectAdditionAction(T&) {}

    // Includes objects that have left their names: windows may still draw with them.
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
