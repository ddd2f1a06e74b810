// The identity, lifetime, tree, drawing order, activation and visibility of windows, and which
// window gets the keys. Other functions of the class are in WindowArea.cpp, WindowDrawing.cpp,
// WindowInput.cpp and so on.
#include "GUI/include/Window.h"

#include <algorithm>

#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/skin/WidgetLookFeel.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/src/FingerOnList.h"
#include "GUI/src/WindowWalk.h"
#include "platform/Guard.h"

namespace GUI {

// fire() passes this namespace to fireEvent() together with the name of the event.
const String Window::EventNamespace("Window");
// The constructor looks for this text anywhere in a name, not just at its end. The tooltip suffix
// below contains it as well, so a window whose name has that suffix also counts as an automatic
// one.
const String Window::AutoWidgetNameSuffix("__auto_");
const String Window::TooltipNameSuffix("__auto_tooltip__");

const String Window::EventWindowUpdated("WindowUpdate");
const String Window::EventParentSized("ParentSized");
const String Window::EventSized("Sized");
const String Window::EventMoved("Moved");
const String Window::EventTextChanged("TextChanged");
const String Window::EventFontChanged("FontChanged");
const String Window::EventAlphaChanged("AlphaChanged");
const String Window::EventIDChanged("IDChanged");
const String Window::EventActivated("Activated");
const String Window::EventDeactivated("Deactivated");
const String Window::EventShown("Shown");
const String Window::EventHidden("Hidden");
const String Window::EventEnabled("Enabled");
const String Window::EventDisabled("Disabled");
const String Window::EventClippedByParentChanged("ClippingChanged");
const String Window::EventDestroyedByParentChanged("DestroyedByParentChanged");
const String Window::EventInheritsAlphaChanged("InheritAlphaChanged");
const String Window::EventAlwaysOnTopChanged("AlwaysOnTopChanged");
const String Window::EventTopMostChanged("TopMostChanged");
const String Window::EventInputCaptureGained("CaptureGained");
const String Window::EventInputCaptureLost("CaptureLost");
const String Window::EventRenderingStarted("StartRender");
const String Window::EventRenderingEnded("EndRender");
const String Window::EventChildAdded("AddedChild");
const String Window::EventChildRemoved("RemovedChild");
const String Window::EventDestructionStarted("DestructStart");
const String Window::EventZOrderChanged("ZChanged");
const String Window::EventDragDropItemEnters("DragDropItemEnters");
const String Window::EventDragDropItemLeaves("DragDropItemLeaves");
const String Window::EventDragDropItemDropped("DragDropItemDropped");
const String Window::EventVerticalAlignmentChanged("VerticalAlignmentChanged");
const String Window::EventHorizontalAlignmentChanged("HorizontalAlignmentChanged");
const String Window::EventWindowRendererAttached("WindowRendererAttached");
const String Window::EventWindowRendererDetached("WindowRendererDetached");
const String Window::EventRotated("Rotated");
const String Window::EventNonClientChanged("NonClientChanged");
const String Window::EventTextParsingChanged("TextParsingChanged");
const String Window::EventMouseEnters("MouseEnter");
const String Window::EventMouseLeaves("MouseLeave");
const String Window::EventMouseMove("MouseMove");
const String Window::EventMouseWheel("MouseWheel");
const String Window::EventMouseButtonDown("MouseButtonDown");
const String Window::EventMouseButtonUp("MouseButtonUp");
const String Window::EventMouseClick("MouseClick");
const String Window::EventMouseDoubleClick("MouseDoubleClick");
const String Window::EventMouseTripleClick("MouseTripleClick");
const String Window::EventLongPress("LongPress");
const String Window::EventSlide("Slide");
const String Window::EventDrag("Drag");
const String Window::EventKeyDown("KeyDown");
const String Window::EventKeyUp("KeyUp");
const String Window::EventCharacterKey("CharacterKey");
const String Window::EventDieTimeTick("DieTimeTick");
const String Window::EventDisplaySizeChange("DisplaySizeChange");
const String Window::EventAlignWindowMoved("AlignWindowMove");
const String Window::EventGuideEnd("GuideEnd");
const String Window::EventScreenAreaChange("ScreenAreaChange");
const String Window::EventCreateWndEffectBegin("CreateWndEffectBegin");
const String Window::EventCreateWndEffectEnd("CreateWndEffectEnd");
const String Window::EventCloseWndEffectBegin("CloseWndEffectBegin");
const String Window::EventCloseWndEffectEnd("CloseWndEffectEnd");
const String Window::EventFlyToTargetPosition("FlyToTargetPosition");

namespace {

// These are compared with getType() to treat three kinds of window specially: message tips in the
// drawing order, tooltips when they are added to the sheet, and drop lists in the search for a
// keyboard target.
const String MessageTipType("GameLook/MessageTip");
const String TooltipType("GameLook/Tooltip");
const String ComboDropListType("GameLook/ComboDropList");

// Returns null if nothing matches. Callers rely on this when they turn the result into a bool or
// hand it on to removeChildWindow().
template <class Test> Window* findFirst(const std::vector<Window*>& windows, Test test) {
    const auto found = std::find_if(windows.begin(), windows.end(), test);
    return found == windows.end() ? nullptr : *found;
}

// A draw list runs from back to front, so the reversed search finds the frontmost match.
template <class Test> Window* findFromFront(const std::vector<Window*>& drawList, Test test) {
    const auto found = std::find_if(drawList.rbegin(), drawList.rend(), test);
    return found == drawList.rend() ? nullptr : *found;
}

// Searches depth first. A child is tested before its own children.
template <class Test> Window* findBelow(const Window& window, Test test) {
    // Goes through the children in the order in which they were attached, which can differ from
    // the drawing order. If several descendants match, the first one in this order is returned.
    for (Window* child : window.getChildren()) {
        if (test(child)) return child;
        if (Window* const found = findBelow(*child, test)) return found;
    }
    return nullptr;
}

// Starts at the parent, so a window does not count as its own ancestor. Callers that want to
// include the window itself test it separately, as holds() does.
template <class Test> bool anyAncestor(const Window& window, Test test) {
    for (const Window* above = window.getParent(); above; above = above->getParent())
        if (test(above)) return true;
    return false;
}

// The lambda keeps a reference to the name, not a copy. Use it only while the caller's string
// exists, as an argument of a search for example.
auto named(const String& name) {
    return [&name](const Window* window) { return window->getName() == name; };
}

auto withID(uint32_t ID) {
    return [ID](const Window* window) { return window->getID() == ID; };
}

// isActive() also asks the ancestors, so a window with its own flag set fails this test while a
// window around it is inactive.
bool isActiveItself(const Window* window) {
    return window->isActive();
}

}  // namespace

// The geometry buffer comes from the renderer, so the System and its renderer must exist before
// the first window. The destructor gives the buffer back. Whether the window is an automatic one
// is read from the name here, and cleanupNonAutoChildren() later depends on it.
Window::Window(const String& type, const String& name)
    : d_type(type),
      d_name(name),
      d_autoWindow(name.find(AutoWidgetNameSuffix) != String::npos),
      d_geometry(&System::getSingleton().getRenderer().createGeometryBuffer()),
      d_gestures(std::make_unique<Gesture::GUIGestureRecognizerManager>()) {
    addStandardProperties();
}

// Holders of the shared reference can outlive the window. Setting the shared pointer to null tells
// them that it is gone, even if destroy() has not run before.
Window::~Window() {
    if (d_reference) *d_reference = nullptr;
    System::getSingleton().getRenderer().destroyGeometryBuffer(*d_geometry);
}

// All callers share one cell, which is created at the first request. If destruction has already
// begun, a new cell starts out as null, so that nobody gets hold of a dying window. A cell that
// exists by then is cleared by destroy(), after the handlers of the destruction event have run.
const std::shared_ptr<Window*>& Window::getReference() {
    if (!d_reference)
        d_reference = std::make_shared<Window*>(d_destructionStarted ? nullptr : this);
    return d_reference;
}

// --- Identity

void Window::setID(uint32_t ID) {
    // Setting the same ID again fires no event.
    if (ID == d_ID) return;
    d_ID = ID;
    WindowEventArgs e(this);
    onIDChanged(e);
}

const String& Window::getUserString(const String& name) const {
    const auto found = d_userStrings.find(name);
    // An undefined user string is an error here, not an empty result. The message names both the
    // string and the window.
    if (found == d_userStrings.end())
        throw UnknownObjectException("Window::getUserString: a user string named '" + name +
                                     "' is not defined for Window '" + d_name + "'.");
    return found->second;
}

// Renames the window, the children that its look has created, and other children whose names begin
// with the window's name and "__auto_".
void Window::rename(const String& newName) {
    WindowManager& windows = WindowManager::getSingleton();
    // As long as the manager finds this window under its present name, the whole rename is left to
    // the manager. The code below runs only when that lookup does not give this window.
    if (windows.findWindow(d_name) == this) return windows.renameWindow(this, newName);
    // Tested before anything is changed, so that a name already in use leaves the window and its
    // children as they were.
    if (windows.isWindowPresent(newName))
        throw AlreadyExistsException("Window::rename - Failed to rename Window: " + d_name +
                                     " as: " + newName + ".  A Window named:" + newName +
                                     "' already exists within the system.");

    // d_name must keep the old name until the end of the function, because the prefix and the
    // length that is cut off below are both taken from it.
    if (const WidgetLookFeel* look = findLook()) look->renameChildren(*this, newName);
    const String autoPrefix = d_name + AutoWidgetNameSuffix;
    // For example, when "Panel" becomes "Box", the child "Panel__auto_close" matches the prefix
    // "Panel__auto_". The five letters of the old name are cut off and the child becomes
    // "Box__auto_close". A child named "PanelTitle" does not match and keeps its name.
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next())
        if (child->d_name.compare(0, autoPrefix.length(), autoPrefix) == 0)
            windows.renameWindow(child, newName + child->d_name.substr(d_name.length()));

