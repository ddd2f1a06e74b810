#include "GUI/include/elements/ComboDropList.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/GestureRecognizers.h"

namespace GUI {

ComboDropList::ComboDropList(const String& type, const String& name) : Listbox(type, name) {
    setDistributesCapturedInputs(true);
    hide();
}

void ComboDropList::initialiseComponents() {
    Listbox::initialiseComponents();
    for (Scrollbar* bar : {getVertScrollbar(), getHorzScrollbar()}) bar->setRestoreCapture(true);
}

// --- The pointer

void ComboDropList::onMouseMove(MouseEventArgs& e) {
    Listbox::onMouseMove(e);
    if (!isHit(e.position)) {
        if (e.sysKeys & LeftMouse) clearAllSelections();
        return;
    }
    if (getChildAtPosition(e.position) || isScrolling()) return;
    d_armed |= d_autoArm;
    if (d_armed) selectAt(e.position);
    ++e.handled;
}

// While it is drawn along, the finger chooses nothing.
bool ComboDropList::isScrolling() {
    return !getGestureRecognizerManager().CanReleaseCapture();
}

// A finger presses without having moved.
void ComboDropList::onMouseButtonDown(MouseEventArgs& e) {
    if (e.button != LeftButton) return;
    getGestureRecognizerManager().onMouseButtonDown(e);
    d_armed = isHit(e.position);
    if (d_armed) {
        selectAt(e.position);
    } else {
        clearAllSelections();
        hide();
    }
    ++e.handled;
}

void ComboDropList::selectAt(const Vector2& point) {
    if (ListboxItem* const item = getItemAtPoint(CoordConverter::screenToWindow(*this, point)))
        setItemSelectState(item, true);
    else
        clearAllSelections();
}

void ComboDropList::onMouseButtonUp(MouseEventArgs& e) {
    fireEvent(EventMouseButtonUp, e, Window::EventNamespace);
    if (e.button != LeftButton) return;
    ++e.handled;
    if (getGestureRecognizerManager().onMouseButtonUp(e)) {
        d_armed = false;  // the touch that stops the list chooses nothing
    } else if (!d_armed) {
        d_armed = true;
    } else if (!getChildAtPosition(e.position)) {
        WindowEventArgs accepted(this);
        if (getSelectedCount() > 0) onListSelectionAccepted(accepted);
        hide();
    }
}

void ComboDropList::onCaptureLost(WindowEventArgs& e) {
    Listbox::onCaptureLost(e);
    hide();
    ++e.handled;
}

void ComboDropList::onHidden(WindowEventArgs& e) {
    Listbox::onHidden(e);
    releaseInput();
    d_armed = false;
    if (!d_lastAccepted || d_lastAccepted->isSelected()) return;
    deselectAll();  // without an event, which would make "none" the choice
    select(*d_lastAccepted, true);
}

// Each release of a button takes the pointer from every window.
void ComboDropList::updateSelf(float elapsed) {
    Listbox::updateSelf(elapsed);
    if (!isVisible())
        hide();  // with its dialog
    else if (!getCaptureWindow())
        captureInput();
}

void ComboDropList::onListSelectionAccepted(WindowEventArgs& e) {
    d_lastAccepted = getFirstSelectedItem();
    fireEvent(EventListSelectionAccepted, e, EventNamespace);
}

// --- Keys

void ComboDropList::onKeyDown(KeyEventArgs& e) {
    if (getItemCount() == 0) return;
    fireEvent(EventKeyDown, e, Window::EventNamespace);
    if (e.handled) return;
    switch (e.scancode) {
        case Key::ArrowUp:
            selectNeighbour(-1);
            break;
        case Key::ArrowDown:
            selectNeighbour(1);
            break;
        case Key::NumpadEnter:
            break;
        default:
            return;
    }
    ++e.handled;
}

// Starts at the row that was accepted last. Without one, the way down leads to the first row.
void ComboDropList::selectNeighbour(int way) {
    const size_t index = d_lastAccepted ? getItemIndex(d_lastAccepted) + way : way - 1;
    if (index < getItemCount()) setItemSelectState(index, true);
}

// --- Rows

void ComboDropList::onSelectionChanged(Args& e) {
    if (!isActive()) d_lastAccepted = getFirstSelectedItem();
    Listbox::onSelectionChanged(e);
}

void ComboDropList::forget(const RowItem& row) {
    Listbox::forget(row);
    if (d_lastAccepted == &row) d_lastAccepted = nullptr;
}

}  // namespace GUI
