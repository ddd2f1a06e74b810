#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Singleton.h"
#include "GUI/include/Window.h"

namespace GUI {

// Creates windows of one class. They do not have a renderer or a look yet.
struct WindowFactory {
    using Maker = std::unique_ptr<Window> (*)(const String& type, const String& name);

    std::unique_ptr<Window> createWindow(const String& name) const { return maker(type, name); }

    String type;
    Maker maker;
};

// Knows the window class for each type name. A type name stands for a class, for another type name
// (an alias), or for a class with the renderer and the look that a scheme gives it (a mapping).
class WindowFactoryManager : public Singleton<WindowFactoryManager> {
public:
    template <class T> using Registry = std::map<String, T, String::FastLessCompare>;

    // The targets of one alias. There is always at least one, and the last one is used.
    struct AliasTargetStack {
        const String& getActiveTarget() const { return targets.back(); }
        size_t getStackedTargetCount() const { return targets.size(); }

        std::vector<String> targets;
    };
    struct SkinWindowMapping {
        String windowType;
        String baseType;
        String lookName;
        String rendererType;
    };

    WindowFactoryManager();
    ~WindowFactoryManager();

    // --- Classes
    void addFactory(const String& type, WindowFactory::Maker maker);  // throws if type is taken
    // Without `type`, the widget class must have a member `static const String WidgetTypeName`.
    template <class T> void addFactory() { addFactory<T>(T::WidgetTypeName); }
    template <class T> void addFactory(const String& type) {
        addFactory(type, [](const String& madeType, const String& name) -> std::unique_ptr<Window> {
            return std::make_unique<T>(madeType, name);
        });
    }
    void removeFactory(const String& type);
    void removeAllFactories();
    bool isFactoryPresent(const String& type) const;
    // The factory of the class that the type stands for. Throws if there is none.
    const WindowFactory& getFactory(const String& type) const;
    const Registry<WindowFactory>& getIterator() const { return d_factoryRegistry; }

    // --- Aliases
    void addWindowTypeAlias(const String& alias, const String& target);
    void removeWindowTypeAlias(const String& alias, const String& target);
    String getDereferencedAliasType(const String& type) const;
    const Registry<AliasTargetStack>& getAliasIterator() const { return d_aliasRegistry; }

    // --- Mappings. The get functions throw if the type has no mapping.
    void addSkinWindowMapping(const String& type, const String& baseType, const String& lookName,
                              const String& rendererType);
    void removeSkinWindowMapping(const String& type);
    bool isSkinMappedType(const String& type) const { return findMapping(type) != nullptr; }
    const SkinWindowMapping* findMapping(const String& type) const;
    const SkinWindowMapping& getSkinMappingForType(const String& type) const;
    const String& getMappedLookForType(const String& type) const;
    const String& getMappedRendererForType(const String& type) const;
    const Registry<SkinWindowMapping>& getSkinMappingIterator() const { return d_skinRegistry; }

private:
    const SkinWindowMapping& getMapping(const String& type, const char* operation) const;

    Registry<WindowFactory> d_factoryRegistry;
    Registry<AliasTargetStack> d_aliasRegistry;
    Registry<SkinWindowMapping> d_skinRegistry;
};

}  // namespace GUI
