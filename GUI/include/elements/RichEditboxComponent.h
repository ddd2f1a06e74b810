#pragma once

#include <memory>

#include "GUI/include/ColourRect.h"
#include "GUI/include/Event.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"

namespace GUI {

class GeometryBuffer;
class Image;
class RichEditboxComponent;

struct RichEditBoxCoponentEventArgs : EventArgs {
    explicit RichEditBoxCoponentEventArgs(RichEditboxComponent* which) : component(which) {}
    RichEditboxComponent* component;
};

// One piece of a rich edit box's content: a run of text, a link, an emoticon, an image or a line
// break. The box lays it out, draws it, edits it and writes it down through these operations alone.
//
// A place inside a component is an index from 0 to GetMaxIndex(): characters for text, before and
// after for everything else.
class RichEditboxComponent : public EventSet {
public:
    enum Kind {
        Text = 1,
        Picture = 2,
        BreakLine = 3,
        LinkText = 4,
        GoTo = 5,
        Emotion = 6,
        TipsLink = 7,
        NameLink = 8,  // and the links that recruit for a family
        ButtonImage = 9,
        Http = 11
    };
    using Ptr = std::unique_ptr<RichEditboxComponent>;

    static const String EventNamespace;  // "RichEditboxComponent"
    static const String EventMouseButtonDown;
    static const String EventGuideEnd;
    static const String EventMouseEnter;
    static const String EventMouseLeave;

    Kind GetType() const { return d_kind; }
    const Rect& getPadding() const { return d_padding; }
    void setPadding(const Rect& padding) { d_padding = padding; }
    bool isMouseOn() const { return d_mouseOn; }
    int64_t GetUserData() const { return d_userData; }
    void SetUserData(int64_t data) { d_userData = data; }
    float GetLineSpace() const { return d_lineSpace; }
    void SetLineSpace(float pixels) { d_lineSpace = pixels; }
    void SetGuideEnd(bool setting) { d_guide = setting; }

    // --- Layout
    virtual Size getPixelSize() const { return {0, d_lineSpace}; }
    virtual Size getDrawPixelSize() const { return getPixelSize(); }
    virtual bool canSplit() const { return false; }
    // Keeps what fits the width and answers the rest; whole words only, unless a word is all there
    // is.
    virtual Ptr split(float, bool) { return nullptr; }
    virtual Ptr clone() const { return nullptr; }
    virtual size_t getSpaceCount() const { return 0; }
    virtual bool isOnlySpace() const { return false; }
    virtual bool isTextType() const { return false; }

    // --- Drawing
    virtual void draw(GeometryBuffer&, const Vector2&, const ColourRect*, const Rect*, float, float,
                      bool) const {}
    virtual void DrawSelectFlag(GeometryBuffer& buffer, const Vector2& position,
                                const ColourRect* colours, const Rect* clip, const Image* brush,
                                size_t from, size_t to) const;
    virtual void DrawMouseOnFlag(GeometryBuffer& buffer, const Vector2& position,
                                 const ColourRect* colours, const Rect* clip) const;
    virtual bool updata(float) { return false; }  // seconds; true when it looks different now

    // --- Places inside it
    virtual size_t GetMaxIndex() const { return 1; }
    virtual size_t GetIndexByWidth(float x) const { return x > getPixelSize().d_width / 2; }
    virtual Size GetOffsetOfIndex(size_t index) const;
    virtual size_t GetCharCount() const { return 1; }
    virtual size_t GetCharNumByIndex(size_t) const { return 1; }
    // Where the caret goes when the component is split at a width; true when into the rest.
    virtual bool GetNewCaratPos(float, size_t index, size_t& newIndex) const {
        newIndex = index;
        return false;
    }

    // --- Editing. What cannot stay in one piece comes back as the part behind.
    virtual bool HandleBackSpace(size_t) { return true; }  // true: all of it goes
    virtual Ptr HandleChar(size_t, const String&, const ColourRect&, bool& merged) {
        merged = false;
        return nullptr;
    }
    virtual Ptr InsertComponent(size_t, RichEditboxComponent&) { return nullptr; }

    // --- As text
    virtual String GenerateParseText() const { return {}; }  // markup
    virtual String GeneratePureText(size_t, size_t) const { return {}; }

    // --- Touches; true when it handled them. Handlers may clear the box, and this with it.
    virtual bool isPushed() const { return false; }
    virtual bool onMouseButtonDown(MouseEventArgs& e);
    virtual bool onMouseButtonUp(MouseEventArgs&) { return false; }
    virtual void onMouseDoubleClicked(MouseEventArgs&) {}
    virtual void onMouseMove(MouseEventArgs&) {}
    virtual void onMouseEnter();
    virtual void onMouseLeave();

protected:
    explicit RichEditboxComponent(Kind kind) : d_kind(kind) {}
    RichEditboxComponent(const RichEditboxComponent& other)
        : EventSet(),
          d_kind(other.d_kind),
          d_padding(other.d_padding),
          d_lineSpace(other.d_lineSpace),
          d_guide(other.d_guide) {}

    Kind d_kind;
    Rect d_padding;
    bool d_mouseOn = false;
    int64_t d_userData = -1;
    float d_lineSpace = 0;
    bool d_guide = false;
};

}  // namespace GUI
