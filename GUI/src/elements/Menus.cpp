/*
 * Lays menu items out in a bar or in a popup column, and opens and closes the popup menus that
 * hang from items. A request with `notify` set climbs to the owner first: the item asks its menu,
 * changePopupMenuItem() closes the item that was open, and the call comes back down with `notify`
 * false to do the work. The popup then shows or hides itself, with a fade that updateSelf()
 * drives. Presses, hovering and clicks on an item lead to these same calls. Other code should use
 * the notifying calls, since the others skip the menu's record of its open item.
 */
#include "GUI/include/elements/Menus.h"

#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&MenuBase::getItemSpacing, &MenuBase::setItemSpacing, SixDecimals> itemSpacing("ItemSpacing", "10.000000");
MemberProperty<&MenuBase::isMultiplePopupsAllowed, &MenuBase::setAllowMultiplePopups> allowMultiplePopups("AllowMultiplePopups", "False");
MemberProperty<&PopupMenu::getFadeInTime, &PopupMenu::setFadeInTime, SixDecimals> fadeInTime("FadeInTime", "0.000000");
MemberProperty<&PopupMenu::getFadeOutTime, &PopupMenu::setFadeOutTime, SixDecimals> fadeOutTime("FadeOutTime", "0.000000");
// clang-format on

UVector2 toPixels(float x, float y) {
    return {{0, pixelAligned(x)}, {0, pixelAligned(y)}};
}

}  // namespace

// --- The base of both kinds of menus

MenuBase::MenuBase(const String& type, const String& name, float spacing)
    : ItemListBase(type, name), d_itemSpacing(spacing) {
    addProperties({&itemSpacing, &allowMultiplePopups});
}

void MenuBase::setItemSpacing(float pixels) {
    d_itemSpacing = pixels;
    handleUpdatedItemData();
}

// Makes `item` the one with the open popup menu; null just closes the current one. If multiple
// popups are allowed, nothing is closed here and d_popupItem is merely the item opened last.
void MenuBase::changePopupMenuItem(MenuItem* item) {
    if (!d_allowMultiplePopups) {
        // An item that is remembered but no longer open passes this check, so that it can be
        // opened again.
        if (item == d_popupItem && (!item || item->isOpened())) return;
        if (MenuItem* const former = d_popupItem) {
            // `false` keeps the item from calling back into this method.
            former->closePopupMenu(false);
            d_popupItem = nullptr;
            tell(this, &MenuBase::onPopupClosed, former);
        }
    }
    if (!item) return;
    d_popupItem = item;
    item->openPopupMenu(false);
    tell(this, &MenuBase::onPopupOpened, item);
}

void MenuBase::onItemLeft(ItemEntry& item) {
    // The menu must not keep a pointer to an item that has left it.
    if (d_popupItem == &item) d_popupItem = nullptr;
}

// --- Menu bar

Size Menubar::getContentSize() const {
    // Items of 40x20 and 60x24 add 100 to the width and give a height of 24.
    Size size(getSpace(), 0);
    for (const ItemEntry* item : d_listItems) {
        const Size own = item->getItemPixelSize();
        size.d_width += own.d_width;
        size.d_height = std::max(size.d_height, own.d_height);
    }
    return size;
}

void Menubar::layoutItemWidgets() {
    float x = pixelAligned(getItemRenderArea().d_left);
    for (ItemEntry* item : getSnapshot()) {
        const Size size = item->getItemPixelSize();
        item->setVerticalAlignment(VerticalAlignment::Centre);
        // The vertical offset is 0 because the item is centred in the bar.
        item->setArea({{0, x}, {0, 0}}, toPixels(size.d_width, size.d_height));
        x += size.d_width + getItemSpacing();
    }
}

// --- Popup menu

PopupMenu::PopupMenu(const String& type, const String& name) : MenuBase(type, name, 2) {
    addProperties({&fadeInTime, &fadeOutTime});
    setAutoResizeEnabled(true);
    // The popup is a child of its menu item but lies outside the item's area, so clipping would
    // hide it.
    setClippedByParent(false);
    hide();
}

Size PopupMenu::getContentSize() const {
    Size size(0, getSpace());
    for (const ItemEntry* item : d_listItems) {
        const Size own = item->getItemPixelSize();
        size.d_width = std::max(size.d_width, own.d_width);
        size.d_height += own.d_height;
    }
    return size;
}

void PopupMenu::layoutItemWidgets() {
    const Rect area = getItemRenderArea();
    float y = area.d_top;
    for (ItemEntry* item : getSnapshot()) {
        const float height = item->getItemPixelSize().d_height;
        // With a top of 4, heights of 18 and a spacing of 2, the items start at 4, 24 and 44.
        item->setArea(toPixels(area.d_left, y), toPixels(area.getWidth(), height));
        y = pixelAligned(y) + pixelAligned(height + getItemSpacing());
    }
}

