#pragma once

#include <memory>

#include "GUI/include/elements/Tip.h"

namespace GUI {

class RichEditboxComponent;

// The tooltip for a component of a rich text. It appears next to the pointer, and disappears by
// itself after ten seconds.
class CompnentTip : public Tip {
public:
    static inline const String EventNamespace{"CompnentTip"};
    static inline const String WidgetTypeName{"GUI/CompnentTip"};

    CompnentTip(const String& type, const String& name);

    // Null hides the tooltip. In the chat's layer it appears above the pointer, elsewhere below it,
    // if there is room.
    void SetTargetCompnent(RichEditboxComponent* component, bool inChatLayer);
    void SetTipsText(const String& text) { setText(text); }
    Size getTextSize() const;
    virtual Size getTextSize_impl() const;  // without the margins around the text
    void sizeSelf();
    void positionSelf();

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "CompnentTip" || Window::testClassName_impl(className);
    }

private:
    void disappear();

    std::weak_ptr<RichEditboxComponent> d_target;
    bool d_hasTarget = false;  // also true after the target has been destroyed
    float d_elapsed = 0;
    float d_displayTime = 10;  // seconds
    float d_fadeInTime = 0.2f;
    bool d_inChatLayer = false;
};

}  // namespace GUI
