#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "GUI/include/ColourRect.h"
#include "GUI/include/Event.h"
#include "GUI/include/PropertySet.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/UDim.h"
#include "GUI/include/Vector2.h"
#include "GUI/include/Vector3.h"
#include "GUI/include/WindowRef.h"

namespace GUI {

namespace Gesture {
class GUIGestureRecognizerManager;
}

class Font;
class GeometryBuffer;
class Image;
class RenderedString;
class RenderedStringParser;
class RenderingSurface;
class RenderingWindow;
class Tooltip;
class WidgetLookFeel;
class WindowRenderer;
class XMLSerializer;
struct RenderingContext;

enum class HorizontalAlignment { Left, Centre, Right };
enum class VerticalAlignment { Top, Centre, Bottom };
enum class WindowAlignType { None, Right, Below, Left, Above };

// Base class of all widgets: a named rectangle in the tree of windows, with a text, properties,
// events, and usually a renderer that draws it.
//
// Only the WindowManager creates and destroys windows. It keeps a destroyed window in memory until
// the frame has been drawn, so a handler may destroy the window whose event it handles. Main thread
// only.
class Window : public PropertySet, public EventSet {
public:
    static const String EventNamespace;  // "Window"
    // "__auto_". A window whose name contains it counts as a part that a widget or its look has
    // created.
    static const String AutoWidgetNameSuffix;
    static const String TooltipNameSuffix;

    static const String EventWindowUpdated;
    static const String EventParentSized;
    static const String EventSized;
    static const String EventMoved;
    static const String EventTextChanged;
    static const String EventFontChanged;
    static const String EventAlphaChanged;
    static const String EventIDChanged;
    static const String EventActivated;
    static const String EventDeactivated;
    static const String EventShown;
    static const String EventHidden;
    static const String EventEnabled;
    static const String EventDisabled;
    static const String EventClippedByParentChanged;
    static const String EventDestroyedByParentChanged;
    static const String EventInheritsAlphaChanged;
    static const String EventAlwaysOnTopChanged;
    static const String EventTopMostChanged;
    static const String EventInputCaptureGained;
    static const String EventInputCaptureLost;
    static const String EventRenderingStarted;
    static const String EventRenderingEnded;
    static const String EventChildAdded;
    static const String EventChildRemoved;
    static const String EventDestructionStarted;
    static const String EventZOrderChanged;
    static const String EventDragDropItemEnters;
    static const String EventDragDropItemLeaves;
    static const String EventDragDropItemDropped;
    static const String EventVerticalAlignmentChanged;
    static const String EventHorizontalAlignmentChanged;
    static const String EventWindowRendererAttached;
    static const String EventWindowRendererDetached;
    static const String EventRotated;
    static const String EventNonClientChanged;
    static const String EventTextParsingChanged;
    static const String EventMouseEnters;
    static const String EventMouseLeaves;
    static const String EventMouseMove;
    static const String EventMouseWheel;
    static const String EventMouseButtonDown;
    static const String EventMouseButtonUp;
    static const String EventMouseClick;
    static const String EventMouseDoubleClick;
    static const String EventMouseTripleClick;
    static const String EventLongPress;
    static const String EventSlide;
    static const String EventDrag;
    static const String EventKeyDown;
    static const String EventKeyUp;
    static const String EventCharacterKey;
    static const String EventDieTimeTick;
    static const String EventDisplaySizeChange;
    static const String EventAlignWindowMoved;
    static const String EventGuideEnd;
    static const String EventScreenAreaChange;
    static const String EventCreateWndEffectBegin;
    static const String EventCreateWndEffectEnd;
    static const String EventCloseWndEffectBegin;
    static const String EventCloseWndEffectEnd;
    static const String EventFlyToTargetPosition;

    Window(const String& type, const String& name);
    ~Window() override;

    // --- Identity
    const String& getName() const { return d_name; }
    const String& getType() const { return d_mappedType.empty() ? d_type : d_mappedType; }
    const String& getFactoryType() const { return d_type; }
    bool testClassName(const String& className) const { return testClassName_impl(className); }
    uint32_t getID() const { return d_ID; }
    void setID(uint32_t ID);
    bool isAutoWindow() const { return d_autoWindow; }
    void rename(const String& newName);
    void* getUserData() const { return d_userData; }
    void setUserData(void* data) { d_userData = data; }
    const String& getUserString(const String& name) const;
    bool isUserStringDefined(const String& name) const { return d_userStrings.count(name) != 0; }
    void setUserString(const String& name, const String& value) { d_userStrings[name] = value; }

