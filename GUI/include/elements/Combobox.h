/*
 * Joins an edit box, a button and a drop-down list into one window and offers their settings as
 * its own. Most accessors are one-line calls to a part, so the part holds the state and there is
 * no second copy here to keep in step; the single-click flag is the exception. News travels the
 * other way: refire() leads from a part's event to one of the virtual handlers here, which fires
 * the combo box's own event under this class's namespace. The forwarding accessors use the parts
 * without a null check, so the parts must exist before these calls.
 */
#pragma once

#include "GUI/include/elements/ComboDropList.h"
#include "GUI/include/elements/Editbox.h"

namespace GUI {

// A declaration is enough here because only a pointer to the button is handed out. The edit box
// and the list need their full headers, since the inline methods below call into them.
class PushButton;

// An edit box with a list of texts, which a button opens. The player can only choose a text from
// the list, unless the game enables the edit box for typing. The combo box fires most events of the
// edit box and of the list again as its own.
class Combobox : public Window {
public:
    static inline const String EventNamespace{"Combobox"};
    static inline const String WidgetTypeName{"GUI/Combobox"};
    static inline const String EventReadOnlyModeChanged{"ReadOnlyChanged"};
    // Several strings differ from those of the edit box, so code that subscribes by text must use
    // the ones here: the edit box's "ValidatorChanged" is "ValidationStringChanged" here, and its
    // "TextCaratMoved" is "CaratMoved".
    static inline const String EventValidationStringChanged{"ValidationStringChanged"};
    static inline const String EventMaximumTextLengthChanged{"MaximumTextLengthChanged"};
    static inline const String EventTextInvalidated{"TextInvalidatedEvent"};
    static inline const String EventInvalidEntryAttempted{"InvalidEntryAttempted"};
    static inline const String EventCaratMoved{"CaratMoved"};
    static inline const String EventTextSelectionChanged{"TextSelectionChanged"};
    static inline const String EventEditboxFull{"EditboxFullEvent"};
    static inline const String EventTextAccepted{"TextAcceptedEvent"};
    static inline const String EventListContentsChanged{"ListContentsChanged"};
    static inline const String EventListSelectionChanged{"ListSelectionChanged"};
    static inline const String EventSortModeChanged{"SortModeChanged"};
    static inline const String EventVertScrollbarModeChanged{"VertScrollbarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollbarModeChanged"};
    static inline const String EventDropListDisplayed{"DropListDisplayed"};
    static inline const String EventDropListRemoved{"DropListRemoved"};
    static inline const String EventListSelectionAccepted{"ListSelectionAccepted"};
    static inline const String EditboxNameSuffix{"__auto_editbox__"};
    static inline const String DropListNameSuffix{"__auto_droplist__"};
    static inline const String ButtonNameSuffix{"__auto_button__"};

    Combobox(const String& type, const String& name);

    Editbox* getEditbox() const;
    ComboDropList* getDropList() const;
    PushButton* getPushButton() const;

    void showDropList();
    void hideDropList();
    // Asks the list on each call instead of keeping a flag, so the answer stays right when the
    // list is hidden without hideDropList().
    bool isDropDownListVisible() const { return getDropList()->isVisible(); }
    // Whether a single touch can open the list and choose from it.
    bool getSingleClickEnabled() const { return d_singleClickOperation; }
    void setSingleClickEnabled(bool setting);

