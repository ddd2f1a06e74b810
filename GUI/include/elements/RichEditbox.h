#pragma once

#include <vector>

#include "GUI/include/elements/RichEditboxComponents.h"
#include "GUI/include/Window.h"

namespace GUI {

class RichEditboxWindowRenderer;
class Scrollbar;

// Shows rich text, such as a chat, a notice or a description. The content is a list of components
// that are laid out in lines. A read-only box is scrolled with the finger and can hold thousands of
// lines. In other boxes the player can edit the text.
//
// Appended components become visible with Refresh(). Those that are appended while the box is
// locked become visible when the lock ends.
class RichEditbox : public Window {
public:
    using ComponentPtr = RichEditboxComponent::Ptr;

    // A position in the content. The end of one component and the start of the next are the same
    // place in the text.
    struct CaratPos {
        size_t component = 0;
        size_t index = 0;  // inside the component

        bool operator==(const CaratPos& p) const {
            return component == p.component && index == p.index;
        }
        bool operator!=(const CaratPos& p) const { return !(*this == p); }
        bool operator<(const CaratPos& p) const {
            return component < p.component || (component == p.component && index < p.index);
        }
    };

    struct LineInfo {
        size_t first;  // the index of its first component
        size_t count;
        Size size;
        float offset;  // from the top of the first line to the top of this one
        float widest;  // the greatest width of this line and all lines above it
    };

    enum AcceptMode { EnterAccepts, EnterBreaksLine, EnterBreaksWrappedLine };

    static inline const String EventNamespace{"RichEditbox"};
    static inline const String WidgetTypeName{"GUI/RichEditbox"};
    static inline const String EventReadOnlyChanged{"ReadOnlyChanged"};
    static inline const String EventWordWrapModeChanged{"WordWrapModeChanged"};
    static inline const String EventMaximumTextLengthChanged{"MaximumTextLengthChanged"};
    static inline const String EventCaratMoved{"CaratMoved"};
    static inline const String EventTextSelectionChanged{"TextSelectionChanged"};
    static inline const String EventEditboxFullEvent{"EditboxFullEvent"};
    static inline const String EventVertScrollbarModeChanged{"VertScrollbarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollbarModeChanged"};
    static inline const String EventTextAccepted{"TextAccepted"};
    static inline const String EventUpKeyDown{"UpKeyDown"};
    static inline const String EventDownKeyDown{"DownKeyDown"};

    RichEditbox(const String& type, const String& name);

    // --- Settings
    bool isReadOnly() const { return d_readOnly; }
    void setReadOnly(bool setting);
    bool hasInputFocus() const { return !d_readOnly; }
    bool isWordWrapped() const { return d_wordWrap; }
    void setWordWrapping(bool setting);
    size_t getMaxTextLength() const { return d_maxTextLength; }
    void setMaxTextLength(size_t characters);
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScrollbar; }
    void setShowVertScrollbar(bool setting);
    bool isBackGroundEnabled() const { return d_backgroundEnabled; }
    void SetBackGroundEnable(bool setting);
    const Image* getSelectionBrushImage() const { return d_selectionBrush; }
    void setSelectionBrushImage(const Image* image);
    // The colour of the carat and of characters from onCharacter(). InsertText() uses white.
    const ColourRect& GetColourRect() const { return d_colours; }
    void SetColourRect(const ColourRect& colours);
    float getLineSpace() const { return d_lineSpace; }
    // Applies only to components that are appended later.
    void setLineSpace(float pixels) { d_lineSpace = pixels; }
    void setMaxLineCount(size_t lines) { d_maxLines = lines; }  // 0 counts as 1
    void setAcceptMode(AcceptMode mode) { d_acceptMode = mode; }
    void setClickPassThrough(bool setting) { d_passClicksThrough = setting; }
    void setAutoEmotionScale(bool setting) { d_autoEmotionScale = setting; }
    const Vector2& GetEmotionScale() const { return d_emotionScale; }

    // Settings that other code can assign directly. A new value becomes visible at the next layout
    // or drawing.
    float d_textAreaBottomInset = 0;
    bool d_hideVertScrollbar = true;
    bool d_centreVertically = false;
    bool d_centreHorizontally = false;
    bool d_textBorder = false;
    float d_textOffsetY = 0;
    // Draws a bar behind each line. A press beside a line's content acts on the line's first link
    // text.
    bool d_lineBrushMode = false;

    // --- Appending. While the box is locked, new components wait in a list.
    void AppendText(const String& text, const ColourRect& colours = ColourRect(0xFFFFFFFF),
                    bool bordered = false, const colour& borderColour = colour(0xFF000000));
    void AppendBreak();
    void AppendImage(const String& imageset, const String& image);
    void AppendImage(const Image* image, int64_t data, int number);
    void AppendLinkText(const String& text, const ColourRect& colours);
    void AppendGoToText(const String& text, const ColourRect& colours);
    void AppendNameLink(int64_t roleId, const String& name);
    void AppendTipsLink(const String& text, const String& fontName, const TipsLinkInf& object);
    void AppendFamilyRecruit(const FamilyRecruitInf& family);
    void AppendEmotion(int id);
    // Texts that players have typed must pass through escapeMarkup() before they become part of the
    // markup. With `filter`, the System's d_CheckShiedFunc can replace words in the plain texts,
    // but not in links.
    void AppendParseText(const String& markup, bool filter = false);
    void AddRefreshComponent(ComponentPtr component);
    void AddComponent(ComponentPtr component);  // is shown after the next format()
    void Refresh();
    void Clear();  // does nothing while the box is locked

