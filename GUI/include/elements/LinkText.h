#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// A line of text that can be tapped. If the text has a user ID, a tap passes the ID to the System's
// d_LinkTextClickFunc.
class LinkText : public Window {
public:
    static inline const String EventNamespace{"LinkText"};
    static inline const String WidgetTypeName{"GUI/LinkText"};
    static inline const String EventLinkTextClicked{"LinkTextClicked"};

    LinkText(const String& type, const String& name);

    bool isHovering() const { return d_hovering; }
    bool isPushed() const { return d_pushed; }
    int getUserID() const { return d_userID; }
    void setUserID(int ID) { d_userID = ID; }
    void setLinkEnabled(bool setting) { d_linkEnabled = setting; }

    void onMouseEnters(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "LinkText" || Window::testClassName_impl(className);
    }

private:
    void show(bool hovering, bool pushed);

    bool d_hovering = false;
    bool d_pushed = false;
    int d_userID = 0;
    bool d_linkEnabled = true;
};

}  // namespace GUI
