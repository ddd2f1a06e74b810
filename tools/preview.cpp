// Draws a layout with the game's window system, for those who write layouts:
//
//     preview RESOURCES LAYOUT[,LAYOUT...] PICTURE.png [WIDTHxHEIGHT] [SETTING...]
//
// RESOURCES is a resource root such as build/release/demo. Each layout is drawn on top of those
// before it. The settings:
//
//     NAME=TEXT              sets a window's text
//     NAME@PROPERTY=VALUE    sets any other property
//     NAME+=LAYOUT           adds 8 rows of this layout to a list; their names begin with 0 to 7
//
// It also prints which texts do not fit into their windows.
#include <GLES2/gl2.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <sstream>
#include <string>
#include <thread>

#include "GUI/include/elements/GroupBtnTree.h"
#include "GUI/include/elements/IrregularButton.h"
#include "GUI/include/elements/IrregularFigure.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/MultiColumnList.h"
#include "GUI/include/elements/Panelbox.h"
#include "GUI/include/elements/PictureCell.h"
#include "GUI/include/elements/ProgressBarTwoValue.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/SpecialTree.h"
#include "GUI/include/elements/Tree.h"
#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/IAdapter.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/include/TextUtils.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "pfs/CMountManager.h"
#include "platform/DesktopJava.h"
#include "platform/Flaws.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Picture.h"
#include "util/StringCover.h"

