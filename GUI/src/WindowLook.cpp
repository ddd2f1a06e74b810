// The renderer and the look of a window, and the writing of windows as layout XML.
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Property.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

const String& Window::getWindowRendererName() const {
    static const String None;
    return d_windowRenderer ? d_windowRenderer->getName() : None;
}

void Window::setWindowRenderer(const String& name) {
    WindowEventArgs e(this);
    if (d_windowRenderer) {
        if (d_windowRenderer->getName() == name) return;
        onWindowRendererDetached(e);
        d_windowRenderer.reset();
    }
    if (name.empty())
        throw InvalidRequestException(
            "Window::setWindowRenderer: Attempt to assign a 'null' window renderer to window '" +
            d_name + "'.");

    logLine(Informative, "Assigning the window renderer '", name, "' to the window '", d_name, "'");
    d_windowRenderer = WindowRendererManager::getSingleton().createWindowRenderer(name);
    try {
        e.handled = 0;
        onWindowRendererAttached(e);
    } catch (...) {
        // A renderer that does not fit was never attached to this window, so it is deleted again.
        if (!d_windowRenderer->getWindow()) d_windowRenderer.reset();
        throw;
    }
}

void Window::onWindowRendererAttached(WindowEventArgs& e) {
    const String& required = d_windowRenderer->getClass();
    const String refusal = "Window::onWindowRendererAttached: The window renderer '" +
                           d_windowRenderer->getName() +
                           "' is not compatible with this widget type (" + getType() + ")";
    if (!validateWindowRenderer(required)) throw InvalidRequestException(refusal);
    if (!testClassName_impl(required))
        throw InvalidRequestException(refusal + ". It requires a '" + required +
                                      "' based window type.");
    d_windowRenderer->d_window = this;
    d_windowRenderer->onAttach();
    fire(EventWindowRendererAttached, e);
}

void Window::onWindowRendererDetached(WindowEventArgs& e) {
    d_windowRenderer->onDetach();
    d_windowRenderer->d_window = nullptr;
    fire(EventWindowRendererDetached, e);
}

// Whether the window's look has created the child.
static bool isPartOf(const Window& window, const Window& child) {
    const WidgetLookFeel* const look = window.getGivenLook();
    const String &name = window.getName(), &childName = child.getName();
    return look && childName.compare(0, name.length(), name) == 0 &&
           look->findWidgetComponent(childName.substr(name.length()));
}

// Takes out the windows that were added to parts which the look has created, and returns them. The
// caller adds them again when the window has its next look.
static std::vector<Window*> takeOutContent(const Window& window) {
    std::vector<Window*> content;
    for (const Window* part : window.getChildren()) {
        if (!isPartOf(window, *part)) continue;
        for (Window* child : part->getChildren())
            if (!child->isAutoWindow() && !isPartOf(*part, *child)) content.push_back(child);
    }
    for (Window* child : content)
        if (Window* const part = child->getParent()) part->removeChildWindow(child);
    return content;
}

void Window::setLookNFeel(const String& look) {
    if (!d_windowRenderer)
        throw NullObjectException(
            "Window::setLookNFeel: There must be a window renderer assigned to the window '" +
            d_name + "' to set its look'n'feel");
    const WidgetLookFeel& newLook = WidgetLookManager::getSingleton().getWidgetLook(look);
    const std::shared_ptr<const WidgetLookFeel> formerLook = d_givenLook;
    std::vector<Window*> content;
    if (formerLook) {
        content = takeOutContent(*this);
        d_windowRenderer->onLookNFeelUnassigned();
        formerLook->cleanUpWidget(*this);
    }
    d_lookName = look;
    d_givenLook = newLook.shared_from_this();
    logLine(Informative, "Assigning LookNFeel '", look, "' to window '", d_name, "'.");
    newLook.initialiseWidget(*this);
    initialiseComponents();
    if (formerLook) performChildWindowLayout();
    for (Window* child : content) addChildWindow(child);
    d_windowRenderer->onLookNFeelAssigned();
    invalidate();
}

const WidgetLookFeel* Window::findLook() const {
    return d_lookName.empty() ? nullptr
                              : WidgetLookManager::getSingleton().findWidgetLook(d_lookName);
}

void Window::performChildWindowLayout() {
    if (d_lookName.empty()) return;
    if (const WidgetLookFeel* look = findLook())
        look->layoutChildWidgets(*this);
    else
        logLine(Errors, "Window::performChildWindowLayout: assigned widget look was not found.");
    if (d_windowRenderer) d_windowRenderer->performChildWindowLayout();
}

