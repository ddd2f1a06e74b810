/*
 * Sets window properties directly and by name, and checks what reads back, which events follow and
 * what the layout XML holds. Each test starts with a dialog and a button inside it, and reads
 * events from the log, whose take() returns what has come since the last call. Some properties are
 * there from the start, some come and go with the window's renderer, and optional ones have to be
 * added first. Fonts and a parser that are local to a test must be out of use before it returns.
 */
#include <functional>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Font.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowProperties.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

const Rect Dialog(100, 100, 400, 300);

// A renderer with a property of its own, and with a border around the inner area.
class Frame : public WindowRenderer {
public:
    explicit Frame(const String& name) : WindowRenderer(name, "Window") {
        // The property is static, so the Frame objects share it and it does not go with any one of
        // them. It reads and writes the ID of the window, not a value in the renderer.
        static MemberProperty<&Window::getID, &Window::setID> number("Number", "0");
        registerProperty(&number);
    }
    void render() override {}
    Rect getUnclippedInnerRect() const override {
        Rect inner = getWindow()->getUnclippedOuterRect();
        // The border differs on each side, so mixed-up sides would show in a test.
        return {inner.d_left + 10, inner.d_top + 15, inner.d_right - 20, inner.d_bottom - 25};
    }
};

class WindowPropertyTest : public UserInterface {
protected:
    WindowPropertyTest() {
        WindowRendererManager::getSingleton().addFactory<Frame>("Frame");
        WindowRendererManager::getSingleton().addFactory<Frame>("Other");
        // This renderer is meant for windows of the class PushButton, so the dialog, a
        // DefaultWindow, has to refuse it.
        WindowRendererManager::getSingleton().addFactory(
            "ForButtons", [](const String& name) -> std::unique_ptr<WindowRenderer> {
                struct Picky : WindowRenderer {
                    explicit Picky(const String& type) : WindowRenderer(type, "PushButton") {}
                    void render() override {}
                };
                return std::make_unique<Picky>(name);
            });
    }

    static std::string xml(const Window& window) {
        const std::string text = layoutOf(window);
        // Cuts off what stands before the first window. The end tag of the layout stays in.
        return text.substr(text.find("<Window"));
    }

    Window* dialog = make("dialog", sheet, Dialog);
    Window* button = make("button", dialog, Dialog);
};

TEST_F(WindowPropertyTest, ReadsWhatWasWritten) {
    // The cases run on one button in this order. An unreadable value such as "Middle" or "drop"
    // gives the default, not the "Bottom" or "ZoomOut" of the case before it, and an alpha of 7 is
    // held to 1.
    const struct {
        const char *name, *written, *read;
    } cases[] = {{"Alpha", "7", "1"},
                 {"AlwaysOnTop", "True", "True"},
                 {"VerticalAlignment", "Bottom", "Bottom"},
                 {"VerticalAlignment", "Middle", "Top"},
                 {"HorizontalAlignment", "Centre", "Centre"},
                 {"UnifiedAreaRect", "{{0,1},{0,2},{1,3},{1,4}}", "{{0,1},{0,2},{1,3},{1,4}}"},
                 {"CreateEffectType", "ZoomOut", "ZoomOut"},
                 {"CreateEffectType", "drop", ""},
                 {"CloseEffectType", "ZoomIn", "ZoomIn"},
                 {"Font", "no such font", ""},
                 {"Text", "Hello", "Hello"},
                 {"Tooltip", "Press", "Press"},
                 {"Disabled", "True", "True"},
                 {"Visible", "False", "False"}};
    for (const auto& test : cases) {
        button->setProperty(test.name, test.written);
        EXPECT_EQ(button->getProperty(test.name), test.read) << test.name;
    }
    EXPECT_THROW(button->setProperty("RiseOnClick", "True"), UnknownObjectException);
}

TEST_F(WindowPropertyTest, WhatComesFromAboveIsNoSettingOfItsOwn) {
    dialog->disable();
    dialog->hide();
    dialog->setAllowModalStateClick(true);
    dialog->setTooltipText("Press");
    button->setInheritsTooltipText(true);
    EXPECT_EQ(button->getTooltipText(), "Press");
    // Tooltip reads the button's own text, so the inherited one is left out. Disabled and Visible
    // read the state in effect, but isPropertyDefault() goes by the button's own setting.
    EXPECT_EQ(button->getProperty("Tooltip"), "");
    EXPECT_EQ(button->getProperty("Disabled"), "True");
    EXPECT_EQ(button->getProperty("Visible"), "False");
    EXPECT_EQ(button->getProperty("AllowModalStateClick"), "True");
    EXPECT_TRUE(button->isPropertyDefault("Disabled"));
    EXPECT_TRUE(button->isPropertyDefault("Visible"));
}

