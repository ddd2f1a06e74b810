#pragma once
// Properties made of a getter and a setter of their receiver:
//
//     MemberProperty<&Window::getAlpha, &Window::setAlpha> alpha("Alpha", "1");
#include <type_traits>

#include "GUI/include/Property.h"
#include "GUI/include/PropertyHelper.h"

namespace GUI {

template <auto Read, auto Write> struct TextForm {
    static constexpr auto read = Read;
    static constexpr auto write = Write;
};

// The usual text form of each type. Enumerations add theirs.
template <class Value> struct ValueText;

using Texts = PropertyHelper;
template <> struct ValueText<float> : TextForm<Texts::stringToFloat, Texts::floatToString> {};
template <> struct ValueText<int> : TextForm<Texts::stringToInt, Texts::intToString> {};
template <> struct ValueText<uint32_t> : TextForm<Texts::stringToUint, Texts::uintToString> {};
template <> struct ValueText<int64_t> : TextForm<Texts::stringToInt64, Texts::int64_tToString> {};
template <> struct ValueText<bool> : TextForm<Texts::stringToBool, Texts::boolToString> {};
template <> struct ValueText<Size> : TextForm<Texts::stringToSize, Texts::sizeToString> {};
template <> struct ValueText<Vector2> : TextForm<Texts::stringToVector2, Texts::vector2ToString> {};
template <> struct ValueText<Vector3> : TextForm<Texts::stringToVector3, Texts::vector3ToString> {};
template <> struct ValueText<Rect> : TextForm<Texts::stringToRect, Texts::rectToString> {};
template <> struct ValueText<UDim> : TextForm<Texts::stringToUDim, Texts::udimToString> {};
template <> struct ValueText<UVector2>
    : TextForm<Texts::stringToUVector2, Texts::uvector2ToString> {};
template <> struct ValueText<URect> : TextForm<Texts::stringToURect, Texts::urectToString> {};
template <> struct ValueText<UBox> : TextForm<Texts::stringToUBox, Texts::uboxToString> {};
template <> struct ValueText<colour> : TextForm<Texts::stringToColour, Texts::colourToString> {};
template <> struct ValueText<ColourRect>
    : TextForm<Texts::stringToColourRect, Texts::colourRectToString> {};
template <> struct ValueText<const Image*> : TextForm<Texts::stringToImage, Texts::imageToString> {
};
template <> struct ValueText<String> {
    static const String& read(const String& text) { return text; }
    static const String& write(const String& value) { return value; }
};

// A float with all six decimals: 10.000000
struct SixDecimals {
    static float read(const String& text) { return PropertyHelper::stringToFloat(text); }
    static String write(float value) { return PropertyHelper::writeNumbers("%f", &value); }
};

template <class Getter> struct GetterTraits;
template <class T, class V> struct GetterTraits<V (T::*)() const> {
    using Receiver = T;
    using Value = std::decay_t<V>;
};

template <auto Getter, auto Setter,
          class Text = ValueText<typename GetterTraits<decltype(Getter)>::Value>>
class MemberProperty : public Property {
public:
    using Property::Property;
    using Receiver = typename GetterTraits<decltype(Getter)>::Receiver;

    String get(const PropertyReceiver* receiver) const override {
        return Text::write((static_cast<const Receiver*>(receiver)->*Getter)());
    }
    void set(PropertyReceiver* receiver, const String& value) override {
        (static_cast<Receiver*>(receiver)->*Setter)(Text::read(value));
    }
};

}  // namespace GUI