    logLine(Informative, "Renamed window: ", d_name, " as: ", newName);
    d_name = newName;
}

// --- Destruction. A window is destroyed even if a handler of its events throws.

static void takeOut(Window& parent, Window* child) {
    // Removing a child runs handlers. An exception from one of them must not keep the rest of the
    // destruction from happening.
    platform::guarded("removing a window", [&] { parent.removeChildWindow(child); });
}

// A list may replace its rows while the finger is on one of them. Then the list captures the
// finger, so that a drag goes on.
static void passFingerOn(const Window& dying) {
    // Without a pressed left button there is no drag to go on with.
    if (!(System::getSingleton().getSystemKeys() & LeftMouse)) return;
    // The search starts at the parent and stops at the nearest scrollable pane, so with nested
    // lists the innermost one gets the finger. If there is none, nothing happens.
    Window* list = dying.getParent();
    while (list && !dynamic_cast<ScrollablePane*>(list)) list = list->getParent();
    if (list) giveFingerTo(*list);
}

// Takes the window out of everything that refers to it: input, tooltip, references, parent and
// children. It does not delete the object itself.
void Window::destroy() {
    WindowManager& windows = WindowManager::getSingleton();
    // A window that the manager still counts as alive is destroyed through the manager. The steps
    // below are for a call made when it no longer counts as alive.
    if (windows.isAlive(this)) return windows.destroyWindow(this);
    // A handler may call destroy() again while the window is being destroyed.
    // onDestructionStarted() has set the flag by then, so the second call ends here.
    if (d_destructionStarted) return;

    platform::guarded("releasing the pointer", [this] {
        // holds() is also true if a descendant has the capture. This comes before releaseInput(),
        // while the holder can still be read, and before the window leaves its parent, because
        // passFingerOn() climbs the parents to find a list.
        if (holds(d_captureWindow)) passFingerOn(*this);
        releaseInput();
    });
    // The tooltip may be showing for another window, so its target is cleared only if that target
    // is this window.
    Tooltip* const tip = getTooltip();
    if (tip && tip->getTargetWindow() == this) tip->setTargetWindow(nullptr);
    setTooltip(nullptr);
    // The renderer is only detached here, because it may have caused this call. It is deleted with
    // the window.
    if (d_windowRenderer) d_windowRenderer->onDetach();

    platform::guarded("destroying a window", [this] {
        WindowEventArgs e(this);
        // From here on the window is marked as dying: addChildWindow() refuses it, activate() does
        // nothing and the search for a keyboard target passes over it.
        onDestructionStarted(e);
    });
    // Cleared after the event, so that handlers of the destruction can still reach the window
    // through its reference.
    if (d_reference) *d_reference = nullptr;

    // The parent is read only now, because a handler of the event above may already have detached
    // the window.
    if (d_parent) takeOut(*d_parent, this);
    cleanupChildren();
    releaseRenderingWindow();
}

