// A window's text and font.
#include "GUI/include/FontManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace GUI {

// A colour of 0 means that none is given, and the property "TextColours" then stays as it is. With
// any other colour, even an unchanged text goes through all the steps and fires the event.
void Window::setText(const String& text, uint32_t colour, bool fireEvent) {
    if (text == d_text && colour == 0) return;
    d_text = text;
    d_renderedStringValid = false;
    if (colour != 0) setProperty("TextColours", PropertyHelper::colourToString(colour));
    // Without the event, onTextChanged() is not called either, so overrides of it do not run.
    if (!fireEvent) return invalidate();
    WindowEventArgs e(this);
    onTextChanged(e);
}

void Window::insertText(const String& text, size_t position) {
    // The insertion works on a copy. If d_text itself were changed, setText() would find no
    // difference and return early.
    setText(String(d_text).insert(static_cast<String::size_type>(position), text));
}

void Window::appendText(const String& text) {
    setText(d_text + text);
}

// The colour becomes a tag inside the stored text, not a property. An empty text keeps the current
// one.
void Window::SetTextColor(uint32_t colour, const String& text) {
    setText("[colour='" + PropertyHelper::colourToString(colour) + "']" +
            (text.empty() ? d_text : text));
}

void Window::onTextChanged(WindowEventArgs& e) {
    invalidate();
    fire(EventTextChanged, e);
}

const RenderedString& Window::getRenderedString() const {
    // The flag alone does not prove that the object exists, since AnimateText sets it for a string
    // of its own.
    if (!d_renderedStringValid || !d_renderedString) {
        d_renderedString = std::make_unique<RenderedString>(
            getRenderedStringParser().parse(getTextVisual(), getFont(), nullptr));
        d_renderedStringValid = true;
    }
    return *d_renderedString;
}

// The first match wins: plain if parsing is off, then the window's own parser, then the common
// one, then the built-in markup parser.
RenderedStringParser& Window::getRenderedStringParser() const {
    static DefaultRenderedStringParser plain;
    static BasicRenderedStringParser markup;
    if (!d_textParsingEnabled) return plain;
    if (d_customStringParser) return *d_customStringParser;
    RenderedStringParser* const common =
        System::getSingleton().getDefaultCustomRenderedStringParser();
    return common ? *common : markup;
}

// Only the pointer is kept, so the parser must outlive its use here. Null returns to the common
// parser.
void Window::setCustomRenderedStringParser(RenderedStringParser* parser) {
    d_customStringParser = parser;
    d_renderedStringValid = false;
}

void Window::setTextParsingEnabled(bool setting) {
    d_textParsingEnabled = setting;
    d_renderedStringValid = false;
    WindowEventArgs e(this);
    onTextParsingChanged(e);
}

void Window::onTextParsingChanged(WindowEventArgs& e) {
    fire(EventTextParsingChanged, e);
}

// With `useDefault` false, null tells that the window has no font of its own.
Font* Window::getFont(bool useDefault) const {
    return d_font || !useDefault ? d_font : System::getSingleton().getDefaultFont();
}

void Window::setFont(Font* font) {
    d_font = font;
    WindowEventArgs e(this);
    onFontChanged(e);
}

void Window::setFont(const String& name) {
    setFont(name.empty() ? nullptr : &FontManager::getSingleton().get(name));
}

void Window::onFontChanged(WindowEventArgs& e) {
    // The string was parsed with the old font. The flag is cleared first, so that the layout and
    // the handlers cannot get the old string.
    d_renderedStringValid = false;
    performChildWindowLayout();
    invalidate();
    fire(EventFontChanged, e);
}

}  // namespace GUI
