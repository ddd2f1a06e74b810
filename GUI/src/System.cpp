// Creation and destruction of the user interface, its frames and its default settings.
// SystemInput.cpp has the input, and SystemModules.cpp the XML parser, the image codec and the
// scripts.
#include "GUI/include/System.h"

#include <clocale>

#include "GUI/include/AnimationManager.h"
#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/TGAImageCodec.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLHandler.h"
#include "GUI/src/Config_xmlHandler.h"
#include "GUI/src/CreateWindowOf.h"
#include "platform/Clock.h"
#include "platform/Guard.h"

namespace GUI {

const String System::EventNamespace("System");
const String System::EventGUISheetChanged("GUISheetChanged");
const String System::EventSingleClickTimeoutChanged("SingleClickTimeoutChanged");
const String System::EventMultiClickTimeoutChanged("MultiClickTimeoutChanged");
const String System::EventMultiClickAreaSizeChanged("MultiClickAreaSizeChanged");
const String System::EventDefaultFontChanged("DefaultFontChanged");
const String System::EventDefaultMouseCursorChanged("DefaultMouseCursorChanged");
const String System::EventMouseMoveScalingChanged("MouseMoveScalingChanged");
const String System::EventDisplaySizeChanged("DisplaySizeChanged");
const String System::EventRenderedStringParserChanged("RenderedStringParserChanged");
const String System::EventStartModalState("StartModalState");

// The managers are destroyed in the reverse order of their declaration. So the loader thread ends
// before anything that its tasks use.
struct System::Managers {
    explicit Managers(Renderer& renderer) : mouseCursor(renderer) {}

