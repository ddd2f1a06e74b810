/*
 * Turns text with control strings in square brackets into a RenderedString of text, image and
 * window components, or strips these strings from the text of an edit box. One scanner splits the
 * text into plain pieces and bracket contents, and a table maps the name in each control string to
 * a function that changes the current Style or appends a component. Plain text is collected and
 * appended before a control string takes effect, so a setting applies only to what follows it. The
 * functions at the end step through such text and escape it, and must follow the same rules for
 * brackets and backslashes as the scanner.
 */
#include "GUI/include/RenderedStringParser.h"

#include "GUI/include/FontManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/RenderedStringComponents.h"
#include "GUI/include/TextUtils.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

namespace {

using Helper = PropertyHelper;

// escapeControlStrings() puts this character behind each backslash of the text, so that the
// backslash does not escape the next character. BasicRenderedStringParser does not show it.
constexpr utf32 Separator = 1;

// Goes from the back, so that an erased character does not shift those still to be visited. The
// test uses the index before it is decreased, so an empty text ends the loop at once.
String withoutSeparators(String text) {
    for (String::size_type i = text.length(); i-- > 0;)
        if (text[i] == Separator) text.erase(i, 1);
    return text;
}

Font* findFont(const String& name) {
    return name.empty() ? nullptr : FontManager::getSingleton().find(name);
}

// The result so far, and the settings that control strings have made for the text that follows.
struct Style {
    // Not owned: the string must outlive the Style.
    RenderedString& result;
    Font* font;
    ColourRect colours;
    bool border = false;
    colour borderColour{};
    Rect padding{};
    VerticalFormatting alignment = VerticalFormatting::BottomAligned;
    Size imageSize{};
    bool aspectLock = false;