void Window::cleanupChildren() {
    // Takes the first child anew each time instead of keeping an iterator, because handlers may
    // change the list. The loop advances because removeChild_impl() erases the child before the
    // handlers of the removal run.
    while (!d_children.empty()) {
        Window* const child = d_children.front();
        takeOut(*this, child);
        // The child has been detached before it is destroyed. One that is not to be destroyed with
        // its parent lives on without a parent.
        if (child->d_destroyedByParent) WindowManager::getSingleton().destroyWindow(child);
    }
}

// Does the same as cleanupChildren(), but leaves the automatic children in place. It cannot take
// the first child each time, since an automatic child there would stay at the front and the loop
// would not end.
void Window::cleanupNonAutoChildren() {
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        if (child->d_autoWindow) continue;
        takeOut(*this, child);
        if (child->d_destroyedByParent) WindowManager::getSingleton().destroyWindow(child);
    }
}

// Clears this window first and then goes down through its whole subtree.
void Window::cleanupAllEvent() {
    removeAllEvents();
    for (Window* child : d_children) child->cleanupAllEvent();
}

void Window::setDestroyedByParent(bool setting) {
    if (setting == d_destroyedByParent) return;
    // The flag takes effect in the two cleanup functions above. If it is false, the window
    // survives the cleanup of its parent.
    d_destroyedByParent = setting;
    WindowEventArgs e(this);
    onParentDestroyChanged(e);
}

// --- The tree

bool Window::isExistNonAutoChildren() const {
    return findFirst(d_children, [](const Window* child) { return !child->d_autoWindow; });
}

void Window::addChildWindow(const String& name) {
    addChildWindow(WindowManager::getSingleton().getWindow(name));
}