    // Declared first and so destroyed last, which keeps the event set in existence while the other
    // managers go.
    GlobalEventSet events;
    ImagesetManager imagesets;
    MouseCursor mouseCursor;
    FontManager fonts;
    WindowRendererManager windowRenderers;
    WindowFactoryManager windowFactories;
    WidgetLookManager looks;
    // A scheme unloads fonts and imagesets when it is destroyed, so it has to come after the
    // managers of both.
    SchemeManager schemes;
    WindowManager windows;
    AnimationManager animations;
    CGUILoadResThread loader;
};

// --- Creation and destruction

System& System::create(Renderer& renderer, ResourceProvider* resourceProvider, XMLParser* xmlParser,
                       ImageCodec* imageCodec, ScriptModule* scriptModule, const String& configFile,
                       const String& logFile) {
    // The constructor leaves the managers unmade and start() builds them. By then the object is
    // complete, so a failure in start() can be undone by the ordinary destructor, which copes with
    // a partly started system.
    auto* const system =
        new System(renderer, resourceProvider, xmlParser, imageCodec, scriptModule);
    try {
        system->start(configFile, logFile);
    } catch (...) {
        destroy();
        throw;
    }
    return *system;
}

void System::destroy() {
    // Deleting a null pointer has no effect, so the call is harmless when there is no System.
    delete getSingletonPtr();
}

// A logger is made here if none exists yet. The image codec of the caller takes precedence over
// the built-in one, which is created in either case. d_imageCodec may read d_ownImageCodec, so the
// class has to declare it later.
System::System(Renderer& renderer, ResourceProvider* resourceProvider, XMLParser* xmlParser,
               ImageCodec* imageCodec, ScriptModule* scriptModule)
    : d_ownLogger(Logger::getSingletonPtr() ? nullptr : std::make_unique<DefaultLogger>()),
      d_renderer(renderer),
      d_resourceProvider(resourceProvider),
      d_ownImageCodec(createImageCodec(), destroyImageCodec),
      d_imageCodec(imageCodec ? imageCodec : d_ownImageCodec.get()),
      d_scriptModule(scriptModule) {
    // Applies to the whole process. Under a locale with a decimal comma, the C functions would
    // read "0.5" as 0.
    std::setlocale(LC_NUMERIC, "C");
    setXMLParser(xmlParser);
}

void System::start(const String& configFile, const String& logFile) {
    const Config_xmlHandler config(configFile);
    // A logger that existed before the System keeps its own settings, and logFile is then not
    // used.
    if (d_ownLogger) config.initialiseLogger(logFile);
    config.initialiseResourceGroupDirectories();
    config.initialiseXMLParser();
    config.initialiseImageCodec();
    config.initialiseDefaultResourceGroups();
    outputLogHeader();

    logLine(Standard, "---- Begining GUI System initialisation ----");
    // The next call finds the factory manager through its singleton, so the managers have to exist
    // first.
    d_managers = std::make_unique<Managers>(d_renderer);
    addStandardWindowFactories();
    d_managers->windowFactories.addWindowTypeAlias("DefaultGUISheet", "DefaultWindow");
    logLine(Standard, "GUI::System singleton created. ", Logger::address(this));
    logLine(Standard, "---- GUI System initialisation completed ----");
    logLine(Standard, "");

    // Resources come before the defaults, since a default font, cursor, tooltip or sheet may
    // depend on what is loaded here.
    config.loadAutoResources();
    config.initialiseDefaultFont();
    config.initialiseDefaultMouseCursor();
    config.initialiseDefaulTooltip();
    config.initialiseDefaultGUISheet();
    if (!d_scriptModule) return;
    bindScripts();
    config.executeInitScript();
    // Stored last, so a start that fails earlier does not run the terminate script during the
    // cleanup.
    d_termScriptName = config.getTerminateScriptName();
}

System::~System() {
    logLine(Standard, "---- Begining GUI System destruction ----");
    // The script runs while the windows and managers still exist. An exception that left this
    // destructor would end the program, hence the guard.
    if (!d_termScriptName.empty())
        platform::guarded("GUI terminate script", [this] { executeScriptFile(d_termScriptName); });
    d_xmlParser->cleanup();
    // There are no managers if start() failed before it made them.
    if (d_managers) {
        d_managers->windows.lock();
        d_managers->windows.destroyAllWindows();
        // Destroyed windows wait in the dead pool until it is emptied, which has to happen while
        // the managers they may use are alive.
        d_managers->windows.cleanDeadPool();
    }
    unbindScripts();
    // Done explicitly instead of leaving it to the members' destruction, so the managers end
    // before the closing log lines and while this object is still whole. SchemeManager, for one,
    // writes to the log in its destructor.
    d_managers.reset();
    logLine(Standard, "GUI::System singleton destroyed. ", Logger::address(this));
    logLine(Standard, "---- GUI System destruction completed ----");
}

double System::currentTime() {
    return platform::Clock::seconds();
}

// --- Each frame

bool System::injectTimePulse(float seconds) {
    // Without a visible root window no time passes, for the animations either, and the caller
    // learns this from the result.
    if (!d_activeSheet || !d_activeSheet->isVisible()) return false;
    d_managers->animations.stepInstances(seconds);
    // Checked again, because a step of an animation can lead to code that removes or destroys the
    // sheet.
    if (d_activeSheet) d_activeSheet->update(seconds);
    return true;
}

void System::renderGUI() {
    d_renderer.takePictures();
    d_renderer.beginRendering();
    // If nothing was invalidated, the geometry queued in an earlier frame is drawn again.
    if (d_guiRedraw) queueGeometry();
    d_renderer.getDefaultRenderingRoot().draw();
    d_renderer.endRendering();
    // Windows destroyed during the frame are freed here, after the drawing has finished with them.
    d_managers->windows.cleanDeadPool();
}

// The flag is cleared first, so what handlers invalidate during the rendering is drawn in the next
// frame.
void System::queueGeometry() {
    d_guiRedraw = false;
    d_renderer.getDefaultRenderingRoot().clearGeometry();
    // The root has been cleared by now, so removing the sheet also removes its picture.
    if (!d_activeSheet) return;
    // The sheet may draw to a surface other than the default root, and its old geometry would
    // otherwise remain below the new.
    d_activeSheet->getTargetRenderingSurface().clearGeometry();
    d_activeSheet->render();
}

// --- The root window and the display

Window* System::setGUISheet(Window* sheet) {
    Window* const previous = d_activeSheet;
    if (previous) previous->hide();
    d_activeSheet = sheet;
    if (sheet) {
        sheet->show();
        WindowEventArgs e(nullptr);
        // notifyDisplaySizeChanged() informs the active sheet alone, so a sheet that was inactive
        // gets its size notice here.
        sheet->onParentSized(e, sheet->getPixelSize());
    }
    signalRedraw();
    WindowEventArgs e(previous);
    onGUISheetChanged(e);
    return previous;
}

void System::onGUISheetChanged(WindowEventArgs& e) {
    // Comes before the event, so handlers already find the keyboard target that suits the new
    // sheet.
    UpdateKeyBoardTargetWnd();
    fireEvent(EventGUISheetChanged, e, EventNamespace);
}

// The scale from the design size to the display, separately for each axis. A display of 1920 by
// 1080 with a design size of 1024 by 768 gives 1.875 and 1.40625.
Vector2 System::GetDisplayFactByBase() const {
    const Size& display = d_renderer.getDisplaySize();
    return {display.d_width / d_designSize.d_width, display.d_height / d_designSize.d_height};
}

void System::notifyDisplaySizeChanged(const Size& size) {
    // Copied before the renderer gets the new size, as the factors below need the old one. The
    // renderer, images, fonts and cursor are updated ahead of the windows, whose layout may depend
    // on them.
    const Size former = d_renderer.getDisplaySize();
    d_renderer.setDisplaySize(size);
    d_managers->imagesets.notifyDisplaySizeChanged(size);
    d_managers->fonts.notifyDisplaySizeChanged(size);
    d_managers->mouseCursor.notifyDisplaySizeChanged(size);
    if (d_activeSheet) {
        WindowEventArgs e(nullptr);
        d_activeSheet->onParentSized(e, size);
        // Avoids a division by zero when there was no display size before. Going from 800 by 600
        // to 1600 by 900 gives the factors 2 and 1.5.
        if (former.d_width > 0 && former.d_height > 0)
            d_activeSheet->onDisplaySizeChange(
                {size.d_width / former.d_width, size.d_height / former.d_height});
        d_activeSheet->invalidate(true);
    }
    DisplayEventArgs e(size);
    fireEvent(EventDisplaySizeChanged, e, EventNamespace);
    logLine(Standard, "Display resize: w=", PropertyHelper::floatToString(size.d_width),
            " h=", PropertyHelper::floatToString(size.d_height));
}

void System::notifyWindowDestroyed(const Window* window) {
    // These pointers do not own their windows and would dangle after the destruction. One window
    // can have several of these roles, so the loop goes on after a match. A new member that holds
    // a window belongs in this list or beside it.
    for (Window** held : {&d_activeSheet, &d_wndWithMouse, &d_keyboardTarget,
                          &d_defaultKeyboardTarget, &d_chatOutWindow})
        if (*held == window) *held = nullptr;
    for (ClickTracker& tracker : d_clickTrackers)
        if (tracker.target == window) tracker.target = nullptr;
    if (d_defaultTooltip == window) d_defaultTooltip = nullptr;
    if (d_defaultCompnentTip == window) d_defaultCompnentTip = nullptr;
    if (Window::getCaptureWindow() == window) Window::clearCaptureWindow();

    // setModalTarget() adds the window's name to the history, so the name is removed afterwards. A
    // later window may have the same name.
    if (d_modalTarget == window) setModalTarget(nullptr);
    d_modalHistory.remove(window->getName());
}

// --- Defaults

void System::setDefaultFont(const String& name) {
    setDefaultFont(name.empty() ? nullptr : &d_managers->fonts.get(name));
}

void System::setDefaultFont(Font* font) {
    d_defaultFont = font;
    const WindowManager& manager = d_managers->windows;
    // The handlers of onFontChanged() may create or destroy windows, which could upset the
    // iteration. So the windows are collected first, and each is checked to be alive before it is
    // used.
    std::vector<Window*> windows;
    for (const auto& [name, window] : manager.getIterator()) windows.push_back(window);
    for (Window* window : windows) {
        // A window with a font of its own does not depend on the default.
        if (!manager.isAlive(window) || window->getFont(false)) continue;
        WindowEventArgs e(window);
        window->onFontChanged(e);
    }
    fireChange(EventDefaultFontChanged);
}

void System::setDefaultMouseCursor(const String& imageset, const String& image) {
    setDefaultMouseCursor(&d_managers->imagesets.getImage(imageset, image));
}

void System::setDefaultMouseCursor(const Image* image) {
    MouseCursor& cursor = d_managers->mouseCursor;
    // The cursor changes at once if it shows the old default over a window. Another image, set for
    // a particular window, stays. The comparison needs the old value, so d_defaultMouseCursor is
    // assigned afterwards.
    if (d_wndWithMouse && cursor.getImage() == d_defaultMouseCursor) cursor.setImage(image);
    d_defaultMouseCursor = image;
    fireChange(EventDefaultMouseCursorChanged);
}

void System::setDefaultTooltip(Tooltip* tooltip) {
    // A tooltip made by the System is destroyed when it is replaced. One that the caller passed in
    // is left to the caller.
    if (d_weOwnTooltip) d_managers->windows.destroyWindow(d_defaultTooltip);
    d_weOwnTooltip = false;
    d_defaultTooltip = tooltip;
    if (tooltip) tooltip->setWritingXMLAllowed(false);
}

void System::setDefaultTooltip(const String& windowType) {
    // Lets go of the former tooltip first, as the new one is created under the same fixed name.
    setDefaultTooltip(nullptr);
    if (windowType.empty()) return;
    setDefaultTooltip(createWindowOf<Tooltip>(windowType, "GUI::System::default__auto_tooltip__"));
    // Set after the call above, which resets the flag. If no tooltip could be created, there is
    // nothing to own.
    d_weOwnTooltip = d_defaultTooltip != nullptr;
}

void System::setDefaultCompnenttip(const String& windowType) {
    // This tip has no ownership flag, since it is created here and not handed in. The former one
    // goes first, because the name is reused.
    d_managers->windows.destroyWindow(d_defaultCompnentTip);
    if (windowType.empty()) return;
    d_defaultCompnentTip =
        createWindowOf<CompnentTip>(windowType, "GUI::System::default__CompnentTip__");
    if (d_defaultCompnentTip) d_defaultCompnentTip->setWritingXMLAllowed(false);
}

void System::setDefaultCustomRenderedStringParser(RenderedStringParser* parser) {
    // Setting the same parser again fires no event.
    if (parser == d_customRenderedStringParser) return;
    d_customRenderedStringParser = parser;
    fireChange(EventRenderedStringParserChanged);
}

void System::fireChange(const String& event) {
    EventArgs e;
    fireEvent(event, e, EventNamespace);
}

// --- Functions that the game can set

void System::PlayUISound(const String& resource) const {
    if (d_PlayUISoundFunc) d_PlayUISoundFunc(resource);
}

// Without a function from the game the result is 0 and the text is unchanged. A function that is
// set receives the text by reference and may alter it.
int System::CheckShied(String& text) const {
    return d_CheckShiedFunc ? d_CheckShiedFunc(text) : 0;
}

void System::HandleClickEditArea(const String& text) const {
    if (d_ClickEditAreaFunc) d_ClickEditAreaFunc(text);
}

}  // namespace GUI