namespace {

// The game's area is the whole screen, and one unit is one pixel.
class Screen : public GUI::IAdapter {
public:
    Screen(int width, int height) : width_(width), height_(height) {}
    int GetLogicWidth() override { return width_; }
    int GetLogicHeight() override { return height_; }
    int GetScreenWidth() override { return width_; }
    int GetScreenHeight() override { return height_; }
    int GetDisplayOffsetX() override { return 0; }
    int GetDisplayOffsetY() override { return 0; }
    int GetDisplayWidth() override { return width_; }
    int GetDisplayHeight() override { return height_; }

private:
    int width_, height_;
};

// Tells the provider in which folder each group of files lies, and the classes which group they
// use when a caller names none. This has to happen before show, which loads the scheme and the
// layouts by their bare file names.
void useResources(GUI::ResourceProvider& provider) {
    for (const char* group : {"schemes", "imagesets", "fonts"})
        provider.setResourceGroupDirectory(group, GUI::String("/ui/") + group + "/");
    provider.setResourceGroupDirectory("layouts", "/ui/layouts1/");
    provider.setResourceGroupDirectory("looknfeel", "/ui/looknfeel1/");
    GUI::Imageset::setDefaultResourceGroup("imagesets");
    GUI::Font::setDefaultResourceGroup("fonts");
    GUI::Scheme::setDefaultResourceGroup("schemes");
    GUI::WidgetLookManager::setDefaultResourceGroup("looknfeel");
    GUI::WindowManager::setDefaultResourceGroup("layouts");
}

// Creates a button with pictures for its normal and its selected state. It is made with new and
// handed on to a menu or a branch; nothing here deletes it.
GUI::GroupBtnItem* makeTreeButton(const char* text) {
    auto* const button = new GUI::GroupBtnItem(text);
    button->seNormalImage("gallery", "Row");
    button->setSelectionImage("gallery", "RowSelected");
    return button;
}

// If the window is a listbox, a table, a tree or a panel box, adds sample rows, since the real ones
// come from the game.
void fillLists(GUI::Window& window) {
    // A window takes the first branch whose cast succeeds, so a class derived from another one in
    // this chain would have to be tested before its base.
    if (auto* const list = dynamic_cast<GUI::Listbox*>(&window)) {
        for (const char* text : {"First", "Second", "Third"})
            list->addItem(new GUI::ListboxTextItem(text));
        list->setItemSelectState(size_t(1), true);
    } else if (auto* const table = dynamic_cast<GUI::MultiColumnList*>(&window)) {
        // A table without columns stays empty, since a row needs the ID of the first column.
        for (const char* text : {"First", "Second"})
            if (table->getColumnCount() > 0)
                table->addRow(new GUI::ListboxTextItem(text), table->getColumnID(0));
    } else if (auto* const tree = dynamic_cast<GUI::Tree*>(&window)) {
        auto* const branch = new GUI::TreeItem("Branch");
        branch->addItem(new GUI::TreeItem("Leaf"));
        // The branch is opened so that its leaf is visible in the picture.
        branch->setOpen(true);
        tree->addItem(branch);
        tree->addItem(new GUI::TreeItem("Another"));
    } else if (auto* const journal = dynamic_cast<GUI::SpecialTree*>(&window)) {
        auto* const entry = new GUI::SpecialTreeItem("Entry");
        entry->ParseChildrenCompentText("<T t=\"What has \"/><G t=\"happened\"/>");
        journal->addItem(entry);
    } else if (auto* const menu = dynamic_cast<GUI::GroupBtnTree*>(&window)) {
        GUI::GroupBtnItem* const branch = makeTreeButton("Open");
        branch->addItem(makeTreeButton("Chosen"));
        menu->addItem(branch);
        menu->addItem(makeTreeButton("Closed"));
        menu->SetLastOpenItem(branch, 0);
    } else if (auto* const panels = dynamic_cast<GUI::Panelbox*>(&window)) {
        // Adds one row of each kind: a finish time of 1 goes with a deed that is done, 0 with one
        // still to come.
        for (const int finishTime : {1, 0}) {
            auto* const row = new GUI::PanelChengJiuItem("Deed", finishTime ? "done" : "to come",
                                                         "", "", false, finishTime, finishTime);
            // Nothing here keeps the pointer to the row, so its deletion is left to the panel box.
            row->setAutoDeleted(true);
            panels->addItem(row);
        }
    }
}

// Fills the widgets of gallery.layout whose content no property can set.
void fillOthers(GUI::Window& window) {
    // The images named below are fixed, so they suit that one layout only. fill therefore calls
    // this function only if its flag is set, which show derives from the presence of a window
    // named gallery.
    const GUI::ImagesetManager& imagesets = GUI::ImagesetManager::getSingleton();
    if (auto* const text = dynamic_cast<GUI::RichEditbox*>(&window)) {
        text->AppendParseText(R"(<T t="Rich " c="FFFFD34D"/><T t="text and "/><G t="a link"/>)");
        text->AppendImage("component", "CheckboxMark");
        text->Refresh();
    } else if (auto* const bar = dynamic_cast<GUI::ProgressBarTwoValue*>(&window)) {
        bar->setReverseProgress(0.2f);
    } else if (auto* const cell = dynamic_cast<GUI::PictureCell*>(&window)) {
        cell->SetImage("newcontrol13", "camp1selected");
    } else if (auto* const wheel = dynamic_cast<GUI::IrregularFigure*>(&window)) {
        wheel->SetBackImage(imagesets.findImage("gallery", "Wheel"));
    } else if (auto* const button = dynamic_cast<GUI::IrregularButton*>(&window)) {
        button->SetAreaEnableState(1, true);
    }
}

// Goes through the window tree from the top down. The children are copied into a vector of their
// own first, so the loop stays valid even if filling a child changes the parent's list. The copy
// is made after the window itself is filled, so child windows that came with the sample rows are
// visited too.
void fill(GUI::Window& window, bool gallery) {
    fillLists(window);
    if (gallery) fillOthers(window);
    for (GUI::Window* child : std::vector(window.getChildren())) fill(*child, gallery);
}

// Loads the layout once per row and stacks the copies from top to bottom. The row's number goes in
// front of the window names, which keeps the names of the eight copies apart and lets later
// settings address a single row.
void fillWithRows(GUI::Window& list, const std::string& layout) {
    constexpr int Rows = 8;
    for (int i = 0; i < Rows; ++i) {
        GUI::Window* const row =
            GUI::WindowManager::getSingleton().loadWindowLayout(layout, std::to_string(i));
        list.addChildWindow(row);
        // The height is asked for after the row has joined the list, because a relative size
        // depends on the parent. The position has no relative part: rows 50 pixels high start at
        // 0, 50, 100 and so on.
        row->setYPosition({0, float(i) * row->getPixelSize().d_height});
    }
}

// Splits the setting at its first "=" and carries it out by the kind of sign that ends the
// window's name. In "Title@Font=a=b", end is 5 and equals is 10, which gives the window Title, the
// property Font and the value "a=b".
void applySetting(const std::string& setting) {
    const size_t equals = setting.find('=');
    // A "+" or "@" after the "=" belongs to the value: for "Title=1+1" the smaller position is
    // that of "=", so the name is still Title. If neither sign occurs, find_first_of gives npos,
    // the largest position, and equals wins.
    const size_t end = std::min(setting.find_first_of("+@"), equals);
    if (equals == std::string::npos) throw GUI::InvalidRequestException(setting + " has no value");
    GUI::Window& window = *GUI::WindowManager::getSingleton().getWindow(setting.substr(0, end));
    const std::string value = setting.substr(equals + 1);
    if (setting[end] == '+') return fillWithRows(window, value);
    // A rich edit box gets its text as markup, so the value is escaped first and a "<" in it shows
    // as itself. It is appended to what the box holds already. Settings with "@" skip this branch
    // and set the property as usual.
    if (auto* const rich = dynamic_cast<GUI::RichEditbox*>(&window); rich && end == equals) {
        rich->AppendParseText("<T t=\"" + GUI::escapeMarkup(GUI::fromUtf8(value)) + "\"></T>");
        return rich->Refresh();
    }
    window.setProperty(setting[end] == '@' ? setting.substr(end + 1, equals - end - 1) : "Text",
                       GUI::fromUtf8(value));
}

// Builds the whole scene in an order that matters: the scheme and the default font come first,
// because the layouts build on them, then the root window, the layouts and the sample rows. The
// settings are last, so they can name windows of any layout and override the samples. Lists inside
// rows that a setting adds therefore get no samples.
void show(const std::string& layouts, int texts, char** text) {
    GUI::SchemeManager::getSingleton().create("gamelook.scheme", "schemes");
    GUI::System& system = GUI::System::getSingleton();
    system.setDefaultFont("simhei-12");
    GUI::WindowManager& windows = GUI::WindowManager::getSingleton();
    GUI::Window* root = windows.createWindow("DefaultWindow", "root_wnd");
    system.setGUISheet(root);
    std::istringstream names(layouts);
    for (std::string layout; std::getline(names, layout, ',');)
        root->addChildWindow(windows.loadWindowLayout(layout));
    fill(*root, windows.isWindowPresent("gallery"));
    for (int i = 0; i < texts; ++i) applySetting(text[i]);
}

// Draws several frames, which gives the loader thread time to load the pictures.
void drawFrames() {
    using namespace std::chrono_literals;
    // The GUI's clock advances by 0.05 s per frame, 1.5 s in all, while the sleeps take at least
    // 0.3 s of real time.
    for (int frame = 0; frame < 30; ++frame) {
        glClearColor(0.1f, 0.12f, 0.18f, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        GUI::System::getSingleton().injectTimePulse(0.05f);
        GUI::System::getSingleton().renderGUI();
        GUI::ImagesetManager::getSingleton().UpdateTextureState();
        std::this_thread::sleep_for(10ms);
    }
}

// Prints the cut texts only, since the other flaws are in the log already.
void tellOfCutTexts(platform::FlawWatcher& flaws) {
    for (const platform::Flaw& flaw : flaws.take())
        if (flaw.kind == platform::Flaw::CutText) std::fprintf(stderr, "%s\n", flaw.text.c_str());
}

}  // namespace

// Sets up Java answers, mounts, window and GUI in this order, since each step needs those before
// it, then draws and saves the picture. The exit code is 2 for wrong arguments or a wrong resource
// root, 1 if the window, a layout or the picture fails, and 0 otherwise.
int main(int count, char** words) {
    if (count < 4) {
        std::fprintf(
            stderr,
            "preview RESOURCES LAYOUT[,LAYOUT...] PICTURE.png [WIDTHxHEIGHT] [SETTING...]\n");
        return 2;
    }
    int width = 640, height = 960;
    // The fifth word is a size only if both numbers can be read from it. Otherwise, as with
    // "Title=Hi", it is the first setting, and the settings start at index 4 instead of 5.
    const bool sized = count > 4 && std::sscanf(words[4], "%dx%d", &width, &height) == 2;
    // The last argument 0 keeps a driver that the environment already names. The variable has to
    // be set before the window is created.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);

    platform::DesktopJava java;
    const std::string root = words[1];
    java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
             [&root] { return root; });
    PFSX::CMountManager mounts;
    // The list of the other mounts is itself read from /knrp, so that folder is mounted first.
    // Both calls return 0 on success, and the second is skipped if the first fails.
    if (mounts.ParseMountElement(L"/knrp", s2ws(root + "/artres"), L"", 0) != 0 ||
        mounts.MountDevicesFromXML(L"/knrp/cfg/mount_ios.xml") != 0) {
        std::fprintf(stderr, "%s is no resource root\n", root.c_str());
        return 2;
    }
    // The window brings the GL context, which the renderer, the drawing and the capture need, so
    // it is created before them, hidden from the screen.
    const auto window =
        platform::GlWindow::create("preview", width, height, platform::GlWindow::Hidden);
    if (!window) return 1;

