/*
 * Loads what a GUI scheme lists, such as imagesets, fonts, looks, factories, aliases and skin
 * mappings, and takes much of it out again. loadResources() runs one step for each kind, and the
 * steps hand the entries to the global managers, mostly skipping those that are already there. A
 * failure does not stop the other entries or steps; the first one is thrown at the end. When one
 * scheme replaces another, takeOver() has to run before the former one unloads, so that elements
 * common to both stay loaded.
 */
#include "GUI/include/Scheme.h"

#include <algorithm>
#include <exception>

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowRendererModule.h"

namespace GUI {

namespace {

// Being registered is not enough: the alias must at present lead to the target that this scheme
// names. If another target has become active, the alias is not in force.
bool isInForce(const Scheme::AliasMapping& alias) {
    const auto& aliases = WindowFactoryManager::getSingleton().getAliasIterator();
    const auto found = aliases.find(alias.aliasName);
    return found != aliases.end() && found->second.getActiveTarget() == alias.targetName;
}

// The window type finds the mapping, but base type, look and renderer must all agree as well,
// since another scheme may have mapped the same type differently.
bool isInForce(const Scheme::SkinMapping& mapping) {
    const auto& mappings = WindowFactoryManager::getSingleton().getSkinMappingIterator();
    const auto found = mappings.find(mapping.windowType);
    if (found == mappings.end()) return false;
    const Scheme::SkinMapping& held = found->second;
    return held.baseType == mapping.baseType && held.lookName == mapping.lookName &&
           held.rendererType == mapping.rendererType;
}

// An element without a name counts as not loaded, because the managers are asked by name.
template <class Manager> bool isLoaded(const Scheme::LoadableUIElement& element) {
    return !element.name.empty() && Manager::getSingleton().isDefined(element.name);
}

// Removes the elements that the new scheme also has, so that the former one does not unload them.
void removeCommon(std::vector<Scheme::LoadableUIElement>& elements,
                  const std::vector<Scheme::LoadableUIElement>& successors) {
    // The successor may not have read its file yet, so its name can be empty and then fits any
    // name. For example, a former element "Main" from "ui.xml" is common with a nameless one from
    // "ui.xml" in the same group. Two different names from the same file are not common.
    const auto isCommon = [&](const Scheme::LoadableUIElement& element) {
        return std::any_of(successors.begin(), successors.end(), [&](const auto& successor) {
            return successor.filename == element.filename &&
                   successor.resourceGroup == element.resourceGroup &&
                   (successor.name.empty() || successor.name == element.name);
        });
    };
    elements.erase(std::remove_if(elements.begin(), elements.end(), isCommon), elements.end());
}

template <class Manager> void retire(const std::vector<Scheme::LoadableUIElement>& elements) {
    // Elements that no manager knows, perhaps because their loading failed, are skipped.
    for (const Scheme::LoadableUIElement& element : elements)
        if (isLoaded<Manager>(element)) Manager::getSingleton().retire(element.name);
}

// Loads all entries, even if one of them fails. Then it throws the first failure.
template <class Entries, class Load> void loadEach(Entries& entries, Load load) {
    // Calls can be nested: a step tries all its entries and then throws, and the call in
    // loadResources() holds that exception back while the remaining steps run. Exceptions that do
    // not derive from std::exception pass through at once.
    std::exception_ptr firstFailure;
    for (auto& entry : entries) {
        try {
            load(entry);
        } catch (const std::exception&) {
            if (!firstFailure) firstFailure = std::current_exception();
        }
    }
    if (firstFailure) std::rethrow_exception(firstFailure);
}

// True for an empty list, so a kind that the scheme does not use never makes resourcesLoaded()
// false.
template <class Entry, class Test> bool all(const std::vector<Entry>& entries, Test test) {
    return std::all_of(entries.begin(), entries.end(), test);
}

// A module that lists no factories counts as registered, because all() is true for an empty list.
template <class Manager> bool isRegistered(const Scheme::WRModule& module) {
    return all(module.factories,
               [](const String& name) { return Manager::getSingleton().isFactoryPresent(name); });
}

}  // namespace

String Scheme::d_defaultResourceGroup;

// Unloads only if that has not been done since the last load.
Scheme::~Scheme() {
    if (d_loaded) unloadResources();
    logLine(Informative, "GUI scheme '", d_name, "' has been unloaded (object destructor). ",
            Logger::address(this));
}

void Scheme::loadResources() {
    // The order of this table is the order of loading.
    static constexpr void (Scheme::*Steps[])() = {&Scheme::loadXMLImagesets,
                                                  &Scheme::loadImageFileImagesets,
                                                  &Scheme::loadFonts,
                                                  &Scheme::loadLookNFeels,
                                                  &Scheme::loadWindowRendererFactories,
                                                  &Scheme::loadWindowFactories,
                                                  &Scheme::loadFactoryAliases,
                                                  &Scheme::loadSkinMappings};
    logLine(Informative, "---- Begining resource loading for GUI scheme '", d_name, "' ----");
    // Set before the steps run, so that after a failed load the destructor still removes what was
    // loaded.
    d_loaded = true;
    loadEach(Steps, [this](auto step) { (this->*step)(); });
    logLine(Informative, "---- Resource loading for GUI scheme '", d_name, "' completed ----");
}

void Scheme::loadXMLImagesets() {
    // The element is not const, because loadNamed() may fill in its name.
    loadEach(d_imagesets, [this](LoadableUIElement& element) {
        loadNamed<Imageset_xmlHandler>(ImagesetManager::getSingleton(), element);
    });
}

void Scheme::loadImageFileImagesets() {
    ImagesetManager& imagesets = ImagesetManager::getSingleton();
    loadEach(d_imagesetsFromImages, [&](const LoadableUIElement& element) {
        // The scheme itself names these imagesets, so the name can be checked before the image
        // file is touched.
        if (!imagesets.isDefined(element.name))
            imagesets.createFromImageFile(element.name, element.filename, element.resourceGroup);
    });
}

void Scheme::loadFonts() {
    loadEach(d_fonts, [this](LoadableUIElement& element) {
        loadNamed<Font_xmlHandler>(FontManager::getSingleton(), element);
    });
}

// Parses the files at each load, without asking whether the looks exist. unloadResources() does
// not remove looks and resourcesLoaded() does not check them.
void Scheme::loadLookNFeels() {
    loadEach(d_looknfeels, [](const LoadableUIElement& element) {
        WidgetLookManager::getSingleton().parseLookNFeelSpecification(element.filename,
                                                                      element.resourceGroup);
    });
}

void Scheme::loadWindowRendererFactories() {
    loadEach(d_windowRendererModules, [](const WRModule& module) {
        if (module.factories.empty()) {
            logLine(Standard, "No window renderer factories specified for module '", module.name,
                    "' - adding all available factories...");
            getWindowRendererModule().registerAllFactories();
        }
        // Does nothing when the list is empty, which the branch above has already handled. A name
        // that fails does not keep the others from being registered.
        loadEach(module.factories,
                 [](const String& name) { getWindowRendererModule().registerFactory(name); });
    });
}

// The System registers all window classes when it starts, so there is nothing to load here.
void Scheme::loadWindowFactories() {
    for (const UIModule& module : d_windowModules)
        if (module.factories.empty())
            logLine(Standard, "No window factories specified for module '", module.name,
                    "' - adding all available factories...");
}

void Scheme::loadFactoryAliases() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    loadEach(d_aliasMappings, [&](const AliasMapping& alias) {
        // Skips a type that would be an alias of itself, and an alias that already leads to the
        // right target, so that loading again does not add it twice.
        if (alias.aliasName != alias.targetName && !isInForce(alias))
            factories.addWindowTypeAlias(alias.aliasName, alias.targetName);
    });
}

