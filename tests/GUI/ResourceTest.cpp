/*
 * Checks how the GUI library loads its resources: XML documents, attribute values, files of two
 * resource providers, imagesets, schemes and window layouts. The common fixture creates the System
 * before each of its tests and destroys it afterwards. Most tests write small files with
 * WriteDisk(), have them read through a provider, the parser or a manager, and then compare the
 * resulting objects, the log or the exception. SchemeTest and LayoutTest add short helpers to that
 * fixture. Steps inside a test build on the names and resources that earlier steps left, so their
 * order matters.
 */
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLHandler.h"
#include "tests/GUI/Files.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

class ResourceTest : public Files {
protected:
    // The body runs after `renderer` has been constructed, and the destructor's body runs before
    // it is destroyed. So the System is gone before the renderer that it was given.
    ResourceTest() { System::create(renderer, &provider, nullptr, nullptr, nullptr, "", ""); }
    ~ResourceTest() override { System::destroy(); }

    static std::string text(const PFS::CImageData& data) { return PFS::Text(data); }

    RecordingRenderer renderer;
};

// Records the events of a document as text.
struct Transcript : XMLHandler {
    // Attributes are written in the order in which XMLAttributes numbers them, which need not be
    // that of the document.
    void elementStart(const String& element, const XMLAttributes& attributes) override {
        heard << "<" << element;
        for (size_t i = 0; i < attributes.getCount(); ++i)
            heard << " " << attributes.getName(i) << "=" << attributes.getValue(i);
        heard << ">";
        // The throw comes after the element has been written down, so a transcript that is cut
        // short still ends in "<stop>".
        if (element == "stop") throw GenericException("stopped");
    }
    void elementEnd(const String& element) override { heard << "</" << element << ">"; }
    void text(const String& text) override { heard << text; }

    std::ostringstream heard;
};

TEST_F(ResourceTest, DocumentsAreWalkedInOrder) {
    XMLParser& parser = System::getSingleton().getXMLParser();
    // The first case has its attributes written as b, aa, a but heard as a, b, aa: the shorter
    // names come first. An empty element gives both a start and an end, the comment gives nothing,
    // and the spaces around x are kept. The unclosed document gives no events at all, not even the
    // start of <a>, so a handler is not left with half of a malformed document.
    const struct {
        const char* document;
        const char* heard;
    } cases[] = {
        {R"(<a b="1" aa="2" a="3"><b/><!-- --><c> x </c></a>)",
         "<a a=3 b=1 aa=2><b></b><c> x </c></a>"},
        {"<a><b>", ""},
        {"", ""},
        {"<a><b/><stop/><c/></a>", "<a><b></b><stop>"},
    };
    for (const auto& c : cases) {
        Transcript content;
        // In the last case the handler throws, yet nothing may escape from this call. The walk
        // ends there: neither <c> nor the end of <a> is heard.
        parser.parseXMLContent(content, c.document);
        EXPECT_EQ(content.heard.str(), c.heard) << c.document;
    }
    WriteDisk("some.xml", "<a><stop/></a>");
    Transcript file;
    // Unlike parseXMLContent(), parseXMLFile() lets the handler's exception through to the caller.
    // The name is written "some.xml" and asked for as "Some.XML", so the case of letters does not
    // matter in the lookup.
    EXPECT_THROW(parser.parseXMLFile(file, "Some.XML", "", "ui"), GenericException);
    EXPECT_EQ(file.heard.str(), "<a><stop>");
    EXPECT_THROW(parser.parseXMLFile(file, "missing.xml", "", "ui"), FileIOException);
}