    const EventMap& getEventIterator() const { return EventSet::getIterator(); }
    const std::vector<Property*>& getPropertyIterator() const { return PropertySet::getIterator(); }

    // --- Creation and destruction
    // Asks the WindowManager to destroy the window. The manager then calls this again.
    virtual void destroy();
    bool isDestructionStarted() const { return d_destructionStarted; }
    const std::shared_ptr<Window*>& getReference();  // shared by all WindowRefs to this window
    // Widgets override this to set up the children that their look has created.
    virtual void initialiseComponents() {}
    virtual void beginInitialisation() { d_initialising = true; }
    virtual void endInitialisation() { d_initialising = false; }
    bool isInitialising() const { return d_initialising; }
    virtual void cleanupChildren();
    virtual void cleanupNonAutoChildren();
    // Removes all subscribers to events of this window and of its descendants.
    void cleanupAllEvent();
    bool isDestroyedByParent() const { return d_destroyedByParent; }
    void setDestroyedByParent(bool setting);

    // --- Parent and children
    Window* getParent() const { return d_parent; }
    size_t getChildCount() const { return d_children.size(); }
    Window* getChildAtIdx(size_t idx) const { return d_children[idx]; }
    const std::vector<Window*>& getChildren() const { return d_children; }  // in order of adding
    const std::vector<Window*>& getDrawList() const { return d_drawList; }  // back to front
    bool isExistNonAutoChildren() const;
    void addChildWindow(Window* window);
    void addChildWindow(const String& name);
    void removeChildWindow(Window* window);
    void removeChildWindow(const String& name);
    void removeChildWindow(uint32_t ID);
    bool isChild(const String& name) const;
    bool isChild(uint32_t ID) const;
    bool isChild(const Window* window) const;
    bool isChildRecursive(uint32_t ID) const;
    Window* getChild(const String& name) const;  // throws when there is none
    Window* getChild(uint32_t ID) const;
    Window* getChildRecursive(const String& name) const;  // null when there is none
    Window* getChildRecursive(uint32_t ID) const;
    bool isAncestor(const String& name) const;
    bool isAncestor(uint32_t ID) const;
    bool isAncestor(const Window* window) const;
    Window* getRootWindow();
    Window* getActiveChild();
    Window* getActiveSibling();
    Window* getEscCloseWindow();
    void setEscClose(bool setting) { d_escClose = setting; }
    bool isEscClose() const { return d_escClose; }

    // --- Drawing order and activation
    void moveToFront() { moveToFront_impl(false); }
    void moveToBack();
    bool isTopOfZOrder() const;
    bool isAlwaysOnTop() const { return d_alwaysOnTop; }
    void setAlwaysOnTop(bool setting);
    bool isTopMost() const { return d_topMost; }
    void setTopMost(bool setting);  // applies to the whole dialog around the window
    void setAlwaysOnBottom(bool setting);
    bool isZOrderingEnabled() const { return d_zOrderingEnabled; }
    void setZOrderingEnabled(bool setting) { d_zOrderingEnabled = setting; }
    bool isRiseOnClickEnabled() const { return d_riseOnClick; }
    void setRiseOnClickEnabled(bool setting) { d_riseOnClick = setting; }
    void activate();
    void deactivate();
    bool isActive() const;

    // --- Enabled and visible
    void setEnabled(bool setting);
    void enable() { setEnabled(true); }
    void disable() { setEnabled(false); }
    bool isDisabled(bool localOnly = false) const;
    void setVisible(bool setting);
    void show() { setVisible(true); }
    void hide() { setVisible(false); }
    bool isVisible(bool localOnly = false) const;
    void setDrawIt(bool setting) { d_drawIt = setting; }
    void OnShiedUI();  // hides the window without an event; OnShowUI() undoes it
    void OnShowUI();
    void ShieAll();
    void ShowAll();
    void SetAllChildrenVis(bool setting);
    bool isAllChildrenShow() const;
    bool isAllChildrenHide() const;

