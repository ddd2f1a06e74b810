// The start and the end of the System, its configuration, and the modules that it is given.
#include "GUI/include/System.h"

#include <stdexcept>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Imageset.h"
#include "GUI/include/ScriptModule.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/TGAImageCodec.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/XMLIOParser.h"
#include "tests/GUI/Files.h"
#include "tests/GUI/FontFiles.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Records what it is asked to run. The scripts "wrong" and "crash" fail.
struct Scripts : ScriptModule {
    // The script is recorded before either failure is thrown, so a script that fails still shows
    // up in `heard`. File scripts arrive as group + file, so group "wro" and file "ng" make
    // "wrong".
    int run(const String& script) {
        heard += std::string(script.c_str()) + " ";
        if (script == "wrong") throw ScriptException("wrong");
        // This is no exception of the GUI, unlike ScriptException. It shows what the System does
        // with foreign ones: executeScriptString() turns it into a GenericException, and
        // System::destroy() does not let it out.
        if (script == "crash") throw std::runtime_error("crash");
        return 7;
    }
    void executeScriptFile(const String& file, const String& group) override { run(group + file); }
    int executeScriptGlobal(const String& function) override { return run(function); }
    bool executeScriptedEventHandler(const String& handler, const EventArgs&) override {
        // run() returns 7, which counts as true, so the name alone decides the result. It stands
        // first so that handlers which refuse the event are recorded too.
        return run(handler) && handler == "takes";
    }
    void executeString(const String& code) override { run(code); }
    void createBindings() override { run("bind"); }
    void destroyBindings() override { run("unbind"); }
    Event::Connection subscribeEvent(EventSet* target, const String& event,
                                     const String& handler) override {
        // The functor gets only the name of the handler, not this module. That is why a
        // subscription outlives a change of the module, as ScriptsGoToTheModule checks.
        return target->subscribeEvent(event, ScriptFunctor(handler));
    }
    Event::Connection subscribeEvent(EventSet* target, const String& event, uint32_t group,
                                     const String& handler) override {
        return target->subscribeEvent(event, group, ScriptFunctor(handler));
    }

    std::string heard;
};

// Counts how often it is initialised without a matching cleanup: 1 while a System uses it, 0
// before and after. The first initialisation returns 1, which is true and so reports success.
struct CountingParser : XMLIOParser {
    bool initialiseImpl() override { return ++uses; }
    void cleanupImpl() override { --uses; }

    int uses = 0;
};

class SystemTest : public Files {
protected:
    // The System must go here, in the body, because the renderer, parser, codec and scripts that
    // it was given are destroyed right after it. The call also has to work when a test has already
    // destroyed the System or none was ever started. The two default groups are static and would
    // otherwise carry over into the next test.
    ~SystemTest() override {
        System::destroy();
        Imageset::setDefaultResourceGroup(String());
        ScriptModule::setDefaultResourceGroup(String());
    }
    // Wraps the elements in the root element and starts a System with all the helpers of the
    // fixture. Whatever the configuration makes the start throw passes through to the caller.
    System& start(const std::string& configuration) {
        WriteDisk("gui.config", "<GUIConfig>" + configuration + "</GUIConfig>");
        return System::create(renderer, &provider, &parser, &codec, &scripts, "gui.config", "");
    }

    RecordingRenderer renderer;
    CountingParser parser;
    TGAImageCodec codec;
    Scripts scripts;
};

TEST_F(SystemTest, AConfigurationFileSetsItUp) {
    const System& system = start(R"(<ResourceDirectory group="pictures" directory="/ui/x"/>
        <ResourceDirectory group="nowhere" directory=""/>
        <DefaultResourceGroup group="rest"/>
        <DefaultResourceGroup type="Imageset" group="pictures"/>
        <DefaultResourceGroup type="Script" group="scripts"/>
        <DefaultResourceGroup type="XMLSchema" group="schemas"/>
        <DefaultImageCodec name="any"/><DefaultTooltip name="GUI/Tooltip"/>
        <Scripting initScript="first" terminateScript="crash"/>)");
    // The directory was given without a slash at its end, and the provider returns it with one.
    EXPECT_EQ(provider.getResourceGroupDirectory("pictures"), "/ui/x/");
    EXPECT_EQ(provider.getDefaultResourceGroup(), "rest");
    EXPECT_EQ(Imageset::getDefaultResourceGroup(), "pictures");
    EXPECT_EQ(ScriptModule::getDefaultResourceGroup(), "scripts");
    // The configuration names a codec, and that replaces the one passed to create().
    EXPECT_NE(&system.getImageCodec(), &codec);
    EXPECT_NE(system.getDefaultTooltip(), nullptr);
    EXPECT_EQ(log.countOf("Unknown element"), 0u);
    // Destroyed here and not by the fixture, so that the end can be checked as well. The
    // terminating script throws, yet the bindings are still removed after it.
    System::destroy();
    EXPECT_EQ(scripts.heard, "bind first crash unbind ");
}

