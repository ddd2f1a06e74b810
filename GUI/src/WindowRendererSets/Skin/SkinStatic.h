#pragma once
// The renderers of static frames, images and texts, of texts that scroll by themselves, and of
// links.
#include <memory>
#include <vector>

#include "GUI/include/elements/LinkText.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

class SkinStatic : public SkinRenderer<Window> {
public:
    explicit SkinStatic(const String& name);

    bool isFrameEnabled() const { return d_frameEnabled; }
    void setFrameEnabled(bool setting) { change(d_frameEnabled, setting); }
    bool isBackgroundEnabled() const { return d_backgroundEnabled; }
    void setBackgroundEnabled(bool setting) { change(d_backgroundEnabled, setting); }

    void render() override;

private:
    bool d_frameEnabled = false;
    bool d_backgroundEnabled = false;
};

class SkinStaticImage : public SkinStatic {
public:
    explicit SkinStaticImage(const String& name);

    const Image* getImage() const { return d_image; }
    void setImage(const Image* image) { change(d_image, image); }
    // Setting this to false fixes the window at the size of the current image, plus the frame if it
    // is enabled. Later images do not change that size.
    bool isImageSizeEnabled() const { return d_imageSizeEnabled; }
    void SetImageSizeEnable(bool setting);

    void render() override;

private:
    const Image* d_image = nullptr;
    bool d_imageSizeEnabled = true;
};

// A text of one or more lines. If its look has two scroll bars, it can scroll in each direction
// that is enabled.
class SkinStaticText : public SkinStatic {
public:
    explicit SkinStaticText(const String& name);

    const ColourRect& getTextColours() const { return d_textColours; }
    void setTextColours(const ColourRect& colours) { change(d_textColours, colours); }
    VerticalTextFormatting getVerticalFormatting() const { return d_vertFormatting; }
    void setVerticalFormatting(VerticalTextFormatting formatting);
    HorizontalTextFormatting getHorizontalFormatting() const { return d_horzFormatting; }
    void setHorizontalFormatting(HorizontalTextFormatting formatting);
    bool isVerticalScrollbarEnabled() const { return d_vertScrolling; }
    void setVerticalScrollbarEnabled(bool setting) { enableScrolling(d_vertScrolling, setting); }
    bool isHorizontalScrollbarEnabled() const { return d_horzScrolling; }
    void setHorizontalScrollbarEnabled(bool setting) { enableScrolling(d_horzScrolling, setting); }

    // The border surrounds each character. SetDefaultColorEnable() replaces the text's colours by
    // the game's usual one. SetDefaultBorderEnable() turns the border on, in its usual colour. A
    // title ignores all these settings: it has a font, a colour and a border of its own.
    bool isBorderEnabled() const { return d_border; }
    void SetBorderEnable(bool setting) {
        if (!d_defaultBorder) change(d_border, setting);
    }
    const colour& getBorderColour() const { return d_borderColour; }
    void SetBorderColour(const colour& borderColour) { change(d_borderColour, borderColour); }
    bool isDefaultColourEnabled() const { return d_defaultColour; }
    void SetDefaultColorEnable(bool setting) { change(d_defaultColour, setting); }
    bool isDefaultBorderEnabled() const { return d_defaultBorder; }
    void SetDefaultBorderEnable(bool setting) { change(d_defaultBorder, setting); }
    bool isTitle() const { return d_title; }
    void SetTitleEnable(bool setting) { change(d_title, setting); }

    float getHorizontalTextExtent() const { return getDocumentSize().d_width; }
    float getVerticalTextExtent() const { return getDocumentSize().d_height; }

    void render() override;

protected:
    virtual Rect getTextRenderArea() const;           // relative to the window
    virtual Vector2 getOffset() const { return {}; }  // moves the text in its area

    void onLookNFeelAssigned() override;
    void onLookNFeelUnassigned() override;

private:
    struct Style {
        ColourRect text;
        bool border;
        colour borderColour;
    };

    Style getStyle() const;
    void takeTitleFont() const;
    const FormattedRenderedString& format(const Size& area) const;
    Size getDocumentSize() const;
    void placeHorizontally(Rect& area) const;
    void placeVertically(Rect& area, float textHeight) const;

    void enableScrolling(bool& which, bool setting);
    void configureScrollbars();
    bool handleTextChanged(const EventArgs& e);
    bool handleLayoutChanged(const EventArgs& e);
    bool handleMouseWheel(const EventArgs& e);
    bool handleScrolled(const EventArgs& e);

    HorizontalTextFormatting d_horzFormatting = HorizontalTextFormatting::LeftAligned;
    VerticalTextFormatting d_vertFormatting = VerticalTextFormatting::CentreAligned;
    ColourRect d_textColours;
    bool d_border = false;
    colour d_borderColour;
    bool d_defaultBorder = false;
    bool d_defaultColour = false;
    bool d_title = false;

    mutable std::unique_ptr<FormattedRenderedString> d_formatter;

    bool d_vertScrolling = false;
    bool d_horzScrolling = false;
    // The scroll bars are null unless the look has a vertical and a horizontal one.
    WindowRef<Scrollbar> d_vertScrollbar;
    WindowRef<Scrollbar> d_horzScrollbar;
    std::vector<Event::ScopedConnection> d_connections;
};

// Draws the widget's rendered string, which is the part of the text that has appeared so far.
class SkinAnimateText : public SkinStaticText {
public:
    using SkinStaticText::SkinStaticText;
};

class SkinAutoScrollStaticText : public SkinStaticText {
public:
    using SkinStaticText::SkinStaticText;

protected:
    Vector2 getOffset() const override;
};

class SkinLinkText : public SkinRenderer<LinkText> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

}  // namespace GUI