    // --- Keyboard target
    // The foremost descendant that can get the keys or is an open drop list. Null if there is none.
    Window* GetKeyBoardTargetWnd();
    Window* findKeyboardTarget();  // searches this window too, after its descendants
    Window* geKeyboardTargetChild();
    bool isInputFocus() const;
    // Returns the child that the Tab key activates next. `order` is the tab order of the edit box
    // that has the keyboard now.
    Window* GetNextEditBox(int order);
    bool isInChatOutWnd() const;
    bool isAcceptKeyboardInput() const { return d_acceptsKeyboardInput; }

    // --- Area, in fractions of the parent plus pixels. The smallest and the largest size are in
    // fractions of the display.
    const URect& getArea() const { return d_area; }
    const UVector2& getPosition() const { return d_area.d_min; }
    const UDim& getXPosition() const { return d_area.d_min.d_x; }
    const UDim& getYPosition() const { return d_area.d_min.d_y; }
    UVector2 getSize() const { return d_area.getSize(); }
    UDim getWidth() const { return d_area.getWidth(); }
    UDim getHeight() const { return d_area.getHeight(); }
    const UVector2& getMinSize() const { return d_minSize; }
    const UVector2& getMaxSize() const { return d_maxSize; }
    const Size& getPixelSize() const { return d_pixelSize; }
    Size getParentPixelSize() const;
    float getParentPixelWidth() const { return getParentPixelSize().d_width; }
    float getParentPixelHeight() const { return getParentPixelSize().d_height; }
    void setArea(const UDim& x, const UDim& y, const UDim& width, const UDim& height);
    void setArea(const UVector2& position, const UVector2& size);
    void setArea(const URect& area);
    void setPosition(const UVector2& position);
    void setXPosition(const UDim& x);
    void setYPosition(const UDim& y);
    void setSize(const UVector2& size);
    void setWidth(const UDim& width);
    void setHeight(const UDim& height);
    void setMinSize(const UVector2& size);
    void setMaxSize(const UVector2& size);
    HorizontalAlignment getHorizontalAlignment() const { return d_horzAlign; }
    VerticalAlignment getVerticalAlignment() const { return d_vertAlign; }
    void setHorizontalAlignment(HorizontalAlignment alignment);
    void setVerticalAlignment(VerticalAlignment alignment);
    bool isClippedByParent() const { return d_clippedByParent; }
    void setClippedByParent(bool setting);
    bool isNonClientWindow() const { return d_nonClient; }
    void setNonClientWindow(bool setting);

    // Rectangles on the screen. Those that are returned by reference are computed on demand, and
    // cached until the window's area or clipping changes.
    const Rect& getUnclippedOuterRect() const;
    const Rect& getUnclippedInnerRect() const;
    const Rect& getUnclippedRect(bool inner) const {
        return inner ? getUnclippedInnerRect() : getUnclippedOuterRect();
    }
    const Rect& getOuterRectClipper() const;
    const Rect& getInnerRectClipper() const;
    const Rect& getClipRect(bool nonClient = false) const {
        return nonClient ? getOuterRectClipper() : getInnerRectClipper();
    }
    const Rect& getHitTestRect() const;
    Rect getParentElementClipIntersection(const Rect& area) const;
    void notifyScreenAreaChanged(bool recursive);
    void notifyClippingChanged();
    float GetWidthClip() const { return d_widthClip; }
    void SetWidthClip(float factor);
    // For a child of the root window: whether FixWndSize() adapts it to the size of the display.
    bool isDisplaySizeChangePosEnabled() const { return d_displaySizeChangePosEnabled; }
    void setDisplaySizeChangePosEnabled(bool setting) { d_displaySizeChangePosEnabled = setting; }

    virtual bool isHit(const Vector2& position, bool allowDisabled = false) const;
    Window* getChildAtPosition(const Vector2& position) const;
    Window* getTargetChildAtPosition(const Vector2& position, bool allowDisabled = false) const;
    Vector2 getUnprojectedPosition(const Vector2& position) const;

    Vector2 GetScreenPos() const;
    Vector2 GetScreenPosOfCenter() const;
    float GetXOffset() const;
    float GetYOffset() const;
    Vector2 GetTopLeftPosOnParent() const;
    void CenterInParent();
    void SetWndCenterInParentXPos(float x);
    void SetWndCenterInParentYPos(float y);
    void MoveToHorzCenter();
    void MoveToVertCenter();
    void SetInParentCenter(bool setting);
    void FixWndSize(float xFactor, float yFactor);
    void CheckWndPos();
    void CheckLeftTopPos();
    void offsetPixelPosition(const Vector2& offset);
    void SetAlignWindow(Window* window, WindowAlignType placement);
    void RefreshAlignWindowPos();
    // Adapts the dialogs in this root window to a new size of the display. factor: new size / old
    // size
    void onDisplaySizeChange(const Vector2& factor);
    // Adapts this window to a new size of the display.
    void onDisplaySizeChangeImpl(const Vector2& factor);
    bool isMouseOnThisWnd() const;