TEST(XMLAttributes, ConvertsTheNumberThatAValueBeginsWith) {
    XMLAttributes attributes;
    // Adding "a" again has to replace its value, otherwise each call would convert the first one.
    // The default of -1 is there to show that a bad value throws instead of quietly becoming the
    // default.
    const auto integer = [&](const char* value) {
        attributes.add("a", value);
        return attributes.getValueAsInteger("a", -1);
    };
    EXPECT_EQ(integer(" +42"), 42);
    EXPECT_EQ(integer("7.9"), 7);
    EXPECT_EQ(integer("-12px"), -12);
    // 2147483648 is one more than the greatest 32-bit int. It is refused, neither wrapped to a
    // negative number nor cut to the maximum.
    for (const char* bad : {"", "px", "2147483648"})
        EXPECT_THROW(integer(bad), InvalidRequestException) << bad;
    // The default is used only here, where the attribute does not exist.
    EXPECT_EQ(attributes.getValueAsInteger("b", 5), 5);
    attributes.add("a", "0.5em");
    EXPECT_EQ(attributes.getValueAsFloat("a"), 0.5f);
    // The standard conversion functions accept these words as numbers. They are refused so that no
    // size or position can become NaN or infinite.
    for (const char* bad : {"nan", "inf", "-infinity"}) {
        attributes.add("a", bad);
        EXPECT_THROW(attributes.getValueAsFloat("a"), InvalidRequestException) << bad;
    }
    // The value is still "-infinity" from the loop above, which is no boolean either.
    EXPECT_THROW(attributes.getValueAsBool("a"), InvalidRequestException);
    attributes.add("a", "1");
    EXPECT_TRUE(attributes.getValueAsBool("a"));
}

TEST_F(ResourceTest, GroupsLeadToDirectories) {
    WriteDisk("x/a.png", "picture");
    WriteDisk("x/empty", "");
    // All three spellings lead to one path: a missing slash at the end is supplied, and an empty
    // directory still gives /UI/X/ for the group "x". The file name keeps the case in which it was
    // asked for.
    for (const char* directory : {"/UI/X/", "/UI/X", ""}) {
        provider.setResourceGroupDirectory("x", directory);
        EXPECT_EQ(provider.getFinalFilename("A.png", "x"), "/UI/X/A.png");
    }
    PFS::CImageData data;
    provider.loadRawDataContainer("A.PNG", data, "x");
    EXPECT_EQ(text(data), "picture");
    // If a file is missing or empty, the data stays as it was.
    for (const char* name : {"missing", "empty"}) provider.loadRawDataContainer(name, data, "x");
    // A group that was never given a directory is no error either. The call returns and leaves the
    // data alone.
    provider.loadRawDataContainer("a.png", data, "unknown");
    EXPECT_EQ(text(data), "picture");
    // An empty name is the exception to this leniency: it throws, whereas a missing file does not.
    EXPECT_THROW(provider.loadRawDataContainer("", data, "x"), InvalidRequestException);
    // The same holds for the other type of container. The empty file is loaded second, and the
    // bytes of the first must survive it.
    RawDataContainer raw;
    for (const char* name : {"A.PNG", "empty"}) provider.loadRawDataContainer(name, raw, "x");
    EXPECT_EQ(std::string(raw.getDataPtr(), raw.getDataPtr() + raw.getSize()), "picture");
    provider.clearResourceGroupDirectory("x");
    EXPECT_EQ(provider.getResourceGroupDirectory("x"), "");
}

// DefaultResourceProvider reads from a directory of the disk. Its answer to a missing file depends
// on the container: RawDataContainer throws, CImageData stays as it was.
TEST_F(ResourceTest, NativeFilesAreRead) {
    WriteDisk("x/a.png", "picture");
    DefaultResourceProvider native;
    native.setResourceGroupDirectory("x", String(Native("x")));
    RawDataContainer raw;
    native.loadRawDataContainer("a.png", raw, "x");
    EXPECT_EQ(std::string(raw.getDataPtr(), raw.getDataPtr() + raw.getSize()), "picture");
    // "." exists but is a directory, so being able to find a name is not enough for it to be read.
    for (const char* name : {"", "missing", "."})
        EXPECT_THROW(native.loadRawDataContainer(name, raw, "x"), InvalidRequestException) << name;
    WriteDisk("x/a.txt", "text");
    // The directory's name matches "*.png" as well, but only files count. The search does not
    // descend into it, so b.png is not found either.
    WriteDisk("x/folder.png/b.png", "another picture");
    // The list starts with an entry to show that names are appended, not put in place of the old
    // ones. The returned count of 1 covers only the new ones.
    std::vector<String> names{"former"};
    EXPECT_EQ(native.getResourceGroupFileNames(names, "*.png", "x"), 1u);
    EXPECT_EQ(names, (std::vector<String>{"former", "a.png"}));
    PFS::CImageData data;
    for (const char* name : {"a.png", "missing"}) native.loadRawDataContainer(name, data, "x");
    EXPECT_EQ(text(data), "picture");
    const FileVersion former = native.getVersion("a.png", "x");
    EXPECT_EQ(native.getVersion("a.png", "x"), former);
    // The new content has 15 bytes instead of 7, so the two files differ in size even if both are
    // written within one tick of the clock.
    WriteDisk("x/a.png", "another picture");
    EXPECT_NE(native.getVersion("a.png", "x"), former);
}

