#pragma once
// Functions for widgets that scroll their content with scroll bars.
#include <algorithm>
#include <initializer_list>

#include "GUI/include/elements/Scrollbar.h"

namespace GUI {

// Sets the sizes of a scroll bar. A position outside the new document is moved inside.
inline void layPage(Scrollbar& bar, float document, float page, float step) {
    bar.setDocumentSize(document);
    bar.setPageSize(page);
    bar.setStepSize(std::max(1.0f, step));
    bar.setScrollPosition(bar.getScrollPosition());
}
inline void layPage(Scrollbar& bar, float document, float page) {
    layPage(bar, document, page, page / 10);
}

// Scrolls the first bar that is visible and has something to scroll.
inline void turnWheel(std::initializer_list<Scrollbar*> bars, float turn) {
    for (Scrollbar* bar : bars) {
        if (!bar || !bar->isVisible() || bar->getDocumentSize() <= bar->getPageSize()) continue;
        return bar->setScrollPosition(bar->getScrollPosition() - turn * bar->getStepSize());
    }
}

}  // namespace GUI