void Scheme::loadSkinMappings() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    loadEach(d_skinMappings, [&](const SkinMapping& mapping) {
        if (!isInForce(mapping))
            factories.addSkinWindowMapping(mapping.windowType, mapping.baseType, mapping.lookName,
                                           mapping.rendererType);
    });
}

// The handler reads the file when it is constructed, and only then is the real name known. A
// missing name in the scheme is filled in, so that isLoaded() and the unloading can find the
// object later. A different name throws before the object reaches the manager.
template <class Handler, class Manager>
void Scheme::loadNamed(Manager& manager, LoadableUIElement& element) const {
    if (isLoaded<Manager>(element)) return;
    Handler handler(element.filename, element.resourceGroup);
    const String name = handler.getObjectName();
    if (element.name.empty()) element.name = name;
    if (element.name != name)
        throw InvalidRequestException("Scheme::loadResources: The " + manager.getResourceType() +
                                      " created by file '" + element.filename + "' is named '" +
                                      name + "', not '" + element.name +
                                      "' as required by Scheme '" + d_name + "'.");
    // The name can already be taken here, because an element that had no name got past the check
    // at the top.
    manager.doExistingObjectAction(name, handler.getObject(), ExistsActionReturn);
}

// Fonts go before imagesets, the reverse of loading. The flag falls first, so the destructor does
// not unload a second time.
void Scheme::unloadResources() {
    logLine(Informative, "---- Begining resource cleanup for GUI scheme '", d_name, "' ----");
    d_loaded = false;
    unloadFonts();
    unloadXMLImagesets();
    unloadImageFileImagesets();
    unloadWindowRendererFactories();
    unloadFactoryAliases();
    unloadSkinMappings();
    logLine(Informative, "---- Resource cleanup for GUI scheme '", d_name, "' completed ----");
}