void Window::addChildWindow(Window* window) {
    // Null and the window itself are ignored silently, whereas adding a window that contains this
    // one throws.
    if (!window || window == this) return;
    if (d_destructionStarted || window->d_destructionStarted)
        return;  // a window that is being destroyed gets no children and no parent
    // Such a child would close a circle of parents, and the loops that climb from parent to
    // parent, such as the one in getRootWindow(), would not end.
    if (isAncestor(window))
        throw InvalidRequestException("Window::addChildWindow - Window '" + window->d_name +
                                      "' contains '" + d_name + "' and cannot become its child.");

    const System& system = System::getSingleton();
    // Direct children of the sheet, apart from tooltips, are marked so that onDisplaySizeChange()
    // adapts them later. The size is adapted before the window is attached, so the layout done
    // while attaching already uses the adapted area.
    if (this == system.getGUISheet() && window->getType() != TooltipType) {
        window->d_followsDisplaySize = true;
        const Vector2 factor = system.GetDisplayFactByBase();
        if (system.isFixWndSizeEnabled() && window->d_displaySizeChangePosEnabled)
            window->FixWndSize(factor.d_x, factor.d_y);
    }
    addChild_impl(window);
    // The event is fired on the parent, but its arguments carry the child.
    WindowEventArgs e(window);
    onChildAdded(e);
    window->onZChange_impl();
}

// The window is detached first, so handlers of the removal find it already without its place among
// the children. Since it has no parent then, the last step tells the removed window alone of the
// change of order, not its former siblings.
void Window::removeChildWindow(Window* window) {
    if (!window) return;
    removeChild_impl(window);
    WindowEventArgs e(window);
    onChildRemoved(e);
    window->onZChange_impl();
}

// An unknown name gives null, which is ignored. So removing a child that is not there is no error
// here, while getChild() throws for it.
void Window::removeChildWindow(const String& name) {
    removeChildWindow(findFirst(d_children, named(name)));
}
void Window::removeChildWindow(uint32_t ID) {
    removeChildWindow(findFirst(d_children, withID(ID)));
}

void Window::addChild_impl(Window* window) {
    // Goes through the full removal, with its event, so a window is not in the lists of two
    // parents at once.
    if (Window* const formerParent = window->d_parent) formerParent->removeChildWindow(window);
    // A handler of the removal may have destroyed one of the two windows, or given the child
    // another parent.
    if (d_destructionStarted || window->d_destructionStarted || window->d_parent ||
        isAncestor(window))
        return;
    // The place in the draw list follows from the flags of the window, while d_children simply
    // keeps the order of attachment.
    addWindowToDrawList(*window);
    d_children.push_back(window);
    window->setParent(this);
    WindowEventArgs e(this);
    // The area may be relative to the parent, so size and position in pixels are worked out again
    // for the new one.
    window->onParentSized(e, d_pixelSize);
    window->notifyScreenAreaChanged(true);  // true: its descendants move too
}

void Window::removeChild_impl(Window* window) {
    // Fires no event for the removed child. putBackIntoParent() depends on that.
    removeWindowFromDrawList(*window);
    const auto found = std::find(d_children.begin(), d_children.end(), window);
    // If the window is not a child of this one, its parent is left alone. Otherwise a wrong call
    // would detach it from its real parent.
    if (found == d_children.end()) return;
    d_children.erase(found);
    window->setParent(nullptr);
}

bool Window::isChild(const String& name) const {
    return findFirst(d_children, named(name));
}
bool Window::isChild(uint32_t ID) const {
    return findFirst(d_children, withID(ID));
}
// Compares parent pointers instead of searching the list, and gives false for null.
bool Window::isChild(const Window* window) const {
    return window && window->d_parent == this;
}
bool Window::isChildRecursive(uint32_t ID) const {
    return getChildRecursive(ID);
}

// Throws if no direct child has the name. To test first, use isChild(), or use
// getChildRecursive(), which returns null instead and also searches deeper.
Window* Window::getChild(const String& name) const {
    if (Window* const child = findFirst(d_children, named(name))) return child;
    throw UnknownObjectException("Window::getChild - The Window object named '" + name +
                                 "' is not attached to Window '" + d_name + "'.");
}

Window* Window::getChild(uint32_t ID) const {
    if (Window* const child = findFirst(d_children, withID(ID))) return child;
    // A 32-bit ID has at most 8 hexadecimal digits, so the buffer has room for them and the final
    // zero. An ID of 255 appears as "FF".
    char digits[16];
    std::snprintf(digits, sizeof digits, "%X", ID);
    throw UnknownObjectException(String("Window::getChild: A Window with ID: '") + digits +
                                 "' is not attached to Window '" + d_name + "'.");
}

// The window itself is not tested. If nothing below it matches, the result is null.
Window* Window::getChildRecursive(const String& name) const {
    return findBelow(*this, named(name));
}
Window* Window::getChildRecursive(uint32_t ID) const {
    return findBelow(*this, withID(ID));
}

bool Window::isAncestor(const String& name) const {
    return anyAncestor(*this, named(name));
}
bool Window::isAncestor(uint32_t ID) const {
    return anyAncestor(*this, withID(ID));
}
// Compares addresses and does not look into the argument, so null is allowed and gives false.
bool Window::isAncestor(const Window* window) const {
    return anyAncestor(*this, [&](const Window* above) { return above == window; });
}

Window* Window::getRootWindow() {
    // A window without a parent is its own root.
    Window* root = this;
    while (root->d_parent) root = root->d_parent;
    return root;
}

