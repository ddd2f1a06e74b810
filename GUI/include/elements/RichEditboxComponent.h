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
// break. The box lays it out, draws it, edits it and converts it to text mostly through these
// functions.
//
// A position inside a component is an index from 0 to GetMaxIndex(). In a text it counts code
// units. In any other component, 0 is before it and 1 after it.
//
// Components are held by shared pointers. So if a handler of a touch clears the box, the touched
// component stays alive until the handler returns. Create components with std::make_shared.
class RichEditboxComponent : public EventSet,
                             public std::enable_shared_from_this<RichEditboxComponent> {
public:
    enum Kind {
        Text = 1,
        Picture = 2,
        BreakLine = 3,
        LinkText = 4,
        GoTo = 5,
        Emotion = 6,
        TipsLink = 7,
        NameLink = 8,  // also the links that recruit for a family
        ButtonImage = 9,
        Http = 11
    };
    using Ptr = std::shared_ptr<RichEditboxComponent>;

    static inline const String EventNamespace{"RichEditboxComponent"};
    static inline const String EventMouseButtonDown{"MouseButtonDown"};
    static inline const String EventGuideEnd{"GuideEnd"};
    static inline const String EventMouseEnter{"MouseEnter"};
    static inline const String EventMouseLeave{"MouseLeave"};

    Kind GetType() const { return d_kind; }
    const Rect& getPadding() const { return d_padding; }
    void setPadding(const Rect& padding) { d_padding = padding; }  // used by images and emoticons
    bool isMouseOn() const { return d_mouseOn; }
    int64_t GetUserData() const { return d_userData; }
    void SetUserData(int64_t data) { d_userData = data; }
    // Extra height of the component, which keeps the lines apart. getPixelSize() includes it.
    float GetLineSpace() const { return d_lineSpace; }
    void SetLineSpace(float pixels) { d_lineSpace = pixels; }
    void SetGuideEnd(bool setting) { d_guide = setting; }  // whether a press fires "GuideEnd"

    // --- Layout
    virtual Size getPixelSize() const { return {0, d_lineSpace}; }
    virtual Size getDrawPixelSize() const { return getPixelSize(); }
    virtual bool canSplit() const { return false; }
    // Only for components that can be split. Keeps the characters that fit into the width, and
    // returns a new component with the others.
    virtual Ptr split(float) { return nullptr; }
    virtual Ptr clone() const { return nullptr; }
    virtual size_t getSpaceCount() const { return 0; }
    virtual bool isOnlySpace() const { return false; }
    virtual bool isTextType() const { return false; }

    // --- Drawing. `verticalSpace` moves the component down by as many pixels.
    virtual void draw(GeometryBuffer&, const Vector2& /*position*/,
                      const ColourRect* /*modColours*/, const Rect* /*clip*/,
                      float /*verticalSpace*/, float /*spaceExtra*/, bool /*forceBorder*/) const {}
    virtual void DrawSelectFlag(GeometryBuffer& buffer, const Vector2& position,
                                const ColourRect& colours, const Rect* clip, const Image* brush,
                                size_t from, size_t to) const;
    void DrawMouseOnFlag(GeometryBuffer& buffer, const Vector2& position, const ColourRect& colours,
                         const Rect* clip) const;
    // Called with the elapsed seconds. Returns whether the component looks different now.
    virtual bool updata(float) { return false; }

    // --- Positions inside the component
    virtual size_t GetMaxIndex() const { return 1; }
    virtual size_t GetIndexByWidth(float x) const { return x > getPixelSize().d_width / 2; }
    virtual Size GetOffsetOfIndex(size_t index) const {
        return index == 0 ? Size() : getPixelSize();
    }
    virtual size_t GetCharCount() const { return 1; }
    virtual size_t GetCharNumByIndex(size_t) const { return 1; }
    // Call this before split(), with the same width. Computes the index that the carat will have,
    // and returns true if the carat will be in the second part.
    virtual bool GetNewCaratPos(float, size_t index, size_t& newIndex) const {
        newIndex = index;
        return false;
    }

    // --- Editing. If the component has to be split, HandleChar() and InsertComponent() return the
    // second part.
    virtual bool HandleBackSpace(size_t) { return true; }  // true: delete the whole component
    virtual Ptr HandleChar(size_t, const String&, const ColourRect&) { return nullptr; }
    virtual Ptr InsertComponent(size_t, const RichEditboxComponent&) { return nullptr; }

    // --- Conversion to text
    virtual String GenerateParseText() const { return {}; }  // returns markup
    virtual String GeneratePureText(size_t, size_t) const { return {}; }

    // --- Touches. The result is true if the component handled the touch. Handlers may clear the
    // box.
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
          enable_shared_from_this(),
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
