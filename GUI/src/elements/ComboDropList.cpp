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

// Whether the finger is scrolling the list. Meanwhile, it selects no rows.
bool ComboDropList::isScrolling() {
    return !getGestureRecognizerManager().CanReleaseCapture();
}

// A finger sends no move event before its press, so the press itself has to select the row.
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
        d_armed = false;  // a touch that has scrolled the list chooses no row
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
    deselectAll();  // without an event, as a handler would take it for the choice of no row
    select(*d_lastAccepted, true);
}

// The System ends the capture at each release of a button, so an open list captures the input
// again.
void ComboDropList::updateSelf(float elapsed) {
    Listbox::updateSelf(elapsed);
    if (!isVisible())
        hide();  // the dialog around the list may be hidden; the list closes then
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

// Selects the row after the last accepted one if `way` is 1, or the row before it if `way` is -1.
// If no row has been accepted yet, 1 selects the first row.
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
