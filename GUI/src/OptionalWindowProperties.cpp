/*
 * Offers window properties that are looked up by name and read or written as strings. The property
 * objects hold no data of a window: they receive the window with each call and pass the value to
 * its getter or setter. One table of them therefore serves all windows. It is built when
 * findOptional is first called and kept until the program ends. The small templates before it
 * exist to keep its entries short.
 */
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowProperties.h"

namespace GUI {

namespace {

using Owned = std::unique_ptr<Property>;

// For properties that saved layouts omit, because another property holds the same value.
constexpr bool NotWritten = false;

// A property for one number of a larger value, such as one angle of a rotation.
class NumberProperty : public Property {
public:
    using Getter = float (*)(const Window&);
    using Setter = void (*)(Window&, float);

    // Not written to saved layouts, because the number is part of a value that another property
    // holds.
    NumberProperty(const String& name, Getter getter, Setter setter)
        : Property(name, "0", NotWritten), d_getter(getter), d_setter(setter) {}

    // The cast is unchecked, so the receiver must be a window. The same holds for set.
    String get(const PropertyReceiver* receiver) const override {
        return PropertyHelper::floatToString(d_getter(*static_cast<const Window*>(receiver)));
    }
    void set(PropertyReceiver* receiver, const String& value) override {
        d_setter(*static_cast<Window*>(receiver), PropertyHelper::stringToFloat(value));
    }

private:
    // Plain function pointers, so the lambdas passed for them must not capture anything.
    Getter d_getter;
    Setter d_setter;
};

// The name of a window's renderer or look. Saved layouts omit it if a scheme has mapped the
// window's type to a widget, a renderer and a look, because this mapping sets both names.
template <auto Getter, auto Setter> struct MappedProperty : MemberProperty<Getter, Setter> {
    using MemberProperty<Getter, Setter>::MemberProperty;

    // The call names the base class explicitly; without that, this method would call itself
    // forever.
    void writeXMLToStream(const PropertyReceiver* receiver, XMLSerializer& xml) const override {
        const String& type = static_cast<const Window*>(receiver)->getType();
        if (!WindowFactoryManager::getSingleton().isSkinMappedType(type))
            Property::writeXMLToStream(receiver, xml);
    }
};

// Layouts may name a pointer image for a window, but it is ignored.
struct CursorProperty : Property {
    using Property::Property;