// Three calls give a single log entry: the repeated typo is not reported again, and the empty name
// yields no image without any report. This keeps a lookup that is repeated from flooding the log.
TEST_F(ResourceTest, AMissingImageIsLoggedOnce) {
    for (const char* name : {"set:icons image:typo", "set:icons image:typo", ""})
        EXPECT_EQ(PropertyHelper::stringToImage(name), nullptr);
    EXPECT_EQ(log.countOf("stringToImage"), 1u);
    EXPECT_EQ(log.countOf("'typo' in an imageset 'icons'"), 1u);
}

struct Listener {
    std::string event;
    // All listeners write to one string, so that it shows the order of events across them. Being
    // static, it has to be cleared before each use.
    static inline std::string heard;

    bool onEvent(const EventArgs& e) {
        // The cast is not checked. A Listener may be connected only to events that pass
        // ResourceEventArgs, as the three events below do.
        const String& name = static_cast<const ResourceEventArgs&>(e).resourceName;
        heard += event + " " + name.c_str() + " ";
        return true;
    }
};

TEST_F(ResourceTest, ImagesetsKeepTheirNameAndTellOfTheirComingAndGoing) {
    WriteDisk("one.imageset",
              R"(<Imageset Name="icons" NativeHorzRes="320" NativeVertRes="0" AutoScaled="true">
        <Image Name="sword" XPos="10" YPos="20" Width="3" Height="5" XOffset="-1"/></Imageset>)");
    WriteDisk("two.imageset", R"(<Imageset Name="icons"><Image Name="shield"/></Imageset>)");
    WriteDisk("twice.imageset",
              R"(<Imageset Name="twice"><Image Name="a"/><Image Name="a"/></Imageset>)");
    ImagesetManager& manager = ImagesetManager::getSingleton();
    Listener created{"created"}, destroyed{"destroyed"}, replaced{"replaced"};
    // The connections are declared after the listeners to which they point, so they are destroyed
    // first and no event can reach a listener that is gone.
    const Event::ScopedConnection connections[] = {
        manager.subscribeEvent("ResourceCreated", {&Listener::onEvent, &created}),
        manager.subscribeEvent("ResourceDestroyed", {&Listener::onEvent, &destroyed}),
        manager.subscribeEvent("ResourceReplaced", {&Listener::onEvent, &replaced})};
    std::string& heard = Listener::heard;
    heard.clear();

    Imageset& first = manager.create("one.imageset");
    const Image& sword = first.getImage("sword");
    // The file gives a position and a size, the area holds edges: 10 + 3 = 13 and 20 + 5 = 25. It
    // is in pixels of the texture and does not scale with the display.
    EXPECT_EQ(sword.getSourceTextureArea(), Rect(10, 20, 13, 25));
    // The display is 640 pixels wide, twice the imageset's native width, so widths are doubled. The
    // native height of 0 means that heights are not scaled.
    EXPECT_EQ(sword.getSize(), Size(6, 5));
    // Offsets scale like sizes: -1 * 640 / 320 = -2.
    EXPECT_EQ(sword.getOffsets(), Vector2(-2, 0));
    // Both files name their imageset "icons". By default the existing one is returned, the newly
    // read one is dropped, and no event tells of it.
    EXPECT_EQ(&manager.create("two.imageset"), &first);
    EXPECT_EQ(heard, "created icons ");

    heard.clear();
    // A replacement is announced by two events, the old set's destruction first, and not by
    // "created".
    EXPECT_TRUE(manager.create("two.imageset", "", ExistsActionReplace).isImageDefined("shield"));
    EXPECT_EQ(heard, "destroyed icons replaced icons ");
    // the old image still exists, because windows may still draw it
    EXPECT_EQ(sword.getName(), "sword");

    EXPECT_THROW(manager.create("two.imageset", "", ExistsActionThrow), AlreadyExistsException);
    // The second image "a" makes the whole file fail. The imageset must not stay registered with
    // the one image that was read before the error.
    EXPECT_THROW(manager.create("twice.imageset"), AlreadyExistsException);
    EXPECT_FALSE(manager.isDefined("twice"));
    EXPECT_THROW(manager.get("twice"), UnknownObjectException);
}