// The files lie outside the packages, because only there the names of files can be searched.
TEST_F(SystemTest, AConfigurationFileBringsResourcesAndTheRootWindow) {
    const FontFiles fontFiles(root);
    WriteDisk("files/a.imageset", R"(<Imageset Name="pointers"><Image Name="arrow"/></Imageset>)");
    WriteDisk("files/a.font", R"(<Font Name="text" Filename="DejaVuSans.ttf" Type="FreeType"/>)");
    WriteDisk("files/b.font", R"(<Font Name="title" Filename="DejaVuSans.ttf" Type="FreeType"/>)");
    WriteDisk("files/a.looknfeel", R"(<Skin><WidgetLook name="Look/Page"/></Skin>)");
    WriteDisk("files/a.scheme", R"(<GUIScheme Name="scheme">
        <WindowAlias Alias="Page" Target="DefaultWindow"/></GUIScheme>)");
    // Both layouts use the window type "Page", which exists only as an alias in the scheme, so
    // they can load only after the scheme. Both are loaded, but only "second" becomes the root
    // window.
    for (const std::string name : {"first", "second"})
        WriteDisk("files/" + name + ".layout",
                  R"(<GUILayout><Window Type="Page" Name=")" + name + R"("/></GUILayout>)");
    const std::string files = root.string() + "/files";
    WriteDisk("gui.config", R"(<GUIConfig><ResourceDirectory group="all" directory=")" + files +
                                R"("/>
        <AutoLoad type="Imageset" group="all" pattern="*.imageset"/>
        <AutoLoad type="Font" group="all" pattern="*.font"/>
        <AutoLoad type="LookNFeel" group="all" pattern="*.looknfeel"/>
        <AutoLoad type="Scheme" group="all" pattern="*.scheme"/>
        <AutoLoad type="Layout" group="all" pattern="*.layout"/>
        <DefaultFont name="title"/><DefaultMouseCursor imageset="pointers" image="arrow"/>
        <DefaultGUISheet name="second"/></GUIConfig>)");
    DefaultResourceProvider native;
    native.setResourceGroupDirectory("config", root.string());
    native.setDefaultResourceGroup("config");
    const System& system =
        System::create(renderer, &native, nullptr, nullptr, nullptr, "gui.config", "");
    ASSERT_NE(system.getGUISheet(), nullptr);
    EXPECT_EQ(system.getGUISheet()->getName(), "second");
    EXPECT_TRUE(WindowManager::getSingleton().isWindowPresent("first"));
    EXPECT_EQ(system.getDefaultFont()->getName(), "title");
    EXPECT_EQ(system.getDefaultMouseCursor()->getName(), "arrow");
    EXPECT_NE(WidgetLookManager::getSingleton().findWidgetLook("Look/Page"), nullptr);
    // `native` is a local of this test and is gone before the destructor of the fixture runs, so
    // the System has to end first.
    System::destroy();
}

// Each configuration must make create() throw and leave nothing behind: no singleton, and a parser
// that is cleaned up again. The first three fail before the module has created its bindings, so
// nothing is heard. In the last, the initial script fails after that, so the bindings are removed,
// but the terminating script "last" does not run.
TEST_F(SystemTest, AFailedStartLeavesNoSystem) {
    const struct {
        const char* configuration;
        const char* heard;
    } cases[] = {
        {R"(<AutoLoad type="Script" pattern="*.lua"/>)", ""},
        {R"(<DefaultFont name="none"/>)", ""},
        {"<unclosed>", ""},
        {R"(<Scripting initScript="wrong" terminateScript="last"/>)", "bind wrong unbind "}};
    for (const auto& c : cases) {
        // The same module serves all the cases, so what the previous one recorded has to go first.
        scripts.heard.clear();
        EXPECT_THROW(start(c.configuration), Exception) << c.configuration;
        ASSERT_EQ(System::getSingletonPtr(), nullptr);
        EXPECT_EQ(scripts.heard, c.heard);
        EXPECT_EQ(parser.uses, 0);
    }
}