TEST_F(WindowPropertyTest, EachSettingTellsOfItsChange) {
    DefaultRenderedStringParser parser;
    const std::pair<std::string, std::function<void()>> changes[] = {
        {"IDChanged", [&] { button->setID(7); }},
        {"DestroyedByParentChanged", [&] { button->setDestroyedByParent(false); }},
        {"ClippingChanged", [&] { button->setClippedByParent(false); }},
        {"NonClientChanged", [&] { button->setNonClientWindow(true); }},
        {"AlwaysOnTopChanged", [&] { button->setAlwaysOnTop(true); }},
        {"TextParsingChanged", [&] { button->setTextParsingEnabled(false); }},
        {"VerticalAlignmentChanged",
         [&] { button->setVerticalAlignment(VerticalAlignment::Centre); }},
        {"HorizontalAlignmentChanged",
         [&] { button->setHorizontalAlignment(HorizontalAlignment::Right); }},
        {"Rotated", [&] { button->setRotation(Vector3(0, 0, 90)); }},
        {"SingleClickTimeoutChanged", [] { system().setSingleClickTimeout(1); }},
        {"MouseMoveScalingChanged", [] { system().setMouseMoveScaling(2); }},
        {"DisplaySizeChanged", [] { system().notifyDisplaySizeChanged(Size(640, 480)); }},
        {"RenderedStringParserChanged",
         [&] { system().setDefaultCustomRenderedStringParser(&parser); }}};
    // Window and System are both listened to, for the whole list, before the first change. So a
    // change that also fires another event of the list would show up as an extra entry. The empty
    // name makes the entries read like ":IDChanged".
    for (const auto& [event, change] : changes)
        for (EventSet* set : {static_cast<EventSet*>(button), static_cast<EventSet*>(&system())})
            log.listen(*set, "", {event});
    for (const auto& [event, change] : changes) {
        change();
        EXPECT_EQ(log.take(), ":" + event);
    }
    system().setDefaultCustomRenderedStringParser(nullptr);
}

TEST_F(WindowPropertyTest, WritesItselfAsALayout) {
    // A window created without a name gets a made-up one, which the layout leaves out. The text
    // tests the escaping.
    make("", button, Dialog)->setText("<1>");
    // A child whose name is the parent's plus such a suffix is written as an AutoWindow, with the
    // suffix alone.
    Window* title = make("dialog__auto_title__", dialog, Dialog);
    Window* silent = make("dialog__auto_silent__", dialog, Dialog);
    silent->setWritingXMLAllowed(false);
    // An empty area is the default of the property UnifiedAreaRect, but a new window of this type
    // fills its parent. So the layout has to contain the empty area.
    for (Window* window : {dialog, button}) window->setArea(URect());
    button->setMinSize({{0, 5}, {0, 5}});
    // The title has no setting worth writing yet, and the silent window forbids writing, so
    // neither leaves a trace.
    EXPECT_EQ(xml(*dialog).find("AutoWindow"), std::string::npos);
    title->setText("Title");
    // A banned property stays out of the layout even with a value that is not its default, here
    // 0.5.
    title->banPropertyFromXML(*title->findProperty("Alpha"));
    title->setAlpha(0.5f);
    EXPECT_EQ(xml(*dialog), R"(<Window Type="DefaultWindow" Name="dialog" >
        <Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{0,0},{0,0}}" />
        <Window Type="DefaultWindow" Name="button" >
            <Property Name="UnifiedMinSize" Value="{{0,5},{0,5}}" />
            <Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{0,0},{0,0}}" />
            <Window Type="DefaultWindow" >
                <Property Name="Text" Value="&lt;1&gt;" />
                <Property Name="UnifiedAreaRect" Value="{{0,100},{0,100},{0,400},{0,300}}" />
            </Window>
        </Window>
        <AutoWindow NameSuffix="__auto_title__" >
            <Property Name="Text" Value="Title" />
        </AutoWindow>
    </Window>
</GUILayout>
)");
}

