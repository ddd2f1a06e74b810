#pragma once
// The pictures and texts that a look draws.
#include <array>
#include <memory>

#include "GUI/include/ColourRect.h"
#include "GUI/include/skin/Dimensions.h"
#include "GUI/include/skin/Formatting.h"

namespace GUI {

class Font;
class Image;

// Colours that are either fixed or read from a property of the window.
struct ColourSource {
    ColourRect colours{colour(0xFFFFFFFF)};
    String property;
    // Whether the look file names the property in a ColourRectProperty element. In either case, the
    // property's text can have one colour or four.
    bool propertyIsRect = false;

    ColourRect get(const Window& window) const;
    void writeXMLToStream(XMLSerializer& xml) const;
};

// A picture or text, and the area in which it is placed. Its colours and formatting are fixed by
// the look or read from a property of the drawn window.
class SkinComponentBase {
public:
    virtual ~SkinComponentBase() = default;

    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(d_area.getPixelRect(window), window, modColours, clipper);
    }
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(d_area.getPixelRect(window, baseRect), window, modColours, clipper);
    }

    const ComponentArea& getComponentArea() const { return d_area; }
    void setComponentArea(const ComponentArea& area) { d_area = area; }
    const ColourRect& getColours() const { return d_colours.colours; }
    void setColours(const ColourRect& colours) { d_colours.colours = colours; }
    void setColoursPropertySource(const String& property) { d_colours.property = property; }
    void setColoursPropertyIsColourRect(bool setting) { d_colours.propertyIsRect = setting; }
    void setVertFormattingPropertySource(const String& property) {
        d_vertFormattingPropertySource = property;
    }
    void setHorzFormattingPropertySource(const String& property) {
        d_horzFormattingPropertySource = property;
    }

    virtual void writeXMLToStream(XMLSerializer& xml) const = 0;

protected:
    virtual void render_impl(Window& window, Rect& area, const ColourRect* modColours,
                             const Rect* clipper) const = 0;

    ColourRect initColoursRect(const Window& window, const ColourRect* modColours) const;
    template <class Vertical, class Horizontal>
    void writeFormattingXML(XMLSerializer& xml, Vertical vertical, Horizontal horizontal) const;

    ComponentArea d_area;
    ColourSource d_colours;
    String d_vertFormattingPropertySource;
    String d_horzFormattingPropertySource;

private:
    void renderIn(Rect area, Window& window, const ColourRect* modColours,
                  const Rect* clipper) const;
};

enum FrameImageComponent {
    FrameBackground,
    FrameTopLeftCorner,
    FrameTopRightCorner,
    FrameBottomLeftCorner,
    FrameBottomRightCorner,
    FrameLeftEdge,
    FrameRightEdge,
    FrameTopEdge,
    FrameBottomEdge,
    FrameImageCount
};

// Four corners, four edges that are stretched between them, and a background.
class FrameComponent : public SkinComponentBase {
public:
    VerticalFormatting getBackgroundVerticalFormatting() const {
        return d_backgroundVertFormatting;
    }
    void setBackgroundVerticalFormatting(VerticalFormatting f) { d_backgroundVertFormatting = f; }
    HorizontalFormatting getBackgroundHorizontalFormatting() const {
        return d_backgroundHorzFormatting;
    }
    void setBackgroundHorizontalFormatting(HorizontalFormatting f) {
        d_backgroundHorzFormatting = f;
    }

    const Image* getImage(FrameImageComponent part) const { return d_frameImages[part]; }
    void setImage(FrameImageComponent part, const Image* image) { d_frameImages[part] = image; }
    // Removes the part's image when the named image does not exist.
    void setImage(FrameImageComponent part, const String& imageset, const String& image);

    void writeXMLToStream(XMLSerializer& xml) const override;

protected:
    void render_impl(Window& window, Rect& area, const ColourRect* modColours,
                     const Rect* clipper) const override;

private:
    VerticalFormatting d_backgroundVertFormatting = VerticalFormatting::Stretched;
    HorizontalFormatting d_backgroundHorzFormatting = HorizontalFormatting::Stretched;
    std::array<const Image*, FrameImageCount> d_frameImages{};
};

