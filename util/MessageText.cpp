/*
 * Replaces variables between dollar signs by their values. A CStringBuilder looks up each name in
 * its own variables first and then in the global ones. The StringCover functions get a message
 * from the source that was set, define its parameters in a temporary builder and return a copy of
 * the result. The global variables and the source are created at their first use.
 */
#include "util/MessageText.h"

#include <algorithm>
#include <cstdlib>

namespace STRB {

template <class Char>
bool CVariableDefines<Char>::Less::operator()(const Text& a, const Text& b) const {
    // The lambda takes wchar_t for both kinds of text, so narrow characters are widened before
    // their case is removed.
    const auto less = [](wchar_t one, wchar_t other) { return tolower_x(one) < tolower_x(other); };
    return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(), less);
}

template <class Char> bool CVariableDefines<Char>::Get(const Text& name, Text& value) const {
    const auto found = m_values.find(name);
    if (found == m_values.end()) return false;
    value = found->second;
    return true;
}

template <class Char> bool CVariableDefines<Char>::Set(const Text& name, const Text& value) {
    // An existing name gets the new value but keeps the spelling with which it was first stored.
    return m_values.insert_or_assign(name, value).second;
}

// The member functions are defined in this file, so other files can link them only for the types
// listed here.
template class CVariableDefines<char>;
template class CVariableDefines<wchar_t>;

const wchar_t* CStringBuilder<wchar_t>::Keep(std::wstring result) const {
    // The member owns the characters behind the returned pointer, so the pointer also ends with
    // the builder.
    m_result = std::move(result);
    return m_result.c_str();
}

const wchar_t* CStringBuilder<wchar_t>::MakeErrorFormatString(const std::wstring& text) const {
    return Keep(L"bad format : " + text);
}

const wchar_t* CStringBuilder<wchar_t>::MakeLostVariableString(const std::wstring& text,
                                                               const std::wstring& name) const {
    return Keep(L"lost Variable : string = \"" + text + L"\" name=\"" + name + L"\"");
}

const wchar_t* CStringBuilder<wchar_t>::GetString(const std::wstring& text) const {
    std::wstring result;
    result.reserve(text.size());
    size_t at = 0;
    // In "Hi $name$!" the signs are at 3 and 8: "Hi " is appended, "name" is looked up, and the
    // search goes on at 9. The "!" is appended after the loop.
    for (size_t open; (open = text.find(L'$', at)) != std::wstring::npos;) {
        const size_t close = text.find(L'$', open + 1);
        if (close == std::wstring::npos) return MakeErrorFormatString(text);
        result.append(text, at, open - at);
        at = close + 1;

        const std::wstring name = text.substr(open + 1, close - open - 1);
        // This stays the value for "$$", whose empty name skips both lookups. For other names a
        // successful Get() overwrites it.
        std::wstring value = L"$";
        if (!name.empty() && !m_variables.Get(name, value) &&
            !helper::GetGlobalUnicodeVariableDefinesInstance().Get(name, value))
            return MakeLostVariableString(text, name);
        result += value;
    }
    result.append(text, at);
    return Keep(std::move(result));
}

CVariableDefines<wchar_t>& helper::GetGlobalUnicodeVariableDefinesInstance() {
    static CVariableDefines<wchar_t> variables;
    return variables;
}

CVariableDefines<char>& helper::GetGlobalMultiByteVariableDefinesInstance() {
    static CVariableDefines<char> variables;
    return variables;
}

}  // namespace STRB

namespace StringCover {

namespace {

MessageSource& Messages() {
    // An empty std::function would throw when called, so the initial source is a function that
    // knows no message.
    static MessageSource source = [](int) { return nullptr; };
    return source;
}

}  // namespace

void setMessageSource(MessageSource source) {
    Messages() = std::move(source);
}

std::wstring getStringByParams(const std::wstring& text, const std::wstring& parameter1,
                               const std::wstring& parameter2, const std::wstring& parameter3,
                               const std::wstring& parameter4) {
    STRB::CStringBuilder<wchar_t> builder;
    // An empty parameter stays undefined, so a text that uses it gives the error message, unless a
    // global variable has this name.
    if (!parameter1.empty()) builder.Set(L"parameter1", parameter1);
    if (!parameter2.empty()) builder.Set(L"parameter2", parameter2);
    if (!parameter3.empty()) builder.Set(L"parameter3", parameter3);
    if (!parameter4.empty()) builder.Set(L"parameter4", parameter4);
    // The return type copies the text before the builder and its buffer are destroyed.
    return builder.GetString(text);
}

std::wstring getMessageString(int id, const std::wstring& parameter1,
                              const std::wstring& parameter2, const std::wstring& parameter3) {
    const std::wstring* text = Messages()(id);
    return text ? getStringByParams(*text, parameter1, parameter2, parameter3) : std::wstring();
}

std::wstring getMessageString(int id, const std::vector<std::wstring>& parameters) {
    const std::wstring* text = Messages()(id);
    // Without parameters the text does not pass through a builder, so even "$$" stays as it is.
    if (!text || parameters.empty()) return text ? *text : std::wstring();
    STRB::CStringBuilder<wchar_t> builder;
    for (size_t i = 0; i < parameters.size(); ++i)
        builder.Set(L"parameter" + std::to_wstring(i + 1), parameters[i]);
    return builder.GetString(*text);
}

void testForComparePinyin() {
    std::vector<std::wstring> texts;
    for (int id = 1215; id < 1230; ++id) texts.push_back(BWLD_UTILS::GETSTRING(id));
    // Swaps the last of the first i texts with a random one of them, possibly itself, then leaves
    // it in place and continues with one text fewer.
    for (size_t i = texts.size(); i > 1; --i) texts[i - 1].swap(texts[lrand48() % i]);
    std::sort(texts.begin(), texts.end(), ComparePinyin());
}

}  // namespace StringCover