    // --- Layout
    void format();
    void formatText() { format(); }
    Rect getTextRenderArea() const;  // relative to the window; throws without a renderer
    // The origin of the text's coordinates, as a position in the window. It depends on centring and
    // scrolling.
    Vector2 GetTextOrigin() const;
    const std::vector<ComponentPtr>& GetComponents() const { return d_content; }
    const std::vector<LineInfo>& GetLines() const { return d_lines; }
    Size GetExtendSize() const;
    size_t GetLineCount() const { return d_lines.size(); }
    Size GetLineSize(size_t line) const;
    float GetLineVertOffset(size_t line) const;
    int GetLineIndexByComponent(size_t component) const;  // -1 if it is in no line
    Vector2 GetLineScreenPos(size_t line) const;
    size_t GetCpnLineIndex(const RichEditboxComponent* component) const;
    Vector2 GetCpnScreenPos(const RichEditboxComponent* component) const;
    RichEditboxComponent* GetFirstLinkTextCpn() const;
    bool isPushedLine(size_t line) const;

    // --- Emoticons. In a read-only box, only the visible ones are animated.
    size_t GetEmotionNum() const;
    void GetAllEmotionID(std::vector<int>& ids) const;
    size_t GetEmotionLineNum() const;
    static Vector2 GetEmotionScaleByLineNum(size_t emotionLines, size_t lines);
    void SetAllEmotionScale(const Vector2& scale);
    void RefreshUpdateCpnList(size_t first, size_t last);

    // --- Scrolling
    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;
    void HandleTop();
    void HandleEnd();
    // Switches on the scroll lock of a read-only box: while the user reads older lines, new content
    // is held back, so that the text stays still. It appears when he scrolls to the end, or when it
    // has waited for `seconds` since he last scrolled.
    void SetSrollBarLockTime(float seconds);
    bool isLocked() const { return d_locked; }
    void SetLockState(bool lock);
    // While this is set, the lock ends neither with time nor when the user scrolls to the end.
    void setKeepLocked(bool setting) { d_keepLocked = setting; }

    // --- Carat and selection
    const CaratPos& getCaratPos() const { return d_carat; }
    void setCaratPos(const CaratPos& position);
    void SetCaratEnd();
    bool isCaratOnEnd() const;
    bool isCaratOnAllTop() const { return d_carat == CaratPos(); }
    bool isPosValid(const CaratPos& position) const;
    Vector2 GetCaratDrawPos() const;
    const CaratPos& getSelectionStartPos() const { return d_selectionStart; }
    const CaratPos& getSelectionEndPos() const { return d_selectionEnd; }
    void setSelection(const CaratPos& start, const CaratPos& end);
    void clearSelection();
    // In code units; an image or an emoticon counts as 1. The number can be wrong if the selection
    // does not begin and end in texts.
    size_t getSelectionLength() const;
    // The selected part of a component. False for a component outside the selection.
    bool GetSelectDrawPos(size_t component, size_t& from, size_t& to) const;

    // --- Editing at the carat
    void InsertText(const String& text) override;
    void InsertTextInCarat(const String& text, const ColourRect& colours);
    void InsertComponentInCarat(const ComponentPtr& component, bool checkLength);
    void InsertLinkTextInCarat(const String& text, const ColourRect& colours);
    void InsertGoToTextInCarat(const String& text, const ColourRect& colours);
    void InserEmotionInCarat(int id);
    void InsertImageInCarat(const Image* image);
    void InsertNameLinkInCarat(int64_t roleId, const String& name, int colourType);
    void InsertTipsLinkInCarat(const String& text, const String& fontName,
                               const TipsLinkInf& object, const ColourRect& colours);
    void InsertFamilyRecruitInCarat(const FamilyRecruitInf& family);
    void DeleteSelectText();
    void handleBackspace();
    void handleDelete();
    // These move the carat by one position. With Shift, the selection is extended or reduced to the
    // new position. Otherwise it is cleared.
    void handleCharLeft(uint32_t sysKeys) { moveCarat(getPositionLeft(), sysKeys); }
    void handleCharRight(uint32_t sysKeys) { moveCarat(getPositionRight(), sysKeys); }
    // The number of code units before the next whitespace, but at least 1; 0 at the end of the
    // text.
    static size_t getNextTokenLength(const String& text, size_t start);
    size_t GetCharCount() const { return d_charCount; }
    void HandleCopyToClipBord() const;
    void HandlePasteFromClipBord();

