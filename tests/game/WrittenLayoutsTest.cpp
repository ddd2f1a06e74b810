// Layouts that the program writes can be read again without a difference.
#include <functional>
#include <regex>
#include <set>
#include <sstream>

#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/Menus.h"
#include "GUI/include/elements/MultiColumnList.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/TabControl.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/Property.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/game/GameUi.h"

namespace {

using GUI::String;
using GUI::Window;

// Checks that a window written as a layout and loaded again has the same property values as
// before. Each round takes a snapshot of the window tree as a map from path to value, lets the
// window manager write the tree, destroys it, loads the written file and compares a second
// snapshot with the first. One test does this for each known widget type, the other for widgets
// that were given content. The windows under test share the name "written", so each must be
// destroyed before the next is added.
class WrittenLayouts : public GameUi {
protected:
    static GUI::WindowManager& windows() { return GUI::WindowManager::getSingleton(); }

    // Writes the window as a layout, and replaces the window by what it reads from that layout.
    Window* readBack(Window* window) {
        std::ostringstream stream;
        windows().writeWindowLayoutToStream(*window, stream);
        const std::string xml = stream.str();
        // Keeps the outermost Window element without the GUILayout element around it. If the text
        // has no "<Window", substr throws, and the caller reports that as a failure.
        const size_t start = xml.find("<Window"), end = xml.rfind("</GUILayout>");
        const std::string file = std::to_string(++layouts) + ".layout";
        write(file, xml.substr(start, end - start));
        // The layout holds the window under the same name, so the original has to go before its
        // copy is loaded. From here on the caller's pointer dangles, and only the returned one may
        // be used.
        windows().destroyWindow(window);
        Window* const read = windows().loadWindowLayout(file);
        parent->addChildWindow(read);
        frame();
        return read;
    }

    // Property values of a window and of windows inside it. Includes properties that are not
    // written.
    using Values = std::map<std::string, std::string>;
    static void addValues(const Window& window, const std::string& path, Values& values) {
        // The try block is the loop's body, so a property that throws is left out and the loop
        // goes on. If it throws on one side of the comparison only, it is reported as gone or new.
        for (const GUI::Property* property : window.getPropertyIterator()) try {
                values[path + "." + property->getName().c_str()] = property->get(&window).c_str();
            } catch (const GUI::Exception&) {  // the property has no value now
            }
        // Rows, columns and content are identified by their order, the widget's own parts by their
        // names.
        std::vector<Window*> parts;
        if (const auto* const list = dynamic_cast<const GUI::ItemListBase*>(&window))
            for (size_t i = 0; i < list->getItemCount(); ++i)
                parts.push_back(list->getItemFromIndex(i));
        if (const auto* const header = dynamic_cast<const GUI::ListHeader*>(&window))
            parts.assign(header->getSegments().begin(), header->getSegments().end());
        for (size_t i = 0; i < parts.size(); ++i)
            addValues(*parts[i], path + "/" + std::to_string(i), values);
        // A list or header that has such parts is compared by them alone. With none, its children
        // are walked like those of other windows.
        if (!parts.empty()) return;
        for (size_t i = 0; i < window.getChildCount(); ++i) {
            const Window& child = *window.getChildAtIdx(i);
            const std::string name = child.getName().c_str(), own = window.getName().c_str();
            // An own part is recognised by a name that begins with its owner's. In the window
            // "written", a child "written_x" gets the path "/_x", while a child "Bag" at index 2
            // gets "/2".
            const bool isPart = name.rfind(own, 0) == 0;
            addValues(child, path + "/" + (isPart ? name.substr(own.size()) : std::to_string(i)),
                      values);
        }
    }
    static Values valuesOf(const Window& window) {
        Values values;
        addValues(window, "", values);
        return values;
    }
    // Goes through the old values for those that changed or have gone, then through the new ones
    // for those without a counterpart. Equal maps give an empty text.
    static std::string differences(const Values& before, const Values& after) {
        std::string all;
        for (const auto& [name, value] : before) {
            const auto other = after.find(name);
            if (other == after.end())
                all += name + " has gone\n";
            else if (other->second != value)
                all += name + ": " + value + " -> " + other->second + "\n";
        }
        for (const auto& [name, value] : after)
            if (before.count(name) == 0) all += name + " is new\n";
        return all;
    }

    // Checks that the window's properties are the same after it was written and read.
    void expectReadsBackWhole(Window* window) {
        frame();
        const Values before = valuesOf(*window);
        Window* read = nullptr;
        // On an exception the assertion leaves this function, so read is not used while it is
        // null.
        ASSERT_NO_THROW(read = readBack(window));
        EXPECT_EQ(differences(before, valuesOf(*read)), "");
        windows().destroyWindow(read);
    }
    Window* addWidget(const String& type) {
        Window* const window = add(type, "written", {10, 10, 210, 110});
        parent->addChildWindow(window);
        return window;
    }

    // Another value of the same form, or the same value when the form is unknown.
    static std::string other(const std::string& value) {
        if (value == "True") return "False";
        if (value == "False") return "True";
        // The whole text must be one number, so "{0,10}" stays as it is. The result lies halfway
        // between the value and 6: "10" gives "8.000000" and "0" gives "3.000000".
        if (std::regex_match(value, std::regex("-?\\d+(\\.\\d+)?")))
            return std::to_string(std::stod(value) / 2 + 3);
        return value;
    }