// Follows the active windows down to the deepest one. If this window is active but none of its
// children is, it returns this window itself. It returns null only if this window is inactive.
Window* Window::getActiveChild() {
    if (!isActive()) return nullptr;
    Window* const child = findFromFront(d_drawList, isActiveItself);
    return child ? child->getActiveChild() : this;
}

// Returns the window itself if it is active. Otherwise it returns the frontmost active child of
// the parent, or null. While the parent is inactive the result is null, because isActive() then
// fails for every sibling.
Window* Window::getActiveSibling() {
    if (isActive()) return this;
    return d_parent ? findFromFront(d_parent->d_drawList, isActiveItself) : nullptr;
}

Window* Window::getEscCloseWindow() {
    // Looks at direct children only and takes the frontmost one. A child that is hidden, by itself
    // or through a window around it, is skipped.
    return findFromFront(
        d_drawList, [](const Window* child) { return child->d_escClose && child->isVisible(); });
}

// --- Drawing order, from back to front: windows that are always at the bottom, ordinary ones,
// those always on top, and top-most ones. Message tips at the front stay in front of windows of the
// last two kinds.

void Window::addWindowToDrawList(Window& window, bool atBack) {
    // The order of these values matters: the search below compares them with >=.
    enum Band { Bottom, Ordinary, OnTop, TopMost };
    const auto bandOf = [](const Window& which) {
        // If several flags are set, "top-most" wins over "always on top", and both win over
        // "always on bottom".
        if (which.d_topMost) return TopMost;
        if (which.d_alwaysOnTop) return OnTop;
        return which.d_alwaysOnBottom ? Bottom : Ordinary;
    };
    const Band band = bandOf(window);
    if (atBack) {
        // The window goes behind the first one of its own kind or a higher kind, or to the end if
        // there is none. With a bottom, an ordinary and an on-top window in the list, a new
        // ordinary one gets the second place. A bottom window is treated as ordinary here, so it
        // lands in front of the other bottom windows.
        const auto place = std::find_if(
            d_drawList.begin(), d_drawList.end(),
            [&](const Window* other) { return bandOf(*other) >= std::max(band, Ordinary); });
        d_drawList.insert(place, &window);
        return;
    }

    // Tells whether another window must stay in front of the new one. Windows of the same kind
    // need not, so the new window comes to the front of its own kind.
    const auto staysInFront = [&](const Window* other) {
        switch (band) {
            case TopMost:
                return other->getType() == MessageTipType;
            case OnTop:
                return other->d_topMost || other->getType() == MessageTipType;
            case Ordinary:
                return other->d_topMost || other->d_alwaysOnTop;
            default:
                return !other->d_alwaysOnBottom;
        }
    };
    // Walks from the front past the windows that stay there, and base() gives the place just in
    // front of the window where the walk stops. With A ordinary, B on top and a message tip T in
    // front, a new on-top window C passes T and stops at B. The order becomes A, B, C, T.
    const auto place = std::find_if_not(d_drawList.rbegin(), d_drawList.rend(), staysInFront);
    d_drawList.insert(place.base(), &window);

    // The text is put together only if it will be written, since this runs for every window that
    // is added at the front.
    if (!Logger::writes(Standard)) return;
    String order("**********************\n");
    for (const Window* child : d_drawList) order += "name = " + child->d_name + "\n";
    logLine(Standard, order, "&&&&&&&&&&&&&&&&&&&&&&\n");
}

void Window::removeWindowFromDrawList(const Window& window) {
    const auto found = std::find(d_drawList.begin(), d_drawList.end(), &window);
    // A window that is not in the list is no error.
    if (found != d_drawList.end()) d_drawList.erase(found);
}

// Activates the window and the windows around it, and raises them. The result tells whether
// anything has changed. A root has no siblings, so it can only be activated.
bool Window::moveToFront_impl(bool wasClicked) {
    if (!d_parent) {
        if (isActive()) return false;
        ActivationEventArgs e(this);
        onActivated(e);
        return true;
    }

    // The parents come first. isActive() needs every ancestor to be active, so until then no
    // sibling would be found as the formerly active one.
    bool changed = d_parent->moveToFront_impl(wasClicked);
    Window* const formerlyActive = getActiveSibling();
    if (formerlyActive != this) {
        changed = true;
        // The new window is activated before the old one is deactivated, and each of the two
        // events names the other window.
        ActivationEventArgs activated(this);
        activated.otherWindow = formerlyActive;
        onActivated(activated);
        if (formerlyActive) {
            ActivationEventArgs deactivated(formerlyActive);
            deactivated.otherWindow = this;
            formerlyActive->onDeactivated(deactivated);
        }
    }

    // A click on a window that does not rise on clicks still activates it, but leaves its place.
    // isTopOfZOrder() also returns true if a handler above has detached the window, so d_parent is
    // not null below this line.
    if (!d_zOrderingEnabled || (wasClicked && !d_riseOnClick) || isTopOfZOrder()) return changed;
    // Adding it again moves it to the front of its own kind. Unlike putBackIntoParent(), this
    // leaves the order of d_children as it is.
    d_parent->removeWindowFromDrawList(*this);
    d_parent->addWindowToDrawList(*this);
    onZChange_impl();
    return true;
}

