#include "GUI/include/WindowManager.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/XMLSerializer.h"
#include "platform/Guard.h"

namespace GUI {

const String WindowManager::EventNamespace("WindowManager");
const String WindowManager::EventWindowCreated("WindowCreated");
const String WindowManager::EventWindowDestroyed("WindowDestroyed");
const String WindowManager::GeneratedWindowNameBase("__win_uid_");
const String WindowManager::GUILayoutSchemaName("GUILayout.xsd");
String WindowManager::d_defaultResourceGroup;

WindowManager::WindowManager() {
    logLine(Standard, "GUI::WindowManager singleton created ", Logger::address(this));
}

WindowManager::~WindowManager() {
    destroyAllWindows();
    cleanDeadPool();
    logLine(Standard, "GUI::WindowManager singleton destroyed ", Logger::address(this));
}

Window* WindowManager::createWindow(const String& type, const String& name) {
    if (isLocked())
        throw InvalidRequestException(
            "WindowManager::createWindow - WindowManager is in the locked state.");
    const String finalName = name.empty() ? generateUniqueWindowName() : name;
    if (isWindowPresent(finalName))
        throw AlreadyExistsException(
            "WindowManager::createWindow - A Window object with the name '" + finalName +
            "' already exists within the system.");

    const WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    Window* const window = factories.getFactory(type).createWindow(finalName).release();
    try {
        if (const auto* mapping = factories.findMapping(type)) {
            window->setMappedType(type);
            window->setWindowRenderer(mapping->rendererType);
            window->setLookNFeel(mapping->lookName);
        }
    } catch (...) {
        bury(window);
        throw;
    }
    d_windowRegistry[finalName] = window;
    d_alive.insert(window);
    WindowEventArgs e(window);
    fireEvent(EventWindowCreated, e, EventNamespace);
    return window;
}

void WindowManager::destroyWindow(Window* window) {
    if (!isAlive(window)) return;
    d_windowRegistry.erase(window->getName());
    d_alive.erase(window);
    bury(window);
    logLine(Informative, "Window '", window->getName(), "' has been added to dead pool. ",
            Logger::address(window));
    WindowEventArgs e(window);
    fireEvent(EventWindowDestroyed, e, EventNamespace);
}

void WindowManager::destroyWindow(const String& name) {
    destroyWindow(findWindow(name));
}

// Takes the window out of the tree. It is deleted after the frame has been drawn.
void WindowManager::bury(Window* window) {
    window->destroy();
    d_deathrow.emplace_back(window);
    System::getSingleton().notifyWindowDestroyed(window);
}

// Searches the destroyed windows backwards from the owner, because parts are destroyed just before
// their owner. A window that was destroyed later may have the same name.
Window* WindowManager::findBuriedPart(const Window& owner, const String& name) const {
    const auto isOwner = [&](const auto& window) { return window.get() == &owner; };
    const auto isPart = [&](const auto& window) { return window->getName() == name; };
    const auto last = d_deathrow.rbegin(), first = d_deathrow.rend();
    const auto grave = std::find_if(last, first, isOwner);
    const auto part = std::find_if(grave == first ? last : grave, first, isPart);
    return part == first ? nullptr : part->get();
}

void WindowManager::destroyAllWindows() {
    while (!d_windowRegistry.empty())
        platform::guarded("destroying a window",
                          [this] { destroyWindow(d_windowRegistry.begin()->second); });
}

void WindowManager::cleanDeadPool() {
    if (d_deathrow.empty()) return;
    while (!d_deathrow.empty()) {
        const std::unique_ptr<Window> window = std::move(d_deathrow.back());
        d_deathrow.pop_back();
    }
    // The geometry of the deleted windows may still be queued, so everything is queued anew.
    System::getSingleton().signalRedraw();
}

Window* WindowManager::findWindow(const String& name) const {
    const auto found = d_windowRegistry.find(name);
    return found == d_windowRegistry.end() ? nullptr : found->second;
}

Window* WindowManager::getWindow(const String& name) const {
    if (Window* const window = findWindow(name)) return window;
    throw UnknownObjectException("WindowManager::getWindow - A Window object with the name '" +
                                 name + "' does not exist within the system");
}

void WindowManager::renameWindow(const String& name, const String& newName) {
    renameWindow(findWindow(name), newName);
}

void WindowManager::renameWindow(Window* window, const String& newName) {
    if (!isAlive(window)) return;
    d_windowRegistry.erase(window->getName());
    try {
        window->rename(newName);
    } catch (...) {
        d_windowRegistry[window->getName()] = window;
        throw;
    }
    d_windowRegistry[newName] = window;
}

String WindowManager::generateUniqueWindowName() {
    String name;
    do {
        name = GeneratedWindowNameBase + std::to_string(d_uid_counter);
        if (++d_uid_counter == 0)
            logLine(Standard,
                    "UID counter for generated window names has wrapped around: generated names "
                    "may repeat.");
    } while (isWindowPresent(name));
    return name;
}

void WindowManager::writeWindowLayoutToStream(const Window& window, std::ostream& stream,
                                              bool writeParent) const {
    XMLSerializer xml(stream);
    xml.openTag("GUILayout");
    if (writeParent && window.getParent()) xml.attribute("Parent", window.getParent()->getName());
    window.writeXMLToStream(xml);
    xml.closeTag();
}

void WindowManager::DEBUG_dumpWindowNames(const String& zone) const {
    constexpr char Rule[] = "-----------------";
    logLine(Standard, "WINDOW NAMES DUMP (", zone, ")");
    logLine(Standard, Rule);
    for (const auto& [name, window] : d_windowRegistry) logLine(Standard, "Window : ", name);
    logLine(Standard, Rule);
}

}  // namespace GUI
