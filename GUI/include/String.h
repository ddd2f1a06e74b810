#pragma once
// The text type of the user interface, for names, property values and everything that is shown.
#include <cstdint>
#include <cstring>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

namespace GUI {

using utf8 = uint8_t;
using utf32 = uint16_t;  // One code unit of a String: 16 bits, whatever its name says.

class String;

// Refers to a text of any type that a String can be made from, without copying it. Each char or
// wchar_t stands for one unit of a String; only utf8 bytes are decoded. {text, count} refers to the
// first `count` elements of an array.
class TextRef {
public:
    using size_type = uint32_t;

    TextRef(const String& text);
    TextRef(const utf32* units, size_type count) : TextRef(Units, units, count) {}
    TextRef(const char* text) : TextRef(std::string_view(text)) {}
    TextRef(const char* text, size_type count);
    TextRef(const std::string& text) : TextRef(std::string_view(text)) {}
    TextRef(std::string_view text) : TextRef(Bytes, text.data(), text.size()) {}
    TextRef(const wchar_t* text) : TextRef(std::wstring_view(text)) {}
    TextRef(const wchar_t* text, size_type count);
    TextRef(const std::wstring& text) : TextRef(std::wstring_view(text)) {}
    TextRef(std::wstring_view text) : TextRef(Wide, text.data(), text.size()) {}
    TextRef(const utf8* text);
    TextRef(const utf8* text, size_type byteCount);

    size_type length() const { return d_length; }  // in units
    bool contains(utf32 unit) const;

private:
    friend class String;
    enum Kind : uint32_t { Units, Bytes, Wide, Utf8 };

    TextRef(Kind kind, const void* text, size_t length)
        : d_text(text),
          d_size(length),
          d_length(length < UINT32_MAX ? length : UINT32_MAX),
          d_kind(kind) {}

    // Calls the function with a pointer to the text's units. The pointer's type depends on the kind
    // of text, but each element stands for one 16-bit unit.
    template <class Function> auto read(Function function) const;
    void copyTo(utf32* units) const;

    const void* d_text;
    size_t d_size;  // in elements of the text's own type, such as the bytes of a utf8 text
    size_type d_length;
    Kind d_kind;
};

// A text of up to 31 units is usually stored in the String itself, not on the heap. c_str() writes
// into a buffer of the String, so two threads must not even read the same String: give the other
// thread a copy.
class String {
public:
    using size_type = TextRef::size_type;
    static constexpr size_type npos = 0xFFFFFFFF;

    // An order for maps whose keys are names. It is not alphabetical: shorter names come first.
    struct FastLessCompare {
        bool operator()(const String& a, const String& b) const {
            if (a.length() != b.length()) return a.length() < b.length();
            return std::memcmp(a.ptr(), b.ptr(), a.length() * sizeof(utf32)) < 0;
        }
    };

    String() { d_quickbuff[0] = 0; }
    String(const String& text) : String() { assign(text); }
    String(String&& text) noexcept : String() { take(text); }
    String(const char* text) : String() { assign(text); }
    String(const std::string& text) : String() { assign(text); }
    String(const wchar_t* text) : String() { assign(text); }
    String(const std::wstring& text) : String() { assign(text); }
    String(const utf8* text) : String() { assign(text); }
    explicit String(const TextRef& text) : String() { assign(text); }
    String(const char* text, size_type len) : String() { assign(text, len); }
    String(const String& text, size_type idx, size_type len) : String() { assign(text, idx, len); }

    String& operator=(const String& text) { return assign(text); }
    String& operator=(String&& text) noexcept;

    size_type length() const { return d_cplength; }
    size_type size() const { return d_cplength; }
    bool empty() const { return d_cplength == 0; }

    // The text's 16-bit units, followed by a zero.
    const utf32* ptr() const { return d_buffer ? d_buffer.get() : d_quickbuff; }
    utf32* ptr() { return d_buffer ? d_buffer.get() : d_quickbuff; }
    const utf32* begin() const { return ptr(); }
    const utf32* end() const { return ptr() + d_cplength; }
    const utf32& operator[](size_type idx) const { return ptr()[idx]; }
    utf32& operator[](size_type idx) { return ptr()[idx]; }

    // These two return the text in UTF-8. The pointer is valid until one of them is called again,
    // or until the String is destroyed.
    const char* c_str() const { return reinterpret_cast<const char*>(build_utf8_buff()); }
    const utf8* build_utf8_buff() const;
    size_type utf8_length() const;  // length of the UTF-8 text in bytes, without the final zero

    // The number of units that fit into the current memory, including the final zero.
    size_type capacity() const { return d_reserve; }
    bool grow(uint64_t new_size);
    void trim();
    void clear();
    void resize(size_type length, utf32 unit = 0);