    // The settings are written into the component just before it is appended, so a later control
    // string does not change components that are already in the result.
    void append(RenderedStringComponent& component) const {
        component.setPadding(padding);
        component.setVerticalFormatting(alignment);
        component.setAspectLock(aspectLock);
        result.appendComponent(component);
    }
    void appendRenderedText(const String& text) const;
};

// Appends a text and breaks its lines at newlines. After the last newline, a backslash followed by
// an n also breaks a line.
void Style::appendRenderedText(const String& text) const {
    for (String::size_type begin = 0; begin < text.length();) {
        String::size_type end = text.find("\n", begin), next = end + 1;
        // Without a match, `next` has wrapped around to 0. It is set again here, and if this
        // search fails too, the function returns before using it.
        if (end == String::npos) {
            end = text.find("\\n", begin);
            next = end + 2;
        }
        // An empty piece adds no component but still gets its line break, so two newlines in a row
        // leave an empty line.
        if (end != begin) {
            // The separators are removed only now, after the search for breaks. Between a
            // backslash and an n, a separator keeps the two from being taken for a line break.
            RenderedStringTextComponent component(
                withoutSeparators(text.substr(begin, end - begin)), font);
            component.setColours(colours);
            if (border) component.SetBorderInf(true, borderColour);
            append(component);
        }
        if (end == String::npos) return;
        result.appendLineBreak();
        begin = next;
    }
}

void setAlignment(Style& style, const String& value) {
    static const std::pair<const char*, VerticalFormatting> Names[] = {
        {"top", VerticalFormatting::TopAligned},
        {"bottom", VerticalFormatting::BottomAligned},
        {"centre", VerticalFormatting::CentreAligned},
        {"stretch", VerticalFormatting::Stretched},
    };
    // The names must match exactly. An unknown one leaves the alignment as it was.
    for (const auto& [name, alignment] : Names)
        if (value == name) {
            style.alignment = alignment;
            return;
        }
    logLine(Standard,
            "BasicRenderedStringParser::handleVertAlignment: unknown vertical alignment '", value,
            "'.  Ignoring!");
}

// Uses the colours and the size set so far, so image-size, image-width and image-height must stand
// before the image in the text.
void appendImage(Style& style, const String& value) {
    RenderedStringImageComponent component(Helper::stringToImage(value));
    component.setColours(style.colours);
    component.setSize(style.imageSize);
    style.append(component);
}

// If no window has this name, nothing is appended and nothing is logged.
void appendWindow(Style& style, const String& value) {
    Window* const window = WindowManager::getSingleton().findWindow(value);
    if (!window) return;
    RenderedStringWidgetComponent component(window);
    style.append(component);
}

// The function is a plain pointer, so a lambda in the table cannot capture anything. All state
// goes through the Style.
struct Tag {
    const char* name;
    void (*apply)(Style& style, const String& value);
};

const Tag Tags[] = {
    {"colour", [](Style& s, const String& v) { s.colours = Helper::stringToColour(v); }},
    {"colrect", [](Style& s, const String& v) { s.colours = Helper::stringToColourRect(v); }},
    {"border",
     [](Style& s, const String& v) {
         s.border = true;
         s.borderColour = Helper::stringToColour(v);
     }},
    {"font", [](Style& s, const String& v) { s.font = findFont(v); }},
    {"image", appendImage},
    {"window", appendWindow},
    {"vert-alignment", setAlignment},
    {"padding", [](Style& s, const String& v) { s.padding = Helper::stringToRect(v); }},
    {"top-padding", [](Style& s, const String& v) { s.padding.d_top = Helper::stringToFloat(v); }},
    {"bottom-padding",
     [](Style& s, const String& v) { s.padding.d_bottom = Helper::stringToFloat(v); }},
    {"left-padding",
     [](Style& s, const String& v) { s.padding.d_left = Helper::stringToFloat(v); }},
    {"right-padding",
     [](Style& s, const String& v) { s.padding.d_right = Helper::stringToFloat(v); }},
    {"aspect-lock", [](Style& s, const String& v) { s.aspectLock = Helper::stringToBool(v); }},
    {"image-size", [](Style& s, const String& v) { s.imageSize = Helper::stringToSize(v); }},
    {"image-width",
     [](Style& s, const String& v) { s.imageSize.d_width = Helper::stringToFloat(v); }},
    {"image-height",
     [](Style& s, const String& v) { s.imageSize.d_height = Helper::stringToFloat(v); }},
};

// Reads a control string, such as colour='FFFF0000'. Returns null if it is unknown. A value without
// quotes is read as empty.
const Tag* readControlString(const String& text, String& value) {
    // The first equals sign ends the name, so the value may contain others. In "colour =
    // 'FFFF0000'" it is at 7, the name is trimmed to "colour", the quote is at 9, and the value is
    // the 8 characters from 10 on.
    const String::size_type equals = text.find("=");
    if (equals == String::npos) {
        logLine(Standard,
                "BasicRenderedStringParser::processControlString: unable to make sense of control "
                "string '",
                text, "'.  Ignoring!");
        return nullptr;
    }
    String name = text.substr(0, equals);
    TextUtils::trimLeadingChars(name, TextUtils::DefaultWhitespace);
    TextUtils::trimTrailingChars(name, TextUtils::DefaultWhitespace);

    // If the closing quote is missing, the length computed from npos is huge, and the value
    // extends to the end of the text.
    const String::size_type quote =
        text.find_first_not_of(TextUtils::DefaultWhitespace, equals + 1);
    if (quote != String::npos && text[quote] == '\'')
        value = text.substr(quote + 1, text.find("'", quote + 1) - quote - 1);

    for (const Tag& tag : Tags)
        if (name == tag.name) return &tag;
    logLine(Standard, "BasicRenderedStringParser::processControlString: unknown control variable '",
            name, "'.  Ignoring!");
    return nullptr;
}

// Calls onPlain for each piece of plain text, and onControl for the content of each pair of
// brackets. An opening bracket is plain text if a backslash stands before it, or if it is never
// closed.
template <class Plain, class Control>
void scan(const String& text, Plain onPlain, Control onControl) {
    for (String::size_type position = 0; position < text.length();) {
        const String::size_type open = text.find("[", position);
        // The first comparison also keeps the index from going below 0 when the text begins with a
        // bracket. For "a\[b]" the pieces are "a", "[" and "b]", and the backslash is dropped.
        if (open != String::npos && open > position && text[open - 1] == '\\') {
            onPlain(text.substr(position, open - 1 - position));
            onPlain("[");
            position = open + 1;
            continue;
        }
        const String::size_type close = open == String::npos ? String::npos : text.find("]", open);
        // Without a closing bracket from here on, no later part can be a control string either, so
        // the rest is passed on as one piece.
        if (close == String::npos) return onPlain(text.substr(position));
        // This piece may be empty, for example between two adjacent control strings. The callers
        // only append it to a string.
        onPlain(text.substr(position, open - position));
        onControl(text.substr(open + 1, close - open - 1));
        position = close + 1;
    }
}

}  // namespace

