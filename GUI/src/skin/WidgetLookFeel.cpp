/*
 * Holds what a look consists of and applies it to windows. initialiseWidget creates the children,
 * adds the look's properties and sets the initial values, and cleanUpWidget removes the children
 * and properties again. Sections, states and named areas are found by name, and a later one
 * replaces an earlier one of the same name. The property definitions belong to the look and are
 * shared by its windows: each call gets the window as receiver, and the value lives in that window
 * or, for a link, in the widget it leads to.
 */
#include "GUI/include/skin/WidgetLookFeel.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/NestingDepth.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

namespace {

// If several initialisers set the same property, the last one takes effect.
const PropertyInitialiser* findLast(const std::vector<PropertyInitialiser>& initialisers,
                                    const String& property) {
    // Searches from the back, so the first match is the last initialiser. The pointer refers into
    // the vector and holds only until that changes.
    const auto found = std::find_if(
        initialisers.rbegin(), initialisers.rend(),
        [&](const PropertyInitialiser& i) { return i.getTargetPropertyName() == property; });
    return found == initialisers.rend() ? nullptr : &*found;
}

template <class Map> auto findIn(const Map& map, const String& name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : &found->second;
}

// `message` ends with an opening quote that is closed after the name, as in "getStateImagery -
// unknown state 'Normal' in look 'Button'."
template <class T>
const T& orThrow(const T* found, const char* message, const String& name, const String& look) {
    if (found) return *found;
    throw UnknownObjectException(String("WidgetLookFeel::") + message + name + "' in look '" +
                                 look + "'.");
}

template <class Map, class T>
void replaceIn(Map& map, const T& value, const char* operation, const char* what) {
    const auto existing = map.find(value.getName());
    if (existing == map.end()) {
        map.emplace(value.getName(), value);
        return;
    }
    logLine(Standard, "WidgetLookFeel::", operation, " - Defintion for ", what, " '",
            value.getName(), "' already exists.  Replacing previous definition.");
    // Assigned in place, so pointers that the find methods gave out earlier now show the new
    // definition.
    existing->second = value;
}

// The cast is unchecked: the receiver must be a Window and not null. The look adds its definitions
// only to windows.
const Window& asWindow(const PropertyReceiver* receiver) {
    return static_cast<const Window&>(*receiver);
}
Window& asWindow(PropertyReceiver* receiver) {
    return static_cast<Window&>(*receiver);
}

}  // namespace

// --- Properties

void PropertyInitialiser::apply(PropertySet& target) const {
    // A property that the target does not have is skipped silently.
    if (!target.isPropertyPresent(d_targetProperty)) return;
    try {
        target.setProperty(d_targetProperty, d_value);
    } catch (const UnknownObjectException&) {
        // Setting the property needs an object that does not exist. The property stays as it is.
    }
}

// Carries out the effects of a write and ignores the value. The derived classes store the value
// first and call this last, so that layout and redraw already see it.
void PropertyDefinitionBase::set(PropertyReceiver* receiver, const String&) {
    Window& window = asWindow(receiver);
    if (d_writeCausesLayout) window.performChildWindowLayout();
    if (d_writeCausesRedraw) window.invalidate();
}

String PropertyDefinition::get(const PropertyReceiver* receiver) const {
    // The value is kept in the window's user string, because this definition serves many windows
    // and cannot hold a value for each.
    return asWindow(receiver).getUserString(d_userStringName);
}

void PropertyDefinition::set(PropertyReceiver* receiver, const String& value) {
    asWindow(receiver).setUserString(d_userStringName, value);
    PropertyDefinitionBase::set(receiver, value);
}

// A link stores no value of its own. Reading and writing both go to the target property of the
// widget that the suffix leads to.
String PropertyLinkDefinition::get(const PropertyReceiver* receiver) const {
    return getWidget(asWindow(receiver), d_widgetNameSuffix).getProperty(targetProperty());
}

