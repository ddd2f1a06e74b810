// Texts for the player, whose variables stand between dollar signs: "$name$ has joined".
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "util/StringCover.h"
#include "util/WideText.h"

namespace STRB {

// Variables by name, for wide or narrow texts. Names that differ only in case are the same.
template <class Char> class CVariableDefines {
public:
    using Text = std::basic_string<Char>;

    bool Get(const Text& name, Text& value) const;
    bool Set(const Text& name, const Text& value);  // true for a new name
    template <class Number>
    bool SetFormat(const std::wstring& name, const wchar_t* format, Number number) {
        std::wstring value;
        StringCover::FormatString(value, format, number);
        return Set(name, value);
    }

private:
    struct Less {
        bool operator()(const Text& a, const Text& b) const;
    };
    std::map<Text, Text, Less> m_values;
};

// Replaces the variables in a text by their values.
template <class Char> class CStringBuilder;

template <> class CStringBuilder<wchar_t> {
public:
    bool Set(const std::wstring& name, const std::wstring& value) {
        return m_variables.Set(name, value);
    }
    CVariableDefines<wchar_t>& GetVariables() { return m_variables; }

    // Returns the text with all variables replaced; it is valid until the next call. "$$" becomes a
    // dollar sign. Variables inside a value are not replaced. A text with an unknown variable or an
    // unpaired dollar sign gives an error message instead.
    const wchar_t* GetString(const std::wstring& text) const;
    const wchar_t* MakeErrorFormatString(const std::wstring& text) const;
    const wchar_t* MakeLostVariableString(const std::wstring& text, const std::wstring& name) const;

private:
    const wchar_t* Keep(std::wstring result) const;

    mutable std::wstring m_result;
    CVariableDefines<wchar_t> m_variables;
};

namespace helper {
// Variables that every CStringBuilder knows.
CVariableDefines<wchar_t>& GetGlobalUnicodeVariableDefinesInstance();
// Variables for narrow texts. They are only stored, since no builder handles narrow texts.
CVariableDefines<char>& GetGlobalMultiByteVariableDefinesInstance();
}  // namespace helper

}  // namespace STRB

namespace StringCover {

// A function that returns the message with this id, or null when there is none. The game sets one
// that reads its message table. Until then, there are no messages.
using MessageSource = std::function<const std::wstring*(int id)>;
void setMessageSource(MessageSource source);

// Replaces "$parameter1$", "$parameter2$" and so on. If the text uses an empty parameter, the
// result is an error message.
std::wstring getStringByParams(const std::wstring& text, const std::wstring& parameter1,
                               const std::wstring& parameter2 = {},
                               const std::wstring& parameter3 = {},
                               const std::wstring& parameter4 = {});

// Returns the message with this id, with "$parameter1$" and so on replaced. Empty when there is no
// such message.
std::wstring getMessageString(int id, const std::wstring& parameter1,
                              const std::wstring& parameter2 = {},
                              const std::wstring& parameter3 = {});
// In a list, an empty parameter is a value like any other. With an empty list the message is
// returned unchanged.
std::wstring getMessageString(int id, const std::vector<std::wstring>& parameters = {});

// Shuffles fifteen texts of GETSTRING and sorts them again, to watch ComparePinyin in a debugger.
void testForComparePinyin();

}  // namespace StringCover

namespace BWLD_UTILS {

inline std::wstring GetTipsMsg(int id) {
    return StringCover::getMessageString(id);
}
inline std::wstring GETSTRING(int) {
    return {};
}

}  // namespace BWLD_UTILS