    // --- Drawing
    void render();
    void invalidate(bool recursive = false);
    void invalidateRenderingSurface();
    GeometryBuffer& getGeometryBuffer() { return *d_geometry; }
    void getRenderingContext(RenderingContext& context) const;
    virtual void getRenderingContext_impl(RenderingContext& context) const;
    RenderingSurface* getRenderingSurface() const { return d_surface; }
    RenderingSurface& getTargetRenderingSurface() const;
    void setRenderingSurface(RenderingSurface* surface);
    bool isUsingAutoRenderingSurface() const { return d_autoRenderingWindow; }
    void setUsingAutoRenderingSurface(bool setting);
    float getAlpha() const { return d_alpha; }
    float getEffectiveAlpha() const;
    void setAlpha(float alpha);
    bool inheritsAlpha() const { return d_inheritsAlpha; }
    void setInheritsAlpha(bool setting);
    const Vector3& getRotation() const { return d_rotation; }
    void setRotation(const Vector3& rotation);
    const Vector3& getScale() const { return d_scale; }
    void setScale(const Vector3& scale);
    float GetClickAniScale() const { return d_clickAniScale; }
    void SetClickAniScale(float scale);
    void SetTextBoder(bool setting);
    void SetTextBorderColour(const ColourRect&) {}

    // --- Text and font
    const String& getText() const { return d_text; }
    const String& getTextVisual() const { return d_text; }
    virtual void setText(const String& text, uint32_t colour = 0, bool fireEvent = true);
    void insertText(const String& text, size_t position);
    void appendText(const String& text);
    void SetTextColor(uint32_t colour, const String& text);
    // Called with a text such as a word from the phone's keyboard. Edit boxes insert it.
    virtual void InsertText(const String&) {}
    virtual const RenderedString& getRenderedString() const;
    virtual RenderedStringParser& getRenderedStringParser() const;
    RenderedStringParser* getCustomRenderedStringParser() const { return d_customStringParser; }
    void setCustomRenderedStringParser(RenderedStringParser* parser);
    bool isTextParsingEnabled() const { return d_textParsingEnabled; }
    void setTextParsingEnabled(bool setting);
    Font* getFont(bool useDefault = true) const;
    void setFont(Font* font);
    void setFont(const String& name);

    // --- Renderer and look
    WindowRenderer* getWindowRenderer() const { return d_windowRenderer.get(); }
    const String& getWindowRendererName() const;
    void setWindowRenderer(const String& name);
    const String& getLookNFeel() const { return d_lookName; }
    const WidgetLookFeel* findLook() const;  // null without a look
    // The look that gave the window its children and properties. findLook() may return a newer one.
    const WidgetLookFeel* getGivenLook() const { return d_givenLook.get(); }
    virtual void setLookNFeel(const String& look);
    void setMappedType(const String& type) { d_mappedType = type; }
    void setSkinType(const String& type, const String& rendererType);
    virtual void performChildWindowLayout();

    // --- Input
    static Window* getCaptureWindow() { return d_captureWindow; }
    static void clearCaptureWindow() { d_captureWindow = nullptr; }  // fires no event
    bool captureInput();  // false if the window is not active
    void releaseInput();
    bool isCapturedByThis() const { return d_captureWindow == this; }
    bool restoresOldCapture() const { return d_restoreOldCapture; }
    void setRestoreCapture(bool setting);
    bool distributesCapturedInputs() const { return d_distCapturedInputs; }
    void setDistributesCapturedInputs(bool setting) { d_distCapturedInputs = setting; }
    bool isMousePassThroughEnabled() const { return d_mousePassThroughEnabled; }
    void setMousePassThroughEnabled(bool setting) { d_mousePassThroughEnabled = setting; }
    void setAllChildrenMousePassThroughEnabled(bool setting);
    bool isParentMousePassThroughEnabled() const;
    bool wantsMultiClickEvents() const { return d_wantsMultiClicks; }
    void setWantsMultiClickEvents(bool setting) { d_wantsMultiClicks = setting; }
    bool isMouseAutoRepeatEnabled() const { return d_autoRepeat; }
    void setMouseAutoRepeatEnabled(bool setting);
    float getAutoRepeatDelay() const { return d_repeatDelay; }
    float getAutoRepeatRate() const { return d_repeatRate; }
    void setAutoRepeatDelay(float seconds) { d_repeatDelay = seconds; }
    void setAutoRepeatRate(float seconds) { d_repeatRate = seconds; }
    const Image* getMouseCursor(bool = true) const { return nullptr; }