    // Changes the properties for which other() has another value, except the directions of scroll
    // bars and sliders.
    static void changeProperties(Window& window) {
        // Runs over a copy of the property list, so that the loop is not disturbed if setting a
        // property changes the list.
        for (GUI::Property* property : std::vector(window.getPropertyIterator())) try {
                const String& name = property->getName();
                if (name != "VerticalScrollbar" && name != "VerticalSlider" &&
                    name != "ReversedDirection")
                    property->set(&window, other(property->get(&window).c_str()));
            } catch (const GUI::Exception&) {
            }
    }

    Window* const parent = add("DefaultWindow", "parent", {0, 0, 600, 900});
    int layouts = 0;
};

TEST_F(WrittenLayouts, EachWidgetKeepsItsProperties) {
    const auto& factories = GUI::WindowFactoryManager::getSingleton();
    std::vector<String> types;
    std::set<String> widgets;
    for (const auto& [type, mapping] : factories.getSkinMappingIterator()) {
        types.push_back(type);
        widgets.insert(mapping.baseType);
    }
    for (const auto& [type, factory] : factories.getIterator())
        // A type that no look uses is tested without a look.
        if (widgets.insert(type).second) types.push_back(type);
    // Without a lower bound the test would also pass with few or no types registered.
    EXPECT_GE(widgets.size(), 53u);
    for (const String& type : types) {
        SCOPED_TRACE(type);
        expectReadsBackWhole(addWidget(type));
        // A second widget is needed, because expectReadsBackWhole() has destroyed the first.
        Window* const changed = addWidget(type);
        changeProperties(*changed);
        expectReadsBackWhole(changed);
    }
}

TEST_F(WrittenLayouts, WidgetsKeepWhatIsInThem) {
    const auto add = [](Window& owner, const String& type, const String& name) {
        Window* const child = windows().createWindow("GameLook/" + type, name);
        child->setText(name);
        owner.addChildWindow(child);
        return child;
    };
    const std::pair<String, std::function<void(Window&)>> cases[] = {
        {"TabControl",
         [&](Window& tabs) {
             for (const char* name : {"Bag", "Map", "Mail"}) add(tabs, "Card", name);
             static_cast<GUI::TabControl&>(tabs).setSelectedTab("Map");
         }},
        {"ItemListbox",
         [&](Window& window) {
             auto& list = static_cast<GUI::ItemListbox&>(window);
             add(list, "ItemEntry", "Sword");
             auto* const shield = static_cast<GUI::ItemEntry*>(
                 windows().createWindow("GameLook/ItemEntry", "Shield"));
             shield->setText("Shield");
             list.insertItem(shield, nullptr);
             shield->setSelectable(true);
             shield->setSelected(true);
         }},
        {"Menubar",
         [&](Window& bar) {
             Window* const file = add(bar, "MenuItem", "File");
             add(bar, "MenuItem", "Edit");
             // The inner call returns the popup, so Open goes into the popup and the popup into
             // File.
             add(*add(*file, "PopupMenu", "popup"), "MenuItem", "Open");
         }},
        {"MultiColumnList",
         [](Window& window) {
             auto& list = static_cast<GUI::MultiColumnList&>(window);
             for (const char* text : {"Name", "Level", "line width: 3"})
                 list.addColumn(text, list.getColumnCount() + 1, {0, 50});
             // The columns have the ids 1, 2 and 3. Moving the last to the front and then removing
             // index 1, which is Name by now, leaves "line width: 3" with id 3 before Level with
             // id 2. The ids no longer follow the order, and index 1 below means Level.
             list.moveColumn(2, 0);
             list.removeColumn(1);
             list.setSortColumn(1);
             list.setSortDirection(GUI::ListHeaderSegment::Ascending);
             list.setNominatedSelectionColumn(1);
         }},
        {"ScrollablePane",
         [&](Window& pane) {
             for (const char* name : {"a", "b", "c", "d", "e"}) {
                 Window* const row = add(pane, "Button", name);
                 // The rows start at 0, 60, 120, 180 and 240. Together they are 300 high, more
                 // than the pane, so there is something to scroll.
                 row->setArea({{0, 0}, {0, 60.f * (*name - 'a')}}, {{0, 100}, {0, 60}});
             }
             static_cast<GUI::ScrollablePane&>(pane).setVerticalScrollPosition(0.2f);
         }},
        {"GroupBox", [&](Window& box) { add(box, "Button", "inside"); }},
        {"FrameWindow", [&](Window& frame) { add(frame, "Button", "inside"); }},
        {"ItemTable",
         [](Window& table) {
             table.setProperty("RowCount", "3");
             table.setProperty("ColCount", "3");
         }},
        {"Slider",
         [](Window& slider) {
             // The maximum is set first, so that 5 lies within the range when it arrives.
             slider.setProperty("MaximumValue", "10");
             slider.setProperty("CurrentValue", "5");
         }},
        {"Spinner",
         [](Window& spinner) {
             spinner.setProperty("MaximumValue", "50000");
             spinner.setProperty("CurrentValue", "40000");
         }},
        {"Combobox", [](Window& box) { box.setText("Chosen"); }},
        {"Editbox",
         [](Window& box) {
             box.setText("typed");
             // The text has to be there first, so that positions 1 and 3 lie within it.
             static_cast<GUI::Editbox&>(box).setSelection(1, 3);
             static_cast<GUI::Editbox&>(box).setCaratIndex(3);
         }},
    };
    for (const auto& [type, fill] : cases) {
        SCOPED_TRACE(type);
        Window* const window = addWidget("GameLook/" + type);
        fill(*window);
        expectReadsBackWhole(window);
    }
}

}  // namespace
