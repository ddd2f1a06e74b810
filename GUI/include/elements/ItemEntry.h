#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class ItemListBase;

// A window that is a row of an item list. It can be selected only after setSelectable(true).
class ItemEntry : public Window {
public:
    static inline const String EventSelectionChanged{"SelectionChanged"};
    static inline const String WidgetTypeName{"GUI/ItemEntry"};

    ItemEntry(const String& type, const String& name);

    Size getItemPixelSize() const;  // the size that its look needs; throws without a renderer
    ItemListBase* getOwnerList() const { return d_ownerList; }  // null if it is in no list
    bool isSelected() const { return d_selected; }
    void setSelected(bool setting) { setSelected_impl(setting, true); }
    void setSelected_impl(bool setting, bool notify);  // notify: whether to tell the list
    bool isSelectable() const { return d_selectable; }
    void setSelectable(bool setting);

    void onMouseClicked(MouseEventArgs& e) override;

protected:
    virtual void onSelectionChanged(WindowEventArgs& e);
    int writePropertiesXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "ItemEntry" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "ItemEntry"; }

private:
    friend class ItemListBase;

    ItemListBase* d_ownerList = nullptr;
    bool d_selected = false;
    bool d_selectable = false;
};

}  // namespace GUI
