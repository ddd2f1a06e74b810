#pragma once
// Properties that read and write through a getter and a setter of the object:
//
//     MemberProperty<&Window::getAlpha, &Window::setAlpha> alpha("Alpha", "1");
#include <algorithm>
#include <iterator>
#include <type_traits>

#include "GUI/include/Property.h"
#include "GUI/include/PropertyHelper.h"

namespace GUI {

template <auto Read, auto Write> struct TextForm {
    static constexpr auto read = Read;
    static constexpr auto write = Write;
};

// How a value of each type is converted from and to text. For an enumeration, MemberProperty gets a
// class such as NamedText as its last parameter instead.
template <class Value> struct ValueText;

template <> struct ValueText<float>
    : TextForm<PropertyHelper::stringToFloat, PropertyHelper::floatToString> {};
template <> struct ValueText<int>
    : TextForm<PropertyHelper::stringToInt, PropertyHelper::intToString> {};
template <> struct ValueText<uint32_t>
    : TextForm<PropertyHelper::stringToUint, PropertyHelper::uintToString> {};
template <> struct ValueText<int64_t>
    : TextForm<PropertyHelper::stringToInt64, PropertyHelper::int64_tToString> {};
template <> struct ValueText<bool>
    : TextForm<PropertyHelper::stringToBool, PropertyHelper::boolToString> {};
template <> struct ValueText<Size>
    : TextForm<PropertyHelper::stringToSize, PropertyHelper::sizeToString> {};
template <> struct ValueText<Vector2>
    : TextForm<PropertyHelper::stringToVector2, PropertyHelper::vector2ToString> {};
template <> struct ValueText<Vector3>
    : TextForm<PropertyHelper::stringToVector3, PropertyHelper::vector3ToString> {};
template <> struct ValueText<Rect>
    : TextForm<PropertyHelper::stringToRect, PropertyHelper::rectToString> {};
template <> struct ValueText<UDim>
    : TextForm<PropertyHelper::stringToUDim, PropertyHelper::udimToString> {};
template <> struct ValueText<UVector2>
    : TextForm<PropertyHelper::stringToUVector2, PropertyHelper::uvector2ToString> {};
template <> struct ValueText<URect>
    : TextForm<PropertyHelper::stringToURect, PropertyHelper::urectToString> {};
template <> struct ValueText<UBox>
    : TextForm<PropertyHelper::stringToUBox, PropertyHelper::uboxToString> {};
template <> struct ValueText<colour>
    : TextForm<PropertyHelper::stringToColour, PropertyHelper::colourToString> {};
template <> struct ValueText<ColourRect>
    : TextForm<PropertyHelper::stringToColourRect, PropertyHelper::colourRectToString> {};
template <> struct ValueText<const Image*>
    : TextForm<PropertyHelper::stringToImage, PropertyHelper::imageToString> {};
template <> struct ValueText<String> {
    static const String& read(const String& text) { return text; }
    static const String& write(const String& value) { return value; }
};

// A float that is written with six decimals, such as 10.000000
struct SixDecimals {
    static float read(const String& text) { return PropertyHelper::stringToFloat(text); }
    static String write(float value) { return PropertyHelper::writeNumbers("%f", &value); }
};

// An enumeration that is written as a name. `Names` is the array of names; a text that is not among
// them gives the first value.
template <class Value, const auto& Names> struct NamedText {
    static Value read(const String& text) {
        const auto found = std::find(std::begin(Names), std::end(Names), text);
        return static_cast<Value>(found == std::end(Names) ? 0 : found - std::begin(Names));
    }
    static String write(Value value) {
        const auto index = static_cast<size_t>(value);
        return Names[index < std::size(Names) ? index : 0];
    }
};

// Selects the overload of a setter that takes an image pointer.
template <class T> constexpr auto byImage(void (T::*setter)(const Image*)) {
    return setter;
}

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
