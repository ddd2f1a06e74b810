#pragma once
// Functions for texts: word boundaries, whole characters, trimming, and escaping for markup.
#include "GUI/include/String.h"

namespace GUI {

class TextUtils {
public:
    static const String DefaultWhitespace;
    static const String DefaultAlphanumerical;
    static const String DefaultWrapDelimiters;

    // The start of the next word after idx, or the end of the text.
    static String::size_type getNextWordStartIdx(const String& str, String::size_type idx);
    // The start of the word before idx.
    static String::size_type getWordStartIdx(const String& str, String::size_type idx);
    // Returns the next word, including the delimiters before it. Empty if there is no further word.
    static String getNextWord(const String& str, String::size_type start = 0,
                              const String& delimiters = DefaultWhitespace);

    // The index of the previous or next character. A character of two units is never split.
    static String::size_type getPreviousCharIdx(const String& str, String::size_type idx);
    static String::size_type getNextCharIdx(const String& str, String::size_type idx);
    // The beginning of the text, up to `maxLength` units. No character is split.
    static String getWholeChars(const String& str, String::size_type maxLength);
    // Joins the lines of a text, with a space between them. Full-screen keyboards and clipboards
    // can deliver texts with several lines.
    static String getOneLine(const String& str);

    static void trimLeadingChars(String& str, const String& chars);
    static void trimTrailingChars(String& str, const String& chars);
};

// Writes < > & ' " as entities. A text that a player has typed must pass through here before it
// becomes part of the markup of a rich edit box.
String escapeMarkup(const String& text);

}  // namespace GUI