// Moves the ancestors to the back too, one level after the other. d_parent is tested twice because
// the handlers that run in between may detach the window.
void Window::moveToBack() {
    if (isActive()) deactivate();
    if (!d_parent) return;
    if (d_zOrderingEnabled) {
        d_parent->removeWindowFromDrawList(*this);
        d_parent->addWindowToDrawList(*this, true);
        onZChange_impl();
    }
    if (d_parent) d_parent->moveToBack();
}

bool Window::isTopOfZOrder() const {
    if (!d_parent) return true;
    const std::vector<Window*>& drawList = d_parent->d_drawList;
    // A top-most or on-top window must be the very last in the list to count as the top one. An
    // ordinary window is compared only with those that are neither, so it can be the top one
    // although an on-top window is drawn in front of it.
    if (d_topMost || d_alwaysOnTop) return drawList.back() == this;
    return this == findFromFront(drawList, [](const Window* other) {
               return !other->d_topMost && !other->d_alwaysOnTop;
           });
}

void Window::onZChange_impl() {
    if (d_parent) {
        // A change of one place alters the order for all siblings, so each of them is told, this
        // window included. A window without a parent is told alone.
        WindowWalk walk(*d_parent, d_parent->d_children);
        while (Window* sibling = walk.next()) {
            WindowEventArgs e(sibling);
            sibling->onZChanged(e);
        }
    } else {
        WindowEventArgs e(this);
        onZChanged(e);
    }
    // Comes after the handlers, so that the search sees the changes they have made.
    refreshTargets();
}

// Whether the window is part of the tree that is displayed. Other windows normally get no input.
bool Window::isOnDisplay() const {
    // Without a sheet the result is false, since neither comparison can match null.
    const Window* const sheet = System::getSingleton().getGUISheet();
    return this == sheet || isAncestor(sheet);
}

// True for the window itself and for its descendants. Null gives false, so callers can pass a
// target that may not exist.
bool Window::holds(const Window* window) const {
    return window && (window == this || window->isAncestor(this));
}

// After a change of this window, the pointer or the keyboard may have another target. Searching the
// whole display for it after each new row of a list would be slow. So the next two functions search
// only if this window or one of its descendants is a target, or can become one.

void Window::refreshWindowUnderMouse() {
    System& system = System::getSingleton();
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    // The first test covers a window that may stop being the target, the others one that may
    // become it. Disabled windows count as hit here, which is what the two arguments "true" mean.
    if (holds(system.getWindowContainingMouse()) ||
        (isOnDisplay() && !isParentMousePassThroughEnabled() &&
         (isHit(pointer, true) || getTargetChildAtPosition(pointer, true))))
        system.updateWindowContainingMouse();
}

void Window::refreshTargets() {
    refreshWindowUnderMouse();
    System& system = System::getSingleton();
    // Works in the same way: holds() notices a target that may be lost, when this window has been
    // hidden for example, and findKeyboardTarget() notices a new one.
    if (holds(system.getKeyboardTargetWindow()) || (isOnDisplay() && findKeyboardTarget()))
        system.UpdateKeyBoardTargetWnd();
}

// Adds the window to its parent again, after a setting such as "always on top" has changed. This
// gives it the place in the drawing order that fits the setting. It also becomes the last of the
// parent's children.
void Window::putBackIntoParent() {
    // Kept in a local variable, because removing the window clears d_parent. As it has no parent
    // when it is added again, addChild_impl() does not run the removal with its event.
    Window* const parent = d_parent;
    if (!parent) return;
    parent->removeChild_impl(this);
    parent->addChild_impl(this);
    onZChange_impl();
}

void Window::setAlwaysOnTop(bool setting) {
    if (setting == d_alwaysOnTop) return;
    // Set before the window is put back, because addWindowToDrawList() reads the flag to choose
    // the place.
    d_alwaysOnTop = setting;
    putBackIntoParent();
    WindowEventArgs e(this);
    onAlwaysOnTopChanged(e);
}

void Window::setAlwaysOnBottom(bool setting) {
    if (setting == d_alwaysOnBottom) return;
    d_alwaysOnBottom = setting;
    putBackIntoParent();
}

// The setting applies to the whole dialog, which is the ancestor directly below the sheet. If a
// button lies in a list in a dialog, a call on the button moves the dialog. The event is still
// fired on the window that was called.
void Window::setTopMost(bool setting) {
    const Window* const sheet = System::getSingleton().getGUISheet();
    Window* dialog = this;
    while (dialog->d_parent && dialog->d_parent != sheet) dialog = dialog->d_parent;
    if (dialog->d_topMost == setting) return;
    // The sheet itself, and the root of a tree that is not attached, have no draw list to move in.
    // Their flags stay unchanged.
    if (dialog->d_parent) {
        dialog->d_topMost = dialog->d_allowModalStateClick = setting;
        dialog->putBackIntoParent();
    }
    WindowEventArgs e(this);
    onTopMostChanged(e);
}

