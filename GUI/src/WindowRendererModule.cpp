/*
 * Passes a module's list of renderers to the singleton WindowRendererManager, one by name or all
 * at once, and takes them out again. Registering a name twice just logs a message here, whereas
 * the manager itself would throw.
 */
#include "GUI/include/WindowRendererModule.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"

namespace GUI {

namespace {

void add(const WindowRendererModule::Renderer& renderer) {
    WindowRendererManager& manager = WindowRendererManager::getSingleton();
    if (manager.isFactoryPresent(renderer.name))
        logLine(Informative, "Factory for '", renderer.name,
                "' appears to be  already registered, skipping.");
    else
        manager.addFactory(renderer.name, renderer.maker);
}

}  // namespace

void WindowRendererModule::registerFactory(const String& name) const {
    for (const Renderer& renderer : d_renderers)
        if (name == renderer.name) return add(renderer);
    // Reached only if no name matched, since the loop returns even when add skips a renderer that
    // is already registered.
    throw UnknownObjectException("No factory for WindowRenderere type '" + name +
                                 "' in this module.");
}

size_t WindowRendererModule::registerAllFactories() const {
    for (const Renderer& renderer : d_renderers) add(renderer);
    // Counts the module's renderers, including those that add skipped.
    return d_renderers.size();
}

void WindowRendererModule::unregisterFactory(const String& name) const {
    // A name that is not in this module's list leaves the manager unchanged.
    for (const Renderer& renderer : d_renderers)
        if (name == renderer.name) WindowRendererManager::getSingleton().removeFactory(name);
}

size_t WindowRendererModule::unregisterAllFactories() const {
    for (const Renderer& renderer : d_renderers)
        WindowRendererManager::getSingleton().removeFactory(renderer.name);
    return d_renderers.size();
}

}  // namespace GUI
