#pragma once
// Word boundaries and trimming for the edit boxes, and the escaping of foreign text.
#include "GUI/include/String.h"

namespace GUI {

class TextUtils {
public:
    static const String DefaultWhitespace;
    static const String DefaultAlphanumerical;
    static const String DefaultWrapDelimiters;

    // Where the word behind idx begins, for a step to the right.
    static String::size_type getNextWordStartIdx(const String& str, String::size_type idx);
    // Where the word before idx begins, for a step to the left.
    static String::size_type getWordStartIdx(const String& str, String::size_type idx);
    // The next word, with the delimiters before it.
    static String getNextWord(const String& str, String::size_type start = 0,
                              const String& delimiters = DefaultWhitespace);

    // One character before or behind idx. Those of two units are never cut in the middle.
    static String::size_type getPreviousCharIdx(const String& str, String::size_type idx);
    static String::size_type getNextCharIdx(const String& str, String::size_type idx);
    // As much of the text as the length allows.
    static String getWholeChars(const String& str, String::size_type maxLength);
    // With a space where a line ended. Full-screen keyboards and clipboards hand over line ends.
    static String getOneLine(const String& str);

    static void trimLeadingChars(String& str, const String& chars);
    static void trimTrailingChars(String& str, const String& chars);
};

// The text with < > & ' " written as entities. Whatever a player typed passes through here before
// it becomes part of markup.
String escapeMarkup(const String& text);

}  // namespace GUI