// --- Activation

void Window::activate() {
    // A hidden or dying window cannot be activated.
    if (!isVisible() || d_destructionStarted) return;
    if (d_captureWindow && d_captureWindow != this) {
        Window* const former = d_captureWindow;
        // Cleared before the former holder is told, so that its handlers no longer find it as the
        // holder. The arguments carry null because no window takes over the capture.
        d_captureWindow = nullptr;
        WindowEventArgs e(nullptr);
        former->onCaptureLost(e);
    }
    moveToFront();
}

void Window::deactivate() {
    ActivationEventArgs e(this);
    onDeactivated(e);
}

bool Window::isActive() const {
    // The window's own flag counts only if every ancestor is active too.
    return d_active && (!d_parent || d_parent->isActive());
}

void Window::onActivated(ActivationEventArgs& e) {
    d_active = true;
    invalidate();
    fire(EventActivated, e);
}

void Window::onDeactivated(ActivationEventArgs& e) {
    // The children must come before this window's own flag is cleared. Once it is cleared,
    // isActive() is false for all of them, so they would be skipped and keep their flags, and
    // would be active again as soon as this window is.
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        if (!child->isActive()) continue;
        ActivationEventArgs childArgs(child);
        childArgs.otherWindow = e.otherWindow;
        child->onDeactivated(childArgs);
    }
    d_active = false;
    invalidate();
    fire(EventDeactivated, e);
}

// --- Enabled and visible

void Window::setEnabled(bool setting) {
    if (setting == d_enabled) return;
    d_enabled = setting;
    WindowEventArgs e(this);
    // Under a disabled parent the window stays disabled in effect, so enabling it fires nothing.
    // The parent's onEnabled() reaches it later.
    if (!setting)
        onDisabled(e);
    else if (!d_parent || !d_parent->isDisabled())
        onEnabled(e);
    refreshTargets();
}

bool Window::isDisabled(bool localOnly) const {
    // With localOnly the parents are not asked, and only the window's own setting counts.
    return !d_enabled || (!localOnly && d_parent && d_parent->isDisabled());
}

void Window::onEnabled(WindowEventArgs& e) {
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        WindowEventArgs childArgs(child);
        // A child that has been disabled by its own setting stays disabled, so neither it nor its
        // descendants get the event. Children are told before the window itself.
        if (child->d_enabled) child->onEnabled(childArgs);
    }
    invalidate();
    fire(EventEnabled, e);
}

void Window::onDisabled(WindowEventArgs& e) {
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        WindowEventArgs childArgs(child);
        // A child whose own setting is already "disabled" sees no change and is skipped with its
        // descendants.
        if (child->d_enabled) child->onDisabled(childArgs);
    }
    invalidate();
    fire(EventDisabled, e);
}

void Window::setVisible(bool setting) {
    if (setting == d_visible) return;
    // The flag changes before the handlers run, so isVisible() already gives them the new state.
    showQuietly(setting);
    WindowEventArgs e(this);
    if (setting)
        onShown(e);
    else
        onHidden(e);
    refreshTargets();
}

bool Window::isVisible(bool localOnly) const {
    return d_visible && (localOnly || !d_parent || d_parent->isVisible());
}

// Invalidates the window before and after the change, because invalidate() requests a redraw only
// while the window is visible.
void Window::showQuietly(bool setting) {
    invalidate();
    d_visible = setting;
    invalidate(true);
}

void Window::onShown(WindowEventArgs& e) {
    fire(EventShown, e);
}

void Window::onHidden(WindowEventArgs& e) {
    // isActive() does not look at visibility, so a window that has just been hidden can still be
    // active and must be deactivated here.
    if (isActive()) deactivate();
    System& system = System::getSingleton();
    // A modal window stops being modal when it or a window around it is hidden. But if the root is
    // hidden, a modal window inside it stays modal, so that it is still modal when the root is
    // shown again.
    if (d_parent ? holds(system.getModalTarget()) : getModalState()) system.setModalTarget(nullptr);
    fire(EventHidden, e);
}

void Window::OnShiedUI() {
    // Remembers the state for OnShowUI(). The two calls must alternate: a second call in a row
    // would remember "hidden", and the window would stay hidden afterwards. No shown or hidden
    // event is fired.
    d_visibleBeforeShielding = d_visible;
    showQuietly(false);
}

void Window::OnShowUI() {
    showQuietly(d_visibleBeforeShielding);
}

void Window::ShieAll() {
    for (Window* child : d_children) child->OnShiedUI();
}

void Window::ShowAll() {
    for (Window* child : d_children) child->OnShowUI();
}

void Window::SetAllChildrenVis(bool setting) {
    // Unlike ShieAll(), this fires events and does not remember which children were hidden before.
    // The handlers may add or remove children, which would break a plain loop over d_children.
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) child->setVisible(setting);
}

