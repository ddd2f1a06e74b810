/*
 * Checks a menu bar with nested popup menus: where items stand, which taps and moves open or close
 * menus, what is fired, and how menus fade and are drawn. The fixture builds a small tree in which
 * a menu is a child of the item that opens it, and items are children of a bar or a menu. Its log
 * listens to the bar, and tests add items to it when clicks matter. Tests find their targets by
 * the current area of a window, so a menu has to be opened before its items are tapped.
 */
#include "GUI/include/elements/Menus.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

// In the menu bar, "file" and "edit" open menus. The menu of "file" contains "more", which opens
// another menu. The items are 50 x 20 pixels, but those in the menu of "file" are 60 pixels wide.
class MenuTest : public Skins {
protected:
    // Builds a named area of a fixed size, which the look of the items uses to say how much room
    // an item needs.
    static std::string size(const std::string& name, int width, int height) {
        return "<NamedArea name='" + name + "'><Area><Dim type='Width'><AbsoluteDim value='" +
               std::to_string(width) + "'/></Dim><Dim type='Height'><AbsoluteDim value='" +
               std::to_string(height) + "'/></Dim></Area></NamedArea>";
    }

    MenuTest() {
        // An item with a menu of its own takes the second size when it stands in a popup menu. In
        // the bar it keeps the first, so "file" is 50 wide and "more" is 60.
        addLook("Test/MenuItem",
                states("EnabledNormal EnabledHover EnabledPushed EnabledPushedOff "
                       "EnabledPopupOpen DisabledNormal PopupOpenIcon PopupClosedIcon") +
                    size("ContentSize", 50, 20) + size("HasPopupContentSize", 60, 20));
        addLook("Test/PopupMenu", states("Enabled") + area("ItemRenderArea", 5));
        bar = show<Menubar>("GUI/Menubar", "Skin/Menubar",
                            states("Enabled") + area("ItemRenderArea"));
        bar->setSize({{0, 300}, {0, 20}});
        file = add("file", bar);
        edit = add("edit", bar);
        add("help", bar);
        fileMenu = addMenu(file);
        open = add("open", fileMenu);
        more = add("more", fileMenu);
        moreMenu = addMenu(more);
        recent = add("recent", moreMenu);
        editMenu = addMenu(edit);
        add("copy", editMenu);
        log.listen(bar, {"PopupOpened", "PopupClosed"});
    }
    static MenuItem* add(const char* name, MenuBase* menu) {
        return make<MenuItem>("MenuItem", name, menu);
    }
    // Making the menu a child of the item is what ties the two together. No further call is
    // needed.
    static PopupMenu* addMenu(MenuItem* item) {
        return make<PopupMenu>("PopupMenu", item->getName() + "/menu", item);
    }
    template <class Widget>
    static Widget* make(const std::string& type, const String& name, Window* parent) {
        // The type picks the window, renderer and look by name, and it must fit the class asked
        // for, since the cast is not checked. Renderer and look come before the parent, so that
        // the parent can measure the window when it arrives.
        Window* const window = windows().createWindow("GUI/" + type, name);
        window->setWindowRenderer("Skin/" + type);
        window->setLookNFeel("Test/" + type);
        parent->addChildWindow(window);
        return static_cast<Widget*>(window);
    }
    // Reads the area at the time of the tap, so it stays right after items have moved.
    static void tapOn(const Window& window) {
        const Rect area = areaOf(window);
        tap(area.d_left + 5, area.d_top + 5);
    }
    static std::string placeOf(const Window& window) {
        const Rect a = areaOf(window);
        std::ostringstream text;
        text << a.d_left << "," << a.d_top << " " << a.getWidth() << "x" << a.getHeight();
        return text.str();
    }

    Menubar* bar;
    MenuItem *file, *edit, *open, *more, *recent;
    PopupMenu *fileMenu, *editMenu, *moreMenu;
};

TEST_F(MenuTest, ItemsStandBesideAndBelowEachOther) {
    // Three items of 50 and two gaps of 10 make 170.
    EXPECT_EQ(bar->getContentSize(), Size(170, 20));
    EXPECT_EQ(placeOf(*file), "0,0 50x20");
    bar->setHeight({0, 30});
    // Items are centred in a higher bar: (30 - 20) / 2 = 5.
    EXPECT_EQ(placeOf(*edit), "60,5 50x20");
    bar->setHeight({0, 20});
    EXPECT_EQ(placeOf(*edit), "60,0 50x20");
    tapOn(*file);
    // The menu hangs below its item. The margins of 5 give 60 + 10 = 70 for the width and 20 + 2 +
    // 20 + 10 = 52 for the height.
    EXPECT_EQ(placeOf(*fileMenu), "0,20 70x52") << "with two pixels between the items";
    EXPECT_EQ(placeOf(*more), "5,47 60x20");
    tapOn(*more);
    // A menu inside a menu opens to the right of its item, at 5 + 60 = 65, level with the top of
    // it.
    EXPECT_EQ(placeOf(*moreMenu), "65,47 60x30");
    fileMenu->setProperty("ItemSpacing", "10");
    EXPECT_EQ(placeOf(*fileMenu), "0,20 70x60");
}

