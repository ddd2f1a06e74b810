// Loads layout files, which describe trees of windows with their properties.
#include <vector>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/XMLHandler.h"
#include "GUI/src/NestingDepth.h"

namespace GUI {

namespace {

// Starts the messages of the exceptions with which the start methods give up on a layout; the
// reason is appended.
const String Aborted("GUILayout_xmlHandler::startElement - layout loading has been aborted since ");

// Builds the windows of one layout while the parser reports its elements. Elements maps each known
// element name to a start and an end method. The start methods push windows on d_open and the end
// methods pop them, so the last entry is the window that properties, events and child windows
// apply to. Each window made here is also noted in d_created, so that a failed load can be undone.
class GUILayout_xmlHandler : public XMLHandler {
public:
    // Only a reference to namePrefix is kept, so the string must outlive the handler.
    GUILayout_xmlHandler(const String& namePrefix, WindowManager::PropertyCallback callback,
                         void* userData)
        : d_namePrefix(namePrefix), d_propertyCallback(callback), d_userData(userData) {}

    Window* getLayoutRootWindow() const { return d_root; }
    // Destroys all windows that have been created for this layout. Called when loading fails.
    void cleanupLoadedWindows();

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;
    // Appends, because a parser may deliver the text of one element in several pieces. Text from
    // between other elements lands here too, and startProperty clears it before a new value is
    // collected.
    void text(const String& text) override { d_propertyValue += text; }

private:
    struct Element {
        const char* name;
        void (GUILayout_xmlHandler::*start)(const XMLAttributes& attributes);
        void (GUILayout_xmlHandler::*end)();
    };
    static const Element Elements[];

    void startLayout(const XMLAttributes& attributes);
    void endLayout();
    void startWindow(const XMLAttributes& attributes);
    void endWindow();
    void startAutoWindow(const XMLAttributes& attributes);
    void endAutoWindow();
    void startProperty(const XMLAttributes& attributes);
    void endProperty();
    void startEvent(const XMLAttributes& attributes);
    void startLayoutImport(const XMLAttributes& attributes);
    void endNothing() {}

    void setProperty(String name, String value);

    WindowManager& d_windows = WindowManager::getSingleton();
    const String& d_namePrefix;
    const WindowManager::PropertyCallback d_propertyCallback;
    void* const d_userData;

