#include "GUI/include/WindowFactoryManager.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Window.h"

namespace GUI {

WindowFactoryManager::WindowFactoryManager() {
    logLine(Standard, "GUI::WindowFactoryManager singleton created");
}

WindowFactoryManager::~WindowFactoryManager() {
    removeAllFactories();
    logLine(Standard, "GUI::WindowFactoryManager singleton destroyed");
}

void WindowFactoryManager::addFactory(const String& type, WindowFactory::Maker maker) {
    logLine(Standard, "Created WindowFactory for '", type, "' windows.");
    const auto [entry, isNew] = d_factoryRegistry.emplace(type, WindowFactory{type, maker});
    if (!isNew)
        throw AlreadyExistsException(
            "WindowFactoryManager::addFactory - A WindowFactory for type '" + type +
            "' is already registered.");
    logLine(Standard, "WindowFactory for '", type, "' windows added. ",
            Logger::address(&entry->second));
}

void WindowFactoryManager::removeFactory(const String& type) {
    const auto entry = d_factoryRegistry.find(type);
    if (entry == d_factoryRegistry.end()) return;
    logLine(Standard, "WindowFactory for '", type, "' windows removed. ",
            Logger::address(&entry->second));
    logLine(Standard, "Deleted WindowFactory for '", type, "' windows.");
    d_factoryRegistry.erase(entry);
}

void WindowFactoryManager::removeAllFactories() {
    while (!d_factoryRegistry.empty()) removeFactory(d_factoryRegistry.begin()->first);
}

bool WindowFactoryManager::isFactoryPresent(const String& type) const {
    const String target = getDereferencedAliasType(type);
    return d_factoryRegistry.count(target) != 0 || d_skinRegistry.count(target) != 0;
}

// The mappings of schemes may form a circle. A search that takes more steps than there are mappings
// has run into one.
const WindowFactory& WindowFactoryManager::getFactory(const String& type) const {
    String target = getDereferencedAliasType(type);
    for (size_t steps = 0; steps <= d_skinRegistry.size(); ++steps) {
        const auto factory = d_factoryRegistry.find(target);
        if (factory != d_factoryRegistry.end()) return factory->second;
        const auto mapping = d_skinRegistry.find(target);
        if (mapping == d_skinRegistry.end())
            throw UnknownObjectException(
                "WindowFactoryManager::getFactory - A WindowFactory object, an alias, or mapping "
                "for '" +
                type + "' Window objects is not registered with the system.");
        target = getDereferencedAliasType(mapping->second.baseType);
    }
    throw InvalidRequestException("WindowFactoryManager::getFactory - The mappings for '" + type +
                                  "' lead in a circle.");
}

void WindowFactoryManager::addWindowTypeAlias(const String& alias, const String& target) {
    d_aliasRegistry[alias].targets.push_back(target);
    logLine(Standard, "Window type alias named '", alias, "' added for window type '", target,
            "'.");
}

void WindowFactoryManager::removeWindowTypeAlias(const String& alias, const String& target) {
    const auto found = d_aliasRegistry.find(alias);
    if (found == d_aliasRegistry.end()) return;
    std::vector<String>& targets = found->second.targets;
    const auto which = std::find(targets.begin(), targets.end(), target);
    if (which == targets.end()) return;
    targets.erase(which);
    if (targets.empty()) d_aliasRegistry.erase(found);
    logLine(Standard, "Window type alias named '", alias, "' removed for window type '", target,
            "'.");
}

String WindowFactoryManager::getDereferencedAliasType(const String& type) const {
    String target = type;
    for (size_t steps = 0; steps <= d_aliasRegistry.size(); ++steps) {
        const auto alias = d_aliasRegistry.find(target);
        if (alias == d_aliasRegistry.end()) return target;
        target = alias->second.getActiveTarget();
    }
    throw InvalidRequestException("WindowFactoryManager::getDereferencedAliasType - The alias '" +
                                  type + "' leads in a circle.");
}

void WindowFactoryManager::addSkinWindowMapping(const String& type, const String& baseType,
                                                const String& lookName,
                                                const String& rendererType) {
    if (d_skinRegistry.count(type) != 0)
        logLine(Standard, "Skin mapping for type '", type,
                "' already exists - current mapping will be replaced.");
    const SkinWindowMapping& mapping =
        d_skinRegistry[type] = {type, baseType, lookName, rendererType};
    logLine(Standard, "Creating skin mapping for type '", type, "' using base type '", baseType,
            "', window renderer '", rendererType, "' and Look'N'Feel '", lookName, "'. ",
            Logger::address(&mapping));
}

void WindowFactoryManager::removeSkinWindowMapping(const String& type) {
    const auto entry = d_skinRegistry.find(type);
    if (entry == d_skinRegistry.end()) return;
    logLine(Standard, "Removing skin mapping for type '", type, "'.");
    d_skinRegistry.erase(entry);
}

const WindowFactoryManager::SkinWindowMapping& WindowFactoryManager::getSkinMappingForType(
    const String& type) const {
    return getMapping(type, "getSkinMappingForType");
}

const String& WindowFactoryManager::getMappedLookForType(const String& type) const {
    return getMapping(type, "getMappedLookForType").lookName;
}

const String& WindowFactoryManager::getMappedRendererForType(const String& type) const {
    return getMapping(type, "getMappedLookForType").rendererType;
}

const WindowFactoryManager::SkinWindowMapping& WindowFactoryManager::getMapping(
    const String& type, const char* operation) const {
    if (const SkinWindowMapping* const mapping = findMapping(type)) return *mapping;
    throw InvalidRequestException(String("WindowFactoryManager::") + operation +
                                  " - Window factory type '" + type +
                                  "' is not a skin mapped type (or an alias for one).");
}

const WindowFactoryManager::SkinWindowMapping* WindowFactoryManager::findMapping(
    const String& type) const {
    const auto found = d_skinRegistry.find(getDereferencedAliasType(type));
    return found == d_skinRegistry.end() ? nullptr : &found->second;
}

}  // namespace GUI
