#pragma once
// What the renderers of widgets are built on.
#include <functional>
#include <initializer_list>
#include <stdexcept>

#include "GUI/include/MemberProperty.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRenderer.h"

namespace GUI {

class ImagerySection;

// The window's look is asked for its states and areas at each drawing, so that a changed one shows
// at once. Of several names, the first counts that the look has. If it has none of them, nothing is
// drawn and the area is empty; the log says so once.
using LookNames = std::initializer_list<String>;
void drawState(Window& window, LookNames names);
void drawState(Window& window, LookNames names, const Rect& area, const Rect* clip = nullptr);
Rect getLookArea(const Window& window, LookNames names);
const ImagerySection* findLookSection(const Window& window, const String& name);

void drawOptionalState(Window& window, const String& name);  // nothing is missed without it

// What the names of areas end with that leave room for scroll bars: "HVScroll", or nothing.
String getScrollSuffix(bool horizontal, bool vertical);
template <class Widget> String getScrollSuffixOf(const Widget& widget) {
    return getScrollSuffix(widget.getHorzScrollbar()->isVisible(true),
                           widget.getVertScrollbar()->isVisible(true));
}

// The alpha of what takes no part in its window's transparency: it only goes with the window.
inline float getSolidAlpha(const Window& window) {
    return window.getEffectiveAlpha() > 0 ? 1 : 0;
}

inline const char* getEnabledState(const Window& window) {
    return window.isDisabled() ? "Disabled" : "Enabled";
}

// Widget is the class whose state the renderer shows, Base what that widget asks of its renderer.
template <class Widget, class Base = WindowRenderer> class SkinRenderer : public Base {
public:
    using Base::Base;

    void render() override { drawState(*this->d_window, {getEnabledState(*this->d_window)}); }

protected:
    // A scheme may give the renderer to a window of another class; it cannot be drawn.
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

    // Stores a setting that the drawing depends on; false when it is the same as before.
    template <class T> bool change(T& setting, const T& value) {
        if (setting == value) return false;
        setting = value;
        if (this->d_window) this->d_window->invalidate();
        return true;
    }

private:
    Widget* d_widget = nullptr;
};

// For widgets whose children lie in an area of the look.
template <class Widget, class Base = WindowRenderer> class ContentRenderer
    : public SkinRenderer<Widget, Base> {
public:
    using SkinRenderer<Widget, Base>::SkinRenderer;

    Rect getUnclippedInnerRect() const override {
        const Rect& outer = this->d_window->getUnclippedOuterRect();
        return d_lookAssigned ? getContentArea().offset(outer.getPosition()) : outer;
    }

protected:
    virtual Rect getContentArea() const = 0;  // in the window's pixels

    // The look's own child windows, which the area may depend on, are there from now on.
    void onLookNFeelAssigned() override {
        d_lookAssigned = true;
        this->d_window->notifyScreenAreaChanged(true);
    }
    void onLookNFeelUnassigned() override { d_lookAssigned = false; }

private:
    bool d_lookAssigned = false;
};

// A window's property that its renderer keeps:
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
