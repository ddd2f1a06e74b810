/*
 * Joins an edit box, a button and a drop-down list into one control for choosing a text. The
 * handlers of a press open the list at the row that matches the text, and an accepted row passes
 * its text to the edit box and closes the list. The text is held by both the combobox and the edit
 * box, and each hands its changes to the other. The settings live largely in the parts, so a
 * change of the look has to carry them over, and the parts' events are fired again as the
 * combobox's own.
 */
#include "GUI/include/elements/Combobox.h"

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Combobox::isReadOnly, &Combobox::setReadOnly> readOnly("ReadOnly", "False");
MemberProperty<&Combobox::getValidationString, &Combobox::setValidationString> validationString("ValidationString", ".*");
MemberProperty<&Combobox::getCaratIndex, &Combobox::setCaratIndex> caratIndex("CaratIndex", "0");
MemberProperty<&Combobox::getSelectionStartIndex, &Combobox::setSelectionStart> selectionStart("EditSelectionStart", "0");
MemberProperty<&Combobox::getSelectionLength, &Combobox::setSelectionLength> selectionLength("EditSelectionLength", "0");
MemberProperty<&Combobox::getMaxTextLength, &Combobox::setMaxTextLength> maxTextLength("MaxEditTextLength", "1073741824");
MemberProperty<&Combobox::isSortEnabled, &Combobox::setSortingEnabled> sortList("SortList", "False");
MemberProperty<&Combobox::isVertScrollbarAlwaysShown, &Combobox::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&Combobox::isHorzScrollbarAlwaysShown, &Combobox::setShowHorzScrollbar> forceHorzScrollbar("ForceHorzScrollbar", "False");
MemberProperty<&Combobox::getSingleClickEnabled, &Combobox::setSingleClickEnabled> singleClickMode("SingleClickMode", "False");
// clang-format on

}  // namespace

Combobox::Combobox(const String& type, const String& name) : Window(type, name) {
    addProperties({&readOnly, &validationString, &caratIndex, &selectionStart, &selectionLength,
                   &maxTextLength, &sortList, &forceVertScrollbar, &forceHorzScrollbar,
                   &singleClickMode});
}

// The parts are looked up by name at each call instead of being stored, so the result is still
// right after a new look has replaced them.
Editbox* Combobox::getEditbox() const {
    return getOwnChild<Editbox>(*this, EditboxNameSuffix);
}
ComboDropList* Combobox::getDropList() const {
    return getOwnChild<ComboDropList>(*this, DropListNameSuffix);
}
PushButton* Combobox::getPushButton() const {
    return getOwnChild<PushButton>(*this, ButtonNameSuffix);
}

// Serves as the slot for an event of a part. It drops the part's arguments and calls the handler
// Own on the combobox instead. As Own is a template argument, each repeated event gets its own
// slot function and needs no further data.
template <Combobox::Handler Own> bool Combobox::refire(const EventArgs&) {
    tell(this, Own);
    return true;
}

template <Combobox::Handler Own> void Combobox::repeat(Window* part, const String& event) {
    part->subscribeEvent(event, {&Combobox::refire<Own>, this});
}

void Combobox::setLookNFeel(const String& look) {
    // With no look so far, there are no parts whose values or rows could be kept.
    if (getLookNFeel().empty()) return Window::setLookNFeel(look);
    // The pointer is taken before the change, because getDropList() finds the new list afterwards.
    ComboDropList* const former = getDropList();  // stays alive until the end of the frame
    // These values would be lost with the old parts, so they are read before the look changes and
    // set again after it. The carat and the selection in the edit box are not among them.
    keepValues({&readOnly, &validationString, &maxTextLength, &sortList, &forceVertScrollbar,
                &forceHorzScrollbar, &singleClickMode},
               *this, [&] {
                   Window::setLookNFeel(look);
                   former->moveItemsTo(*getDropList());
               });
}

void Combobox::initialiseComponents() {
    Editbox* const editbox = getEditbox();
    ComboDropList* const list = getDropList();
    passFontOn();
    // The text is passed on before the events are subscribed to, so it does not come back through
    // handleEditboxTextChanged().
    editbox->setText(getText());
    editbox->disable();

    getPushButton()->subscribeEvent(EventMouseButtonDown, {&Combobox::handleButtonPressed, this});
    editbox->subscribeEvent(EventMouseButtonDown, {&Combobox::handleEditboxPressed, this});
    editbox->subscribeEvent(EventTextChanged, {&Combobox::handleEditboxTextChanged, this});
    list->subscribeEvent(ComboDropList::EventListSelectionAccepted,
                         {&Combobox::handleSelectionAccepted, this});

    repeat<&Combobox::onReadOnlyChanged>(editbox, Editbox::EventReadOnlyModeChanged);
    repeat<&Combobox::onValidationStringChanged>(editbox, Editbox::EventValidationStringChanged);
    repeat<&Combobox::onMaximumTextLengthChanged>(editbox, Editbox::EventMaximumTextLengthChanged);
    repeat<&Combobox::onTextInvalidatedEvent>(editbox, Editbox::EventTextInvalidated);
    repeat<&Combobox::onInvalidEntryAttempted>(editbox, Editbox::EventInvalidEntryAttempted);
    repeat<&Combobox::onCaratMoved>(editbox, Editbox::EventCaratMoved);
    repeat<&Combobox::onTextSelectionChanged>(editbox, Editbox::EventTextSelectionChanged);
    repeat<&Combobox::onEditboxFullEvent>(editbox, Editbox::EventEditboxFull);
    repeat<&Combobox::onTextAcceptedEvent>(editbox, Editbox::EventTextAccepted);
    repeat<&Combobox::onDroplistRemoved>(list, EventHidden);
    repeat<&Combobox::onListContentsChanged>(list, Listbox::EventListContentsChanged);
    repeat<&Combobox::onListSelectionChanged>(list, Listbox::EventSelectionChanged);
    repeat<&Combobox::onSortModeChanged>(list, Listbox::EventSortModeChanged);
    repeat<&Combobox::onVertScrollbarModeChanged>(list, Listbox::EventVertScrollbarModeChanged);
    repeat<&Combobox::onHorzScrollbarModeChanged>(list, Listbox::EventHorzScrollbarModeChanged);
    performChildWindowLayout();
}