    void EnableDrag(bool setting);
    void EnableLongPress(bool setting);
    void subscriberEventDrag(const SubscriberSlot& slot);
    void subscriberEventLongPress(const SubscriberSlot& slot);
    Gesture::GUIGestureRecognizerManager& getGestureRecognizerManager() { return *d_gestures; }
    void OnRightButtonClose();
    bool isDragMoveEnabled() const { return d_dragMoveEnabled; }
    void setDragMoveEnabled(bool setting) { d_dragMoveEnabled = setting; }

    // Whether a gesture has handled the last release of a mouse button. Such a release is no click.
    bool isMouseUpTakenByGesture() const { return d_mouseUpTakenByGesture; }

    void setGuidePending(bool setting) { d_guidePending = setting; }
    bool isGuidePending() const { return d_guidePending; }

    // --- Tooltip
    Tooltip* getTooltip() const;
    void setTooltip(Tooltip* tooltip);
    void setTooltipType(const String& type);
    String getTooltipType() const;
    bool isUsingDefaultTooltip() const { return !d_customTip; }
    const String& getTooltipText() const;
    void setTooltipText(const String& text);
    bool inheritsTooltipText() const { return d_inheritsTipText; }
    void setInheritsTooltipText(bool setting) { d_inheritsTipText = setting; }

    // --- Drag and drop
    void notifyDragDropItemEnters(Window* item);
    void notifyDragDropItemLeaves(Window* item);
    void notifyDragDropItemDropped(Window* item);
    bool isDragDropTarget() const { return d_dragDropTarget; }
    void setDragDropTarget(bool setting) { d_dragDropTarget = setting; }

    // --- Update in each frame; effects of opening, closing, flying and flashing
    void update(float elapsed);
    void BeginCreateEffect();
    void BeginCloseEffect();
    void EndCreateEffect();
    void EndCloseEffect();
    int getCreateEffectType() const { return d_createEffectType; }
    int getCloseEffectType() const { return d_closeEffectType; }
    void setCreateEffectType(int type) { d_createEffectType = type; }
    void setCloseEffectType(int type) { d_closeEffectType = type; }
    void FlyToScreenPoint(const Vector2& point, float duration);
    void FlyToWndCenter(const Window& window, float duration);
    void FlyFromPointToWndCenter(const Vector2& point, const Window& window, float duration);
    // Moves the window's centre to the point where its last flight began.
    void MoveToStartFlyPoint() { placeCentreAt(d_flyStart); }
    void StartFlash(float rate);
    void StopFlash();
    bool isFlashing() const { return d_flashing; }
    // Destroys the window when it is four seconds old.
    void setAutoDestroy(bool setting) { d_autoDestroy = setting; }
    void setDieTime(float seconds);
    float getDieTime() const { return d_dieTime; }
    void setDieingState(bool setting) { d_dying = setting; }
    bool getDieingState() const { return d_dying; }

    // --- Modal state
    void setModalState(bool setting);
    bool getModalState() const;
    // Whether this window, or one that contains it, accepts input although another window is modal.
    bool isAllowModalState(bool = false) const;
    void setAllowModalStateClick(bool setting) { d_allowModalStateClick = setting; }
    void SetAllChildAlphaButModal(float alpha);
    bool isModalStateAfterShow() const { return d_modalStateAfterShow; }
    void setModalStateAfterShow(bool setting) { d_modalStateAfterShow = setting; }

    // --- Sounds that the dialog framework and some widgets play
    bool isSoundEnabled() const { return d_soundEnabled; }
    void setSoundEnabled(bool setting) { d_soundEnabled = setting; }
    const String& getSoundResource() const { return d_soundResource; }
    void setSoundResource(const String& name) { d_soundResource = name; }
    const String& getCloseSoundResource() const { return d_closeSoundResource; }
    void setCloseSoundResource(const String& name) { d_closeSoundResource = name; }

