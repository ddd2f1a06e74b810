#pragma once
#include "GUI/include/ColourRect.h"
#include "GUI/include/String.h"
#include "GUI/include/UDim.h"
#include "GUI/include/Vector3.h"

namespace GUI {

class Image;

// Converts values to and from text. The functions stringTo...() accept any text: a missing number
// is read as 0, a missing colour as opaque black.
class PropertyHelper {
public:
    static float stringToFloat(const String& text);
    static String floatToString(float value);  // at most six significant digits, such as 0.1 or 10
    static int stringToInt(const String& text);
    static String intToString(int value);
    static uint32_t stringToUint(const String& text);
    static String uintToString(uint32_t value);
    static int64_t stringToInt64(const String& text);
    static String int64_tToString(int64_t value);
    static String ulongToString(unsigned long value);
    static bool stringToBool(const String& text);
    static String boolToString(bool value);

    static Size stringToSize(const String& text);
    static String sizeToString(const Size& value);
    static Vector2 stringToVector2(const String& text);
    static String vector2ToString(const Vector2& value);
    static Vector3 stringToVector3(const String& text);
    static String vector3ToString(const Vector3& value);
    static Rect stringToRect(const String& text);
    static String rectToString(const Rect& value);

    static UDim stringToUDim(const String& text);
    static String udimToString(const UDim& value);
    static UVector2 stringToUVector2(const String& text);
    static String uvector2ToString(const UVector2& value);
    static URect stringToURect(const String& text);
    static String urectToString(const URect& value);
    static UBox stringToUBox(const String& text);
    static String uboxToString(const UBox& value);

    static colour stringToColour(const String& text);
    static String colourToString(const colour& value);
    static ColourRect stringToColourRect(const String& text);
    static String colourRectToString(const ColourRect& value);

    // Null if the text names no image, or an unknown one, which is logged once.
    static const Image* stringToImage(const String& text);
    static String imageToString(const Image* image);
    // Reads the two names from a text such as "set:Icons image:Sword". False if one is missing.
    static bool readImageNames(const String& text, String& imageset, String& image);

    // For values with a text form of their own, such as "min:%f max:%f". The form has a %f or %g
    // for each element of `numbers`. writeNumbers() writes them as printf does in the locale "C".
    // readNumbers() leaves an element unchanged if the text lacks its number.
    static void readNumbers(const String& text, const char* form, float* numbers);
    static String writeNumbers(const char* form, const float* numbers);
};

}  // namespace GUI
