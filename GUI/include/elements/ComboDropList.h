#pragma once

#include "GUI/include/elements/Listbox.h"

namespace GUI {

// The list of a combo box. It captures the pointer while it is open. A press outside the list
// closes it, and so does the choice of a row. Only an armed list selects the row under the pointer.
// By default, the list is armed by a press on it, or by the release of the press that opened it.
class ComboDropList : public Listbox {
public:
    static inline const String EventNamespace{"ComboDropList"};
    static inline const String WidgetTypeName{"GUI/ComboDropList"};
    static inline const String EventListSelectionAccepted{"ListSelectionAccepted"};

    ComboDropList(const String& type, const String& name);

    bool isArmed() const { return d_armed; }
    void setArmed(bool setting) { d_armed = setting; }
    // Whether the list is armed as soon as the pointer moves over it, without a press.
    bool isAutoArmEnabled() const { return d_autoArm; }
    void setAutoArmEnabled(bool setting) { d_autoArm = setting; }

    void initialiseComponents() override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onKeyDown(KeyEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    virtual void onListSelectionAccepted(WindowEventArgs& e);
    void onSelectionChanged(Args& e) override;
    void forget(const RowItem& row) override;
    void onHidden(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "ComboDropList" || Listbox::testClassName_impl(className);
    }

private:
    bool isScrolling();
    void selectAt(const Vector2& point);
    void selectNeighbour(int way);

    bool d_armed = false;
    bool d_autoArm = false;
    ListboxItem* d_lastAccepted = nullptr;  // selected again if the list closes without a choice
};

}  // namespace GUI
