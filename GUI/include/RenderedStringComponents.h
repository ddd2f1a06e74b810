#pragma once
// The parts that a RenderedString consists of.
#include "GUI/include/RenderedString.h"
#include "GUI/include/skin/Formatting.h"
#include "GUI/include/String.h"

namespace GUI {

class Font;
class Image;
class Window;

class RenderedStringComponent {
public:
    using Ptr = std::unique_ptr<RenderedStringComponent>;

    virtual ~RenderedStringComponent() = default;

    const Rect& getPadding() const { return d_padding; }
    void setPadding(const Rect& padding) { d_padding = padding; }
    float getLeftPadding() const { return d_padding.d_left; }
    void setLeftPadding(float padding) { d_padding.d_left = padding; }
    float getRightPadding() const { return d_padding.d_right; }
    void setRightPadding(float padding) { d_padding.d_right = padding; }
    float getTopPadding() const { return d_padding.d_top; }
    void setTopPadding(float padding) { d_padding.d_top = padding; }
    float getBottomPadding() const { return d_padding.d_bottom; }
    void setBottomPadding(float padding) { d_padding.d_bottom = padding; }
    // The vertical formatting places the component in a line that is higher than the component.
    // Tiled is not allowed. The aspect lock is only stored.
    VerticalFormatting getVerticalFormatting() const { return d_verticalFormatting; }
    void setVerticalFormatting(VerticalFormatting formatting) { d_verticalFormatting = formatting; }
    bool getAspectLock() const { return d_aspectLock; }
    void setAspectLock(bool setting) { d_aspectLock = setting; }

    virtual void SetBorderInf(bool, const colour&) {}
    virtual void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
                      const Rect* clip, float verticalSpace, float spaceExtra) const = 0;
    // Includes the padding. 0 if the component's image or window is missing.
    virtual Size getPixelSize() const = 0;
    virtual bool isWindow() const { return false; }
    virtual bool canSplit() const { return false; }
    // Cuts off the part before the split point and returns it. This component keeps the rest, which
    // may be empty. If not even one character fits, the result is null, except for the first
    // component of a line, which always gives at least one character.
    virtual Ptr split(float splitPoint, bool firstComponent) = 0;
    virtual bool isEmpty() const { return false; }
    virtual Ptr clone() const = 0;
    virtual size_t getSpaceCount() const { return 0; }

protected:
    // The distance from the top of the line to the top of the component.
    float getTopIn(float verticalSpace, const char* className) const;
    // The component's vertical scale: 1 unless it is stretched to the height of the line.
    float getScaleIn(float verticalSpace) const;
    Size withPadding(const Size& size) const {
        return {size.d_width + d_padding.d_left + d_padding.d_right,
                size.d_height + d_padding.d_top + d_padding.d_bottom};
    }

    Rect d_padding;  // a distance on each side
    VerticalFormatting d_verticalFormatting = VerticalFormatting::BottomAligned;
    bool d_aspectLock = false;
};

// A run of characters with the same font and colours. Without a font of its own it uses the
// System's default font.
class RenderedStringTextComponent : public RenderedStringComponent {
public:
    static constexpr uint32_t DefaultBorderColour = 0xFF003454;

    RenderedStringTextComponent() = default;
    explicit RenderedStringTextComponent(const String& text, Font* font = nullptr)
        : d_text(text), d_font(font) {}
    RenderedStringTextComponent(const String& text, const String& fontName);

    const String& getText() const { return d_text; }
    void setText(const String& text);
    Font* getFont() const { return d_font; }
    void setFont(Font* font) { d_font = font; }
    void setFont(const String& name);  // throws for an unknown font; empty: the default font
    const ColourRect& getColours() const { return d_colours; }
    void setColours(const ColourRect& colours) { d_colours = colours; }

    // The length of the next word, including the delimiters before it. 0 if there is no further
    // word.
    static size_t getNextTokenLength(const String& text, size_t start);

    void SetBorderInf(bool border, const colour& borderColour) override;
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra) const override;
    Size getPixelSize() const override;
    bool canSplit() const override { return true; }
    Ptr split(float splitPoint, bool firstComponent) override;
    bool isEmpty() const override { return d_text.empty(); }
    Ptr clone() const override { return std::make_unique<RenderedStringTextComponent>(*this); }
    size_t getSpaceCount() const override;

private:
    Font* effectiveFont() const;

    String d_text;
    Font* d_font = nullptr;
    ColourRect d_colours{colour(0xFFFFFFFF)};
    bool d_border = false;
    ColourRect d_borderColours{colour(DefaultBorderColour)};

    // The width of the text, and the font and font revision for which it was measured.
    mutable const Font* d_measuredFont = nullptr;
    mutable uint32_t d_measuredRevision = 0;
    mutable float d_extent = 0;
};

// An image. It is drawn in its own colours, whatever colours are set here or for the text.
class RenderedStringImageComponent : public RenderedStringComponent {
public:
    RenderedStringImageComponent() = default;
    explicit RenderedStringImageComponent(const Image* image) : d_image(image) {}
    RenderedStringImageComponent(const String& imageset, const String& image) {
        setImage(imageset, image);
    }

    const Image* getImage() const { return d_image; }
    void setImage(const Image* image) { d_image = image; }
    void setImage(const String& imageset, const String& image);  // throws for unknown names
    const ColourRect& getColours() const { return d_colours; }
    void setColours(const ColourRect& colours) { d_colours = colours; }
    const Size& getSize() const { return d_size; }
    void setSize(const Size& size) { d_size = size; }  // 0: the image's own size

    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra) const override;
    Size getPixelSize() const override;
    Ptr split(float splitPoint, bool firstComponent) override;  // throws: an image cannot be split
    Ptr clone() const override { return std::make_unique<RenderedStringImageComponent>(*this); }

private:
    Size drawnSize() const;

    const Image* d_image = nullptr;
    ColourRect d_colours{colour(0xFFFFFFFF)};
    Size d_size;
};

// Reserves room for a window, and moves the window there when the text is drawn. The window is
// looked up by name each time, since it may have been destroyed.
class RenderedStringWidgetComponent : public RenderedStringComponent {
public:
    RenderedStringWidgetComponent() = default;
    explicit RenderedStringWidgetComponent(const String& name) { setWindow(name); }
    explicit RenderedStringWidgetComponent(Window* window) { setWindow(window); }

    Window* getWindow() const;
    void setWindow(Window* window);
    void setWindow(const String& name);  // throws if there is no such window

    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra) const override;
    Size getPixelSize() const override;
    bool isWindow() const override { return true; }
    Ptr split(float splitPoint, bool firstComponent) override;  // throws: a window cannot be split
    Ptr clone() const override { return std::make_unique<RenderedStringWidgetComponent>(*this); }

private:
    String d_windowName;
};

}  // namespace GUI