// Makes one component of the whole text. Brackets, backslashes and newlines get no special
// treatment here.
RenderedString DefaultRenderedStringParser::parse(const String& text, Font* initialFont,
                                                  const ColourRect* initialColours) {
    RenderedString result;
    RenderedStringTextComponent component(text, initialFont);
    if (initialColours) component.setColours(*initialColours);
    result.appendComponent(component);
    return result;
}

RenderedString BasicRenderedStringParser::parse(const String& text, Font* initialFont,
                                                const ColourRect* initialColours) {
    RenderedString result;
    // The font is looked up by its name, because a new font may have replaced it.
    Style style{result, findFont(initialFont ? initialFont->getName() : d_initialFontName),
                initialColours ? *initialColours : d_initialColours};
    // Joins the pieces that scan() splits at an escaped bracket, so that "a\[b" becomes one
    // component, "a[b".
    String pending;
    scan(
        text, [&](const String& plain) { pending += plain; },
        [&](const String& control) {
            // The text before the control string must be appended with the old settings, before
            // apply() changes them.
            style.appendRenderedText(pending);
            pending.clear();
            String value;
            if (const Tag* tag = readControlString(control, value)) tag->apply(style, value);
        });
    style.appendRenderedText(pending);
    return result;
}

bool EditboxStringParser::removeControlStrings(const String& text, String& output) {
    bool found = false;
    // `text` and `output` must be different strings, because the output is cleared before the text
    // is read.
    output.clear();
    scan(
        text, [&](const String& plain) { output += plain; },
        [&](const String& control) {
            String value;
            if (readControlString(control, value))
                found = true;
            else
                output += "[" + control + "]";
        });
    return found;
}

// The output is also filled when the result is false. It may then differ from the text, because
// backslashes before brackets are gone.
bool EditboxStringParser::parse(const String& text, String& output) {
    if (!removeControlStrings(text, output)) return false;
    // Where a backslash before a bracket has been removed, the bracket may now begin another
    // control string.
    for (String again; removeControlStrings(output, again);) output = again;
    return true;
}

// Skips the bracket pairs that start at the index, known or not, then one character. In
// "[font='a']xy", index 0 leads to 10, the x, and from there to the y. A bracket that is never
// closed counts as a character.
String::size_type getNextShownIdx(const String& text, String::size_type idx) {
    while (idx < text.length() && text[idx] == '[') {
        const String::size_type close = text.find("]", idx);
        if (close == String::npos) break;
        idx = close + 1;
    }
    if (idx < text.length() && text[idx] == '\\') ++idx;  // it belongs to the next character
    return TextUtils::getNextCharIdx(text, idx);
}

// A bracket gets a backslash in front, and a newline becomes a space, so the text stays on one
// line. A backslash followed by a bracket becomes backslash, separator, backslash, bracket, which
// BasicRenderedStringParser shows as the original two characters.
String escapeControlStrings(const String& text) {
    String escaped;
    for (const utf32 unit : text) {
        if (unit == '[') escaped += "\\";
        escaped += unit == '\n' ? utf32(' ') : unit;
        if (unit == '\\') escaped += Separator;
    }
    return escaped;
}

}  // namespace GUI
