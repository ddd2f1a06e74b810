/*
 * Connects a renderer to its window and keeps a table of renderer makers by name. A renderer
 * reaches its look and its areas through d_window, and lends its properties to that window between
 * onAttach and onDetach. The manager stores one maker for each name: adding a taken name or asking
 * for an unknown one throws, while removing an unknown one does nothing.
 */
#include "GUI/include/WindowRenderer.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/Window.h"

namespace GUI {

const WidgetLookFeel& WindowRenderer::getLookNFeel() const {
    return WidgetLookManager::getSingleton().getWidgetLook(d_window->getLookNFeel());
}

// Falls back to the whole outer rectangle if the window has no look or the look has no area
// "inner_rect".
Rect WindowRenderer::getUnclippedInnerRect() const {
    const Rect& outer = d_window->getUnclippedOuterRect();
    const WidgetLookFeel* const look = d_window->findLook();
    const NamedArea* const inner = look ? look->findNamedArea("inner_rect") : nullptr;
    return inner ? inner->getArea().getPixelRect(*d_window, outer) : outer;
}

void WindowRenderer::getRenderingContext(RenderingContext& context) const {
    d_window->getRenderingContext_impl(context);
}

void WindowRenderer::onAttach() {
    for (Property* property : d_properties) d_window->addProperty(property);
}

// Removal goes by name, so d_properties must still hold what onAttach added, or the window would
// keep the rest.
void WindowRenderer::onDetach() {
    for (const Property* property : d_properties) d_window->removeProperty(property->getName());
}

WindowRendererManager::WindowRendererManager() {
    logLine(Standard, "GUI::WindowRendererManager singleton created ", Logger::address(this));
}

WindowRendererManager::~WindowRendererManager() {
    logLine(Standard, "GUI::WindowRendererManager singleton destroyed ", Logger::address(this));
}

void WindowRendererManager::addFactory(const String& name, Maker maker) {
    logLine(Standard, "Created WindowRendererFactory for '", name, "' WindowRenderers.");
    // emplace leaves a maker that is already there untouched, so a duplicate name throws without
    // replacing anything.
    const auto [entry, isNew] = d_makers.emplace(name, maker);
    if (!isNew)
        throw AlreadyExistsException("A WindowRendererFactory named '" + name + "' already exist");
    logLine(Standard, "WindowRendererFactory '", name, "' added. ",
            Logger::address(&entry->second));
}

void WindowRendererManager::removeFactory(const String& name) {
    const auto entry = d_makers.find(name);
    if (entry == d_makers.end()) return;
    logLine(Standard, "WindowRendererFactory for '", name, "' WindowRenderers removed. ",
            Logger::address(&entry->second));
    logLine(Standard, "Deleted WindowRendererFactory for '", name, "' WindowRenderers.");
    // Erasing comes last because the log lines above still read the entry.
    d_makers.erase(entry);
}

WindowRendererManager::Maker WindowRendererManager::getFactory(const String& name) const {
    const auto found = d_makers.find(name);
    if (found == d_makers.end())
        throw UnknownObjectException("There is no WindowRendererFactory named '" + name +
                                     "' available");
    return found->second;
}

}  // namespace GUI
