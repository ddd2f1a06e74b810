#pragma once

#include <array>
#include <list>
#include <memory>

#include "GUI/include/Event.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Singleton.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "platform/TouchDispatcher.h"

namespace GUI {

class CompnentTip;
class Font;
class IAdapter;
class Image;
class ImageCodec;
class Logger;
class RenderedStringParser;
class Renderer;
class ResourceProvider;
class RichEditboxButtonImageComponent;
class RichEditboxComponent;
class RichEditboxFamilyRecruitLinkComponent;
class RichEditboxGoToComponent;
class RichEditboxNameLinkComponent;
class RichEditboxTipsLinkComponent;
class ScriptModule;
class Tooltip;
class Window;
class XMLParser;

// Functions with which the user interface calls the game. If one is not set, nothing happens.
struct SystemHooks {
    void (*d_PlayUISoundFunc)(const String& resource) = nullptr;
    // Replaces forbidden words in the text, but must keep the text's length. Returns 0 if it has
    // replaced nothing.
    int (*d_CheckShiedFunc)(String& text) = nullptr;
    void (*d_ClickEditAreaFunc)(const String& text) = nullptr;  // opens the soft keyboard
    void (*d_LinkHttpFunc)(const String& address) = nullptr;
    void (*d_LinkTextClickFunc)(uint32_t userId) = nullptr;
    void (*d_CopyToClipboardFunc)(const String& text) = nullptr;
    String (*d_PasteFromClipboardFunc)() = nullptr;
    // For presses of parts of a rich text. The parameter is the pressed part.
    void (*d_GoToLinkFunc)(const RichEditboxGoToComponent& link) = nullptr;
    void (*d_TipsLinkFunc)(const RichEditboxTipsLinkComponent& link) = nullptr;
    void (*d_NameLinkFunc)(const RichEditboxNameLinkComponent& link) = nullptr;
    void (*d_FamilyRecruitLinkFunc)(const RichEditboxFamilyRecruitLinkComponent& link) = nullptr;
    void (*d_ButtonImageClickFunc)(const RichEditboxButtonImageComponent& image) = nullptr;
    // Called when the pointer comes over an image whose GetNumber() is from 1 to 100. `item` is the
    // image's user data; 0: the pointer has left the image.
    void (*d_ImageHoverFunc)(int32_t item, const Vector2& position) = nullptr;
    // Called when the pointer comes over an image with a number above 100, a button image or a
    // RichEditboxGoToComponent.
    void (*d_ComponentHoverFunc)(RichEditboxComponent& component) = nullptr;
    // Handles the event "EmotionFrameChange" of each emoticon, and sets the emoticon's picture.
    bool (*d_EmotionFrameFunc)(const EventArgs& e) = nullptr;
};

// The centre of the user interface. It owns the managers of windows, fonts and other resources,
// holds the root window that is shown, turns the game's input into events of windows, and draws the
// windows in each frame. Main thread only.
class System : public EventSet, public SystemHooks, public Singleton<System> {
public:
    static const String EventNamespace;  // "System"
    static const String EventGUISheetChanged;
    static const String EventSingleClickTimeoutChanged;
    static const String EventMultiClickTimeoutChanged;
    static const String EventMultiClickAreaSizeChanged;
    static const String EventDefaultFontChanged;
    static const String EventDefaultMouseCursorChanged;
    static const String EventMouseMoveScalingChanged;
    static const String EventDisplaySizeChanged;
    static const String EventRenderedStringParserChanged;
    static const String EventStartModalState;

    static constexpr double DefaultSingleClickTimeout = 0;  // seconds; 0: no limit
    static constexpr double DefaultMultiClickTimeout = platform::DoubleClickTime;
    static inline const Size DefaultMultiClickAreaSize{30, 30};

    // If the parser or the codec is null, the built-in one is used. All objects that are passed in
    // must outlive the System. If the configuration fails, its exception is passed on and there is
    // no System.
    static System& create(Renderer& renderer, ResourceProvider* resourceProvider = nullptr,
                          XMLParser* xmlParser = nullptr, ImageCodec* imageCodec = nullptr,
                          ScriptModule* scriptModule = nullptr, const String& configFile = String(),
                          const String& logFile = "GUI.log");
    static void destroy();
    static void addStandardWindowFactories();  // registers all widget classes

    // --- Each frame
    bool injectTimePulse(float seconds);  // false if no root window is visible
    void renderGUI();
    void signalRedraw() { d_guiRedraw = true; }

    // --- The root window that is shown
    Window* getGUISheet() const { return d_activeSheet; }
    Window* setGUISheet(Window* sheet);  // returns the previous one

