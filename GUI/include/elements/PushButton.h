#pragma once

#include "GUI/include/elements/ButtonBase.h"

namespace GUI {

// How the size of a push button is limited: to a fixed size, to the size of its normal image, or
// only to the size of the display (Auto).
enum class PushButtonSizeType { Small, Normal, Big, Image, Auto };

// A button that fires "Clicked" when it has been tapped.
class PushButton : public ButtonBase {
public:
    static inline const String EventNamespace{"PushButton"};
    static inline const String WidgetTypeName{"GUI/PushButton"};
    static inline const String EventClicked{"Clicked"};

    PushButton(const String& type, const String& name);

    PushButtonSizeType GetSizeType() const { return d_sizeType; }
    void SetSizeType(PushButtonSizeType type);

    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    void onClicked(WindowEventArgs& e) override { fireEvent(EventClicked, e, EventNamespace); }
    bool testClassName_impl(const String& className) const override {
        return className == "PushButton" || ButtonBase::testClassName_impl(className);
    }

private:
    PushButtonSizeType d_sizeType = PushButtonSizeType::Auto;
};

}  // namespace GUI
