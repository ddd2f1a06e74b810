// The properties that every window has.
#include <algorithm>

#include "GUI/include/FontManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/Window.h"

namespace GUI {

namespace {

constexpr const char* HorizontalNames[] = {"Left", "Centre", "Right"};
constexpr const char* VerticalNames[] = {"Top", "Centre", "Bottom"};
constexpr const char* CreateEffectNames[] = {"", "Drop", "Left", "Right", "ZoomOut"};
constexpr const char* CloseEffectNames[] = {"", "Up", "Down", "Left", "Right", "ZoomIn"};

using HorizontalText = NamedText<HorizontalAlignment, HorizontalNames>;
using VerticalText = NamedText<VerticalAlignment, VerticalNames>;
using CreateEffectText = NamedText<int, CreateEffectNames>;
using CloseEffectText = NamedText<int, CloseEffectNames>;

// A property whose getter and setter are free functions. A MemberProperty uses member functions of
// the window.
class WindowProperty : public Property {
public:
    using Getter = String (*)(const Window&);
    using Setter = void (*)(Window&, const String&);
    using DefaultTest = bool (*)(const Window&);

    WindowProperty(const String& name, const String& defaultValue, Getter getter, Setter setter,
                   DefaultTest atDefault = nullptr)
        : Property(name, defaultValue),
          d_getter(getter),
          d_setter(setter),
          d_atDefault(atDefault) {}