    // --- Input. Most of these return whether a window handled it.
    bool injectMousePosition(float x, float y);
    bool injectMouseMove(float dx, float dy);
    bool injectMouseButtonDown(MouseButton button);
    bool injectMouseButtonUp(MouseButton button);
    bool injectMouseButtonClick(MouseButton button);
    bool injectMouseButtonDoubleClick(MouseButton button);
    bool injectMouseButtonTripleClick(MouseButton button);
    bool injectMouseDrag(int state, float x, float y, float value);
    bool injectMouseSlide(int state, float x, float y, float value);
    bool injectLongPress(MouseButton button, int value);
    bool injectMouseWheelChange(float delta);
    bool injectMouseLeaves();
    // Cancels the press or drag of a touch that ends without a release.
    void injectTouchCancel();
    bool OnMouseLeaveWindow();
    bool injectKeyDown(uint32_t scanCode);
    bool injectKeyUp(uint32_t scanCode);
    bool injectChar(utf32 unit);
    bool injectChar(const String& text);  // a character, or a whole text from the soft keyboard

    Window* getTargetWindow(const Vector2& point, bool allowDisabled) const;
    // Returns the window's parent, or null if the window is modal.
    Window* getNextTargetWindow(const Window* window) const;
    Window* getWindowContainingMouse() const { return d_wndWithMouse; }
    bool updateWindowContainingMouse();
    uint32_t getSystemKeys() const { return d_sysKeys; }
    float getDragOffsetX() const { return d_dragOffsetX; }

    // --- Modal and keyboard targets
    Window* getModalTarget() const { return d_modalTarget; }
    // Null ends the modal state of the current modal window. An earlier modal window that is still
    // visible then becomes modal again.
    void setModalTarget(Window* window);
    Window* getKeyboardTargetWindow() const;
    void UpdateKeyBoardTargetWnd();
    void SetKeyBordTagetWnd(Window* window);
    // The default target gets the keys while no other window does, unless a window is modal.
    void setDefaultKeyboardTarget(Window* window);

    // --- Defaults that windows use
    Font* getDefaultFont() const { return d_defaultFont; }
    void setDefaultFont(const String& name);
    void setDefaultFont(Font* font);
    const Image* getDefaultMouseCursor() const { return d_defaultMouseCursor; }
    void setDefaultMouseCursor(const Image* image);
    void setDefaultMouseCursor(const String& imageset, const String& image);
    Tooltip* getDefaultTooltip() const { return d_defaultTooltip; }
    void setDefaultTooltip(Tooltip* tooltip);
    void setDefaultTooltip(const String& windowType);
    CompnentTip* getDefaultCompnentTip() const { return d_defaultCompnentTip; }
    void setDefaultCompnenttip(const String& windowType);
    // A layer for the windows of a chat. Their tooltips are shown inside it. The game sets no such
    // layer.
    Window* getChatOutWindow() const { return d_chatOutWindow; }
    void setChatOutWindow(Window* window) { d_chatOutWindow = window; }
    RenderedStringParser* getDefaultCustomRenderedStringParser() const {
        return d_customRenderedStringParser;
    }
    void setDefaultCustomRenderedStringParser(RenderedStringParser* parser);
    const Image* getMouseOnFlagImage() const { return d_MouseOnFlagImage; }
    void setMouseOnFlagImage(const Image* image) { d_MouseOnFlagImage = image; }
    const Image* getImageCountFrameImage() const { return d_ImageCountFrameImage; }
    void setImageCountFrameImage(const Image* image) { d_ImageCountFrameImage = image; }
    int getMaxEmotionID() const { return d_MaxEmotionID; }
    void setMaxEmotionID(int id) { d_MaxEmotionID = id; }

    // --- Input settings
    void setSingleClickTimeout(double seconds);
    void setMultiClickTimeout(double seconds);
    void setMultiClickToleranceAreaSize(const Size& size);
    void setMouseMoveScaling(float factor);
    float getMouseMoveScaling() const { return d_mouseScalingFactor; }
    bool isMouseClickEventGenerationEnabled() const { return d_generateMouseClickEvents; }
    void setMouseClickEventGenerationEnabled(bool setting) { d_generateMouseClickEvents = setting; }

    // --- Functions and the adapter that the game can provide
    void PlayUISound(const String& resource) const;
    int CheckShied(String& text) const;
    void HandleClickEditArea(const String& text) const;
    IAdapter* getAdapter() const { return d_adapter; }
    void setAdapter(IAdapter* adapter) { d_adapter = adapter; }

    // --- Renderer, files, XML parser and image codec
    Renderer& getRenderer() const { return d_renderer; }
    ResourceProvider* getResourceProvider() const { return d_resourceProvider; }
    XMLParser& getXMLParser() const { return *d_xmlParser; }
    ImageCodec& getImageCodec() const { return *d_imageCodec; }
    void setXMLParser(XMLParser* parser);
    void setXMLParser(const String& name);  // not supported: only writes to the log
    void setImageCodec(ImageCodec& codec) { d_imageCodec = &codec; }
    void setImageCodec(const String& name);  // selects the built-in codec, whatever the name
    static const String& getDefaultXMLParserName() { return d_defaultXMLParserName; }
    static void setDefaultXMLParserName(const String& name) { d_defaultXMLParserName = name; }
    static const String& getDefaultImageCodecName() { return d_defaultImageCodecName; }
    static void setDefaultImageCodecName(const String& name) { d_defaultImageCodecName = name; }

