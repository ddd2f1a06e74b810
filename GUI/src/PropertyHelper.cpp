/*
 * Converts values to text and back, for properties and XML. Most types are described by a form
 * string such as "x:%g y:%g", which read and write interpret character by character. Types made of
 * floats pass through a plain float array, colours through 32-bit numbers and integers through
 * ScanNumber. Reading is lenient: parts that cannot be read keep a preset value, which is 0 for
 * floats and opaque black for colours, and no error is reported.
 */
#include "GUI/include/PropertyHelper.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <type_traits>

#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/TextUtils.h"
#include "util/ClassicLocale.h"
#include "util/FromChars.h"
#include "util/ScanNumber.h"

namespace GUI {

namespace {

// The text forms of values that consist of several numbers.
constexpr char SizeForm[] = "w:%g h:%g";
constexpr char Vector2Form[] = "x:%g y:%g";
constexpr char Vector3Form[] = "x:%g y:%g z:%g";
constexpr char RectForm[] = "l:%g t:%g r:%g b:%g";
constexpr char UDimForm[] = "{%g,%g}";
constexpr char UVector2Form[] = "{{%g,%g},{%g,%g}}";
constexpr char URectForm[] = "{{%g,%g},{%g,%g},{%g,%g},{%g,%g}}";
constexpr char UBoxForm[] = "{top:{%g,%g},left:{%g,%g},bottom:{%g,%g},right:{%g,%g}}";
constexpr char ColourRectForm[] = "tl:%X tr:%X bl:%X br:%X";

// The preset for colours that cannot be read, with the alpha in the highest byte.
constexpr uint32_t OpaqueBlack = 0xFF000000;

// The text of every value fits into this length. Anything beyond it is ignored.
constexpr size_t LongestText = 512;

bool readNumber(const char*& at, const char* end, float& number) {
    // Accepts numbers such as "+1.5".
    if (at != end && *at == '+') ++at;
    float read = 0;
    const auto [behind, error] = FromChars(at, end, read);
    // The caller's number stays as it was, which is how presets survive a failed read.
    if (error != std::errc()) return false;
    at = behind;
    number = read;
    return true;
}

// Reads a colour from up to eight characters, as the C library's scanf does for "%8X".
bool readNumber(const char*& at, const char* end, uint32_t& number) {
    // The characters in `at` have no terminating zero, which strtoull needs. The limit of eight
    // also separates digits that follow directly: of "FF00FF0012", the first call takes
    // "FF00FF00".
    const std::string text(at, std::min(end, at + 8));
    char* behind = nullptr;
    const auto read = static_cast<uint32_t>(std::strtoull(text.c_str(), &behind, 16));
    // Not a single digit was found.
    if (behind == text.c_str()) return false;
    at += behind - text.c_str();
    number = read;
    return true;
}

// Reads the numbers of a text in this form. White space may stand between all parts. Reading ends
// where the text departs from the form, and the remaining numbers keep their values.
template <class Number> void read(const String& text, const char* form, Number* numbers) {
    char ascii[LongestText];
    const char* const end =
        std::transform(text.begin(), text.begin() + std::min<size_t>(text.length(), LongestText),
                       ascii, [](utf32 unit) -> char { return unit < 0x80 ? unit : 0; });
    // Characters outside ASCII have become 0, which matches neither a form character nor a number,
    // so reading stops at them.
    for (const char* at = ascii; *form; ++form) {
        // A space in the form demands nothing, because white space in the text is skipped before
        // each part anyway. "w:10h:20" is read like "w:10 h:20".
        if (*form == ' ') continue;
        while (at != end && (*at == ' ' || (*at >= '\t' && *at <= '\r'))) ++at;
        if (*form == '%') {
            // Moves on to the style letter, which the loop then passes over. The type of the
            // numbers decides how they are read, not the letter.
            ++form;
            if (!readNumber(at, end, *numbers++)) return;
        } else if (at == end || *at++ != *form) {
            // For example, "x:3 z:4" read as "x:%g y:%g" sets the first number to 3 and stops at
            // the z, so the second keeps its value.
            return;
        }
    }
}

char* writeNumber(char* at, char* end, char style, float number) {
    // snprintf takes its decimal separator from the locale. A decimal comma would make "{0.5,10}"
    // ambiguous and unreadable for the functions above.
    const ClassicLocale classic;
    // snprintf returns the length that the full text would have, which may lie beyond the end.
    return std::min(at + std::snprintf(at, end - at, style == 'f' ? "%f" : "%g", number), end);
}

char* writeNumber(char* at, char*, char, uint32_t number) {
    // Writes eight digits with leading zeros, from the highest four bits down, so 0xFF00AA becomes
    // "00FF00AA". There must be room for eight characters; the longest colour form here needs 47
    // in total.
    for (int shift = 28; shift >= 0; shift -= 4) *at++ = "0123456789ABCDEF"[number >> shift & 15];
    return at;
}

// The counterpart of read: copies the form and puts a number in place of each "%" and its letter.
// `numbers` must hold as many values as the form asks for.
template <class Number> String write(const char* form, const Number* numbers) {
    char text[LongestText];
    char* at = text;
    for (; *form; ++form) {
        if (*form == '%')
            at = writeNumber(at, std::end(text), *++form, *numbers++);
        else if (at != std::end(text))
            *at++ = *form;
    }
    return String(text, at - text);
}

// Reads a value whose type consists only of floats, in the same order as in the text form.
template <class Value> Value fromText(const String& text, const char* form) {
    static_assert(std::is_trivially_copyable_v<Value>);
    // Numbers missing in the text stay 0: "w:5" gives a size of 5 by 0. The form must not ask for
    // more numbers than the type has floats, or read would write behind the array.
    float numbers[sizeof(Value) / sizeof(float)] = {};
    read(text, form, numbers);
    Value value;
    std::memcpy(&value, numbers, sizeof value);
    return value;
}

template <class Value> String toText(const Value& value, const char* form) {
    float numbers[sizeof(Value) / sizeof(float)];
    std::memcpy(numbers, &value, sizeof value);
    return write(form, numbers);
}

// The word that follows a label such as "image:", with or without white space between them.
String wordBehind(const String& label, const String& text) {
    const String& blanks = TextUtils::DefaultWhitespace;
    const auto at = text.find(label);
    if (at == String::npos) return {};
    const auto begin = text.find_first_not_of(blanks, at + label.length());
    if (begin == String::npos) return {};
    // If the word ends the text, the position found is npos, and the count is still larger than
    // the rest, so substr takes everything.
    return text.substr(begin, text.find_first_of(blanks, begin) - begin);
}

template <class Integer> Integer toInteger(const String& text) {
    wchar_t head[64];
    // Only the first 64 characters take part in the conversion.
    const size_t size = std::min<size_t>(text.length(), std::size(head));
    std::copy_n(text.begin(), size, head);
    return ScanNumber<Integer>({head, size});
}

}  // namespace

using Helper = PropertyHelper;

// For callers with forms of their own. Numbers that the text lacks keep the values the caller has
// put there.
void Helper::readNumbers(const String& text, const char* form, float* numbers) {
    read(text, form, numbers);
}
String Helper::writeNumbers(const char* form, const float* numbers) {
    return write(form, numbers);
}

// clang-format off
float Helper::stringToFloat(const String& text) { return fromText<float>(text, "%g"); }
String Helper::floatToString(float value) { return toText(value, "%g"); }
int Helper::stringToInt(const String& text) { return toInteger<int>(text); }
String Helper::intToString(int value) { return std::to_string(value); }
uint32_t Helper::stringToUint(const String& text) { return toInteger<uint32_t>(text); }
String Helper::uintToString(uint32_t value) { return std::to_string(value); }
int64_t Helper::stringToInt64(const String& text) { return toInteger<int64_t>(text); }
String Helper::int64_tToString(int64_t value) { return std::to_string(value); }
String Helper::ulongToString(unsigned long value) { return std::to_string(value); }
// Every other text is false, including "TRUE" and "1".
bool Helper::stringToBool(const String& text) { return text == "True" || text == "true"; }
String Helper::boolToString(bool value) { return value ? "True" : "False"; }

Size Helper::stringToSize(const String& text) { return fromText<Size>(text, SizeForm); }
String Helper::sizeToString(const Size& value) { return toText(value, SizeForm); }
Vector2 Helper::stringToVector2(const String& text) { return fromText<Vector2>(text, Vector2Form); }
String Helper::vector2ToString(const Vector2& value) { return toText(value, Vector2Form); }
Vector3 Helper::stringToVector3(const String& text) { return fromText<Vector3>(text, Vector3Form); }
String Helper::vector3ToString(const Vector3& value) { return toText(value, Vector3Form); }
Rect Helper::stringToRect(const String& text) { return fromText<Rect>(text, RectForm); }
String Helper::rectToString(const Rect& value) { return toText(value, RectForm); }
UDim Helper::stringToUDim(const String& text) { return fromText<UDim>(text, UDimForm); }
String Helper::udimToString(const UDim& value) { return toText(value, UDimForm); }
UVector2 Helper::stringToUVector2(const String& text) { return fromText<UVector2>(text, UVector2Form); }
String Helper::uvector2ToString(const UVector2& value) { return toText(value, UVector2Form); }
URect Helper::stringToURect(const String& text) { return fromText<URect>(text, URectForm); }
String Helper::urectToString(const URect& value) { return toText(value, URectForm); }
UBox Helper::stringToUBox(const String& text) { return fromText<UBox>(text, UBoxForm); }
String Helper::uboxToString(const UBox& value) { return toText(value, UBoxForm); }
// clang-format on

colour Helper::stringToColour(const String& text) {
    uint32_t argb = OpaqueBlack;
    // The digits are alpha, red, green and blue. A text of six digits such as "FF0000" therefore
    // has an alpha of 0.
    read(text, "%X", &argb);
    return argb;
}

String Helper::colourToString(const colour& value) {
    const uint32_t argb = value.getARGB();
    return write("%X", &argb);
}

// A text of eight digits is one colour for all corners.
ColourRect Helper::stringToColourRect(const String& text) {
    if (text.length() == 8) return stringToColour(text);
    // Corners that cannot be read stay opaque black. The order is the same in the form, in this
    // array and in colourRectToString.
    uint32_t argb[] = {OpaqueBlack, OpaqueBlack, OpaqueBlack, OpaqueBlack};
    read(text, ColourRectForm, argb);
    return {argb[0], argb[1], argb[2], argb[3]};
}

String Helper::colourRectToString(const ColourRect& value) {
    const uint32_t argb[] = {value.d_top_left.getARGB(), value.d_top_right.getARGB(),
                             value.d_bottom_left.getARGB(), value.d_bottom_right.getARGB()};
    return write(ColourRectForm, argb);
}

String Helper::imageToString(const Image* image) {
    // The empty text leads back to a null pointer in stringToImage.
    if (!image) return {};
    return "set:" + image->getImageset()->getName() + " image:" + image->getName();
}

const Image* Helper::stringToImage(const String& text) {
    String imageset, image;
    // A text without both names means no image and is not logged, in contrast to names that lead
    // to nothing.
    if (!readImageNames(text, imageset, image)) return nullptr;
    const Image* const found = ImagesetManager::getSingleton().findImage(imageset, image);
    if (!found)
        logOnce(Errors, "PropertyHelper::stringToImage - There is no image '", image,
                "' in an imageset '", imageset, "'.");
    return found;
}

bool Helper::readImageNames(const String& text, String& imageset, String& image) {
    imageset = wordBehind("set:", text);
    image = wordBehind("image:", text);
    // Both names are assigned even if the result is false.
    return !imageset.empty() && !image.empty();
}

}  // namespace GUI