TEST_F(MenuTest, ATapOpensAMenuAndTheNextClosesIt) {
    log.listen(file, {"Clicked"});
    tapOn(*file);
    EXPECT_TRUE(fileMenu->isPopupMenuOpen());
    EXPECT_EQ(log.take(), "widget:PopupOpened file:Clicked");
    tapOn(*file);
    EXPECT_FALSE(fileMenu->isPopupMenuOpen());
    // The tap that closes the menu is not reported as a click.
    EXPECT_EQ(log.take(), "widget:PopupClosed");
}

TEST_F(MenuTest, OneMenuOfABarIsOpenAtATime) {
    tapOn(*file);
    tapOn(*edit);
    EXPECT_FALSE(fileMenu->isPopupMenuOpen());
    EXPECT_TRUE(editMenu->isPopupMenuOpen());
    // While one menu of the bar is open, moving onto another item is enough to switch, without a
    // tap.
    slide(5, 5);
    EXPECT_TRUE(fileMenu->isPopupMenuOpen()) << "it follows the pointer";
    EXPECT_FALSE(editMenu->isPopupMenuOpen());
    windows().destroyWindow(file);
    // The bar must not keep a pointer to the destroyed item whose menu was open.
    EXPECT_EQ(bar->getPopupMenuItem(), nullptr);

    bar->setProperty("AllowMultiplePopups", "True");
    edit->openPopupMenu();
    // With several menus allowed, changing the current item leaves the open ones alone, so the
    // menu must be closed through its item.
    bar->changePopupMenuItem(nullptr);
    EXPECT_TRUE(editMenu->isPopupMenuOpen());
    edit->closePopupMenu();
    EXPECT_FALSE(editMenu->isPopupMenuOpen());
}

TEST_F(MenuTest, AClickClosesAllMenusThatLedToIt) {
    log.listen(recent, {"Clicked"});
    tapOn(*file);
    tapOn(*more);
    log.take();
    tapOn(*recent);
    // The menus close before the click is told. The bar reports the closing once, although two
    // menus close, because the inner one does not belong to it.
    EXPECT_EQ(log.take(), "widget:PopupClosed recent:Clicked");
    EXPECT_FALSE(moreMenu->isPopupMenuOpen());
    EXPECT_FALSE(fileMenu->isPopupMenuOpen());
}

TEST_F(MenuTest, OnlyATapThatEndsOnItsItemClicks) {
    tapOn(*file);
    log.take();
    log.listen(open, {"Clicked"});
    // The place is kept from before the press, so that both attempts hit the same spot. Neither a
    // release far away nor the right button clicks or closes the menu.
    const Vector2 place = areaOf(*open).getPosition() + Vector2(5, 5);
    press(place.d_x, place.d_y);
    release(290, 290);
    tap(place.d_x, place.d_y, RightButton);
    EXPECT_EQ(log.take(), "");
    tapOn(*open);
    EXPECT_EQ(log.take(), "widget:PopupClosed open:Clicked");
}

TEST_F(MenuTest, AMenuOpensAndClosesWithItsItem) {
    // The second call finds the menu open already and gives no event. The same holds for closing.
    for (int time = 0; time < 2; ++time) fileMenu->openPopupMenu();
    EXPECT_TRUE(file->isOpened());
    EXPECT_EQ(log.take(), "widget:PopupOpened");
    for (int time = 0; time < 2; ++time) fileMenu->closePopupMenu();
    EXPECT_FALSE(file->isOpened());
    EXPECT_EQ(log.take(), "widget:PopupClosed");
    for (const bool opens : {true, false}) {
        // The result is the new state, so true means that the menu is now open.
        EXPECT_EQ(file->togglePopupMenu(), opens);
        EXPECT_EQ(fileMenu->isPopupMenuOpen(), opens);
    }
}

TEST_F(MenuTest, AClickClosesAMenuWithoutAnItem) {
    // The parent is the sheet, so no item could close this menu. It has to close itself after a
    // click.
    auto* const menu = make<PopupMenu>("PopupMenu", "menu", sheet);
    MenuItem* const item = add("item", menu);
    menu->openPopupMenu();
    tapOn(*item);
    EXPECT_FALSE(menu->isPopupMenuOpen());
}

TEST_F(MenuTest, ItemsMakeRoomForALongerText) {
    addLook("Test/Text",
            "<NamedArea name='ContentSize'><Area><Dim type='Width'><FontDim type='HorzExtent'/>"
            "</Dim><Dim type='Height'><AbsoluteDim value='20'/></Dim></Area></NamedArea>");
    file->setLookNFeel("Test/Text");
    // Letters are 10 pixels wide. The first text gives 50, as before, and the second 60, so "edit"
    // must move to 60 + 10 = 70.
    for (const char* text : {"three", "longer"}) file->setText(text);
    EXPECT_EQ(placeOf(*edit), "70,0 50x20");
}

