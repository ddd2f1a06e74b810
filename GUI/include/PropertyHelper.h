#pragma once
#include "GUI/include/ColourRect.h"
#include "GUI/include/String.h"
#include "GUI/include/UDim.h"
#include "GUI/include/Vector3.h"

namespace GUI {

class Image;

// The one text form of every value. Reading never fails: what a text does not supply keeps its
// start value, which is 0, or opaque black for colours.
class PropertyHelper {
public:
    static float stringToFloat(const String& text);
    static String floatToString(float value);  // up to six digits: 0.1, 10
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

    // None for an empty text and for an image that does not exist, of which the log tells once.
    static const Image* stringToImage(const String& text);
    static String imageToString(const Image* image);
    // The two names in "set:Icons image:Sword", or false.
    static bool readImageNames(const String& text, String& imageset, String& image);

    // For values of a form of their own, such as "min:%f max:%f", with an array of a number for
    // each %. They are written as by printf, but in no locale; what is not read stays as it is.
    static void readNumbers(const String& text, const char* form, float* numbers);
    static String writeNumbers(const char* form, const float* numbers);
};

}  // namespace GUI
