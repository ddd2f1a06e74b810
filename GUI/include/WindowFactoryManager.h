#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Singleton.h"
#include "GUI/include/Window.h"

namespace GUI {

// Which window class a type name stands for: a class of its own, an alias of another type, or a
// class together with the renderer and the look that a scheme gives it.
class WindowFactoryManager : public Singleton<WindowFactoryManager> {
public:
    using Maker = std::unique_ptr<Window> (*)(const String& type, const String& name);

    struct SkinWindowMapping {
        String windowType;
        String lookName;
        String baseType;
        String rendererType;
    };

    void addFactory(const String& type, Maker maker);  // throws when the type is taken
    void removeFactory(const String& type) { d_makers.erase(type); }
    void removeAllFactories() { d_makers.clear(); }
    bool isFactoryPresent(const String& type) const;
    // Of the class behind the type, as yet without renderer and look. Throws when there is none.
    std::unique_ptr<Window> makeWindow(const String& type, const String& name) const;

    // For widget classes that name their type: static const String WidgetTypeName.
    template <class T> void addFactory() { addFactory<T>(T::WidgetTypeName); }
    template <class T> void addFactory(const String& type) {
        addFactory(type, [](const String& madeType, const String& name) -> std::unique_ptr<Window> {
            return std::make_unique<T>(madeType, name);
        });
    }

    // The last alias added for a name is the one in force.
    void addWindowTypeAlias(const String& alias, const String& target);
    void removeWindowTypeAlias(const String& alias, const String& target);
    String getDereferencedAliasType(const String& type) const;

    void addSkinWindowMapping(const SkinWindowMapping& mapping);
    void removeSkinWindowMapping(const String& type) { d_mappings.erase(type); }
    bool isSkinMappedType(const String& type) const { return findMapping(type) != nullptr; }
    const SkinWindowMapping* findMapping(const String& type) const;            // null without one
    const SkinWindowMapping& getSkinMappingForType(const String& type) const;  // throws without one

private:
    std::map<String, Maker, String::FastLessCompare> d_makers;
    std::map<String, std::vector<String>, String::FastLessCompare> d_aliases;
    std::map<String, SkinWindowMapping, String::FastLessCompare> d_mappings;
};

// Registers the window classes of all types that layouts and schemes name.
void addStandardWindowFactories();

}  // namespace GUI