    // --- The text. Indexes count code units.
    bool hasInputFocus() const { return getEditbox()->hasInputFocus(); }
    bool isReadOnly() const { return getEditbox()->isReadOnly(); }
    void setReadOnly(bool setting) { getEditbox()->setReadOnly(setting); }
    // Checks the text of the edit box against the edit box's own rule, not the text that this
    // window holds as a window itself.
    bool isTextValid() const { return getEditbox()->isTextValid(); }
    const String& getValidationString() const { return getEditbox()->getValidationString(); }
    void setValidationString(const String& text) { getEditbox()->setValidationString(text); }
    uint32_t getMaxTextLength() const { return getEditbox()->getMaxTextLength(); }
    void setMaxTextLength(uint32_t length) { getEditbox()->setMaxTextLength(length); }
    uint32_t getCaratIndex() const { return getEditbox()->getCaratIndex(); }
    void setCaratIndex(uint32_t index) { getEditbox()->setCaratIndex(index); }
    uint32_t getSelectionStartIndex() const { return getEditbox()->getSelectionStartIndex(); }
    uint32_t getSelectionEndIndex() const { return getEditbox()->getSelectionEndIndex(); }
    uint32_t getSelectionLength() const { return getEditbox()->getSelectionLength(); }
    // The end lies one past the last selected unit: for a text of five units, (0, 5) selects all
    // of it, which is what Editbox::SelectAll() passes.
    void setSelection(uint32_t start, uint32_t end) { getEditbox()->setSelection(start, end); }
    void setSelectionStart(uint32_t index) { getEditbox()->setSelectionStart(index); }
    void setSelectionLength(uint32_t length) { getEditbox()->setSelectionLength(length); }
    void activateEditbox();

    // --- The rows of the list
    size_t getItemCount() const { return getDropList()->getItemCount(); }
    void addItem(ListboxItem* item) { getDropList()->addItem(item); }
    void insertItem(ListboxItem* item, const ListboxItem* position) {
        getDropList()->insertItem(item, position);
    }
    void removeItem(const ListboxItem* item) { getDropList()->removeItem(item); }
    void resetList();
    void handleUpdatedListItemData() { getDropList()->handleUpdatedItemData(); }
    ListboxItem* getListboxItemFromIndex(size_t index) const {
        return getDropList()->getListboxItemFromIndex(index);
    }
    size_t getItemIndex(const ListboxItem* item) const { return getDropList()->getItemIndex(item); }
    bool isListboxItemInList(const ListboxItem* item) const {
        return getDropList()->isListboxItemInList(item);
    }
    ListboxItem* findItemWithText(const String& text, const ListboxItem* start = nullptr) const {
        return getDropList()->findItemWithText(text, start);
    }
    ListboxItem* getSelectedItem() const { return getDropList()->getFirstSelectedItem(); }
    bool isItemSelected(size_t index) const { return getDropList()->isItemSelected(index); }
    // setItemSelectState() also puts the text of a newly selected item into the edit box, and
    // removes it when the item is deselected.
    void setItemSelectState(ListboxItem* item, bool state);
    // A literal 0 fits both overloads equally well, as a null pointer and as an index, so such a
    // call does not compile. Pass a size_t to mean the first row.
    void setItemSelectState(size_t index, bool state);
    // Goes straight to the list. Unlike setItemSelectState(), this call does nothing itself about
    // the text in the edit box.
    void clearAllSelections() { getDropList()->clearAllSelections(); }
    bool isSortEnabled() const { return getDropList()->isSortEnabled(); }
    void setSortingEnabled(bool setting) { getDropList()->setSortingEnabled(setting); }
    bool isVertScrollbarAlwaysShown() const { return getDropList()->isVertScrollbarAlwaysShown(); }
    void setShowVertScrollbar(bool setting) { getDropList()->setShowVertScrollbar(setting); }
    bool isHorzScrollbarAlwaysShown() const { return getDropList()->isHorzScrollbarAlwaysShown(); }
    void setShowHorzScrollbar(bool setting) { getDropList()->setShowHorzScrollbar(setting); }