TEST_F(WindowPropertyTest, ARendererBringsItsPropertiesAndItsInnerArea) {
    Window* inside = make("inside", dialog, URect({0, 0}, {0, 0}, {1, 0}, {1, 0}));
    log.listen(dialog, {"WindowRendererAttached", "WindowRendererDetached"});
    dialog->setWindowRenderer("Frame");
    dialog->setWindowRenderer("Frame");
    EXPECT_EQ(log.take(), "dialog:WindowRendererAttached");
    dialog->setProperty("Number", "5");
    EXPECT_EQ(dialog->getID(), 5u);
    dialog->setSize({{0, 200}, {0, 160}});
    // The dialog now covers (100, 100, 300, 260). Less the border of 10, 15, 20 and 25 this leaves
    // (110, 115, 280, 235), which the child fills.
    EXPECT_EQ(inside->getUnclippedOuterRect(), Rect(110, 115, 280, 235));
    // A non-client window is laid out in the outer area instead, so half of 200 by 160 gives 100
    // by 80 from the corner.
    inside->setNonClientWindow(true);
    inside->setArea({0, 0}, {0, 0}, {0.5f, 0}, {0.5f, 0});
    EXPECT_EQ(inside->getUnclippedOuterRect(), Rect(100, 100, 200, 180));

    dialog->setWindowRenderer("Other");
    EXPECT_EQ(log.take(), "dialog:WindowRendererDetached dialog:WindowRendererAttached");
    // The old renderer is gone even though the new one is refused, so the window is left without
    // any, and without the old one's property.
    EXPECT_THROW(dialog->setWindowRenderer("ForButtons"), InvalidRequestException);
    EXPECT_EQ(dialog->getWindowRenderer(), nullptr);
    EXPECT_FALSE(dialog->isPropertyPresent("Number"));
    dialog->setWindowRenderer("Frame");
    EXPECT_THROW(dialog->setWindowRenderer(""), InvalidRequestException);
    EXPECT_EQ(dialog->getWindowRenderer(), nullptr);
    EXPECT_THROW(dialog->setLookNFeel("GameLook/Button"), NullObjectException);
}

TEST_F(WindowPropertyTest, TextIsParsedAgainOnlyWhenItChanges) {
    log.listen(dialog, {"TextChanged"});
    dialog->setText("One");
    dialog->setText("One");
    EXPECT_EQ(log.take(), "dialog:TextChanged");
    const RenderedString* const parsed = &dialog->getRenderedString();
    EXPECT_EQ(&dialog->getRenderedString(), parsed);
    // The last argument keeps the event back, though the text does change.
    dialog->setText("Two", 0, false);
    EXPECT_EQ(log.take(), "");
    EXPECT_THROW(dialog->setText("Two", 0xFFFF0000), UnknownObjectException);
}

TEST_F(WindowPropertyTest, ANewDefaultFontIsForWindowsWithoutAFontOfTheirOwn) {
    struct Plain : Font {
        explicit Plain(const String& name) : Font(name, "Plain", "", "", false, Size()) {}
        void updateFont() override {}
        FontGlyph* makeGlyph(utf32 unit) override { return &d_glyphs[unit]; }
        void writeXMLToStream_impl(XMLSerializer&) const override {}
    } common("common"), own("own");
    button->setFont(&own);
    log.listen(dialog, {"FontChanged"});
    log.listen(button, {"FontChanged"});
    log.listen(system(), "system", {System::EventDefaultFontChanged});
    system().setDefaultFont(&common);
    // The button has a font of its own and stays silent. The dialog is told before the System
    // reports.
    EXPECT_EQ(log.take(), "dialog:FontChanged system:DefaultFontChanged");
    EXPECT_EQ(dialog->getFont(), &common);
    // With false the default font is left out, so a window without its own gives null.
    EXPECT_EQ(dialog->getFont(false), nullptr);
    EXPECT_EQ(button->getFont(), &own);
    system().setDefaultFont(nullptr);
    button->setFont(nullptr);
}

TEST_F(WindowPropertyTest, OptionalPropertiesWorkOnceTheyAreAdded) {
    Window* const plain = make("plain", make("parent", nullptr, Dialog), Rect(10, 20, 40, 60));
    // The cases build on each other. A width of 50 from 10 gives a right edge of 60, and moving to
    // x 5 keeps the width, giving 55. A height of 10 from 20 gives 30, and YRotation changes only
    // the middle angle.
    const struct {
        const char *name, *value, *other, *otherValue;
    } cases[] = {{"ID", "7", "ID", "7"},
                 {"UnifiedWidth", "{0,50}", "UnifiedAreaRect", "{{0,10},{0,20},{0,60},{0,60}}"},
                 {"XPos", "5", "UnifiedAreaRect", "{{0,5},{0,20},{0,55},{0,60}}"},
                 {"Height", "10", "UnifiedAreaRect", "{{0,5},{0,20},{0,55},{0,30}}"},
                 {"Rotation", "x:1 y:2 z:3", "Rotation", "x:1 y:2 z:3"},
                 {"YRotation", "9", "Rotation", "x:1 y:9 z:3"}};
    for (const auto& c : cases) {
        EXPECT_THROW(plain->setProperty(c.name, c.value), UnknownObjectException) << c.name;
        plain->addProperty(WindowProperties::findOptional(c.name));
        plain->setProperty(c.name, c.value);
        EXPECT_EQ(plain->getProperty(c.name), c.value);
        EXPECT_EQ(plain->getProperty(c.other), c.otherValue) << c.name;
    }
}

}  // namespace
}  // namespace GUI
