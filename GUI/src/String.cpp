/*
 * Holds text as an array of utf32 units and accepts operands as TextRef, a view that gives bytes,
 * wide characters, UTF-8 and unit arrays one interface. A short text stays in d_quickbuff and a
 * longer one lives in d_buffer on the heap, while d_reserve counts the units that fit, including
 * the closing zero. Insertion, erasure and replacement go through makeGap(), which may reallocate
 * through grow() and so invalidate pointers into the text. UTF-8 is decoded by eachUnit() on the
 * way in and encoded into a cached buffer on the way out.
 */
#include "GUI/include/String.h"

#include <algorithm>
#include <ostream>
#include <stdexcept>

#include "util/Utf8.h"

namespace GUI {

namespace {

constexpr char OutOfRange[] = "Index is out of range for GUI::String";
constexpr char BadUtf8Length[] = "Length for utf8 encoded string can not be 'npos'";

// Up to `len` units of a text, from `idx` on.
template <class Text>
TextRef part(const Text& text, size_t idx, size_t len, const char* complaint) {
    // An index equal to the size is allowed and gives an empty part. With size 5, index 3 and
    // length npos, the part has 2 units.
    if (idx > text.size()) throw std::out_of_range(complaint);
    return {&text[0] + idx, static_cast<String::size_type>(std::min(len, text.size() - idx))};
}

// Calls the function with each 16-bit unit of a UTF-8 text. Leaves out characters beyond U+FFFF,
// and an incomplete character at the end.
template <class Function> void eachUnit(const utf8* text, size_t size, Function function) {
    for (const utf8* const end = text + size; text < end;) {
        const ptrdiff_t length = ::utf8::LooseLength(*text);
        // Checked before the continuation bytes are read, so the reads below stay inside the text.
        if (length > end - text) return;
        if (length == 1) function(*text);
        if (length == 2) function((text[0] & 0x1F) << 6 | (text[1] & 0x3F));
        // The bytes E2 82 AC give 0x2000 | 0x80 | 0x2C, which is 0x20AC.
        if (length == 3)
            function((text[0] & 0x0F) << 12 | (text[1] & 0x3F) << 6 | (text[2] & 0x3F));
        // A longer character has matched no case above, and is stepped over here as a whole.
        text += length;
    }
}

// Returns the count, so the check can stand in the arguments of a delegating constructor and run
// before a member is set.
template <class Count> Count checked(Count count, const char* complaint) {
    if (count == String::npos) throw std::length_error(complaint);
    return count;
}

// Finds the first unit that is in `chars`, or with `among` false the first that is not. A start at
// or beyond the end gives npos.
String::size_type findForward(const String& text, const TextRef& chars, String::size_type idx,
                              bool among) {
    for (; idx < text.length(); ++idx)
        if (chars.contains(text[idx]) == among) return idx;
    return String::npos;
}

String::size_type findBackward(const String& text, const TextRef& chars, String::size_type idx,
                               bool among) {
    // Here idx is one past the unit under test, because an unsigned index could not step below 0
    // to end the loop. For "abc", npos starts at 3 and tests unit 2 first, while 1 starts at 2 and
    // tests unit 1 first.
    for (idx = idx < text.length() ? idx + 1 : text.length(); idx > 0; --idx)
        if (chars.contains(text[idx - 1]) == among) return idx - 1;
    return String::npos;
}

}  // namespace

TextRef::TextRef(const char* text, size_type count)
    : TextRef(Bytes, text, checked(count, "Length for char array can not be 'npos'")) {}

TextRef::TextRef(const wchar_t* text, size_type count)
    : TextRef(Wide, text, checked(count, "Length for char array can not be 'npos'")) {}

TextRef::TextRef(const utf8* text)
    : TextRef(text, std::strlen(reinterpret_cast<const char*>(text))) {}

TextRef::TextRef(const utf8* text, size_type byteCount)
    : TextRef(Utf8, text, checked(byteCount, BadUtf8Length)) {
    // d_size remains the number of bytes, while d_length becomes the number of units. The bytes E2
    // 82 AC have size 3 and length 1. The count uses the same walk as copyTo(), so a gap of
    // d_length units is filled exactly.
    d_length = 0;
    eachUnit(text, d_size, [this](utf32) { ++d_length; });
}

// Passes the text to the function as a pointer of its real type, so one generic lambda serves the
// different kinds. The lambda has to return the same type for each of them.
template <class Function> auto TextRef::read(Function function) const {
    switch (d_kind) {
        case Bytes:
            // Read as unsigned, so that a byte such as 0xE9 becomes 233 and not a negative number.
            return function(static_cast<const uint8_t*>(d_text));
        case Wide:
            return function(static_cast<const wchar_t*>(d_text));
        case Utf8:
            // The decoded String is a temporary that ends with this statement, so the function
            // must not return a pointer into it.
            return function(String(*this).begin());
        default:
            return function(static_cast<const utf32*>(d_text));
    }
}

// The target needs room for d_length units, and no closing zero is written. UTF-8 is decoded
// straight into it, without the temporary String that read() would build.
void TextRef::copyTo(utf32* units) const {
    if (d_kind == Utf8)
        eachUnit(static_cast<const utf8*>(d_text), d_size,
                 [&units](utf32 unit) { *units++ = unit; });
    else
        read([&](auto text) { std::copy_n(text, d_length, units); });
}

bool TextRef::contains(utf32 unit) const {
    return read([&](auto text) {
        return std::any_of(text, text + d_length,
                           [unit](auto other) { return static_cast<utf32>(other) == unit; });
    });
}

String& String::operator=(String&& text) noexcept {
    // Taking from itself would leave the string empty, as take() ends by clearing its source.
    if (this != &text) take(text);
    return *this;
}

void String::take(String& text) {
    // Has to precede the move, after which text.d_buffer is null in either case. The extra unit is
    // the closing zero.
    if (!text.d_buffer) std::copy_n(text.d_quickbuff, text.d_cplength + 1, d_quickbuff);
    d_buffer = std::move(text.d_buffer);
    d_cplength = text.d_cplength;
    d_reserve = text.d_reserve;
    // The source is back on its quick buffer, so its capacity must say so before setlen() writes
    // the zero there.
    text.d_reserve = QuickSize;
    text.setlen(0);
}

const utf8* String::build_utf8_buff() const {
    const size_type size = utf8_length();
    // The buffer is kept for later calls and replaced when the text and its closing zero do not
    // fit. With size 5, a buffer of 5 bytes is too small. A later call may overwrite or free what
    // an earlier one returned.
    if (d_encodedbufflen <= size) {
        d_encodedbuff.reset(new utf8[size + 1]);
        d_encodedbufflen = size + 1;
    }
    ::utf8::Encode(ptr(), d_cplength, reinterpret_cast<char*>(d_encodedbuff.get()), size);
    d_encodedbuff[size] = 0;
    return d_encodedbuff.get();
}

String::size_type String::utf8_length() const {
    size_type size = 0;
    for (const utf32 unit : *this) size += ::utf8::EncodedSize(unit);
    return size;
}

// Makes room for `new_size` units plus the closing zero and tells whether the text has moved. The
// 64-bit parameter lets callers add lengths without wrapping before the limit is checked.
bool String::grow(uint64_t new_size) {
    if (new_size >= 0x7FFFFFFF) throw std::length_error("Resulting GUI::String would be too big");
    // With d_reserve at 32, 31 units fit beside the zero and 32 do not.
    if (new_size < d_reserve) return false;
    std::unique_ptr<utf32[]> buffer(new utf32[new_size + 1]);
    std::copy_n(ptr(), d_cplength + 1, buffer.get());
    d_buffer = std::move(buffer);
    d_reserve = new_size + 1;
    return true;
}

void String::trim() {
    // Nothing to gain for the quick buffer or for a heap buffer without spare units, such as
    // length 9 with d_reserve 10.
    if (!d_buffer || d_cplength + 1 >= d_reserve) return;
    *this = String(*this);
}

void String::clear() {
    setlen(0);
    trim();
}

void String::resize(size_type length, utf32 unit) {
    if (length > d_cplength)
        append(length - d_cplength, unit);
    else
        setlen(length);
}

// Does not check the capacity, so the caller has to ensure that len is less than d_reserve.
void String::setlen(size_type len) {
    d_cplength = len;
    ptr()[len] = 0;
}

// Replaces `len` units at `idx` by a gap of `newLen` units, and returns the gap. If an insertion
// does not fit into the memory of a string on the heap, more memory than necessary is reserved, as
// such a string is likely to grow further.
utf32* String::makeGap(size_type idx, size_type len, size_type newLen) {
    // The removed range must lie within the text, as the lengths here are found by subtraction.
    const uint64_t length = uint64_t{d_cplength} - len + newLen;
    // Inserting 20 units into a full heap string of 100 asks for 180 instead of 120. Below
    // 0x40000000, one and a half times the length stays under the limit in grow(), so the extra
    // memory cannot cause a length error.
    const bool growing = d_buffer && len == 0 && length < 0x40000000;
    if (length >= d_reserve) grow(growing ? length * 3 / 2 : length);
    utf32* const gap = ptr() + idx;
    // The tail may overlap its new place, hence memmove. In "abcdef" with idx 1, len 2 and newLen
    // 4, the 3 units "def" move from 3 to 5 and the length becomes 8. The closing zero is not
    // moved, as setlen() writes a new one.
    std::memmove(gap + newLen, gap + len, (d_cplength - idx - len) * sizeof(utf32));
    setlen(length);
    return gap;
}

String& String::replace(size_type idx, size_type len, const TextRef& text) {
    // The copy has its own memory, so the nested call does not come here a second time.
    const bool own = text.d_text >= ptr() && text.d_text <= end();
    // makeGap() moves the text of this string. So if `text` is a part of it, a copy is inserted.
    if (own) return replace(idx, len, String(text));
    text.copyTo(makeGap(idx, len, text.length()));
    return *this;
}

String& String::fill(size_type idx, size_type len, size_type num, utf32 unit) {
    checked(num, "Code point count can not be 'npos'");
    std::fill_n(makeGap(idx, len, num), num, unit);
    return *this;
}

String& String::assign(const String& text, size_type idx, size_type len) {
    return assign(part(text, idx, len, "Index was out of range for GUI::String object"));
}

String& String::assign(const std::string& text, size_type idx, size_type len) {
    return assign(part(text, idx, len, "Index was out of range for std::string object"));
}

String& String::append(const String& text, size_type idx, size_type len) {
    return append(part(text, idx, len, OutOfRange));
}

String& String::append(const std::string& text, size_type idx, size_type len) {
    return append(part(text, idx, len, "Index is out of range for std::string"));
}

String& String::insert(size_type idx, const TextRef& text) {
    if (idx > d_cplength) throw std::out_of_range(OutOfRange);
    return replace(idx, 0, text);
}

String& String::insert(size_type idx, const String& text, size_type sidx, size_type len) {
    return insert(idx, part(text, sidx, len, OutOfRange));
}

String& String::insert(size_type idx, size_type num, utf32 unit) {
    if (idx > d_cplength) throw std::out_of_range(OutOfRange);
    return fill(idx, 0, num, unit);
}

String& String::erase(size_type idx, size_type len) {
    // part() serves to check idx and to cut len down to what is there. With length 5, erasing from
    // 3 with npos removes 2 units.
    makeGap(idx, part(*this, idx, len, "Index is out of range foe GUI::String").length(), 0);
    return *this;
}

String String::substr(size_type idx, size_type len) const {
    return String(part(*this, idx, len, "Index is out of range for this GUI::String"));
}

// Gives -1, 0 or 1. The first differing unit decides, and if there is none the shorter text comes
// first, so "ab" is less than "abc". The nested reads let texts of different kinds be compared
// unit by unit.
int String::compare(const TextRef& a, const TextRef& b) {
    const size_type common = std::min(a.length(), b.length());
    const int order = a.read([&](auto left) {
        return b.read([&](auto right) {
            for (size_type i = 0; i < common; ++i) {
                const int difference = static_cast<utf32>(left[i]) - static_cast<utf32>(right[i]);
                if (difference != 0) return difference;
            }
            return 0;
        });
    });
    if (order != 0) return order < 0 ? -1 : 1;
    return a.length() == b.length() ? 0 : a.length() < b.length() ? -1 : 1;
}

int String::compare(const TextRef& text) const {
    return compare(*this, text);
}

int String::compare(size_type idx, size_type len, const TextRef& text) const {
    return compare(part(*this, idx, len, OutOfRange), text);
}

int String::compare(size_type idx, size_type len, const String& text, size_type sidx,
                    size_type slen) const {
    return compare(idx, len, part(text, sidx, slen, OutOfRange));
}

int String::compare(size_type idx, size_type len, const std::string& text, size_type sidx,
                    size_type slen) const {
    return compare(idx, len, part(text, sidx, slen, "Index is out of range for std::string"));
}

// Here unitCount counts units and not bytes, so the loop first finds the number of bytes they
// occupy. For the bytes C3 A9 31 and a count of 1, that is 2. A closing zero ends the text early
// if the count is larger.
int String::compare(size_type idx, size_type len, const utf8* text, size_type unitCount) const {
    checked(unitCount, BadUtf8Length);
    size_type size = 0;
    while (unitCount > 0 && text[size] != 0) {
        const auto length = ::utf8::LooseLength(text[size]);
        if (length < 4) --unitCount;  // a longer character yields no unit
        // The end of the text may cut off its last character.
        size += strnlen(reinterpret_cast<const char*>(text + size), length);
    }
    return compare(idx, len, TextRef(text, size));
}

String::size_type String::find(const TextRef& text, size_type idx) const {
    // An empty text is found at idx itself if idx lies before the end, and otherwise not at all.
    if (idx >= d_cplength) return npos;
    const utf32* found = text.read([&](auto sought) {
        return std::search(begin() + idx, end(), sought, sought + text.length(),
                           [](utf32 a, auto b) { return a == static_cast<utf32>(b); });
    });
    return found == end() ? npos : found - begin();
}

String::size_type String::rfind(const TextRef& text, size_type idx) const {
    if (text.length() > d_cplength) return npos;
    // Starts at the last place where the text fits, which is 7 for 3 units in 10. The check above
    // keeps this subtraction from wrapping, and the test for 0 ends the loop before the unsigned
    // index would.
    for (size_type at = std::min(idx, d_cplength - text.length());; --at) {
        if (compare(at, text.length(), text) == 0) return at;
        if (at == 0) return npos;
    }
}

String::size_type String::find_first_of(const TextRef& chars, size_type idx) const {
    return findForward(*this, chars, idx, true);
}

String::size_type String::find_first_not_of(const TextRef& chars, size_type idx) const {
    return findForward(*this, chars, idx, false);
}

String::size_type String::find_last_of(const TextRef& chars, size_type idx) const {
    return findBackward(*this, chars, idx, true);
}

String::size_type String::find_last_not_of(const TextRef& chars, size_type idx) const {
    return findBackward(*this, chars, idx, false);
}

String operator+(const TextRef& a, const TextRef& b) {
    String sum;
    // Reserves for both parts at once, so the second append needs no further memory.
    sum.grow(uint64_t{a.length()} + b.length());
    // append() returns a reference, from which a plain return would copy the string.
    return std::move(sum.append(a).append(b));
}

String fromUtf8(std::string_view text) {
    return String(TextRef(reinterpret_cast<const utf8*>(text.data()), text.size()));
}

std::ostream& operator<<(std::ostream& stream, const String& text) {
    // The length is in encoded bytes, so a zero unit within the text does not cut the output
    // short.
    return stream.write(text.c_str(), text.utf8_length());
}

}  // namespace GUI
