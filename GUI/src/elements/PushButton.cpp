/*
 * Implements a push button whose size type sets its minimum and maximum size. Fixed types make
 * both limits equal, so that layout cannot stretch the button. Only the left mouse button presses
 * and releases it.
 */
#include "GUI/include/elements/PushButton.h"

#include <algorithm>

#include "GUI/include/Image.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/System.h"

namespace GUI {

namespace {

using SizeType = PushButtonSizeType;

struct SizeTypeText {
    // The order must match the enumeration, because both directions convert by index.
    static constexpr const char* Names[] = {"Small", "Normal", "Big", "Image", "Auto"};

    // The search stops before "Auto" and returns that position if nothing matches, so unknown text
    // is read as Auto.
    static SizeType read(const String& text) {
        const auto* const last = std::end(Names) - 1;
        return static_cast<SizeType>(std::find(Names, last, text) - Names);
    }
    static String write(SizeType type) { return Names[static_cast<int>(type)]; }
};

MemberProperty<&PushButton::GetSizeType, &PushButton::SetSizeType, SizeTypeText> sizeType(
    "SizeType", "Normal");

}  // namespace

PushButton::PushButton(const String& type, const String& name) : ButtonBase(type, name) {
    addProperty(&sizeType);
}

void PushButton::SetSizeType(SizeType type) {
    // Larger values become Auto, which also keeps write() inside the table of names.
    type = std::min(type, SizeType::Auto);
    if (type == d_sizeType) return;
    d_sizeType = type;
    const auto holdTo = [this](float width, float height) {
        setMinSize({{0, width}, {0, height}});
        setMaxSize({{0, width}, {0, height}});
    };
    switch (type) {
        case SizeType::Small:
            return holdTo(40, 22);
        case SizeType::Normal:
            return holdTo(80, 22);
        case SizeType::Big:
            return holdTo(120, 22);
        case SizeType::Image:
            // Without this property the limits of the former type stay in force.
            if (!isPropertyPresent("NormalImage")) return;
            if (const Image* image = PropertyHelper::stringToImage(getProperty("NormalImage")))
                holdTo(image->getWidth(), image->getHeight());
            return;
        case SizeType::Auto:
            // Auto removes the minimum and allows the full relative size, with no extra pixels.
            setMinSize({});
            setMaxSize({{1, 0}, {1, 0}});
    }
}

// A press pushes the button even if the System has found another window under the pointer.
// ButtonBase alone would not do that.
void PushButton::onMouseButtonDown(MouseEventArgs& e) {
    if (e.button != LeftButton) return;
    ButtonBase::onMouseButtonDown(e);
    // Comes after the base handler, which would not push the button in each case.
    hold(e.position);
}

void PushButton::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button != LeftButton) return;
    ButtonBase::onMouseButtonUp(e);
    if (!isInChatOutWnd()) System::getSingleton().UpdateKeyBoardTargetWnd();
}

}  // namespace GUI
