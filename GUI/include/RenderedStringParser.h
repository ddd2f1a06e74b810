#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/String.h"

namespace GUI {

class Font;

// Turns a text into a RenderedString. Without a font the text takes the system's default font.
class RenderedStringParser {
public:
    virtual ~RenderedStringParser() = default;
    virtual RenderedString parse(const String& text, Font* initialFont,
                                 const ColourRect* initialColours) = 0;
};

// Takes every character as it is.
class DefaultRenderedStringParser : public RenderedStringParser {
public:
    RenderedString parse(const String& text, Font* initialFont,
                         const ColourRect* initialColours) override;
};

// Reads control strings in square brackets, such as [colour='FFFF0000'], that hold for the text
// behind them, or put an image or a window into it. A backslash before the bracket makes it an
// ordinary character. Parsing never fails: what makes no sense is logged and left out.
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

// Takes the control strings out of what a player types.
class EditboxStringParser : public BasicRenderedStringParser {
public:
    using BasicRenderedStringParser::BasicRenderedStringParser;
    using BasicRenderedStringParser::parse;
    // True when there was one: the output then holds the text without it.
    bool parse(const String& text, String& output);

private:
    static bool removeControlStrings(const String& text, String& output);
};

// Where the next character ends that this parser shows, with the control strings before it.
String::size_type getNextShownIdx(const String& text, String::size_type idx);

// The text of another player, such that the bracket parser shows it as it is, on one line, and
// still reads the control strings around it. Only for texts that this parser reads, such as those
// of static texts and list items. RichEditbox::AppendText parses nothing and takes the text as it
// is; inside rich-text markup it takes escapeMarkup.
String escapeControlStrings(const String& text);

}  // namespace GUI