TEST_F(MenuTest, AMenuOpensInFront) {
    // This child is added after the menu and would be drawn over it. Opening has to move the menu
    // to the end of the draw list.
    make<Window>("MenuItem", "front", file);
    tapOn(*file);
    EXPECT_EQ(file->getDrawList().back(), fileMenu);
}

TEST_F(MenuTest, AMenuFades) {
    editMenu->setProperty("FadeInTime", "0.5");
    editMenu->setProperty("FadeOutTime", "1");
    editMenu->setAlpha(0.8f);
    edit->openPopupMenu();
    EXPECT_EQ(editMenu->getAlpha(), 0);
    system().injectTimePulse(0.25f);
    editMenu->openPopupMenu(false);
    // Half of the fade-in time gives half of 0.8. Opening again in between neither restarts the
    // fade nor jumps to its end.
    EXPECT_FLOAT_EQ(editMenu->getAlpha(), 0.4f) << "it is opening already";
    edit->closePopupMenu();
    system().injectTimePulse(0.25f);
    // Fading out takes a second for the full 0.8, so a quarter of it takes 0.2 off the 0.4 that
    // was reached.
    EXPECT_FLOAT_EQ(editMenu->getAlpha(), 0.2f);
    EXPECT_TRUE(editMenu->isPopupMenuOpen());
    system().injectTimePulse(0.25f);
    EXPECT_FALSE(editMenu->isPopupMenuOpen());
    // Once closed, the menu has its own alpha back. Otherwise the next fade would aim at 0.
    EXPECT_EQ(editMenu->getAlpha(), 0.8f);
    edit->openPopupMenu();
    system().injectTimePulse(0.5f);
    EXPECT_EQ(editMenu->getAlpha(), 0.8f);
    edit->closePopupMenu();
    system().injectTimePulse(0.5f);
    edit->openPopupMenu();
    EXPECT_FLOAT_EQ(editMenu->getAlpha(), 0.4f) << "it comes back from where it is";
    system().injectTimePulse(0.125f);
    // The fade in resumes at 0.4, and a quarter of its time adds 0.2.
    EXPECT_FLOAT_EQ(editMenu->getAlpha(), 0.6f);
}

TEST_F(MenuTest, AnotherMenuTakesThePlaceOfTheFormer) {
    edit->openPopupMenu();
    PopupMenu* const other = addMenu(open);
    // The menu moves over from "open", which loses it, and the former menu of "edit" is destroyed.
    edit->setPopupMenu(other);
    EXPECT_FALSE(windows().isAlive(editMenu));
    EXPECT_EQ(open->getPopupMenu(), nullptr);
    edit->openPopupMenu();
    EXPECT_TRUE(other->isPopupMenuOpen());
    windows().destroyWindow(other);
    EXPECT_FALSE(edit->isOpened());
    // The item has no menu any more, and closing must cope with that.
    edit->closePopupMenu();
}

TEST_F(MenuTest, ItemsShowTheirStates) {
    edit->disable();
    windows().destroyWindow("help");
    EXPECT_EQ(drawn(), "Enabled(0 0 300 20) EnabledNormal(0 0 50 20) DisabledNormal(60 0 110 20)");
    tapOn(*file);
    // Opening brings "file" to the front, so it is now drawn after "edit", followed by its menu.
    // The arrow is drawn for "more" but not for an item in the bar.
    EXPECT_EQ(drawn(),
              "Enabled(0 0 300 20) DisabledNormal(60 0 110 20) EnabledPopupOpen(0 0 50 20) "
              "Enabled(0 20 70 72) EnabledNormal(5 25 65 45) EnabledNormal(5 47 65 67) "
              "PopupClosedIcon(5 47 65 67)");
}

TEST_F(MenuTest, AnItemFollowsTheFinger) {
    // Leaves "help" as the one item, which moves to the left edge of the bar.
    for (Window* other : {file, edit}) windows().destroyWindow(other);
    // Checks that the bar is drawn first and returns what follows, which is the state of the item.
    const auto state = [this] {
        const std::string all = drawn(), bar = "Enabled(0 0 300 20) ";
        EXPECT_EQ(all.substr(0, bar.size()), bar);
        return all.substr(bar.size());
    };
    slide(5, 5);
    EXPECT_EQ(state(), "EnabledHover(0 0 50 20)");
    press(5, 5);
    EXPECT_EQ(state(), "EnabledPushed(0 0 50 20)");
    slide(5, 50);
    EXPECT_EQ(state(), "EnabledPushedOff(0 0 50 20)");
    slide(5, 6);
    EXPECT_EQ(state(), "EnabledPushed(0 0 50 20)");
    release(5, 6);
    EXPECT_EQ(state(), "EnabledHover(0 0 50 20)");
    slide(5, 50);
    EXPECT_EQ(state(), "EnabledNormal(0 0 50 20)");
    press(5, 5);
    // No move tells the item that the pointer has left, so the release itself must end the hover
    // state.
    release(5, 50);
    EXPECT_EQ(state(), "EnabledNormal(0 0 50 20)") << "without a move in between";
}

}  // namespace
}  // namespace GUI