// --- The text

void Combobox::onTextChanged(WindowEventArgs& e) {
    Editbox* const editbox = getEditbox();
    // Equal texts end the exchange between the two: setting the edit box's text calls
    // handleEditboxTextChanged(), which sets the combobox's text again.
    if (editbox->getText() == getText()) return;
    editbox->setText(getText());
    ++e.handled;
    Window::onTextChanged(e);
}

bool Combobox::handleEditboxTextChanged(const EventArgs&) {
    setText(getEditbox()->getText());
    return true;
}

void Combobox::passFontOn() {
    getEditbox()->setFont(getFont());
    getDropList()->setFont(getFont());
}

void Combobox::onFontChanged(WindowEventArgs& e) {
    // Before the first look is set, there are no parts that could take the font.
    if (!getLookNFeel().empty()) passFontOn();
    Window::onFontChanged(e);
}

void Combobox::onActivated(ActivationEventArgs& e) {
    if (isActive()) return;
    Window::onActivated(e);
    activateEditbox();
}

void Combobox::activateEditbox() {
    Editbox* const editbox = getEditbox();
    if (!editbox->isActive()) editbox->activate();
}

// --- The list

void Combobox::setSingleClickEnabled(bool setting) {
    d_singleClickOperation = setting;
    // An armed list accepts a row at the next release. Otherwise, the first release only arms it,
    // so the release of the press that opened the list chooses nothing.
    getDropList()->setAutoArmEnabled(setting);
}

void Combobox::showDropList() {
    ComboDropList* const list = getDropList();
    list->show();
    list->activate();
    // With the capture, the list also receives presses outside its own area and can close itself
    // on them.
    list->captureInput();
    tell(this, &Combobox::onDropListDisplayed);
}

void Combobox::hideDropList() {
    getDropList()->hide();
}

void Combobox::openAtText() {
    ComboDropList* const list = getDropList();
    if (ListboxItem* const item = list->findItemWithText(getEditbox()->getText())) {
        // While the list is not active, ComboDropList records a selected row as the last accepted
        // one. If the list is then closed without a choice, it goes back to this row.
        list->setItemSelectState(item, true);
        list->ensureItemIsVisible(item);
    } else {
        list->clearAllSelections();
    }
    showDropList();
}

bool Combobox::handleButtonPressed(const EventArgs&) {
    if (isDropDownListVisible())
        hideDropList();
    else
        openAtText();
    return true;
}

bool Combobox::handleEditboxPressed(const EventArgs& e) {
    // The cast holds because this handler is subscribed only to EventMouseButtonDown. In an
    // editable box, a press is left to the edit box and does not open the list.
    if (static_cast<const MouseEventArgs&>(e).button != LeftButton || !isReadOnly()) return false;
    openAtText();
    return true;
}

bool Combobox::handleSelectionAccepted(const EventArgs&) {
    const ListboxItem* const item = getSelectedItem();
    if (!item) return true;
    // The text is copied, as the calls below run handlers that might change or remove the row.
    const String text = item->getText();
    Editbox* const editbox = getEditbox();
    editbox->activate();
    editbox->setText(text);
    // A read-only box shows the start of a long text; in an editable one, the carat goes to the
    // end so that typing can continue there.
    editbox->setCaratIndex(editbox->isReadOnly() ? 0 : text.length());
    // The list is closed before the event is fired, so handlers find the combobox in its final
    // state.
    hideDropList();
    tell(this, &Combobox::onListSelectionAccepted);
    return true;
}

void Combobox::setItemSelectState(ListboxItem* item, bool state) {
    // The former state has to be read before the list changes it. Only a newly selected row sets
    // the text, so selecting the same row again leaves a text that was edited since then as it is.
    const bool wasSelected = item && item->isSelected();
    getDropList()->setItemSelectState(item, state);
    if (state && !wasSelected)
        setText(item->getText());
    else if (!state && item->getText() == getText())
        setText({});
}

void Combobox::setItemSelectState(size_t index, bool state) {
    if (index < getItemCount())
        setItemSelectState(getListboxItemFromIndex(index), state);
    else
        getDropList()->setItemSelectState(index, state);  // throws, as the index is too large
}

void Combobox::resetList() {
    // A read-only text cannot be typed over, so it goes together with the rows. An editable box
    // keeps its text.
    if (isReadOnly()) setText({});
    getDropList()->resetList();
}

}  // namespace GUI