    // Stays null if the layout has no Window element.
    Window* d_root = nullptr;
    std::vector<Window*> d_open;  // windows whose elements are still open, outermost first
    // The windows of this layout and the roots of imported layouts, oldest first.
    std::vector<Window*> d_created;
    // An existing window that d_root is attached to when the layout ends. Empty if the layout asks
    // for no parent.
    String d_parentName;
    // The name of a property whose value is the text of the element. Empty if the value is an
    // attribute.
    String d_propertyName;
    String d_propertyValue;
};

const GUILayout_xmlHandler::Element GUILayout_xmlHandler::Elements[] = {
    {"GUILayout", &GUILayout_xmlHandler::startLayout, &GUILayout_xmlHandler::endLayout},
    {"Window", &GUILayout_xmlHandler::startWindow, &GUILayout_xmlHandler::endWindow},
    {"AutoWindow", &GUILayout_xmlHandler::startAutoWindow, &GUILayout_xmlHandler::endAutoWindow},
    {"Property", &GUILayout_xmlHandler::startProperty, &GUILayout_xmlHandler::endProperty},
    {"Event", &GUILayout_xmlHandler::startEvent, &GUILayout_xmlHandler::endNothing},
    {"LayoutImport", &GUILayout_xmlHandler::startLayoutImport, &GUILayout_xmlHandler::endNothing},
};

// An unknown element is logged and otherwise ignored. The elements inside it are still handled, as
// if they stood directly in the enclosing one.
void GUILayout_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    for (const Element& known : Elements)
        if (element == known.name) return (this->*known.start)(attributes);
    logLine(Errors,
            "GUILayout_xmlHandler::startElement - Unexpected data was found while parsing the "
            "gui-layout file: '",
            element, "' is unknown.");
}

void GUILayout_xmlHandler::elementEnd(const String& element) {
    for (const Element& known : Elements)
        if (element == known.name) return (this->*known.end)();
}

// Goes from the newest window to the oldest. A child is created after its parent, so it is
// destroyed first. In the opposite order a parent could take its children along, and the pointers
// to them that are still in the list would dangle.
void GUILayout_xmlHandler::cleanupLoadedWindows() {
    for (auto window = d_created.rbegin(); window != d_created.rend(); ++window)
        d_windows.destroyWindow(*window);
}

// The parent is checked before a window of this layout exists, so a wrong name is noticed early,
// not after the whole tree has been built.
void GUILayout_xmlHandler::startLayout(const XMLAttributes& attributes) {
    d_parentName = attributes.getValueAsString("Parent");
    if (!d_parentName.empty() && !d_windows.isWindowPresent(d_parentName))
        throw InvalidRequestException(Aborted + "the specified parent Window ('" + d_parentName +
                                      "') does not exist.");
}

// The root joins its parent only now, when the tree is complete. If loading fails before this
// point, the parent has not been touched.
void GUILayout_xmlHandler::endLayout() {
    if (!d_parentName.empty() && d_root) d_windows.getWindow(d_parentName)->addChildWindow(d_root);
}

// Creates a window and attaches it to the innermost open one. With the prefix "Dlg/" and the name
// "Ok", the window is called "Dlg/Ok", while the messages below show the name without its prefix.
void GUILayout_xmlHandler::startWindow(const XMLAttributes& attributes) {
    const String type = attributes.getValueAsString("Type");
    const String name = attributes.getValueAsString("Name");
    try {
        Window* const window = d_windows.createWindow(type, d_namePrefix + name);
        // Noted before anything else is done with the window, so that cleanupLoadedWindows finds
        // it even if a later step throws.
        d_created.push_back(window);
        if (d_open.empty())
            d_root = window;
        else
            d_open.back()->addChildWindow(window);
        d_open.push_back(window);
        // Paired with endInitialisation in endWindow, so the properties and children of the
        // element are handled between the two calls.
        window->beginInitialisation();
    } catch (const AlreadyExistsException&) {
        throw InvalidRequestException(Aborted + "Window named '" + name + "' already exists.");
    } catch (const UnknownObjectException&) {
        throw InvalidRequestException(Aborted + "no WindowFactory is available for '" + type +
                                      "' objects.");
    }
}

void GUILayout_xmlHandler::endWindow() {
    if (d_open.empty()) return;
    d_open.back()->endInitialisation();
    d_open.pop_back();
}

// Opens a window that exists already, so that the layout can set its properties. Its name is the
// full name of the open window plus the suffix: "Dlg/List" and "Bar" give "Dlg/ListBar". It is not
// added to d_created, because this layout did not create it, and its initialisation is neither
// begun nor ended here.
void GUILayout_xmlHandler::startAutoWindow(const XMLAttributes& attributes) {
    if (d_open.empty()) return;
    const String name = d_open.back()->getName() + attributes.getValueAsString("NameSuffix");
    Window* const window = d_windows.findWindow(name);
    if (!window)
        throw InvalidRequestException(Aborted + "no auto window named '" + name + "' exists.");
    d_open.push_back(window);
}

void GUILayout_xmlHandler::endAutoWindow() {
    if (!d_open.empty()) d_open.pop_back();
}

// A value can be an attribute or the text of the element. An attribute is applied at once, and
// d_propertyName is left empty so that endProperty does nothing. Otherwise the name is kept, and
// endProperty applies the text collected by then, which may be empty.
void GUILayout_xmlHandler::startProperty(const XMLAttributes& attributes) {
    const String name = attributes.getValueAsString("Name");
    const String value = attributes.getValueAsString("Value");
    d_propertyName = value.empty() ? name : String();
    d_propertyValue.clear();
    if (!value.empty()) setProperty(name, value);
}

void GUILayout_xmlHandler::endProperty() {
    if (!d_propertyName.empty()) setProperty(d_propertyName, d_propertyValue);
}

// If a window refuses a property, loading goes on. The exception has already been logged.
void GUILayout_xmlHandler::setProperty(String name, String value) try {
    // A property outside a window has nothing to apply to and is dropped.
    if (d_open.empty()) return;
    Window* const window = d_open.back();
    // The callback, if there is one, sees the property first and can suppress it by returning
    // false.
    if (!d_propertyCallback || d_propertyCallback(window, name, value, d_userData))
        window->setProperty(name, value);
} catch (const Exception&) {
}

// A subscription that fails with a GUI exception does not stop loading, and an event outside a
// window is ignored.
void GUILayout_xmlHandler::startEvent(const XMLAttributes& attributes) try {
    if (!d_open.empty())
        d_open.back()->subscribeScriptedEvent(attributes.getValueAsString("Name"),
                                              attributes.getValueAsString("Function"));
} catch (const Exception&) {
}

// Loads another layout through loadWindowLayout, which makes a handler of its own. Prefixes add
// up: "A/" here and "B/" in the element give names that start with "A/B/". If the import fails,
// the inner call has already destroyed its windows, and the exception thrown below makes the outer
// call destroy the rest.
void GUILayout_xmlHandler::startLayoutImport(const XMLAttributes& attributes) try {
    // Lives until the import is finished, so imports inside it are counted on top of it. The 33rd
    // level throws, which ends up in the handler below like other import failures.
    const NestingDepth depth(
        "GUILayout_xmlHandler::startElement - Layouts import each other too deep.");
    Window* const imported = d_windows.loadWindowLayout(
        attributes.getValueAsString("Filename"),
        d_namePrefix + attributes.getValueAsString("Prefix"),
        attributes.getValueAsString("ResourceGroup"), d_propertyCallback, d_userData);
    // An imported layout without a window has no root, so there is nothing to attach or to clean
    // up.
    if (!imported) return;
    d_created.push_back(imported);
    if (!d_open.empty()) d_open.back()->addChildWindow(imported);
} catch (const Exception&) {
    throw GenericException(
        "GUILayout_xmlHandler::startElement - layout loading aborted due to imported layout load "
        "failure (see error(s) above).");
}

}  // namespace