// Shortens the lists of the former scheme, so that its unloading leaves the common imagesets and
// fonts in place. Its factories, aliases and skin mappings are not touched, and it will still
// remove those.
void Scheme::takeOver(Scheme& former) {
    removeCommon(former.d_imagesets, d_imagesets);
    removeCommon(former.d_imagesetsFromImages, d_imagesetsFromImages);
    removeCommon(former.d_fonts, d_fonts);
}

void Scheme::unloadXMLImagesets() {
    retire<ImagesetManager>(d_imagesets);
}

void Scheme::unloadImageFileImagesets() {
    retire<ImagesetManager>(d_imagesetsFromImages);
}

void Scheme::unloadFonts() {
    retire<FontManager>(d_fonts);
}

void Scheme::unloadWindowRendererFactories() {
    for (const WRModule& module : d_windowRendererModules) {
        // An empty list stood for all factories when loading, so it stands for all of them here
        // too.
        if (module.factories.empty()) getWindowRendererModule().unregisterAllFactories();
        for (const String& name : module.factories)
            getWindowRendererModule().unregisterFactory(name);
    }
}

// Names the target along with the alias, so that the same alias with another target is not the one
// asked for.
void Scheme::unloadFactoryAliases() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    for (const AliasMapping& alias : d_aliasMappings)
        factories.removeWindowTypeAlias(alias.aliasName, alias.targetName);
}

void Scheme::unloadSkinMappings() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    // The removal is by window type alone, so without this check it could take away a mapping that
    // another scheme has put in its place.
    for (const SkinMapping& mapping : d_skinMappings)
        if (isInForce(mapping)) factories.removeSkinWindowMapping(mapping.windowType);
}

// Asks the managers instead of trusting d_loaded, so it notices when something was removed or
// replaced elsewhere. An imageset or font whose name is still empty makes the result false.
bool Scheme::resourcesLoaded() const {
    const auto inForce = [](const auto& mapping) { return isInForce(mapping); };
    return all(d_imagesets, isLoaded<ImagesetManager>) &&
           all(d_imagesetsFromImages, isLoaded<ImagesetManager>) &&
           all(d_fonts, isLoaded<FontManager>) &&
           all(d_windowRendererModules, isRegistered<WindowRendererManager>) &&
           all(d_windowModules, isRegistered<WindowFactoryManager>) &&
           all(d_aliasMappings, inForce) && all(d_skinMappings, inForce);
}

}  // namespace GUI