void PopupMenu::openPopupMenu(bool notify) {
    // A menu that is fading out still counts as open, but may be opened again, which turns the
    // fade round.
    if (isPopupMenuOpen() && d_fade != Fade::Out) return;
    // A popup that hangs from a menu item lets the item open it, so that the owner menu learns of
    // it. The item comes back with `notify` false. Without such a parent the popup opens by
    // itself.
    auto* const item = notify ? dynamic_cast<MenuItem*>(getParent()) : nullptr;
    if (item) return item->openPopupMenu();

    // The fade starts before show(), so the menu does not appear at full alpha first.
    startFade(Fade::In, d_fadeInTime);
    show();
    moveToFront();
}

void PopupMenu::closePopupMenu(bool notify) {
    if (!isPopupMenuOpen()) return;
    auto* const item = notify ? dynamic_cast<MenuItem*>(getParent()) : nullptr;
    if (item) return item->closePopupMenu();

    startFade(Fade::Out, d_fadeOutTime);
    // Without a fade time there is no later frame that would hide the menu. Otherwise updateSelf()
    // hides it at the end of the fade.
    if (d_fade == Fade::None) hide();
}

// A fade that reverses its direction goes on from the current alpha.
void PopupMenu::startFade(Fade fade, float time) {
    // The former time must be read before d_fade changes.
    const float formerTime = d_fade == Fade::In ? d_fadeInTime : d_fadeOutTime;
    const bool turns = d_fade != Fade::None && d_fade != fade;
    if (time <= 0) return endFade();
    // Example: a fade-in of 0.4 turned after 0.1 stands at a quarter of the alpha. For a fade-out
    // of 0.8 the elapsed time becomes 0.3 / 0.4 * 0.8 = 0.6, which again gives a quarter.
    d_fadeElapsed = turns && formerTime > 0 ? (formerTime - d_fadeElapsed) / formerTime * time : 0;
    d_fade = fade;
    // d_fade is set already, so onAlphaChanged() does not take the 0 for the resting alpha.
    if (!turns) setAlpha(fade == Fade::In ? 0 : d_restingAlpha);
}

void PopupMenu::endFade() {
    d_fade = Fade::None;
    setAlpha(d_restingAlpha);
}

void PopupMenu::onAlphaChanged(WindowEventArgs& e) {
    MenuBase::onAlphaChanged(e);
    // An alpha set outside a fade is the one that later fades lead to or start from.
    if (d_fade == Fade::None) d_restingAlpha = getAlpha();
}

void PopupMenu::updateSelf(float elapsed) {
    MenuBase::updateSelf(elapsed);
    if (d_fade == Fade::None) return;
    const bool out = d_fade == Fade::Out;
    const float time = out ? d_fadeOutTime : d_fadeInTime;
    d_fadeElapsed += elapsed;
    if (d_fadeElapsed < time)
        return setAlpha(d_restingAlpha * (out ? time - d_fadeElapsed : d_fadeElapsed) / time);
    // Hidden first, because endFade() restores the resting alpha and the menu would flash up.
    if (out) hide();
    endFade();
}

// A press or a release on a popup menu always counts as handled.
void PopupMenu::onMouseButtonDown(MouseEventArgs& e) {
    MenuBase::onMouseButtonDown(e);
    ++e.handled;
}
void PopupMenu::onMouseButtonUp(MouseEventArgs& e) {
    MenuBase::onMouseButtonUp(e);
    ++e.handled;
}

// --- Menu item

MenuBase* MenuItem::getMenu() const {
    // Null if the item is in no list, or in a list that is not a menu.
    return dynamic_cast<MenuBase*>(getOwnerList());
}

void MenuItem::setPopupMenu(PopupMenu* popup) {
    PopupMenu* const former = d_popup.get();
    if (popup == former) return;
    // The new popup is stored before the former one is removed, so onChildRemoved() does not clear
    // it.
    d_popup = popup;
    d_popupOpen = false;
    if (former) {
        removeChildWindow(former);
        if (former->isDestroyedByParent()) WindowManager::getSingleton().destroyWindow(former);
    }
    // addChildWindow() leads back here through addChild_impl(). That inner call finds the popup
    // already stored and returns.
    if (popup && popup->getParent() != this) addChildWindow(popup);
    updateMenu();
}

// Redraws the item and lays out its menu again, because the item's size may have changed.
void MenuItem::updateMenu() {
    invalidate();
    if (getOwnerList()) getOwnerList()->handleUpdatedItemData();
}

void MenuItem::addChild_impl(Window* window) {
    ItemEntry::addChild_impl(window);
    // A popup menu that is added like an ordinary child thereby becomes the item's menu.
    if (auto* const popup = dynamic_cast<PopupMenu*>(window)) setPopupMenu(popup);
}

void MenuItem::onChildRemoved(WindowEventArgs& e) {
    if (e.window == d_popup.get()) d_popup = {};
    ItemEntry::onChildRemoved(e);
}

