#pragma once

#include "GUI/include/RenderedString.h"
#include "GUI/include/Window.h"

namespace GUI {

// A text that appears character by character.
class AnimateText : public Window {
public:
    static inline const String EventNamespace{"AnimateText"};
    static inline const String WidgetTypeName{"GUI/AnimateText"};
    static inline const String EventAnimateTextClicked{"AnimateTextClicked"};

    using Window::Window;

    void setText(const String& text, uint32_t colour = 0, bool fireEvent = true) override;
    const String& getShownText() const { return d_shownText; }
    const RenderedString& getRenderedString() const override;  // only the part that is shown
    void Reset();
    void ShowAllText();
    bool isCompleted() const { return d_completed; }

    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "AnimateText" || Window::testClassName_impl(className);
    }

private:
    void show(String::size_type count);

    float d_elapsed = 0;
    bool d_completed = false;
    String d_shownText;
    mutable RenderedString d_shownString;
};

}  // namespace GUI