void PropertyLinkDefinition::set(PropertyReceiver* receiver, const String& value) {
    getWidget(asWindow(receiver), d_widgetNameSuffix).setProperty(targetProperty(), value);
    PropertyDefinitionBase::set(receiver, value);
}

// --- Child widgets

void WidgetComponent::create(Window& parent) const {
    // The child's look may have children too, so create() can run inside itself. The object lives
    // until the end of the call and thus spans the nested ones.
    const NestingDepth depth("WidgetComponent::create - Looks hold each other too deep.");
    WindowManager& windows = WindowManager::getSingleton();
    // The name is the parent's plus the suffix: "Panel" and "_Title" give "Panel_Title". Later the
    // look finds the child again by this suffix.
    Window& child = *windows.createWindow(d_baseWidgetType, parent.getName() + d_widgetNameSuffix);
    try {
        if (!d_windowRendererType.empty()) child.setWindowRenderer(d_windowRendererType);
        if (!d_widgetLookName.empty()) child.setLookNFeel(d_widgetLookName);
        parent.addChildWindow(&child);
    } catch (...) {
        windows.destroyWindow(&child);  // it may have no parent yet that would destroy it
        throw;
    }
    child.setVerticalAlignment(d_vertAlignment);
    child.setHorizontalAlignment(d_horzAlignment);
    // Comes after the renderer and the look, since a property that is not present yet would be
    // skipped. It also lets these values override those that the child's look has set.
    for (const PropertyInitialiser& initialiser : d_propertyInitialisers) initialiser.apply(child);
}

void WidgetComponent::layout(const Window& owner) const {
    Window* const child = findChildWidget(owner, d_widgetNameSuffix);
    if (!child) return;
    try {
        // The area is worked out in pixels from the owner and stored as offsets with a scale of 0.
        // It therefore does not follow the owner by itself, and layout() has to run again when the
        // owner's size changes.
        const Rect area = d_area.getPixelRect(owner);
        child->setArea(
            URect({0, area.d_left}, {0, area.d_top}, {0, area.d_right}, {0, area.d_bottom}));
        child->notifyScreenAreaChanged(true);
    } catch (const UnknownObjectException&) {
        // The child's area stays as it is. It may depend on a sibling that has not been created
        // yet.
    }
}

const PropertyInitialiser* WidgetComponent::findPropertyInitialiser(const String& property) const {
    return findLast(d_propertyInitialisers, property);
}

// --- The look

const ImagerySection* WidgetLookFeel::findImagerySection(const String& name) const {
    return findIn(d_imagerySections, name);
}
const StateImagery* WidgetLookFeel::findStateImagery(const String& name) const {
    return findIn(d_stateImagery, name);
}
const NamedArea* WidgetLookFeel::findNamedArea(const String& name) const {
    return findIn(d_namedAreas, name);
}

// The get methods throw UnknownObjectException for an unknown name, where the find methods return
// null.
const ImagerySection& WidgetLookFeel::getImagerySection(const String& name) const {
    return orThrow(findImagerySection(name), "getImagerySection - unknown imagery section '", name,
                   d_lookName);
}
const StateImagery& WidgetLookFeel::getStateImagery(const String& name) const {
    return orThrow(findStateImagery(name), "getStateImagery - unknown state '", name, d_lookName);
}
const NamedArea& WidgetLookFeel::getNamedArea(const String& name) const {
    return orThrow(findNamedArea(name), "getNamedArea - unknown named area: '", name, d_lookName);
}

void WidgetLookFeel::addImagerySection(const ImagerySection& section) {
    replaceIn(d_imagerySections, section, "addImagerySection", "imagery section");
}
void WidgetLookFeel::addStateSpecification(const StateImagery& state) {
    replaceIn(d_stateImagery, state, "addStateSpecification", "state");
}
void WidgetLookFeel::addNamedArea(const NamedArea& area) {
    replaceIn(d_namedAreas, area, "addNamedArea", "area");
}

