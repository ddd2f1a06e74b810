// The two printfs for wide texts. The program uses the one in the namespace StringCover.
#include <algorithm>
#include <cstdio>

#include "util/ClassicLocale.h"
#include "util/StringCover.h"

namespace {

// Decides in Format() whether %s takes a wide or a narrow text, and in FindTag() whether %lld is
// known.
enum class Family { Dialogs, Engine };

bool IsDigit(wchar_t c) {
    return c >= L'0' && c <= L'9';
}
// The test for 0 is needed because wcschr() also finds the 0 that ends the set. Without it,
// FindTag() would step past the end of a format.
bool IsOneOf(wchar_t c, const wchar_t* set) {
    return c != 0 && std::wcschr(set, c) != nullptr;
}

fmt_arg_type TypeOf(wchar_t conversion) {
    if (IsOneOf(conversion, L"cC")) return StringCover::CharacterArgument;
    if (IsOneOf(conversion, L"diouxXp")) return StringCover::IntegerArgument;
    if (IsOneOf(conversion, L"fgGeE")) return StringCover::FloatArgument;
    return StringCover::NoArgument;
}

// Appends the conversion at `format`, such as "02d", to the narrow tag. Returns its length, or 0
// when it is unknown.
int FindTag(Family family, std::string& tag, const wchar_t* format, fmt_arg_type& type) {
    const wchar_t* at = format;
    const auto take = [&](bool fits) {
        if (fits) tag += static_cast<char>(*at++);
    };
    // Each part is optional, in this order. In "02d" the 0 is the flag and the 2 the width. "12d"
    // has no flag, so the last call takes the 2 and the width is 12.
    take(IsOneOf(*at, L" #+-0"));
    take(IsDigit(*at));
    take(*at == L'.');
    take(IsDigit(*at));

    type = TypeOf(*at);
    if (IsOneOf(*at, L"lIhL")) {
        if (family == Family::Dialogs || at[1] != L'l' || at[2] != L'd') return 0;
        type = StringCover::Int64Argument;
        tag += "ll";
        at += 2;
    }
    if (type == StringCover::NoArgument) return 0;
    take(true);
    return static_cast<int>(at - format);
}

// The text written so far. Characters beyond the limit are dropped.
struct Output {
    wchar_t* text;
    int limit;
    int count = 0;

    void Put(wchar_t character) {
        if (count < limit) text[count++] = character;
    }
    // Writes nothing for a null pointer. UTF-8 is not decoded, since each unit becomes one
    // character. The unsigned type keeps the byte 0xE9 at U+00E9 even where char is signed.
    template <class Character> void PutText(const Character* from) {
        for (; from && *from && count < limit; ++from)
            Put(static_cast<wchar_t>(std::make_unsigned_t<Character>(*from)));
    }
};

// Wraps a va_list, so that functions can take it by reference.
struct Arguments {
    va_list list;
};

// Lets snprintf() print one argument, with the tag as its format. Each branch has to read the type
// that the caller passed, since Format() reads the next argument from where va_arg() leaves the
// list.
void PutNumber(Output& out, std::string tag, fmt_arg_type type, Arguments& arguments) {
    // Large enough for the tags from FindTag(): a width ends at 99, and the largest float has 39
    // digits before the point.
    char text[1024];
    text[0] = 0;
    const auto print = [&](auto value) { std::snprintf(text, sizeof text, tag.c_str(), value); };
    if (type == StringCover::FloatArgument) {
        // A float arrives here as a double. The way through float rounds the number, so 16777217
        // prints as 16777216 with %.0f.
        print(static_cast<double>(static_cast<float>(va_arg(arguments.list, double))));
    } else if (type == StringCover::Int64Argument) {
        print(va_arg(arguments.list, long long));
    } else if (tag.back() == 'p') {
        print(va_arg(arguments.list, void*));
    } else if (type == StringCover::CharacterArgument) {
        // For %C, snprintf() would expect a wide character. The mask below turns 0x4E2D into 0x2D,
        // a hyphen.
        tag.back() = 'c';
        print(va_arg(arguments.list, int) & 0xFF);
    } else {
        print(va_arg(arguments.list, int));
    }
    out.PutText(text);
}

// Writes at most capacity - 1 characters and then a 0, so the capacity must be at least 1. Returns
// the number of characters written, not the length that an uncut text would have.
int Format(Family family, wchar_t* text, int capacity, const wchar_t* format, va_list list) {
    Output out{text, capacity - 1};
    Arguments arguments;
    va_copy(arguments.list, list);
    const ClassicLocale classic;
    while (*format && out.count < out.limit) {
        if (*format != L'%') {
            out.Put(*format++);
            continue;
        }
        ++format;
        // Texts are handled before FindTag(), which has no conversion for them. So a width does
        // not work here: %5s gives "5s" and takes no argument.
        const bool longText = format[0] == L'l' && format[1] == L's';
        if (longText || *format == L'S' || (*format == L's' && family == Family::Dialogs)) {
            out.PutText(va_arg(arguments.list, const wchar_t*));
            format += longText ? 2 : 1;
        } else if (*format == L's') {
            out.PutText(va_arg(arguments.list, const char*));
            ++format;
        } else {
            std::string tag = "%";
            fmt_arg_type type;
            const int length = FindTag(family, tag, format, type);
            // An unknown conversion writes its first character at once, so the second sign in %%
            // does not begin a new conversion. A percent sign at the end of the format writes
            // nothing.
            if (length > 0)
                PutNumber(out, tag, type, arguments);
            else if (*format)
                out.Put(*format++);
            format += length;
        }
    }
    va_end(arguments.list);
    text[out.count] = 0;
    return out.count;
}

// Formats into a local buffer first, so an argument may point into `out` itself.
int FormatInto(Family family, std::wstring& out, const wchar_t* format, va_list arguments) {
    wchar_t text[1024];
    const int count = Format(family, text, std::size(text), format, arguments);
    out.assign(text, count);
    return count;
}

}  // namespace

int xfind_fmt_tag(std::string& tag, const wchar_t* format, fmt_arg_type& type) {
    return FindTag(Family::Engine, tag, format, type);
}

int vsnwprintf_x(wchar_t* out, int capacity, const wchar_t* format, va_list arguments) {
    return Format(Family::Engine, out, capacity, format, arguments);
}

int SprintfW(wchar_t* out, int capacity, const wchar_t* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const int count = vsnwprintf_x(out, capacity, format, arguments);
    va_end(arguments);
    return count;
}

int FormatString(std::wstring& out, const wchar_t* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const int count = FormatInto(Family::Engine, out, format, arguments);
    va_end(arguments);
    return count;
}

namespace StringCover {

int xfind_fmt_tag(std::string& tag, const wchar_t* format, fmt_arg_type& type) {
    return FindTag(Family::Dialogs, tag, format, type);
}

int vsnwprintf_x(wchar_t* out, int capacity, const wchar_t* format, va_list arguments) {
    return Format(Family::Dialogs, out, capacity, format, arguments);
}

// The call finds vsnwprintf_x() of this namespace, which hides the outer one.
int SprintfW(wchar_t* out, int capacity, const wchar_t* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const int count = vsnwprintf_x(out, capacity, format, arguments);
    va_end(arguments);
    return count;
}

int FormatString(std::wstring& out, const wchar_t* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const int count = FormatInto(Family::Dialogs, out, format, arguments);
    va_end(arguments);
    return count;
}

}  // namespace StringCover