TEST_F(ResourceTest, AWrittenImagesetReadsBackTheSame) {
    WriteDisk(
        "a.imageset",
        "<Imageset Name=\"a\" Imagefile=\"a.tga\" NativeHorzRes=\"800\" "
        "NativeVertRes=\"600\" AutoScaled=\"true\" AutoLoadTexture=\"false\">"
        R"(<Image Name="b" XPos="1" YPos="2" Width="-3" Height="4" YOffset="5"/></Imageset>)");
    ImagesetManager& manager = ImagesetManager::getSingleton();
    manager.create("a.imageset");
    std::ostringstream first, second;
    manager.writeImagesetToStream("a", first);
    WriteDisk("b.imageset", first.str());
    // The name "a" is taken, so without the replacement the set from the first file would be
    // returned and written again, and the comparison would prove nothing about reading.
    manager.create("b.imageset", "", ExistsActionReplace);
    manager.writeImagesetToStream("a", second);
    EXPECT_EQ(first.str(), second.str());
    // An attribute that the writer forgot would be missing from both texts, and they would still
    // be equal. So one that was given explicitly is looked for by itself.
    EXPECT_NE(first.str().find("AutoLoadTexture=\"false\""), std::string::npos);
    EXPECT_EQ(manager.get("a").getNativeResolution(), Size(800, 600));
    const Image& image = manager.get("a").getImage("b");
    // A negative width is kept as it is, with the right edge left of the left one: 1 - 3 = -2.
    EXPECT_EQ(image.getSourceTextureArea(), Rect(1, 2, -2, 6));
    // The factors become 1600 / 800 = 2 and 1800 / 600 = 3, which gives -3 * 2 = -6, 4 * 3 = 12
    // and 5 * 3 = 15. `image` was fetched before the change, so existing images are rescaled in
    // place.
    System::getSingleton().notifyDisplaySizeChanged({1600, 1800});
    EXPECT_EQ(image.getSize(), Size(-6, 12));
    EXPECT_EQ(image.getOffsets(), Vector2(0, 15));
}

class SchemeTest : public ResourceTest {
protected:
    // `text` is the content of the scheme's root element.
    Scheme& create(const std::string& text, XMLResourceExistsAction action = ExistsActionReturn) {
        // Each call overwrites the same file and uses the same scheme name. While a scheme "some"
        // exists, `action` therefore decides whether the new text has any effect.
        WriteDisk("some.scheme", R"(<GUIScheme Name="some">)" + text + "</GUIScheme>");
        return SchemeManager::getSingleton().create("some.scheme", "", action);
    }
};

