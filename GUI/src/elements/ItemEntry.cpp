#include "GUI/include/elements/ItemEntry.h"

#include "GUI/include/elements/ItemListBase.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

MemberProperty<&ItemEntry::isSelectable, &ItemEntry::setSelectable> selectable("Selectable",
                                                                               "False");
MemberProperty<&ItemEntry::isSelected, &ItemEntry::setSelected> selected("Selected", "False",
                                                                         false);

}  // namespace

ItemEntry::ItemEntry(const String& type, const String& name) : Window(type, name) {
    addProperties({&selectable, &selected});
}

int ItemEntry::writePropertiesXML(XMLSerializer& xml) const {
    return writeBehind(Window::writePropertiesXML(xml), {&selected}, *this, xml);
}

Size ItemEntry::getItemPixelSize() const {
    return getRenderer<ItemEntryWindowRenderer>(*this, "ItemEntry::getItemPixelSize - ")
        .getItemPixelSize();
}

void ItemEntry::setSelectable(bool setting) {
    if (setting == d_selectable) return;
    setSelected(false);
    d_selectable = setting;
}

void ItemEntry::setSelected_impl(bool setting, bool notify) {
    if (!d_selectable || setting == d_selected) return;
    d_selected = setting;
    if (d_ownerList && notify) d_ownerList->notifyItemSelectState(this, setting);
    tell(this, &ItemEntry::onSelectionChanged);
}

void ItemEntry::onSelectionChanged(WindowEventArgs& e) {
    invalidate();
    fireEvent(EventSelectionChanged, e, Window::EventNamespace);
}

void ItemEntry::onMouseClicked(MouseEventArgs& e) {
    Window::onMouseClicked(e);
    if (!d_selectable || e.button != LeftButton) return;
    if (d_ownerList)
        d_ownerList->notifyItemClicked(this);
    else
        setSelected(!d_selected);
    ++e.handled;
}

}  // namespace GUI