    // --- Writing the window as layout XML
    bool isWritingXMLAllowed() const { return d_allowWriteXML; }
    void setWritingXMLAllowed(bool setting) { d_allowWriteXML = setting; }
    virtual void writeXMLToStream(XMLSerializer& xml) const;
    void banPropertyFromXML(const Property& property);
    bool isPropertyBannedFromXML(const Property& property) const;
    bool isPropertyAtDefault(const Property& property) const;

    // --- Handlers that the System and other windows can call
    virtual void onMouseEnters(MouseEventArgs& e);
    virtual void onMouseLeaves(MouseEventArgs& e);
    virtual void onMouseMove(MouseEventArgs& e);
    virtual void onMouseWheel(MouseEventArgs& e);
    virtual void onMouseButtonDown(MouseEventArgs& e);
    virtual void onMouseButtonUp(MouseEventArgs& e);
    virtual void onMouseClicked(MouseEventArgs& e);
    virtual void onMouseDoubleClicked(MouseEventArgs& e);
    virtual void onMouseTripleClicked(MouseEventArgs& e);
    virtual bool onMouseSlide(Gesture::GUIGestureRecognizer* recognizer);
    virtual bool onMouseDrag(Gesture::GUIGestureRecognizer*) { return true; }
    virtual bool onLongPress(Gesture::GUIGestureRecognizer*) { return true; }
    virtual void onDragMove(const Vector2& offset);
    virtual void onKeyDown(KeyEventArgs& e);
    virtual void onKeyUp(KeyEventArgs& e);
    virtual void onCharacter(KeyEventArgs& e);
    virtual void onParentSized(WindowEventArgs& e, const Size& previousParentSize);
    virtual void onFontChanged(WindowEventArgs& e);
    virtual void onCaptureLost(WindowEventArgs& e);
    virtual void onActivated(ActivationEventArgs& e);
    virtual void onDeactivated(ActivationEventArgs& e);

protected:
    virtual void onSized(WindowEventArgs& e);
    virtual void onMoved(WindowEventArgs& e);
    virtual void onTextChanged(WindowEventArgs& e);
    virtual void onAlphaChanged(WindowEventArgs& e);
    virtual void onIDChanged(WindowEventArgs& e);
    virtual void onShown(WindowEventArgs& e);
    virtual void onHidden(WindowEventArgs& e);
    virtual void onEnabled(WindowEventArgs& e);
    virtual void onDisabled(WindowEventArgs& e);
    virtual void onClippingChanged(WindowEventArgs& e);
    virtual void onParentDestroyChanged(WindowEventArgs& e);
    virtual void onInheritsAlphaChanged(WindowEventArgs& e);
    virtual void onAlwaysOnTopChanged(WindowEventArgs& e);
    virtual void onTopMostChanged(WindowEventArgs& e);
    virtual void onCaptureGained(WindowEventArgs& e);
    virtual void onRenderingStarted(WindowEventArgs& e);
    void onRenderingEnded(WindowEventArgs& e);
    virtual void onZChanged(WindowEventArgs& e);
    virtual void onDestructionStarted(WindowEventArgs& e);
    virtual void onChildAdded(WindowEventArgs& e);
    virtual void onChildRemoved(WindowEventArgs& e);
    virtual void onDragDropItemEnters(DragDropEventArgs& e);
    virtual void onDragDropItemLeaves(DragDropEventArgs& e);
    virtual void onDragDropItemDropped(DragDropEventArgs& e);
    virtual void onVerticalAlignmentChanged(WindowEventArgs& e);
    virtual void onHorizontalAlignmentChanged(WindowEventArgs& e);
    virtual void onWindowRendererAttached(WindowEventArgs& e);
    virtual void onWindowRendererDetached(WindowEventArgs& e);
    virtual void onRotated(WindowEventArgs& e);
    virtual void onNonClientChanged(WindowEventArgs& e);
    virtual void onTextParsingChanged(WindowEventArgs& e);

    // Fires "GuideEnd" if the guide for new players waits for a press of this window.
    virtual void CheckGuideEnd(MouseButton button);