    // --- Scripts. Without a module they are not run, and the log says so.
    ScriptModule* getScriptingModule() const { return d_scriptModule; }
    void setScriptingModule(ScriptModule* module);
    void executeScriptFile(const String& fileName, const String& resourceGroup = String()) const;
    int executeScriptGlobal(const String& function) const;
    void executeScriptString(const String& code) const;

    // --- The display. GetDisplayFactByBase() compares its size with 1024 x 768.
    Vector2 GetDisplayFactByBase() const;
    bool isFixWndSizeEnabled() const { return d_fixWndSizeEnabled; }
    void setFixWndSizeEnabled(bool setting) { d_fixWndSizeEnabled = setting; }
    void notifyDisplaySizeChanged(const Size& size);

    // The window manager calls this for every window that it destroys, so that the System drops its
    // pointers to the window.
    void notifyWindowDestroyed(const Window* window);

    static double currentTime();  // seconds, from the game's clock, which tests can stop

private:
    System(Renderer& renderer, ResourceProvider* resourceProvider, XMLParser* xmlParser,
           ImageCodec* imageCodec, ScriptModule* scriptModule);
    ~System() override;

    struct ClickTracker {
        double startTime = 0;
        uint32_t clickCount = 0;
        Rect clickArea;
        Window* target = nullptr;
    };
    struct Managers;  // its members are destroyed in reverse order: the loader thread first

    void start(const String& configFile, const String& logFile);
    void outputLogHeader() const;
    void bindScripts();
    void unbindScripts();

    void queueGeometry();
    void onGUISheetChanged(WindowEventArgs& e);
    void fireChange(const String& event);

    MouseEventArgs mouseEvent(Window* target) const;
    MouseEventArgs mouseEventAtPointer() const;
    void beginTouch();
    bool takesModalInput(const Window& window) const;
    void restoreModalTarget();
    void openKeyboardFor(const Window* window) const;
    uint32_t keyCodeToSyskey(uint32_t scanCode, bool pressed);
    bool sendKey(uint32_t scanCode, void (Window::*handler)(KeyEventArgs&));

    std::unique_ptr<Logger> d_ownLogger;
    Renderer& d_renderer;
    ResourceProvider* d_resourceProvider;
    std::unique_ptr<XMLParser> d_ownXMLParser;
    XMLParser* d_xmlParser = nullptr;
    // Kept even when another codec is set, because the loader thread may still be using it.
    const std::unique_ptr<ImageCodec, void (*)(ImageCodec*)> d_ownImageCodec;
    ImageCodec* d_imageCodec;
    ScriptModule* d_scriptModule;
    bool d_scriptsBound = false;
    String d_termScriptName;
    static String d_defaultXMLParserName;
    static String d_defaultImageCodecName;
    std::unique_ptr<Managers> d_managers;
    IAdapter* d_adapter = nullptr;

    bool d_guiRedraw = false;
    Window* d_activeSheet = nullptr;
    Window* d_wndWithMouse = nullptr;
    Window* d_modalTarget = nullptr;
    std::list<String> d_modalHistory;  // names of earlier modal windows, the latest first
    Window* d_keyboardTarget = nullptr;
    Window* d_defaultKeyboardTarget = nullptr;
    Window* d_chatOutWindow = nullptr;

    uint32_t d_sysKeys = 0;
    // True from a press of the left button until a window gets the release, or until the touch is
    // cancelled.
    bool d_fingerDown = false;
    // One bit for each of the left and right shift, control and alt keys.
    uint32_t d_heldModifiers = 0;
    std::array<ClickTracker, MouseButtonCount> d_clickTrackers;
    double d_clickTimeout = DefaultSingleClickTimeout;
    double d_dblclickTimeout = DefaultMultiClickTimeout;
    Size d_dblclickSize = DefaultMultiClickAreaSize;
    bool d_generateMouseClickEvents = true;
    float d_mouseScalingFactor = 1;
    float d_dragOffsetX = 0;

    Font* d_defaultFont = nullptr;
    const Image* d_defaultMouseCursor = nullptr;
    const Image* d_MouseOnFlagImage = nullptr;
    const Image* d_ImageCountFrameImage = nullptr;
    Tooltip* d_defaultTooltip = nullptr;
    bool d_weOwnTooltip = false;
    CompnentTip* d_defaultCompnentTip = nullptr;
    RenderedStringParser* d_customRenderedStringParser = nullptr;
    int d_MaxEmotionID = 0;
    const Size d_designSize{1024, 768};
    bool d_fixWndSizeEnabled = true;
};

}  // namespace GUI
