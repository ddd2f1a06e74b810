#pragma once
// Menu bars, popup menus, and their items. An item can have a popup menu of its own. This menu
// opens below an item of a menu bar, and beside an item of a popup menu.
#include "GUI/include/elements/ItemListBase.h"

namespace GUI {

class MenuItem;
class PopupMenu;

// Base class of menu bars and popup menus. The items of a menu can have only one popup menu open at
// a time, unless multiple popups are allowed.
class MenuBase : public ItemListBase {
public:
    static inline const String EventNamespace{"MenuBase"};
    static inline const String EventPopupOpened{"PopupOpened"};
    static inline const String EventPopupClosed{"PopupClosed"};

    float getItemSpacing() const { return d_itemSpacing; }
    void setItemSpacing(float pixels);
    bool isMultiplePopupsAllowed() const { return d_allowMultiplePopups; }
    void setAllowMultiplePopups(bool setting) { d_allowMultiplePopups = setting; }
    MenuItem* getPopupMenuItem() const { return d_popupItem; }
    // Opens the popup menu of `item`, or none if that is null. Unless multiple popups are allowed,
    // the popup menu of another item is closed first.
    void changePopupMenuItem(MenuItem* item);

protected:
    MenuBase(const String& type, const String& name, float itemSpacing);

    virtual void onPopupOpened(WindowEventArgs& e) {
        fireEvent(EventPopupOpened, e, EventNamespace);
    }
    virtual void onPopupClosed(WindowEventArgs& e) {
        fireEvent(EventPopupClosed, e, EventNamespace);
    }
    void onItemLeft(ItemEntry& item) override;
    bool testClassName_impl(const String& className) const override {
        return className == "MenuBase" || ItemListBase::testClassName_impl(className);
    }
    // The sum of all gaps between the items, in pixels.
    float getSpace() const {
        return d_listItems.size() > 1 ? (d_listItems.size() - 1) * d_itemSpacing : 0;
    }

private:
    float d_itemSpacing;
    bool d_allowMultiplePopups = false;
    MenuItem* d_popupItem = nullptr;
};

// A menu with its items side by side.
class Menubar : public MenuBase {
public:
    static inline const String WidgetTypeName{"GUI/Menubar"};

    Menubar(const String& type, const String& name) : MenuBase(type, name, 10) {}
    Size getContentSize() const override;

protected:
    void layoutItemWidgets() override;
    bool testClassName_impl(const String& className) const override {
        return className == "Menubar" || MenuBase::testClassName_impl(className);
    }
};

// A menu with its items below each other. It is visible only while it is open, and can fade in and
// out.
class PopupMenu : public MenuBase {
public:
    static inline const String WidgetTypeName{"GUI/PopupMenu"};

    PopupMenu(const String& type, const String& name);

    bool isPopupMenuOpen() const { return isVisible(true); }
    // If `notify` is true and the menu belongs to a menu item, that item opens or closes the menu
    // and remembers the state.
    void openPopupMenu(bool notify = true);
    void closePopupMenu(bool notify = true);
    float getFadeInTime() const { return d_fadeInTime; }  // seconds
    void setFadeInTime(float seconds) { d_fadeInTime = seconds; }
    float getFadeOutTime() const { return d_fadeOutTime; }
    void setFadeOutTime(float seconds) { d_fadeOutTime = seconds; }

    Size getContentSize() const override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    void layoutItemWidgets() override;
    void onAlphaChanged(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "PopupMenu" || MenuBase::testClassName_impl(className);
    }

private:
    enum class Fade { None, In, Out };

    void startFade(Fade fade, float time);
    void endFade();

    Fade d_fade = Fade::None;
    float d_fadeElapsed = 0;
    float d_fadeInTime = 0;
    float d_fadeOutTime = 0;
    float d_restingAlpha = 1;
};

// An item of a menu. It fires "Clicked" when it is tapped. If it has a popup menu, the tap opens or
// closes that menu; a tap that closes it does not fire "Clicked".
class MenuItem : public ItemEntry {
public:
    static inline const String EventNamespace{"MenuItem"};
    static inline const String WidgetTypeName{"GUI/MenuItem"};
    static inline const String EventClicked{"Clicked"};

    using ItemEntry::ItemEntry;

    bool isHovering() const { return d_hovering; }
    bool isPushed() const { return d_pushed; }
    bool isOpened() const { return d_popupOpen && d_popup; }

    PopupMenu* getPopupMenu() const { return d_popup.get(); }
    void setPopupMenu(PopupMenu* popup);     // destroys the former one if isDestroyedByParent()
    void openPopupMenu(bool notify = true);  // notify: whether to tell the menu that has this item
    void closePopupMenu(bool notify = true);
    bool togglePopupMenu();         // returns whether it is open now; true without a menu
    void closeAllMenuItemPopups();  // closes all popup menus that contain this item

    void onCaptureLost(WindowEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    virtual void onClicked(WindowEventArgs& e);
    void onTextChanged(WindowEventArgs& e) override;
    void onChildRemoved(WindowEventArgs& e) override;
    void addChild_impl(Window* window) override;
    bool testClassName_impl(const String& className) const override {
        return className == "MenuItem" || ItemEntry::testClassName_impl(className);
    }

private:
    MenuBase* getMenu() const;
    void updateMenu();
    void updateInternalState(const Vector2& pointer);

    bool d_pushed = false;
    bool d_hovering = false;
    bool d_popupOpen = false;
    bool d_popupWasClosed = false;  // the last press closed the menu, so its release is no click
    WindowRef<PopupMenu> d_popup;
};

}  // namespace GUI