    virtual void updateSelf(float elapsed);
    virtual void drawSelf(const RenderingContext& context);
    virtual void queueGeometry(const RenderingContext& context);
    // Draws the content of a window that has no renderer. Trees and panel boxes have a renderer,
    // which calls this to draw the rows.
    virtual void populateGeometryBuffer() {}
    virtual bool testClassName_impl(const String& className) const { return className == "Window"; }
    virtual bool validateWindowRenderer(const String&) const { return true; }
    // An editable Editbox returns its place in the order of the Tab key.
    virtual std::optional<int> getTabOrder() const { return {}; }

    // False if the child is out of view, for example after scrolling. Such a child is not drawn and
    // gets no touches.
    virtual bool isChildInView(const Window&) const { return true; }

    virtual void addChild_impl(Window* window);
    virtual void removeChild_impl(Window* window);
    virtual void onZChange_impl();
    virtual bool moveToFront_impl(bool wasClicked);
    virtual Rect getUnclippedOuterRect_impl() const;
    virtual Rect getUnclippedInnerRect_impl() const;
    virtual Rect getOuterRectClipper_impl() const;
    virtual Rect getInnerRectClipper_impl() const;
    virtual Rect getHitTestRect_impl() const;

    // With topLeftSizing, the window moves only if its size changes too. So the opposite edge stays
    // in place when the user resizes the window by its left or top edge.
    void setArea_impl(const UVector2& position, const UVector2& size, bool topLeftSizing = false,
                      bool fireEvents = true);

    virtual int writePropertiesXML(XMLSerializer& xml) const;
    virtual int writeChildWindowsXML(XMLSerializer& xml) const;
    virtual bool writeAutoChildWindowXML(XMLSerializer& xml) const;

    // Only the widget's own class changes these, for example when the widget becomes read-only.
    bool d_acceptsKeyboardInput = false;
    bool d_dragMoveParticipant = false;
    bool d_handlesSlides = false;
    bool d_rightButtonCloseAllowed = true;

    String d_text;
    mutable bool d_renderedStringValid = false;

private:
    void addStandardProperties();
    static bool isBannedInAutoWindows(const String& property);
    String getNameSuffix() const;
    void setParent(Window* parent);
    void addWindowToDrawList(Window& window, bool atBack = false);
    void removeWindowFromDrawList(const Window& window);
    void putBackIntoParent();
    void showQuietly(bool setting);  // shows or hides without an event
    Window* findKeyboardTargetBelow();
    Window* findKeyboardTargetInBranch();
    bool isOnDisplay() const;
    bool holds(const Window* window) const;
    void refreshWindowUnderMouse();
    void refreshTargets();  // finds anew which windows get pointer and keyboard input
    void fire(const String& event, EventArgs& e);
    void fireAndRedraw(const String& event, EventArgs& e);

    // A rectangle that is computed on demand and then cached.
    struct CachedRect {
        Rect area;
        bool valid = false;
    };
    const Rect& cached(CachedRect& rect, Rect (Window::*workOut)() const) const;
    void forgetScreenArea();
    Rect getParentClipper() const;

    void renderTree();
    void markForRedraw(bool recursive = false);
    void bufferGeometry(const RenderingContext& context);
    void DrawModalStateEffect(float x, float y);
    void updateGeometryRenderSettings();
    void initialiseClippers(const RenderingContext& context);
    RenderingWindow* getRenderingWindow() const;  // null if it has none of its own
    RenderingWindow* needRenderingWindow(const char* setter, const char* purpose);
    void allocateRenderingWindow();
    void releaseRenderingWindow();
    void transferChildSurfaces();

    void updateAutoRepeat(float elapsed);
    void generateAutoRepeatEvent(MouseButton button);
    void notifyDragDrop(Window* item, void (Window::*handler)(DragDropEventArgs&));
    bool HandleDrag(const EventArgs& e);
    bool HandleLongPress(const EventArgs& e);

    void UpdateWndEffect(float elapsed);
    void UpdateCreateEffect(float elapsed);
    void UpdateCloseEffect(float elapsed);
    void UpdateFlyPos(float elapsed);
    void fly(const Vector2& start, const Vector2& end, float duration);
    void placeCentreAt(const Vector2& screenPoint);
    struct Slide;
    void placeOnSlide(const Slide& slide, float distance);
    void placeScaled(float scale);
    void endZoom();

    static Window* d_captureWindow;
    // Counts destroyed surfaces. If the number changes while a window draws itself, drawSelf() gets
    // the window's surface anew, because the old one may be gone.
    static inline uint32_t d_releasedSurfaces = 0;