    String& assign(const TextRef& text) { return replace(0, d_cplength, text); }
    String& assign(const char* text, size_type len) { return assign(TextRef(text, len)); }
    String& assign(const wchar_t* text, size_type len) { return assign(TextRef(text, len)); }
    String& assign(const utf8* text, size_type len) { return assign(TextRef(text, len)); }
    String& assign(const String& text, size_type idx, size_type len = npos);
    String& assign(const std::string& text, size_type idx, size_type len = npos);
    String& assign(size_type num, utf32 unit) { return fill(0, d_cplength, num, unit); }

    String& append(const TextRef& text) { return replace(d_cplength, 0, text); }
    String& append(const char* text, size_type len) { return append(TextRef(text, len)); }
    String& append(const wchar_t* text, size_type len) { return append(TextRef(text, len)); }
    String& append(const utf8* text, size_type len) { return append(TextRef(text, len)); }
    String& append(const String& text, size_type idx, size_type len = npos);
    String& append(const std::string& text, size_type idx, size_type len = npos);
    String& append(size_type num, utf32 unit) { return fill(d_cplength, 0, num, unit); }
    String& operator+=(const TextRef& text) { return append(text); }
    String& operator+=(utf32 unit) { return append(1, unit); }
    void push_back(utf32 unit) { append(1, unit); }

    String& insert(size_type idx, const TextRef& text);
    String& insert(size_type idx, const String& text, size_type sidx, size_type len);
    String& insert(size_type idx, size_type num, utf32 unit);
    String& erase(size_type idx = 0, size_type len = npos);
    String substr(size_type idx = 0, size_type len = npos) const;

    // Returns -1, 0 or 1. Units are compared by their numeric values.
    int compare(const TextRef& text) const;
    int compare(size_type idx, size_type len, const TextRef& text) const;
    int compare(size_type idx, size_type len, const String& text, size_type sidx,
                size_type slen = npos) const;
    int compare(size_type idx, size_type len, const std::string& text, size_type sidx,
                size_type slen = npos) const;
    int compare(size_type idx, size_type len, const char* text, size_type count) const {
        return compare(idx, len, TextRef(text, count));
    }
    int compare(size_type idx, size_type len, const utf8* text, size_type unitCount) const;

    // These return the index of the match, or npos.
    size_type find(utf32 unit, size_type idx = 0) const { return find(TextRef(&unit, 1), idx); }
    size_type find(const TextRef& text, size_type idx = 0) const;
    size_type rfind(utf32 unit, size_type idx = npos) const {
        return rfind(TextRef(&unit, 1), idx);
    }
    size_type rfind(const TextRef& text, size_type idx = npos) const;
    size_type find_first_of(const TextRef& chars, size_type idx = 0) const;
    size_type find_first_not_of(const TextRef& chars, size_type idx = 0) const;
    size_type find_last_of(const TextRef& chars, size_type idx = npos) const;
    size_type find_last_not_of(const TextRef& chars, size_type idx = npos) const;

    friend bool operator==(const TextRef& a, const TextRef& b) { return equal(a, b); }
    friend bool operator!=(const TextRef& a, const TextRef& b) { return !equal(a, b); }
    friend bool operator<(const TextRef& a, const TextRef& b) { return compare(a, b) < 0; }
    friend bool operator>(const TextRef& a, const TextRef& b) { return compare(a, b) > 0; }
    friend bool operator<=(const TextRef& a, const TextRef& b) { return compare(a, b) <= 0; }
    friend bool operator>=(const TextRef& a, const TextRef& b) { return compare(a, b) >= 0; }

    friend String operator+(const TextRef& a, const TextRef& b);
    friend String operator+(const String& a, utf32 unit) { return a + TextRef(&unit, 1); }
    friend String operator+(utf32 unit, const String& a) { return TextRef(&unit, 1) + a; }

private:
    static constexpr size_type QuickSize = 32;

    static int compare(const TextRef& a, const TextRef& b);
    static bool equal(const TextRef& a, const TextRef& b) {
        return a.length() == b.length() && compare(a, b) == 0;
    }

    String& replace(size_type idx, size_type len, const TextRef& text);
    String& fill(size_type idx, size_type len, size_type num, utf32 unit);
    utf32* makeGap(size_type idx, size_type len, size_type newLen);
    void setlen(size_type len);
    void take(String& text);

    size_type d_cplength = 0;
    size_type d_reserve = QuickSize;
    std::unique_ptr<utf32[]> d_buffer;  // null while the text is in d_quickbuff
    mutable std::unique_ptr<utf8[]> d_encodedbuff;
    mutable size_type d_encodedbufflen = 0;
    utf32 d_quickbuff[QuickSize];
};

inline TextRef::TextRef(const String& text) : TextRef(text.ptr(), text.length()) {}

// Converts a UTF-8 text, such as a literal in the sources.
String fromUtf8(std::string_view text);

std::ostream& operator<<(std::ostream& stream, const String& text);

}  // namespace GUI
