#pragma once

#include <string>
#include <string_view>

// Functions for texts in XML. Escaping converts the characters & < > " ' to entities, and
// unescaping converts them back.
namespace StringHelper {

// The functions that return an int return the number of replacements.
int EscapeXml(std::wstring_view text, std::wstring& out);
int UnescapeXml(std::wstring_view text, std::wstring& out);
int EscapeXml(std::wstring& text);
int UnescapeXml(std::wstring& text);
inline std::wstring Escaped(std::wstring text) {
    EscapeXml(text);
    return text;
}

// Removes the leading characters that belong to the set.
void TrimLeft(std::wstring& text, std::wstring_view set);

// Resolves the entities in place, and returns the new end of the text.
wchar_t* ResolveEntities(wchar_t* begin, wchar_t* end, int* replaced = nullptr);

}  // namespace StringHelper