    // The combo box itself is never hit, only its parts: the edit box, the button and the list.
    bool isHit(const Vector2&, bool = false) const override { return false; }
    void setLookNFeel(const String& look) override;
    void initialiseComponents() override;
    void onFontChanged(WindowEventArgs& e) override;
    void onActivated(ActivationEventArgs& e) override;

protected:
    // clang-format off
    virtual void onValidationStringChanged(WindowEventArgs& e) { fire(EventValidationStringChanged, e); }
    // Firing is all that these handlers do, so an override in a derived class must call the base
    // version, or subscribers of the combo box no longer hear of the event.
    virtual void onMaximumTextLengthChanged(WindowEventArgs& e) { fire(EventMaximumTextLengthChanged, e); }
    virtual void onInvalidEntryAttempted(WindowEventArgs& e) { fire(EventInvalidEntryAttempted, e); }
    virtual void onCaratMoved(WindowEventArgs& e) { fire(EventCaratMoved, e); }
    virtual void onTextSelectionChanged(WindowEventArgs& e) { fire(EventTextSelectionChanged, e); }
    virtual void onListContentsChanged(WindowEventArgs& e) { fire(EventListContentsChanged, e); }
    virtual void onListSelectionChanged(WindowEventArgs& e) { fire(EventListSelectionChanged, e); }
    virtual void onSortModeChanged(WindowEventArgs& e) { fire(EventSortModeChanged, e); }
    virtual void onVertScrollbarModeChanged(WindowEventArgs& e) { fire(EventVertScrollbarModeChanged, e); }
    virtual void onHorzScrollbarModeChanged(WindowEventArgs& e) { fire(EventHorzScrollbarModeChanged, e); }
    virtual void onDropListDisplayed(WindowEventArgs& e) { fire(EventDropListDisplayed, e); }
    virtual void onListSelectionAccepted(WindowEventArgs& e) { fire(EventListSelectionAccepted, e); }
    // The spelling differs from onDropListDisplayed(): an override needs the small "l" in
    // "Droplist".
    virtual void onDroplistRemoved(WindowEventArgs& e) { fire(EventDropListRemoved, e); }
    virtual void onReadOnlyChanged(WindowEventArgs& e) { fire(EventReadOnlyModeChanged, e); }
    virtual void onTextInvalidatedEvent(WindowEventArgs& e) { fire(EventTextInvalidated, e); }
    virtual void onEditboxFullEvent(WindowEventArgs& e) { fire(EventEditboxFull, e); }
    virtual void onTextAcceptedEvent(WindowEventArgs& e) { fire(EventTextAccepted, e); }
    // clang-format on

    void onTextChanged(WindowEventArgs& e) override;
    // The short name is what matches here. "GUI/Combobox", the widget type name, fails the first
    // comparison and is left to Window.
    bool testClassName_impl(const String& className) const override {
        return className == "Combobox" || Window::testClassName_impl(className);
    }

private:
    using Handler = void (Combobox::*)(WindowEventArgs&);

    // The handler is a template argument, so each instance is a separate method that can serve as
    // a callback without storing which event it stands for. A call through a pointer to a virtual
    // method still reaches the override of a derived class. The template is only declared here, so
    // its definition must be visible where it is instantiated.
    template <Handler Own> bool refire(const EventArgs&);
    // Pairs an event of a part with the handler that stands for it here. The string must be the
    // part's own: for the carat that is "TextCaratMoved", as the edit box does not fire
    // "CaratMoved".
    template <Handler Own> void repeat(Window* part, const String& event);
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }
    void passFontOn();
    void openAtText();
    bool handleButtonPressed(const EventArgs& e);
    bool handleEditboxPressed(const EventArgs& e);
    // This window and its edit box each have a text; this handler sees changes on one side,
    // onTextChanged() those on the other. Code that copies in both directions has to stop once the
    // texts are equal, or each copy would set off the next.
    bool handleEditboxTextChanged(const EventArgs& e);
    bool handleSelectionAccepted(const EventArgs& e);

    // The getter reads this field and does not ask the list, so a change of the mode has to pass
    // through setSingleClickEnabled() to be seen.
    bool d_singleClickOperation = false;
};

}  // namespace GUI