bool Window::isAllChildrenShow() const {
    // Looks at the children's own flags, not at whether this window is visible. Without children,
    // both this function and the next one return true.
    return !findFirst(d_children, [](const Window* child) { return !child->d_visible; });
}

bool Window::isAllChildrenHide() const {
    return !findFirst(d_children, [](const Window* child) { return child->d_visible; });
}

// --- Keyboard target

Window* Window::GetKeyBoardTargetWnd() {
    // Searches the descendants only and does not return this window. The ancestors are checked
    // once here, so the search below can do with each window's own flags.
    return isVisible() && !isDisabled() ? findKeyboardTargetBelow() : nullptr;
}

Window* Window::findKeyboardTarget() {
    // In contrast to GetKeyBoardTargetWnd(), this window itself can be the result.
    return isVisible() && !isDisabled() ? findKeyboardTargetInBranch() : nullptr;
}

Window* Window::findKeyboardTargetBelow() {
    // Goes from front to back, so the frontmost branch with a target wins.
    for (auto next = d_drawList.rbegin(); next != d_drawList.rend(); ++next)
        if (Window* const target = (*next)->findKeyboardTargetInBranch()) return target;
    return nullptr;
}

// Searches this window and its descendants for one that accepts keys, or for an open drop list.
// Returns null if there is none. Whether the parents of this window are visible and enabled does
// not matter.
Window* Window::findKeyboardTargetInBranch() {
    if (!d_visible || !d_enabled || d_destructionStarted) return nullptr;
    // Descendants go first, so an edit box inside a dialog is preferred to the dialog itself.
    if (Window* const target = findKeyboardTargetBelow()) return target;
    const bool takesKeys = d_acceptsKeyboardInput && !d_mousePassThroughEnabled;
    // A drop list is a target even if it does not accept keys itself. A window that lets the mouse
    // through is not one, unless it is a drop list.
    return takesKeys || getType() == ComboDropListType ? this : nullptr;
}

Window* Window::geKeyboardTargetChild() {
    // Pays no attention to whether the windows are visible, enabled or let the mouse through. Only
    // the flag for keyboard input counts, and the deepest window in the frontmost matching branch
    // is returned.
    for (auto next = d_drawList.rbegin(); next != d_drawList.rend(); ++next)
        if (Window* const target = (*next)->geKeyboardTargetChild()) return target;
    return d_acceptsKeyboardInput ? this : nullptr;
}

bool Window::isInputFocus() const {
    return d_acceptsKeyboardInput && System::getSingleton().getKeyboardTargetWindow() == this;
}

// Returns the first child whose tab order is higher than `order`. If there is none, it returns the
// child with the lowest tab order. Hidden and disabled children are skipped.
Window* Window::GetNextEditBox(int order) {
    Window* lowest = nullptr;
    for (Window* child : d_children) {
        // Children without a tab order take no part. If none is left, the result is null.
        const std::optional<int> tabOrder = child->getTabOrder();
        if (!tabOrder || child->isDisabled() || !child->isVisible()) continue;
        if (*tabOrder > order) return child;
        // This gives the wrap to the start: with the tab orders 10, 20 and 30 and an `order` of
        // 30, no child is higher and the one with 10 is returned. The value can be read without a
        // test, because `lowest` is set only to children that have a tab order.
        if (!lowest || *tabOrder < *lowest->getTabOrder()) lowest = child;
    }
    return lowest;
}

bool Window::isInChatOutWnd() const {
    const Window* const layer = System::getSingleton().getChatOutWindow();
    // The layer itself counts as inside. Without a layer the result is false.
    return layer && (layer == this || isAncestor(layer));
}

// --- Handlers that do little more than fire their event

void Window::onDestructionStarted(WindowEventArgs& e) {
    // Set before the event, so that handlers cannot give the dying window a new child or parent.
    d_destructionStarted = true;
    fire(EventDestructionStarted, e);
}

// clang-format off
void Window::onIDChanged(WindowEventArgs& e) { fire(EventIDChanged, e); }
void Window::onParentDestroyChanged(WindowEventArgs& e) { fire(EventDestroyedByParentChanged, e); }
void Window::onChildAdded(WindowEventArgs& e) { fireAndRedraw(EventChildAdded, e); }
void Window::onChildRemoved(WindowEventArgs& e) { fireAndRedraw(EventChildRemoved, e); }
void Window::onZChanged(WindowEventArgs& e) { fireAndRedraw(EventZOrderChanged, e); }
void Window::onAlwaysOnTopChanged(WindowEventArgs& e) { fireAndRedraw(EventAlwaysOnTopChanged, e); }
void Window::onTopMostChanged(WindowEventArgs& e) { fireAndRedraw(EventTopMostChanged, e); }
// clang-format on

void Window::fire(const String& event, EventArgs& e) {
    fireEvent(event, e, EventNamespace);
}

void Window::fireAndRedraw(const String& event, EventArgs& e) {
    // The redraw is requested first, so it is not lost if a handler throws.
    System::getSingleton().signalRedraw();
    fire(event, e);
}

}  // namespace GUI