    // The result is empty whatever has been set. The property still has an entry in the table, so
    // that findOptional finds its name instead of returning null.
    String get(const PropertyReceiver*) const override { return {}; }
    void set(PropertyReceiver*, const String&) override {}
};

// Takes its arguments by value, so that string literals arrive as plain pointers. Lambdas are
// converted to function pointers when the constructor of T is called.
template <class T, class... Arguments> Owned make(Arguments... arguments) {
    return std::make_unique<T>(arguments...);
}

// The two member functions are template arguments, so each pair yields a property class of its
// own. Entries that pass NotWritten for writesXML are other views of a value, such as the width
// alone out of the size.
template <auto Getter, auto Setter>
Owned member(const char* name, const char* defaultValue, bool writesXML = true) {
    return make<MemberProperty<Getter, Setter>>(name, defaultValue, writesXML);
}

// Makes a property for one angle of the rotation. The axis is a template argument, not a captured
// variable, because only lambdas without captures convert to the function pointers of
// NumberProperty.
template <float Vector3::*Axis> Owned angle(const char* name) {
    return make<NumberProperty>(
        name, [](const Window& window) { return window.getRotation().*Axis; },
        [](Window& window, float degrees) {
            // The window takes a rotation only as a whole, so the other two angles are read and
            // written back. Setting YRotation to 5 on a rotation of 10, 20, 30 gives 10, 5, 30.
            Vector3 rotation = window.getRotation();
            rotation.*Axis = degrees;
            window.setRotation(rotation);
        });
}

}  // namespace

// Searches the table from the start and returns null for an unknown name. The table owns the
// result, so callers must not delete it. XPos, YPos, Width and Height work in pixels and set the
// relative part of a dimension to 0. XPos and YPos also fix the size along their axis at its
// present pixels: if a window has the width {0.5,0} and is 400 pixels wide, setting XPos leaves it
// with {0,400}, and it no longer follows its parent's width.
Property* WindowProperties::findOptional(const String& name) {
    // clang-format off
    static const Owned Properties[] = {
        member<&Window::getID, &Window::setID>("ID", "0"),
        member<&Window::inheritsAlpha, &Window::setInheritsAlpha>("InheritsAlpha", "True"),
        member<&Window::restoresOldCapture, &Window::setRestoreCapture>("RestoreOldCapture", "False"),
        member<&Window::isDestroyedByParent, &Window::setDestroyedByParent>("DestroyedByParent", "True"),
        member<&Window::isZOrderingEnabled, &Window::setZOrderingEnabled>("ZOrderChangeEnabled", "True"),
        member<&Window::wantsMultiClickEvents, &Window::setWantsMultiClickEvents>("WantsMultiClickEvents", "True"),
        member<&Window::isMouseAutoRepeatEnabled, &Window::setMouseAutoRepeatEnabled>("MouseButtonDownAutoRepeat", "False"),
        member<&Window::getAutoRepeatDelay, &Window::setAutoRepeatDelay>("AutoRepeatDelay", "0.3"),
        member<&Window::getAutoRepeatRate, &Window::setAutoRepeatRate>("AutoRepeatRate", "0.06"),
        member<&Window::distributesCapturedInputs, &Window::setDistributesCapturedInputs>("DistributeCapturedInputs", "False"),
        member<&Window::getTooltipType, &Window::setTooltipType>("CustomTooltipType", ""),
        member<&Window::inheritsTooltipText, &Window::setInheritsTooltipText>("InheritsTooltipText", "True"),
        member<&Window::isRiseOnClickEnabled, &Window::setRiseOnClickEnabled>("RiseOnClick", "True"),
        member<&Window::isDragDropTarget, &Window::setDragDropTarget>("DragDropTarget", "True"),
        member<&Window::getRotation, &Window::setRotation>("Rotation", "x:0 y:0 z:0"),
        member<&Window::isNonClientWindow, &Window::setNonClientWindow>("NonClient", "False"),
        member<&Window::getPosition, &Window::setPosition>("UnifiedPosition", "{{0,0},{0,0}}", NotWritten),
        member<&Window::getXPosition, &Window::setXPosition>("UnifiedXPosition", "{0,0}", NotWritten),
        member<&Window::getYPosition, &Window::setYPosition>("UnifiedYPosition", "{0,0}", NotWritten),
        member<&Window::getSize, &Window::setSize>("UnifiedSize", "{{0,0},{0,0}}", NotWritten),
        member<&Window::getWidth, &Window::setWidth>("UnifiedWidth", "{0,0}", NotWritten),
        member<&Window::getHeight, &Window::setHeight>("UnifiedHeight", "{0,0}", NotWritten),
        make<MappedProperty<&Window::getWindowRendererName, &Window::setWindowRenderer>>("WindowRenderer"),
        make<MappedProperty<&Window::getLookNFeel, &Window::setLookNFeel>>("LookNFeel"),
        make<CursorProperty>("MouseCursorImage"),
        angle<&Vector3::d_x>("XRotation"),
        angle<&Vector3::d_y>("YRotation"),
        angle<&Vector3::d_z>("ZRotation"),
        make<NumberProperty>("XPos", [](const Window& w) { return w.GetXOffset(); },
                             [](Window& w, float x) { w.setArea({0, x}, w.getYPosition(), {0, w.getPixelSize().d_width}, w.getHeight()); }),
        make<NumberProperty>("YPos", [](const Window& w) { return w.GetYOffset(); },
                             [](Window& w, float y) { w.setArea(w.getXPosition(), {0, y}, w.getWidth(), {0, w.getPixelSize().d_height}); }),
        make<NumberProperty>("Width", [](const Window& w) { return w.getPixelSize().d_width; },
                             [](Window& w, float width) { w.setWidth({0, width}); }),
        make<NumberProperty>("Height", [](const Window& w) { return w.getPixelSize().d_height; },
                             [](Window& w, float height) { w.setHeight({0, height}); }),
    };
    // clang-format on
    for (const Owned& property : Properties)
        if (property->getName() == name) return property.get();
    return nullptr;
}

}  // namespace GUI
