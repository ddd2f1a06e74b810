#pragma once
// Word boundaries and trimming for the edit boxes, and the escaping of texts for markup.
#include "GUI/include/String.h"

namespace GUI {

class TextUtils {
public:
    static const String DefaultWhitespace;
    static const String DefaultAlphanumerical;
    static const String DefaultWrapDelimiters;

    // The start of the word after idx, for a cursor that jumps to the right.
    static String::size_type getNextWordStartIdx(const String& str, String::size_type idx);
    // The start of the word before idx, for a cursor that jumps to the left.
    static String::size_type getWordStartIdx(const String& str, String::size_type idx);
    // Returns the next word, including the delimiters before it.
    static String getNextWord(const String& str, String::size_type start = 0,
                              const String& delimiters = DefaultWhitespace);

    // The index of the previous or next character. A character of two units is never split.
    static String::size_type getPreviousCharIdx(const String& str, String::size_type idx);
    static String::size_type getNextCharIdx(const String& str, String::size_type idx);
    // As many whole characters as fit into the length.
    static String getWholeChars(const String& str, String::size_type maxLength);
    // Joins the lines of a text, with a space between them. Full-screen keyboards and clipboards
    // can deliver texts with several lines.
    static String getOneLine(const String& str);

    static void trimLeadingChars(String& str, const String& chars);
    static void trimTrailingChars(String& str, const String& chars);
};

// Writes < > & ' " as entities. Every text that a player has typed must pass through here before it
// becomes part of markup.
String escapeMarkup(const String& text);

}  // namespace GUI