// Types have the form "Scheme/Widget". The window's type gets the scheme of `type`, but keeps its
// widget. `type` is also the name of the new look.
void Window::setSkinType(const String& type, const String& rendererType) {
    const String scheme = type.substr(0, type.find('/'));
    const String::size_type slash = d_mappedType.find('/');
    if (scheme == d_mappedType.substr(0, slash)) return;
    d_mappedType = scheme + (slash == String::npos ? String("/") : d_mappedType.substr(slash));
    if (!rendererType.empty()) setWindowRenderer(rendererType);
    setLookNFeel(type);
}

// --- As layout XML

namespace {

// A newly created window of the same type, for comparison. For a part of a widget, it is the same
// part of a newly created widget. Some widgets change their own properties when they are created.
// If such a property has its default value again, a layout must still write this value.
class NewWindow {
public:
    explicit NewWindow(const Window& like) {
        const Window* owner = &like;
        while (owner->isAutoWindow() && owner->getParent()) owner = owner->getParent();
        WindowManager& windows = WindowManager::getSingleton();
        try {
            d_owner = windows.createWindow(owner->getType());
            Window* const made = windows.findWindow(
                d_owner->getName() + like.getName().substr(owner->getName().length()));
            if (made && made->getLookNFeel() == like.getLookNFeel()) d_window = made;
        } catch (const std::exception&) {  // there is nothing to compare with
        }
    }
    ~NewWindow() { WindowManager::getSingleton().destroyWindow(d_owner); }

    bool isAtDefault(const Property& property) const {
        return !d_window || d_window->isPropertyAtDefault(property);
    }

private:
    Window* d_owner = nullptr;
    Window* d_window = nullptr;
};

}  // namespace

void Window::writeXMLToStream(XMLSerializer& xml) const {
    if (!d_allowWriteXML) return;
    xml.openTag("Window").attribute("Type", getType());
    const String& generated = WindowManager::GeneratedWindowNameBase;
    if (d_name.compare(0, generated.length(), generated) != 0) xml.attribute("Name", d_name);
    writePropertiesXML(xml);
    writeChildWindowsXML(xml);
    xml.closeTag();
}

int Window::writePropertiesXML(XMLSerializer& xml) const {
    int written = 0;
    const NewWindow model(*this);
    for (const Property* property : getPropertyIterator()) {
        try {
            if (isPropertyBannedFromXML(*property) ||
                (isPropertyAtDefault(*property) && model.isAtDefault(*property)))
                continue;
            property->writeXMLToStream(this, xml);
            ++written;
        } catch (const InvalidRequestException&) {
            logLine(Errors,
                    "Window::writePropertiesXML: property receiving failed.  Continuing...");
        }
    }
    return written;
}

int Window::writeChildWindowsXML(XMLSerializer& xml) const {
    int written = 0;
    for (const Window* child : d_children) {
        if (child->d_autoWindow) {
            written += child->writeAutoChildWindowXML(xml);
        } else {
            child->writeXMLToStream(xml);
            ++written;
        }
    }
    return written;
}

// Writes nothing if the element would be empty.
bool Window::writeAutoChildWindowXML(XMLSerializer& xml) const {
    if (!d_allowWriteXML) return false;
    const auto writeTo = [this](XMLSerializer& out) {
        out.openTag("AutoWindow").attribute("NameSuffix", getNameSuffix());
        writePropertiesXML(out);
        writeChildWindowsXML(out);
        out.closeTag();
    };
    std::ostringstream text;
    XMLSerializer trial(text);
    writeTo(trial);
    if (trial.getTagCount() < 2) return false;
    writeTo(xml);
    return true;
}

// The part of the name that follows the name of the parent.
String Window::getNameSuffix() const {
    return d_parent ? d_name.substr(d_parent->d_name.length()) : String();
}

bool Window::isPropertyAtDefault(const Property& property) const {
    const WidgetLookFeel* const look = findLook();
    if (!look) return property.isDefault(this);

    const WidgetLookFeel* const parentLook =
        d_autoWindow && d_parent ? d_parent->findLook() : nullptr;
    const WidgetComponent* const asChild =
        parentLook ? parentLook->findWidgetComponent(getNameSuffix()) : nullptr;
    const PropertyInitialiser* initial =
        asChild ? asChild->findPropertyInitialiser(property.getName()) : nullptr;
    if (!initial) initial = look->findPropertyInitialiser(property.getName());
    return initial ? property.get(this) == initial->getInitialiserValue()
                   : property.isDefault(this);
}

void Window::banPropertyFromXML(const Property& property) {
    if (!d_bannedXMLProperties.insert(property.getName()).second)
        logLine(Errors, "Window::banPropertyFromXML: The property '", property.getName(),
                "' is already banned in window '", d_name, "'");
}

bool Window::isPropertyBannedFromXML(const Property& property) const {
    return d_bannedXMLProperties.count(property.getName()) != 0 ||
           (d_autoWindow && isBannedInAutoWindows(property.getName()));
}

}  // namespace GUI