const PropertyInitialiser* WidgetLookFeel::findPropertyInitialiser(const String& property) const {
    return findLast(d_propertyInitialisers, property);
}

const WidgetComponent* WidgetLookFeel::findWidgetComponent(const String& nameSuffix) const {
    for (const WidgetComponent& child : d_childWidgets)
        if (child.getWidgetNameSuffix() == nameSuffix) return &child;
    return nullptr;
}

// Visits plain definitions before links, so initialiseWidget sets the defaults of links last.
template <class Function> void WidgetLookFeel::forEachDefinition(Function function) const {
    for (PropertyDefinition& definition : d_propertyDefinitions) function(definition);
    for (PropertyLinkDefinition& link : d_propertyLinkDefinitions) function(link);
}

// The order matters. The children come first because setting a link's default writes to a child's
// property. The look's own initialisers come last, so they can set the properties just defined and
// override their defaults.
void WidgetLookFeel::initialiseWidget(Window& window) const {
    for (const WidgetComponent& child : d_childWidgets) child.create(window);
    forEachDefinition([&](PropertyDefinitionBase& definition) {
        // The window gets the address of the look's own object, so the definition must stay where
        // it is while a window uses it.
        window.addProperty(&definition);
        definition.set(&window, definition.getDefault(&window));
    });
    for (const PropertyInitialiser& initialiser : d_propertyInitialisers) initialiser.apply(window);
}

// Throws before changing anything if the window has another look, whose children and properties
// are not this look's to remove.
void WidgetLookFeel::cleanUpWidget(Window& window) const {
    if (window.getGivenLook() != this)
        throw InvalidRequestException("WidgetLookFeel::cleanUpWidget - The window '" +
                                      window.getName() +
                                      "' does not have this look'n'feel assigned");
    for (const WidgetComponent& child : d_childWidgets)
        WindowManager::getSingleton().destroyWindow(
            findChildWidget(window, child.getWidgetNameSuffix()));
    forEachDefinition([&](const PropertyDefinitionBase& definition) {
        // Compares addresses, not just names: a property of the same name that is not this
        // definition stays in the window.
        if (window.findProperty(definition.getName()) == &definition)
            window.removeProperty(definition.getName());
    });
}

void WidgetLookFeel::layoutChildWidgets(const Window& owner) const {
    for (const WidgetComponent& child : d_childWidgets) child.layout(owner);
}

// Keeps to the naming used by create(): with the new name "Box", the child with the suffix
// "_Title" becomes "Box_Title". Children that are not found are passed over.
void WidgetLookFeel::renameChildren(const Window& window, const String& newName) const {
    for (const WidgetComponent& child : d_childWidgets)
        if (Window* const widget = findChildWidget(window, child.getWidgetNameSuffix()))
            WindowManager::getSingleton().renameWindow(widget,
                                                       newName + child.getWidgetNameSuffix());
}

// Refuses a link that would lead back to itself, because reading such a property would never end.
// With A to B and B to C present, adding C to A visits the targets A, B and C, and the last is the
// new link's own name.
void WidgetLookFeel::addPropertyLinkDefinition(const PropertyLinkDefinition& link) {
    const PropertyLinkDefinition* next = &link;
    // The chain ends at a link to another widget or at a target that is not a link. Links are
    // checked before they are added, so those in the list form no circle and the loop ends.
    while (next && next->leadsToOwnWindow()) {
        const String& target = next->targetProperty();
        if (target == link.getName())
            throw InvalidRequestException(
                "WidgetLookFeel::addPropertyLinkDefinition - The property '" + target +
                "' of the look '" + getName() + "' is linked to itself.");
        const auto found =
            std::find_if(d_propertyLinkDefinitions.begin(), d_propertyLinkDefinitions.end(),
                         [&](const Property& other) { return other.getName() == target; });
        next = found == d_propertyLinkDefinitions.end() ? nullptr : &*found;
    }
    d_propertyLinkDefinitions.push_back(link);
}

}  // namespace GUI