// Returns the root window, or null if the file has none. On failure, the windows created so far
// are destroyed and the exception goes on to the caller.
Window* WindowManager::loadWindowLayout(const String& fileName, const String& namePrefix,
                                        const String& resourceGroup, PropertyCallback callback,
                                        void* userData) {
    if (fileName.empty())
        throw InvalidRequestException(
            "WindowManager::loadWindowLayout - Filename supplied for gui-layout loading must be "
            "valid.");
    logLine(Informative, "---- Beginning loading of GUI layout from '", fileName, "' ----");
    GUILayout_xmlHandler handler(namePrefix, callback, userData);
    trace("%s\n", fileName);
    try {
        System::getSingleton().getXMLParser().parseXMLFile(
            handler, fileName, GUILayoutSchemaName,
            resourceGroup.empty() ? d_defaultResourceGroup : resourceGroup);
    } catch (...) {
        // Must happen here, because the handler does not destroy windows by itself when it goes
        // out of scope. For the same reason the windows outlive it after a success.
        handler.cleanupLoadedWindows();
        logLine(Errors, "WindowManager::loadWindowLayout - loading of layout from file '", fileName,
                "' failed.");
        throw;
    }
    logLine(Standard, "---- Successfully completed loading of GUI layout from '", fileName,
            "' ----");
    return handler.getLayoutRootWindow();
}

}  // namespace GUI