// If the program has no logger of its own, the System creates one.
using SystemLog = PFS::Sandbox;

TEST_F(SystemLog, HasTheFileAndTheLevelOfTheConfiguration) {
    WriteDisk("gui.config", "<GUIConfig><Logging level=\"Informative\" filename=\"" +
                                (root / "some.log").string() + "\"/></GUIConfig>");
    RecordingRenderer renderer;
    DefaultResourceProvider native;
    native.setResourceGroupDirectory("config", root.string());
    native.setDefaultResourceGroup("config");
    System::create(renderer, &native, nullptr, nullptr, nullptr, "gui.config", "");
    // Insane is a more detailed level than the configured Informative, so this event must be left
    // out of the file, while the next one is written.
    Logger::getSingleton().logEvent("too much", Insane);
    Logger::getSingleton().logEvent("a detail", Informative);
    // Ends the System before its provider and renderer go out of scope, and before the log file is
    // read.
    System::destroy();
    const std::string log = ReadDisk("some.log");
    EXPECT_NE(log.find("a detail"), std::string::npos);
    EXPECT_EQ(log.find("too much"), std::string::npos);
}

// Follows one parser by its count. Naming a parser keeps the one that was passed in, whereas
// nullptr cleans it up, after which the System answers with another.
TEST_F(SystemTest, AParserIsInUseUntilAnotherComes) {
    System& system = start("");
    EXPECT_EQ(parser.uses, 1);
    EXPECT_EQ(&system.getImageCodec(), &codec);
    system.setXMLParser("byName");
    EXPECT_EQ(&system.getXMLParser(), &parser);
    system.setXMLParser(nullptr);
    EXPECT_EQ(parser.uses, 0);
    EXPECT_NE(&system.getXMLParser(), &parser);
}

TEST_F(SystemTest, ScriptsGoToTheModule) {
    System& system = start("");
    EXPECT_EQ(system.executeScriptGlobal("function"), 7);
    // The group comes first when the module joins the two, which gives "wrong". The
    // ScriptException arrives unchanged.
    EXPECT_THROW(system.executeScriptFile("ng", "wro"), ScriptException);
    EXPECT_THROW(system.executeScriptString("crash"), GenericException);

    WriteDisk(
        "a.layout",
        R"(<GUILayout><Window Type="DefaultWindow"><Event Name="Poked" Function="takes"/></Window></GUILayout>)");
    Window* const window = WindowManager::getSingleton().loadWindowLayout("a.layout");
    // Group 0 is called before the subscription from the layout, which has no group, although this
    // one is made later. So "leaves" is heard before "takes".
    window->subscribeScriptedEvent("Poked", 0, "leaves");
    scripts.heard.clear();
    EventArgs e;
    window->fireEvent("Poked", e);
    system.setScriptingModule(nullptr);
    window->fireEvent("Poked", e);
    // Only "takes" returned true, and only at the first firing. The second one found no module and
    // added nothing.
    EXPECT_EQ(e.handled, 1u);
    EXPECT_EQ(system.executeScriptGlobal("function"), 0);
    EXPECT_EQ(scripts.heard, "leaves takes unbind ");
    // Two handlers at the second firing and one call of executeScriptGlobal() make three.
    EXPECT_EQ(log.countOf("as no ScriptModule is available"), 3u);
    EXPECT_THROW(window->subscribeScriptedEvent("Poked", "late"), InvalidRequestException);
    // The module is bound again, and both old subscriptions reach it without being renewed.
    system.setScriptingModule(&scripts);
    window->fireEvent("Poked", e);
    EXPECT_EQ(scripts.heard, "leaves takes unbind bind leaves takes ");
}

}  // namespace
}  // namespace GUI