// The popup menu opens below an item of a menu bar, and beside an item of another popup menu.
void MenuItem::openPopupMenu(bool notify) {
    if (!d_popup || isOpened()) return;
    MenuBase* const menu = getMenu();
    if (notify && menu) {
        const Size size = getPixelSize();
        // For an item of 60x20 the popup goes to (0, 20) in a menu bar and to (60, 0) in a popup
        // menu.
        if (menu->testClassName("Menubar"))
            d_popup->setPosition({{0, 0}, {0, size.d_height}});
        else
            d_popup->setPosition({{0, size.d_width}, {0, 0}});
        // The menu closes its former popup and then calls this method again with `notify` false,
        // which runs the lines below.
        return menu->changePopupMenuItem(this);
    }
    d_popupOpen = true;
    d_popup->openPopupMenu(false);
    invalidate();
}

void MenuItem::closePopupMenu(bool notify) {
    if (!isOpened()) return;
    MenuBase* const menu = getMenu();
    // With multiple popups the item closes just itself, because changePopupMenuItem(nullptr) would
    // then close nothing.
    if (notify && menu && !menu->isMultiplePopupsAllowed())
        return menu->changePopupMenuItem(nullptr);
    d_popupOpen = false;
    d_popup->closePopupMenu(false);
    invalidate();
}

bool MenuItem::togglePopupMenu() {
    const bool opens = !isOpened();
    if (opens)
        openPopupMenu();
    else
        closePopupMenu();
    return opens;
}

// Climbs from popup to popup. For an entry in a submenu it closes the submenu, then the menu that
// holds it, and stops at the menu bar or at a popup that hangs from no item.
void MenuItem::closeAllMenuItemPopups() {
    auto* const popup = dynamic_cast<PopupMenu*>(getOwnerList());
    if (!popup) return;
    auto* const item = dynamic_cast<MenuItem*>(popup->getParent());
    if (!item) return popup->closePopupMenu(false);
    item->closePopupMenu();
    item->closeAllMenuItemPopups();
}

void MenuItem::onClicked(WindowEventArgs& e) {
    // An item whose popup has just opened keeps its parent menus open. A plain entry ends the
    // whole menu before its event is fired.
    if (!isOpened() && !d_popupWasClosed) closeAllMenuItemPopups();
    d_popupWasClosed = false;
    fireEvent(EventClicked, e, EventNamespace);
}

void MenuItem::onTextChanged(WindowEventArgs& e) {
    ItemEntry::onTextChanged(e);
    updateMenu();
    ++e.handled;
}

// --- The pointer

// Finds out whether the pointer is over this item. If the pointer has just come here while another
// item's popup menu is open, this item's menu opens instead, unless multiple popups are allowed.
void MenuItem::updateInternalState(const Vector2& pointer) {
    const Window* const capturing = getCaptureWindow();
    // While a window has captured the input, it counts as the target wherever the pointer is.
    const Window* const target =
        capturing ? capturing : System::getSingleton().getWindowContainingMouse();
    const bool hovering = target == this && isHit(pointer);
    if (hovering == d_hovering) return;
    d_hovering = hovering;
    const MenuBase* const menu = getMenu();
    // An item without a popup menu leaves the other one open, since openPopupMenu() returns at
    // once.
    if (hovering && menu && menu->getPopupMenuItem() && !menu->isMultiplePopupsAllowed())
        openPopupMenu();
    invalidate();
}

void MenuItem::onMouseButtonDown(MouseEventArgs& e) {
    ItemEntry::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    ++e.handled;
    d_popupWasClosed = false;
    if (!captureInput()) return;
    d_pushed = true;
    // Remembered until the release, which then does not count as a click.
    d_popupWasClosed = isOpened();
    if (d_popupWasClosed)
        closePopupMenu();
    else
        openPopupMenu();
    updateInternalState(e.position);
    invalidate();
}

void MenuItem::onMouseButtonUp(MouseEventArgs& e) {
    ItemEntry::onMouseButtonUp(e);
    if (e.button != LeftButton) return;
    ++e.handled;
    releaseInput();
    const Window* const sheet = System::getSingleton().getGUISheet();
    if (d_popupWasClosed || !sheet || isMouseUpTakenByGesture()) return;
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    WindowEventArgs clicked(this);
    // A click needs the release to be over this item too, not just the press.
    if (sheet->getTargetChildAtPosition(pointer) == this) onClicked(clicked);
}

void MenuItem::onMouseMove(MouseEventArgs& e) {
    ItemEntry::onMouseMove(e);
    updateInternalState(e.position);
    ++e.handled;
}

void MenuItem::onMouseLeaves(MouseEventArgs& e) {
    ItemEntry::onMouseLeaves(e);
    d_hovering = false;
    invalidate();
    ++e.handled;
}

void MenuItem::onCaptureLost(WindowEventArgs& e) {
    d_pushed = false;
    ItemEntry::onCaptureLost(e);
    // The target may differ once the capture is gone, so hovering is worked out afresh.
    updateInternalState(getUnprojectedPosition(MouseCursor::getSingleton().getPosition()));
    invalidate();
    ++e.handled;
}

}  // namespace GUI