    std::shared_ptr<Window*> d_reference;
    String d_type;
    String d_name;
    String d_mappedType;  // the type name from a scheme, such as GameLook/Label
    uint32_t d_ID = 0;
    void* d_userData = nullptr;
    std::map<String, String, String::FastLessCompare> d_userStrings;

    std::vector<Window*> d_children;
    std::vector<Window*> d_drawList;
    Window* d_parent = nullptr;

    bool d_autoWindow;
    bool d_initialising = false;
    bool d_destructionStarted = false;
    bool d_destroyedByParent = true;
    bool d_enabled = true;
    bool d_visible = true;
    bool d_drawIt = true;
    bool d_active = false;
    bool d_alwaysOnTop = false;
    bool d_topMost = false;
    bool d_alwaysOnBottom = false;
    bool d_riseOnClick = true;
    bool d_zOrderingEnabled = true;
    bool d_escClose = false;
    bool d_visibleBeforeShielding = true;

    URect d_area;
    Size d_pixelSize;
    Size d_previousPixelSize;
    UVector2 d_minSize;
    UVector2 d_maxSize{{1, 0}, {1, 0}};
    HorizontalAlignment d_horzAlign = HorizontalAlignment::Left;
    VerticalAlignment d_vertAlign = VerticalAlignment::Top;
    bool d_clippedByParent = true;
    bool d_nonClient = false;
    bool d_followsDisplaySize = false;
    bool d_displaySizeChangePosEnabled = true;
    bool d_centreInParent = false;
    float d_widthClip = 1;
    WindowRef<> d_alignedWindow;
    WindowAlignType d_alignment = WindowAlignType::None;
    mutable CachedRect d_outerRect, d_innerRect, d_outerClipper, d_innerClipper, d_hitTestRect;

    GeometryBuffer* d_geometry;
    RenderingSurface* d_surface = nullptr;
    bool d_autoRenderingWindow = false;
    bool d_needsRedraw = true;
    float d_alpha = 1;
    bool d_inheritsAlpha = true;
    Vector3 d_rotation;
    Vector3 d_scale{1, 1, 1};
    float d_clickAniScale = 1;
    bool d_borderedText = false;

    mutable std::unique_ptr<RenderedString> d_renderedString;
    RenderedStringParser* d_customStringParser = nullptr;
    bool d_textParsingEnabled = true;
    Font* d_font = nullptr;

    std::unique_ptr<WindowRenderer> d_windowRenderer;
    String d_lookName;
    std::shared_ptr<const WidgetLookFeel> d_givenLook;

    WindowRef<> d_oldCapture;
    bool d_restoreOldCapture = false;
    bool d_distCapturedInputs = false;
    bool d_mousePassThroughEnabled = false;
    bool d_wantsMultiClicks = false;
    bool d_autoRepeat = false;
    bool d_repeating = false;
    float d_repeatDelay = 0.3f;
    float d_repeatRate = 0.06f;
    float d_repeatElapsed = 0;
    MouseButton d_repeatButton = NoButton;
    std::unique_ptr<Gesture::GUIGestureRecognizerManager> d_gestures;
    bool d_mouseUpTakenByGesture = false;
    bool d_dragMoveEnabled = false;
    bool d_guidePending = false;

    String d_tooltipText;
    WindowRef<Tooltip> d_customTip;
    bool d_ownsCustomTip = false;
    bool d_inheritsTipText = false;
    bool d_dragDropTarget = true;

    float d_age = 0;
    float d_lifetime = 4;
    bool d_autoDestroy = false;
    float d_dieTime = 0;
    bool d_dying = false;
    bool d_flashing = false;
    float d_flashTime = 0;
    float d_flashRate = 1.5f;
    int d_effectState = 0;
    int d_createEffectType = 0;
    int d_closeEffectType = 0;
    float d_effectTime = 0;
    bool d_flying = false;
    Vector2 d_flyStart;
    Vector2 d_flyEnd;
    float d_flyDuration = 1;
    float d_flyTime = 0;
    bool d_allowModalStateClick = false;
    bool d_modalStateAfterShow = false;

    bool d_soundEnabled = false;
    String d_soundResource;
    String d_closeSoundResource;

    bool d_allowWriteXML = true;
    std::set<String, String::FastLessCompare> d_bannedXMLProperties;
};

}  // namespace GUI