// A single image.
class ImageryComponent : public SkinComponentBase {
public:
    const Image* getImage() const { return d_image; }
    void setImage(const Image* image) { d_image = image; }
    // Sets the image to null if there is none of this name.
    void setImage(const String& imageset, const String& image);
    VerticalFormatting getVerticalFormatting() const { return d_vertFormatting; }
    void setVerticalFormatting(VerticalFormatting formatting) { d_vertFormatting = formatting; }
    HorizontalFormatting getHorizontalFormatting() const { return d_horzFormatting; }
    void setHorizontalFormatting(HorizontalFormatting f) { d_horzFormatting = f; }
    bool isImageFetchedFromProperty() const { return !d_imagePropertySource.empty(); }
    const String& getImagePropertySource() const { return d_imagePropertySource; }
    void setImagePropertySource(const String& property) { d_imagePropertySource = property; }

    void writeXMLToStream(XMLSerializer& xml) const override;

protected:
    void render_impl(Window& window, Rect& area, const ColourRect* modColours,
                     const Rect* clipper) const override;

private:
    const Image* d_image = nullptr;
    VerticalFormatting d_vertFormatting = VerticalFormatting::TopAligned;
    HorizontalFormatting d_horzFormatting = HorizontalFormatting::LeftAligned;
    String d_imagePropertySource;
};

// A text, which comes from the look, from a property of the window, or from the window's own text.
class TextComponent : public SkinComponentBase {
public:
    TextComponent();

    const String& getText() const { return d_text; }
    const String& getTextVisual() const { return d_text; }
    void setText(const String& text) { d_text = text; }
    const String& getFont() const { return d_font; }
    void setFont(const String& name) { d_font = name; }
    VerticalTextFormatting getVerticalFormatting() const { return d_vertFormatting; }
    void setVerticalFormatting(VerticalTextFormatting f) { d_vertFormatting = f; }
    HorizontalTextFormatting getHorizontalFormatting() const { return d_horzFormatting; }
    void setHorizontalFormatting(HorizontalTextFormatting f) { d_horzFormatting = f; }

    // --- Properties of the window that stand in for the look's values
    bool isTextFetchedFromProperty() const { return !d_textPropertySource.empty(); }
    const String& getTextPropertySource() const { return d_textPropertySource; }
    void setTextPropertySource(const String& property) { d_textPropertySource = property; }
    bool isFontFetchedFromProperty() const { return !d_fontPropertySource.empty(); }
    const String& getFontPropertySource() const { return d_fontPropertySource; }
    void setFontPropertySource(const String& property) { d_fontPropertySource = property; }

    // The names of two properties of the window. One switches on a border around each character,
    // the other gives the border's colour.
    const String& getBorderEnablePropertySource() const { return d_borderEnablePropertySource; }
    void setBorderEnablePropertySource(const String& property) {
        d_borderEnablePropertySource = property;
    }
    const String& getBorderColourPropertySource() const { return d_borderColourPropertySource; }
    void setBorderColourPropertySource(const String& p) { d_borderColourPropertySource = p; }
    // The names of two Boolean properties of the window. One switches on the game's standard border
    // of texts, the other the game's standard text colours.
    const String& getDefaultBorderEnablePropertySource() const {
        return d_defaultBorderEnablePropertySource;
    }
    void setDefaultBorderEnablePropertySource(const String& p) {
        d_defaultBorderEnablePropertySource = p;
    }
    const String& getDefaultColourEnablePropertySource() const {
        return d_defaultColourEnablePropertySource;
    }
    void setDefaultColourEnablePropertySource(const String& p) {
        d_defaultColourEnablePropertySource = p;
    }

    void writeXMLToStream(XMLSerializer& xml) const override;

protected:
    void render_impl(Window& window, Rect& area, const ColourRect* modColours,
                     const Rect* clipper) const override;

private:
    class Layouts;
    struct Border {
        bool enabled = false;
        colour colours{0xFFFFFFFF};
    };
    Border InitBorderInf(const Window& window) const;

    String d_text;
    String d_font;
    VerticalTextFormatting d_vertFormatting = VerticalTextFormatting::TopAligned;
    HorizontalTextFormatting d_horzFormatting = HorizontalTextFormatting::LeftAligned;
    String d_textPropertySource;
    String d_fontPropertySource;
    String d_borderEnablePropertySource;
    String d_borderColourPropertySource;
    String d_defaultBorderEnablePropertySource;
    String d_defaultColourEnablePropertySource;
    std::shared_ptr<Layouts> d_layouts;  // keeps the laid out texts of recently drawn windows
};

}  // namespace GUI
