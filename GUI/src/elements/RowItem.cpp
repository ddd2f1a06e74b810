#include "GUI/include/elements/RowItem.h"

#include <algorithm>

#include "GUI/include/elements/RowView.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace GUI {

RowItem::~RowItem() {
    if (d_owner) static_cast<RowView*>(d_owner)->drop(*this);
}

void RowItem::textChanged() {
    d_renderedFont = nullptr;
    if (d_owner) d_owner->invalidate();
}

void RowItem::setText(const String& text) {
    d_text = text;
    textChanged();
}

void RowItem::setTextColours(const ColourRect& colours) {
    d_textColours = colours;
    textChanged();
}

void RowItem::setFont(Font* font) {
    d_font = font;
    textChanged();
}

void RowItem::setFont(const String& name) {
    setFont(&FontManager::getSingleton().get(name));
}

Font* RowItem::getFont() const {
    if (d_font) return d_font;
    return d_owner ? d_owner->getFont() : System::getSingleton().getDefaultFont();
}

void RowItem::setSelectionBrushImage(const String& imageset, const String& image) {
    d_selectionBrush = &ImagesetManager::getSingleton().getImage(imageset, image);
}

const RenderedString& RowItem::getRenderedText() const {
    static BasicRenderedStringParser parser;
    Font* const font = getFont();
    if (font != d_renderedFont) d_renderedText = parser.parse(d_text, font, &d_textColours);
    d_renderedFont = font;
    return d_renderedText;
}

Size RowItem::getTextSize() const {
    Size size;
    if (!getFont()) return size;
    const RenderedString& text = getRenderedText();
    for (size_t i = 0; i < text.getLineCount(); ++i) {
        const Size line = text.getPixelSize(i);
        size.d_width = std::max(size.d_width, line.d_width);
        size.d_height += line.d_height;
    }
    return size;
}

void RowItem::drawText(GeometryBuffer& buffer, const Vector2& position, float alpha,
                       const Rect* clip) const {
    if (!getFont()) return;
    const RenderedString& text = getRenderedText();
    const ColourRect colours(colour(1, 1, 1, alpha));
    float y = position.d_y;
    for (size_t i = 0; i < text.getLineCount(); ++i) {
        text.draw(i, buffer, {position.d_x, y}, &colours, clip, 0);
        y += text.getPixelSize(i).d_height;
    }
}

}  // namespace GUI