    // --- Conversion to text
    String GenerateParseText(bool wrap) const;  // markup; wrap: inside a <content> element
    String GetPureText() const;                 // the text of the components of type Text
    String GenerateAreaPureText(const CaratPos& start, const CaratPos& end) const;
    String GenerateSelectPureText() const;
    // Copies the objects of the tips links into the elements that `objects` already has. Further
    // links are left out.
    void ParseTipsLinkInf(std::vector<TipsLinkInf>& objects) const;
    size_t GetTipsLinkCount() const;
    size_t GetTipsNameIndex(const String& name) const;
    bool isOnlySpace() const;

    // --- The content at a point of the screen
    CaratPos getComponentInfFromPosition(const Vector2& point) const;
    bool GetLineByPos(size_t& line, const Vector2& textPoint) const;
    ComponentPtr GetComponentByPos(const Vector2& point) const;
    ComponentPtr GetLinkTextOnPos(const Vector2& point) const;
    void UpdataMouseOnComponent();

    void initialiseComponents() override;
    void onCaptureLost(WindowEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseWheel(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override;
    using Window::onMouseSlide;
    virtual void onMouseSlide(MouseEventArgs& e);
    void onKeyDown(KeyEventArgs& e) override;
    void onKeyUp(KeyEventArgs& e) override;
    void onCharacter(KeyEventArgs& e) override;

protected:
    void onSized(WindowEventArgs& e) override;
    void onTextChanged(WindowEventArgs& e) override;
    virtual void onTextAcceptedEvent(WindowEventArgs& e);
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "RichEditbox" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "RichEditbox"; }

private:
    class Flow;
    enum Extent { WhatIsNew, Everything };

    void fire(const String& event);
    void add(ComponentPtr component, std::vector<ComponentPtr>& list);
    void showNewest();

    // --- Layout and scrolling
    void layOut(Extent extent);
    void stackLines(size_t from);
    void CheckLineCount();
    void changeEmotionScale(const Vector2& scale);
    void updateEmotionsIn(size_t first, size_t last);
    void configureScrollbars();
    void forgetStartLine() const;
    bool handleScrollChanged(const EventArgs& e);
    void updateScrollLock(float elapsed);

    // --- Finding components and positions
    template <class Test> ComponentPtr findInLine(size_t line, Test test) const;
    size_t indexOf(const RichEditboxComponent* component) const;
    float getWidthBefore(size_t component) const;
    Vector2 getScrollOffset() const;
    Vector2 toTextSpace(const Vector2& screenPoint) const;
    ComponentPtr getPressed(const Vector2& screenPoint) const;
    void setHoverComponent(const ComponentPtr& component);

    // --- Editing
    CaratPos endOf(size_t component) const;
    CaratPos endBefore(size_t component) const;
    CaratPos nearestValid(const CaratPos& position) const;
    CaratPos getPositionRight() const;
    CaratPos getPositionLeft() const;
    void moveCarat(const CaratPos& position, uint32_t sysKeys);
    bool hasSelection() const { return d_selectionStart != d_selectionEnd; }
    size_t getRoom() const;
    void placeAtCarat(const ComponentPtr& component);
    void eraseSelection();
    void eraseBeforeCarat();
    void eraseComponents(size_t first, size_t behind);
    void handleEnter();
    void textChanged();
    void convertEmotionCodes(bool force);
    void convertPendingEmotionCode();
    void replaceByEmotion(size_t component, size_t from, size_t to, int id);

    bool d_readOnly = false;
    bool d_wordWrap = true;
    size_t d_maxTextLength = 0x7FFFFFFF;
    bool d_forceVertScrollbar = false;
    bool d_backgroundEnabled = true;
    const Image* d_selectionBrush = nullptr;
    ColourRect d_colours{colour(0xFFFFFFFF)};
    float d_lineSpace = 1;
    size_t d_maxLines = 99999;
    AcceptMode d_acceptMode = EnterAccepts;
    bool d_passClicksThrough = false;
    bool d_autoEmotionScale = false;
    Vector2 d_emotionScale{1, 1};

    std::vector<ComponentPtr> d_content;
    std::vector<ComponentPtr> d_refreshList;  // appended, but not visible before Refresh()
    std::vector<ComponentPtr> d_waitList;     // appended while the box was locked
    std::vector<LineInfo> d_lines;
    std::vector<size_t> d_updateList;  // indexes of the emoticons that updateSelf() animates

    bool d_locked = false;
    bool d_keepLocked = false;
    bool d_scrollLockEnabled = false;
    float d_scrollLockTime = 30;
    float d_scrollLockTimer = -1;  // seconds; stopped while negative

    CaratPos d_carat;
    CaratPos d_selectionStart;
    CaratPos d_selectionEnd;
    CaratPos d_selectionAnchor;
    bool d_selecting = false;
    size_t d_charCount = 0;
    bool d_enterHeld = false;
    bool d_emotionCodePending = false;  // the typed code of an emoticon may get another digit
    std::weak_ptr<RichEditboxComponent> d_hoverComponent;
};

}  // namespace GUI
