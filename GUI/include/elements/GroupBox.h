#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// A frame with a caption. Children are put into the content pane that its look defines.
class GroupBox : public Window {
public:
    static inline const String EventNamespace{"GroupBox"};
    static inline const String WidgetTypeName{"GUI/GroupBox"};
    static inline const String ContentPaneNameSuffix{"__auto_contentpane__"};

    GroupBox(const String& type, const String& name);

    Window* getContentPane() const;  // null when the look has none

protected:
    void addChild_impl(Window* window) override;
    void removeChild_impl(Window* window) override;
    bool testClassName_impl(const String& className) const override {
        return className == "GroupBox" || Window::testClassName_impl(className);
    }
};

}  // namespace GUI
