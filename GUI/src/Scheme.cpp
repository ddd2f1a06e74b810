#include "GUI/include/Scheme.h"

#include <exception>

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowRendererModule.h"

namespace GUI {

String Scheme::d_defaultResourceGroup;

Scheme::~Scheme() {
    unloadResources();
    logLine(Informative, "GUI scheme '", d_name, "' has been unloaded (object destructor). ",
            Logger::address(this));
}

void Scheme::loadResources() {
    std::exception_ptr firstFailure;
    const auto load = [&firstFailure](auto& entries, auto loadOne) {
        for (auto& entry : entries) {
            try {
                loadOne(entry);
            } catch (const std::exception&) {
                if (!firstFailure) firstFailure = std::current_exception();
            }
        }
    };

    logLine(Informative, "---- Begining resource loading for GUI scheme '", d_name, "' ----");
    ImagesetManager& imagesets = ImagesetManager::getSingleton();
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    load(d_imagesets,
         [&](LoadableUIElement& element) { loadNamed<Imageset_xmlHandler>(imagesets, element); });
    load(d_imagesetsFromImages, [&](LoadableUIElement& element) {
        if (element.name.empty()) element.name = element.filename;
        if (!imagesets.isDefined(element.name))
            imagesets.createFromImageFile(element.name, element.filename, element.resourceGroup);
    });
    load(d_fonts, [&](LoadableUIElement& element) {
        loadNamed<Font_xmlHandler>(FontManager::getSingleton(), element);
    });
    load(d_looknfeels, [](const LoadableUIElement& element) {
        WidgetLookManager::getSingleton().parseLookNFeelSpecification(element.filename,
                                                                      element.resourceGroup);
    });
    load(d_windowRendererModules, [&](const WRModule& module) {
        if (module.factories.empty()) {
            logLine(Standard, "No window renderer factories specified for module '", module.name,
                    "' - adding all available factories...");
            getWindowRendererModule().registerAllFactories();
        }
        load(module.factories,
             [](const String& name) { getWindowRendererModule().registerFactory(name); });
    });
    load(d_aliasMappings, [&](const AliasMapping& alias) {
        const String target = factories.getDereferencedAliasType(alias.targetName);
        if (factories.getDereferencedAliasType(alias.aliasName) != target)
            factories.addWindowTypeAlias(alias.aliasName, alias.targetName);
    });
    load(d_skinMappings,
         [&](const SkinMapping& mapping) { factories.addSkinWindowMapping(mapping); });
    logLine(Informative, "---- Resource loading for GUI scheme '", d_name, "' completed ----");

    if (firstFailure) std::rethrow_exception(firstFailure);
}

template <class Handler, class Manager>
void Scheme::loadNamed(Manager& manager, LoadableUIElement& element) const {
    if (manager.isDefined(element.name)) return;
    Handler handler(element.filename, element.resourceGroup);
    const String name = handler.getObjectName();
    if (element.name.empty()) element.name = name;
    if (element.name != name)
        throw InvalidRequestException("Scheme::loadResources: The " + manager.getResourceType() +
                                      " created by file '" + element.filename + "' is named '" +
                                      name + "', not '" + element.name +
                                      "' as required by Scheme '" + d_name + "'.");
    manager.doExistingObjectAction(name, handler.getObject(), ExistsActionReturn);
}

void Scheme::unloadResources() {
    logLine(Informative, "---- Begining resource cleanup for GUI scheme '", d_name, "' ----");
    for (const auto& element : d_fonts) FontManager::getSingleton().retire(element.name);
    for (const auto* elements : {&d_imagesets, &d_imagesetsFromImages})
        for (const auto& element : *elements) ImagesetManager::getSingleton().retire(element.name);

    for (const WRModule& module : d_windowRendererModules) {
        if (module.factories.empty()) getWindowRendererModule().unregisterAllFactories();
        for (const String& name : module.factories)
            getWindowRendererModule().unregisterFactory(name);
    }
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    for (const AliasMapping& alias : d_aliasMappings)
        factories.removeWindowTypeAlias(alias.aliasName, alias.targetName);
    for (const SkinMapping& mapping : d_skinMappings)
        factories.removeSkinWindowMapping(mapping.windowType);
    logLine(Informative, "---- Resource cleanup for GUI scheme '", d_name, "' completed ----");
}

}  // namespace GUI