    String get(const PropertyReceiver* receiver) const override {
        return d_getter(*static_cast<const Window*>(receiver));
    }
    void set(PropertyReceiver* receiver, const String& value) override {
        d_setter(*static_cast<Window*>(receiver), value);
    }
    bool isDefault(const PropertyReceiver* receiver) const override {
        return d_atDefault ? d_atDefault(*static_cast<const Window*>(receiver))
                           : Property::isDefault(receiver);
    }

private:
    Getter d_getter;
    Setter d_setter;
    DefaultTest d_atDefault;
};

String fontOf(const Window& window) {
    const Font* const font = window.getFont();
    return font ? font->getName() : String();
}

// The name of a font that is not loaded is ignored.
void setFontOf(Window& window, const String& name) {
    if (name.empty() || FontManager::getSingleton().isDefined(name)) window.setFont(name);
}

String tooltipOf(const Window& window) {
    const Window* const parent = window.inheritsTooltipText() ? window.getParent() : nullptr;
    const String& text = window.getTooltipText();
    return parent && text == parent->getTooltipText() ? String() : text;
}

using Helper = PropertyHelper;

// clang-format off
WindowProperty disabled("Disabled", "False",
    [](const Window& w) { return Helper::boolToString(w.isDisabled()); },
    [](Window& w, const String& value) { w.setEnabled(!Helper::stringToBool(value)); },
    [](const Window& w) { return !w.isDisabled(true); });
WindowProperty visible("Visible", "True",
    [](const Window& w) { return Helper::boolToString(w.isVisible()); },
    [](Window& w, const String& value) { w.setVisible(Helper::stringToBool(value)); },
    [](const Window& w) { return w.isVisible(true); });
WindowProperty font("Font", "", fontOf, setFontOf,
    [](const Window& w) { return !w.getFont(false); });
WindowProperty text("Text", "",
    [](const Window& w) { return w.getText(); },
    [](Window& w, const String& value) { w.setText(value); });
WindowProperty tooltip("Tooltip", "", tooltipOf,
    [](Window& w, const String& value) { w.setTooltipText(value); });
WindowProperty allowModalStateClick("AllowModalStateClick", "False",
    [](const Window& w) { return Helper::boolToString(w.isAllowModalState()); },
    [](Window& w, const String& value) { w.setAllowModalStateClick(Helper::stringToBool(value)); });

constexpr void (Window::*setWholeArea)(const URect&) = &Window::setArea;

MemberProperty<&Window::getAlpha, &Window::setAlpha> alpha("Alpha", "1");
MemberProperty<&Window::isAlwaysOnTop, &Window::setAlwaysOnTop> alwaysOnTop("AlwaysOnTop", "False");
MemberProperty<&Window::isTopMost, &Window::setTopMost> topMost("TopMost", "False");
MemberProperty<&Window::isClippedByParent, &Window::setClippedByParent> clippedByParent("ClippedByParent", "True");
MemberProperty<&Window::getVerticalAlignment, &Window::setVerticalAlignment, VerticalText> verticalAlignment("VerticalAlignment", "Top");
MemberProperty<&Window::getHorizontalAlignment, &Window::setHorizontalAlignment, HorizontalText> horizontalAlignment("HorizontalAlignment", "Left");
MemberProperty<&Window::getArea, setWholeArea> unifiedAreaRect("UnifiedAreaRect", "{{0,0},{0,0},{0,0},{0,0}}");
MemberProperty<&Window::getMinSize, &Window::setMinSize> unifiedMinSize("UnifiedMinSize", "{{0,0},{0,0}}");
MemberProperty<&Window::getMaxSize, &Window::setMaxSize> unifiedMaxSize("UnifiedMaxSize", "{{1,0},{1,0}}");
MemberProperty<&Window::isMousePassThroughEnabled, &Window::setMousePassThroughEnabled> mousePassThrough("MousePassThroughEnabled", "False");
MemberProperty<&Window::isUsingAutoRenderingSurface, &Window::setUsingAutoRenderingSurface> autoRenderingSurface("AutoRenderingSurface", "False");
MemberProperty<&Window::isTextParsingEnabled, &Window::setTextParsingEnabled> textParsing("TextParsingEnabled", "True");
MemberProperty<&Window::isDisplaySizeChangePosEnabled, &Window::setDisplaySizeChangePosEnabled> displaySizeChangePos("DisplaySizeChangePosEnabled", "True");
MemberProperty<&Window::isDragMoveEnabled, &Window::setDragMoveEnabled> dragMove("DragMoveEnable", "False");
MemberProperty<&Window::isSoundEnabled, &Window::setSoundEnabled> sound("EnableSound", "False");
MemberProperty<&Window::getSoundResource, &Window::setSoundResource> soundResource("SoundResource");
MemberProperty<&Window::getCloseSoundResource, &Window::setCloseSoundResource> closeSoundResource("CloseSoundResource");
MemberProperty<&Window::getCreateEffectType, &Window::setCreateEffectType, CreateEffectText> createEffect("CreateEffectType");
MemberProperty<&Window::getCloseEffectType, &Window::setCloseEffectType, CloseEffectText> closeEffect("CloseEffectType");
MemberProperty<&Window::isModalStateAfterShow, &Window::setModalStateAfterShow> modalState("ModalState", "False");
// clang-format on

Property* const StandardProperties[] = {&alpha,
                                        &alwaysOnTop,
                                        &topMost,
                                        &clippedByParent,
                                        &disabled,
                                        &font,
                                        &text,
                                        &visible,
                                        &tooltip,
                                        &verticalAlignment,
                                        &horizontalAlignment,
                                        &unifiedAreaRect,
                                        &unifiedMinSize,
                                        &unifiedMaxSize,
                                        &mousePassThrough,
                                        &autoRenderingSurface,
                                        &textParsing,
                                        &displaySizeChangePos,
                                        &dragMove,
                                        &sound,
                                        &soundResource,
                                        &closeSoundResource,
                                        &createEffect,
                                        &closeEffect,
                                        &allowModalStateClick,
                                        &modalState};

// Saved layouts omit these properties of the parts of a widget.
constexpr const char* BannedInAutoWindows[] = {"DestroyedByParent",
                                               "VerticalAlignment",
                                               "HorizontalAlignment",
                                               "UnifiedAreaRect",
                                               "UnifiedPosition",
                                               "UnifiedXPosition",
                                               "UnifiedYPosition",
                                               "UnifiedSize",
                                               "UnifiedWidth",
                                               "UnifiedHeight",
                                               "UnifiedMinSize",
                                               "UnifiedMaxSize",
                                               "WindowRenderer",
                                               "LookNFeel",
                                               "Width",
                                               "Height",
                                               "XPos",
                                               "YPos",
                                               "EnableSound",
                                               "SoundResource",
                                               "CloseSoundResource",
                                               "TextParsingEnabled",
                                               "CreateEffectType",
                                               "CloseEffectType",
                                               "AllowModalStateClick",
                                               "ModalState"};

}  // namespace

void Window::addStandardProperties() {
    for (Property* property : StandardProperties) addProperty(property);
}

bool Window::isBannedInAutoWindows(const String& property) {
    const auto end = std::end(BannedInAutoWindows);
    return std::find(std::begin(BannedInAutoWindows), end, property) != end;
}

}  // namespace GUI