TEST_F(SchemeTest, ASchemeBringsWhatItNames) {
    WriteDisk("icons.imageset", R"(<Imageset Name="icons"><Image Name="a"/></Imageset>)");
    // The alias is listed twice on purpose. Both entries have to be gone once the scheme is
    // replaced, which the check for "Old" at the end of the test covers.
    create(R"(<Imageset Name="icons" Filename="icons.imageset"/>
        <ImagesetFromImage Filename="back.tga"/>
        <ImagesetFromImage Name="sky" Filename="sky.tga"/>
        <WindowRendererSet><WindowRendererFactory Name="Skin/Button"/></WindowRendererSet>
        <WindowAlias Alias="Old" Target="DefaultWindow"/>
        <WindowAlias Alias="Old" Target="DefaultWindow"/>
        <SkinMapping WindowType="Look/Window" TargetType="Old" Renderer="r" LookNFeel="l"/>)");
    const ImagesetManager& imagesets = ImagesetManager::getSingleton();
    const WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    // An imageset made from an image without a Name is called after its file.
    EXPECT_TRUE(imagesets.isDefined("back.tga"));
    EXPECT_EQ(factories.getSkinMappingForType("Look/Window").lookName, "l");
    EXPECT_TRUE(factories.isFactoryPresent("Old"));
    EXPECT_TRUE(WindowRendererManager::getSingleton().isFactoryPresent("Skin/Button"));
    const Image& image = imagesets.get("icons").getImage("a");

    // An imageset stays loaded if the new scheme has the same file. The others are unloaded, but
    // their images stay alive, because windows may still draw them.
    create(R"(<Imageset Filename="icons.imageset"/><ImagesetFromImage Filename="sky.tga"/>)",
           ExistsActionReplace);
    EXPECT_EQ(&imagesets.get("icons").getImage("a"), &image);
    // The file is the same as before, but now has no Name, so the set is found as "sky.tga" and
    // the old name is gone.
    EXPECT_TRUE(imagesets.isDefined("sky.tga") && !imagesets.isDefined("sky"));
    WriteDisk("new.imageset", R"(<Imageset Name="icons"><Image Name="a"/></Imageset>)");
    create(R"(<Imageset Filename="new.imageset"/>)", ExistsActionReplace);
    const Image& second = imagesets.get("icons").getImage("a");
    // Comparing addresses works because the old image is still alive, so its memory cannot have
    // been reused for the new one.
    EXPECT_NE(&second, &image);
    // Only the group is added here. File name and group together decide whether a file counts as
    // the same, so the imageset is read again.
    create(R"(<Imageset Filename="new.imageset" ResourceGroup="ui"/>)", ExistsActionReplace);
    EXPECT_NE(&imagesets.get("icons").getImage("a"), &second) << "it may be another file";
    EXPECT_EQ(image.getImagesetName(), "icons");
    EXPECT_FALSE(imagesets.isDefined("back.tga"));
    EXPECT_FALSE(factories.isFactoryPresent("Old"));
    EXPECT_FALSE(factories.isSkinMappedType("Look/Window"));
}

TEST_F(SchemeTest, ASchemeTakesAwayOnlyWhatIsItsOwn) {
    WriteDisk("nameless.imageset", "<Imageset/>");
    WriteDisk("icons.imageset", R"(<Imageset Name="icons"/>)");
    // This set has no name, and the entry in the scheme gives none either. The entry must not be
    // taken for loaded on that account: "icons" has to appear.
    ImagesetManager::getSingleton().create("nameless.imageset");
    const std::string content = R"(<Imageset Filename="icons.imageset"/>
        <WindowSet><WindowFactory Name="DefaultWindow"/></WindowSet>
        <WindowAlias Alias="Old" Target="DefaultWindow"/>
        <SkinMapping WindowType="Look/Window" TargetType="Old" Renderer="r" LookNFeel="l"/>)";
    const Scheme& scheme = create(content);
    EXPECT_TRUE(ImagesetManager::getSingleton().isDefined("icons"));
    EXPECT_EQ(&create(content), &scheme);
    EXPECT_TRUE(scheme.resourcesLoaded()) << "the copy that was dropped has unloaded nothing";

    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    // The mapping for "Look/Window" now belongs to someone else. The scheme notices that its own
    // is no longer in force, and must leave this one in place when it is destroyed.
    factories.addSkinWindowMapping("Look/Window", "Old", "another", "r");
    EXPECT_FALSE(scheme.resourcesLoaded());
    // `scheme` refers to a destroyed object from here on.
    SchemeManager::getSingleton().destroy(scheme);
    EXPECT_FALSE(ImagesetManager::getSingleton().isDefined("icons"));
    EXPECT_EQ(factories.getMappedLookForType("Look/Window"), "another");
    // An unknown window type does not make create() throw. It shows only in resourcesLoaded().
    EXPECT_FALSE(create(R"(<WindowFactory Name="NoSuchType"/>)").resourcesLoaded());
}

TEST_F(SchemeTest, ASetWithoutNamesBringsAllWindowRenderers) {
    const WindowRendererManager& renderers = WindowRendererManager::getSingleton();
    const auto expect = [&](bool button, bool toggle) {
        EXPECT_EQ(renderers.isFactoryPresent("Skin/Button"), button);
        EXPECT_EQ(renderers.isFactoryPresent("Skin/ToggleButton"), toggle);
    };
    expect(false, false);
    const Scheme* scheme = &create(
        R"(<WindowRendererSet><WindowRendererFactory Name="Skin/Button"/></WindowRendererSet>)");
    expect(true, false);
    // The scheme has to go before the next create(), which would otherwise return this one because
    // both are named "some".
    SchemeManager::getSingleton().destroy(*scheme);
    expect(false, false);
    // "Skin/ToggleButton" is named nowhere in this scheme, so its presence shows that the empty
    // set brought it.
    scheme = &create("<WindowRendererSet/>");
    expect(true, true);
    SchemeManager::getSingleton().destroy(*scheme);
    expect(false, false);
}