    // The GUI system keeps using the screen, the renderer and the provider, so they are declared
    // out here, where they outlive the try block and the call of destroy.
    Screen screen(width, height);
    const auto renderer = GUI::Engine2DRenderer::bootstrapSystem();
    GUI::PFSResourceProvider provider;
    useResources(provider);
    GUI::System::create(*renderer, &provider, nullptr, nullptr, nullptr, "", "")
        .setAdapter(&screen);
    GUI::Logger::getSingleton().setLoggingLevel(GUI::Errors);
    renderer->setDisplaySize(GUI::Size(width, height));
    int result = 0;
    // Has to exist before the layouts are loaded and the texts are checked, so that it catches the
    // flaws reported there.
    platform::FlawWatcher flaws;
    try {
        show(words[2], count - (sized ? 5 : 4), words + (sized ? 5 : 4));
        drawFrames();
        // The check comes after the settings and the drawing, so it judges the texts as they
        // appear in the picture.
        GUI::reportFlawsOfTexts(*GUI::System::getSingleton().getGUISheet());
        tellOfCutTexts(flaws);
        const platform::Picture picture = platform::gl::capture({0, 0, width, height});
        if (!platform::savePng(picture, words[3])) {
            std::fprintf(stderr, "%s can't be written.\n", words[3]);
            result = 1;
        }
    } catch (const GUI::Exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        result = 1;
    }
    // Reached after an exception of the GUI as well, while the objects that were given to the
    // system still exist.
    GUI::System::destroy();
    return result;
}
