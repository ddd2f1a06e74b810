#pragma once
// The base of the renderers that draw widgets by their looks.
#include <functional>
#include <initializer_list>
#include <stdexcept>

#include "GUI/include/MemberProperty.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRenderer.h"

namespace GUI {

class ImagerySection;

// These functions use the first of the names that the window's look defines. If it defines none of
// them, nothing is drawn, the area is empty, the section is null, and an error is logged once.
using LookNames = std::initializer_list<String>;
void drawState(Window& window, LookNames names);
void drawState(Window& window, LookNames names, const Rect& area, const Rect* clip = nullptr);
Rect getLookArea(const Window& window, LookNames names);
const ImagerySection* findLookSection(const Window& window, const String& name);

void drawOptionalState(Window& window, const String& name);  // does nothing if the look lacks it

// Looks have areas that leave room for scroll bars. Returns the end of the names of such areas:
// "HScroll", "VScroll" or "HVScroll", or an empty text if there is no scroll bar.
String getScrollSuffix(bool horizontal, bool vertical);
template <class Widget> String getScrollSuffixOf(const Widget& widget) {
    return getScrollSuffix(widget.getHorzScrollbar()->isVisible(true),
                           widget.getVertScrollbar()->isVisible(true));
}

// The alpha of parts that do not fade together with their window: 1, or 0 once the window is fully
// transparent.
inline float getSolidAlpha(const Window& window) {
    return window.getEffectiveAlpha() > 0 ? 1 : 0;
}

inline const char* getEnabledState(const Window& window) {
    return window.isDisabled() ? "Disabled" : "Enabled";
}

// Base class of the renderers. `Widget` is the class of the windows that it draws, and `Base` is
// the interface through which such a widget uses its renderer.
template <class Widget, class Base = WindowRenderer> class SkinRenderer : public Base {
public:
    using Base::Base;

    void render() override { drawState(*this->d_window, {getEnabledState(*this->d_window)}); }

protected:
    // Throws if a scheme has given this renderer to a window of another class, which it cannot
    // draw.
    Widget& widget() const {
        if (d_widget) return *d_widget;
        throw std::runtime_error((this->getName() + " does not draw this widget type").c_str());
    }

    void registerProperties(std::initializer_list<Property*> properties) {
        for (Property* property : properties) this->registerProperty(property);
    }

    void onAttach() override {
        Base::onAttach();
        d_widget = dynamic_cast<Widget*>(this->d_window);
    }

    // Changes a setting and redraws the window. Returns false if the setting already has this
    // value.
    template <class T> bool change(T& setting, const T& value) {
        if (setting == value) return false;
        setting = value;
        if (this->d_window) this->d_window->invalidate();
        return true;
    }

private:
    Widget* d_widget = nullptr;
};

// Base class of the renderers of widgets whose children lie in an area that the look defines.
template <class Widget, class Base = WindowRenderer> class ContentRenderer
    : public SkinRenderer<Widget, Base> {
public:
    using SkinRenderer<Widget, Base>::SkinRenderer;

    Rect getUnclippedInnerRect() const override {
        const Rect& outer = this->d_window->getUnclippedOuterRect();
        return d_lookAssigned ? getContentArea().offset(outer.getPosition()) : outer;
    }

protected:
    virtual Rect getContentArea() const = 0;  // relative to the window

    // The content area may depend on the child windows that the look creates. They exist from now
    // on.
    void onLookNFeelAssigned() override {
        d_lookAssigned = true;
        this->d_window->notifyScreenAreaChanged(true);
    }
    void onLookNFeelUnassigned() override { d_lookAssigned = false; }

private:
    bool d_lookAssigned = false;
};

// A property of windows whose value is stored in the window's renderer:
//
//     RendererProperty<&SkinSlider::isVertical, &SkinSlider::setVertical> vertical("Vertical");
template <auto Getter, auto Setter,
          class Text = ValueText<typename GetterTraits<decltype(Getter)>::Value>>
class RendererProperty : public Property {
public:
    using Property::Property;

    String get(const PropertyReceiver* window) const override {
        return Text::write((rendererOf(window).*Getter)());
    }
    void set(PropertyReceiver* window, const String& value) override {
        std::invoke(Setter, rendererOf(window), Text::read(value));
    }

private:
    static auto& rendererOf(const PropertyReceiver* window) {
        using Renderer = typename GetterTraits<decltype(Getter)>::Receiver;
        return static_cast<Renderer&>(*static_cast<const Window*>(window)->getWindowRenderer());
    }
};

}  // namespace GUI