TEST_F(SchemeTest, WhatFailsKeepsNothingElseFromLoading) {
    WriteDisk("a.imageset", R"(<Imageset Name="a"/>)");
    // Three entries fail in different ways: a wrong name, a missing file and an unknown renderer.
    // The alias comes after them, and the exception must not be thrown until it has been handled.
    EXPECT_THROW(create(R"(<Imageset Name="b" Filename="a.imageset"/>
        <Font Name="none" Filename="missing.font"/>
        <WindowRendererSet><WindowRendererFactory Name="NoSuchRenderer"/></WindowRendererSet>
        <WindowAlias Alias="Old" Target="DefaultWindow"/>)"),
                 InvalidRequestException);
    EXPECT_TRUE(WindowFactoryManager::getSingleton().isFactoryPresent("Old"));
    // The file itself could be read, but its set is called "a" where the scheme asks for "b". It
    // must not remain under either name.
    EXPECT_FALSE(ImagesetManager::getSingleton().isDefined("a"));
    for (const char* why : {"is named 'a', not 'b' as required by Scheme 'some'", "missing.font",
                            "No factory for WindowRenderere type 'NoSuchRenderer'"})
        EXPECT_EQ(log.countOf(why), 1u) << why;
}

class LayoutTest : public ResourceTest {
protected:
    static WindowManager& windows() { return WindowManager::getSingleton(); }
};

TEST_F(LayoutTest, ALayoutBecomesATreeOfWindows) {
    WriteDisk("dialog.layout", R"(<GUILayout>
        <Window Type="DefaultWindow" Name="frame">
            <Property Name="Text" Value="title"/>
            <Property Name="NoSuchProperty" Value="1"/>
            <Event Name="Clicked" Function="nowhere"/>
            <Window Type="DefaultWindow" Name="text">
                <Property Name="Text">two
lines</Property>
                <Property Name="Visible" Value="False"/>
            </Window>
            <AutoWindow NameSuffix="__text"><Property Name="Alpha" Value="0.5"/></AutoWindow>
            <LayoutImport Filename="part.layout" Prefix="in/"/>
        </Window></GUILayout>)");
    WriteDisk("part.layout",
              R"(<GUILayout><Window Type="DefaultWindow" Name="button"/></GUILayout>)");
    // An AutoWindow element does not create a window but looks for one named after its parent plus
    // the suffix, here "1/frame" + "__text". A DefaultWindow brings none, so it is made by hand.
    windows().createWindow("DefaultWindow", "1/frame__text");

    // The unknown property and the event with an unknown function must not stop the loading. The
    // prefix goes before the name of each window in the layout.
    const Window* frame = windows().loadWindowLayout("dialog.layout", "1/");
    ASSERT_NE(frame, nullptr);
    EXPECT_EQ(frame->getName(), "1/frame");
    EXPECT_EQ(frame->getText(), "title");
    EXPECT_FALSE(frame->isInitialising());
    const Window* text = windows().getWindow("1/text");
    EXPECT_EQ(text->getText(), "two\nlines");
    EXPECT_FALSE(text->isVisible(true));
    EXPECT_EQ(windows().getWindow("1/frame__text")->getAlpha(), 0.5f);
    // Prefixes add up: "1/" from the call, "in/" from the import, then "button".
    EXPECT_EQ(windows().getWindow("1/in/button")->getParent(), frame);
    // The children are "1/text" and "1/in/button". The window found by AutoWindow got its property
    // but was not attached to the frame.
    EXPECT_EQ(frame->getChildCount(), 2u);
    EXPECT_NE(windows().loadWindowLayout("part.layout", "2/"), nullptr);

    WriteDisk("row.layout", R"(<GUILayout Parent="1/frame">
        <Window Type="DefaultWindow" Name="row">
            <Property Name="Text">one</Property><Property Name="Tooltip">two</Property>
        </Window></GUILayout>)");
    // The layout names its parent, so the new root is attached to a window that already exists.
    const Window* row = windows().loadWindowLayout("row.layout");
    EXPECT_EQ(row->getParent(), frame);
    EXPECT_EQ(row->getText(), "one");
    // The text of one property must not run into the next, which would give "onetwo".
    EXPECT_EQ(row->getTooltipText(), "two");
}

