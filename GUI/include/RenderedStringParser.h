#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/String.h"

namespace GUI {

class Font;

// Converts a text to a RenderedString. If `initialFont` is null, the text usually gets the System's
// default font.
class RenderedStringParser {
public:
    virtual ~RenderedStringParser() = default;
    virtual RenderedString parse(const String& text, Font* initialFont,
                                 const ColourRect* initialColours) = 0;
};

// Knows neither markup nor line breaks: the whole text becomes one line.
class DefaultRenderedStringParser : public RenderedStringParser {
public:
    RenderedString parse(const String& text, Font* initialFont,
                         const ColourRect* initialColours) override;
};

// Reads control strings in square brackets, such as [colour='FFFF0000']. A control string changes
// the look of the text after it, or inserts an image or a window. A backslash before an opening
// bracket makes the bracket an ordinary character. Parsing never fails: unknown control strings are
// skipped.
class BasicRenderedStringParser : public RenderedStringParser {
public:
    BasicRenderedStringParser() = default;
    BasicRenderedStringParser(const String& initialFont, const ColourRect& initialColours)
        : d_initialFontName(initialFont), d_initialColours(initialColours) {}

    const String& getInitialFontName() const { return d_initialFontName; }
    void setInitialFontName(const String& name) { d_initialFontName = name; }
    const ColourRect& getInitialColours() const { return d_initialColours; }
    void setInitialColours(const ColourRect& colours) { d_initialColours = colours; }

    RenderedString parse(const String& text, Font* initialFont,
                         const ColourRect* initialColours) override;

private:
    String d_initialFontName;
    ColourRect d_initialColours{colour(0xFFFFFFFF)};
};

// Removes control strings from the text that a player types.
class EditboxStringParser : public BasicRenderedStringParser {
public:
    using BasicRenderedStringParser::BasicRenderedStringParser;
    using BasicRenderedStringParser::parse;
    // False if the text has no known control strings. Otherwise `output` is the text without them,
    // and without the backslashes that escape brackets.
    bool parse(const String& text, String& output);

private:
    static bool removeControlStrings(const String& text, String& output);
};

// Returns the index behind the next character that the BasicRenderedStringParser shows. Control
// strings before that character are skipped. A backslash counts as part of the character after it.
String::size_type getNextShownIdx(const String& text, String::size_type idx);

// Escapes a text of another player, so that the BasicRenderedStringParser shows it unchanged and on
// one line. Control strings before and after it still work. Use this only for texts that go through
// that parser, such as those of static texts and list items. RichEditbox::AppendText() needs no
// escaping, and texts inside rich-text markup need escapeMarkup().
String escapeControlStrings(const String& text);

}  // namespace GUI