// loadWindowLayout() calls a function for each property. The function can change the value, or
// return false to skip the property.
TEST_F(LayoutTest, AFunctionIsAskedAboutEachProperty) {
    WriteDisk("a.layout", R"(<GUILayout><Window Type="DefaultWindow" Name="a">
        <Property Name="Text" Value="one"/><Property Name="Alpha" Value="0.5"/>
        </Window></GUILayout>)");
    String text = "two";
    // "Text" is replaced by what userData points to and accepted. For "Alpha" the result is false,
    // so the 0.5 of the layout is not set and the window keeps 1.
    const auto ask = [](Window*, String& name, String& value, void* userData) {
        if (name == "Text") value = *static_cast<const String*>(userData);
        return name == "Text";
    };
    const Window* window = windows().loadWindowLayout("a.layout", "", "", ask, &text);
    EXPECT_EQ(window->getText(), "two");
    EXPECT_EQ(window->getAlpha(), 1);
}

TEST_F(LayoutTest, TheRowsOfAListShareOneReadingOfTheirLayout) {
    WriteDisk("row.layout", R"(<GUILayout><Window Type="DefaultWindow" Name="row"/></GUILayout>)");
    windows().loadWindowLayout("row.layout", "1/");
    // This is not XML, so a second reading would fail. The load below can succeed only with the
    // layout that was kept.
    WriteDisk("row.layout", "not read again");
    EXPECT_EQ(windows().loadWindowLayout("row.layout", "2/")->getName(), "2/row");
}

// Layouts are kept after they have been read. A resource group with a new directory must not get
// the layouts of its old one.
TEST_F(LayoutTest, AGroupThatLeadsElsewhereBringsOtherLayouts) {
    for (const std::string country : {"north", "south"}) {
        WriteDisk(country + "/hall.layout", R"(<GUILayout><Window Type="DefaultWindow" Name=")" +
                                                country + R"("/></GUILayout>)");
        provider.setResourceGroupDirectory("layouts", "/ui/" + country);
        const Window* hall =
            WindowManager::getSingleton().loadWindowLayout("hall.layout", country + "/", "layouts");
        // With the layout of the old directory, the second name would be "south/north".
        EXPECT_EQ(hall->getName(), country + "/" + country);
    }
}

TEST_F(LayoutTest, AFailedLayoutLeavesNoWindows) {
    // Each text is placed inside window "a", after its child "b". So windows exist already when
    // the failure occurs, and there is something to clean up.
    const struct {
        const char* broken;
        const char* why;
    } cases[] = {
        {R"(<Window Type="DefaultWindow" Name="b"/>)", "Window named 'b' already exists"},
        {R"(<Window Type="NoSuchType" Name="c"/>)",
         "no WindowFactory is available for 'NoSuchType'"},
        {R"(<AutoWindow NameSuffix="__c"/>)", "no auto window named 'p/a__c' exists"},
        {R"(<LayoutImport Filename="missing.layout"/>)", "imported layout load failure"},
        {R"(<LayoutImport Filename="broken.layout" Prefix="x"/>)", "import each other too deep"},
    };
    for (const auto& c : cases) {
        // The same file is rewritten for each case, and each expects its own message. So a layout
        // that failed must be read anew the next time. In the last case the file imports itself,
        // and the prefix "x" keeps the names apart at each level, so that the depth ends it and
        // not a duplicate name.
        WriteDisk("broken.layout", R"(<GUILayout><Window Type="DefaultWindow" Name="a">
            <Window Type="DefaultWindow" Name="b"/>)" +
                                       std::string(c.broken) + "</Window></GUILayout>");
        EXPECT_THROW(windows().loadWindowLayout("broken.layout", "p/"), Exception) << c.broken;
        EXPECT_NE(log.countOf(c.why), 0u) << c.why;
        // Neither "p/a" and "p/b" nor windows from imports may be left, otherwise the next case
        // would meet their names.
        EXPECT_TRUE(windows().getIterator().empty()) << c.broken;
    }
}

}  // namespace
}  // namespace GUI
