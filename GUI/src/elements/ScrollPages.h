#pragma once
// What widgets that scroll their content do with their scroll bars.
#include <algorithm>
#include <initializer_list>

#include "GUI/include/elements/Scrollbar.h"

namespace GUI {

// The position is kept inside the new document.
inline void layPage(Scrollbar& bar, float document, float page, float step) {
    bar.setDocumentSize(document);
    bar.setPageSize(page);
    bar.setStepSize(std::max(1.0f, step));
    bar.setScrollPosition(bar.getScrollPosition());
}
inline void layPage(Scrollbar& bar, float document, float page) {
    layPage(bar, document, page, page / 10);
}

// The wheel turns the first bar that is seen and has something to scroll.
inline void turnWheel(std::initializer_list<Scrollbar*> bars, float turn) {
    for (Scrollbar* bar : bars) {
        if (!bar || !bar->isVisible() || bar->getDocumentSize() <= bar->getPageSize()) continue;
        return bar->setScrollPosition(bar->getScrollPosition() - turn * bar->getStepSize());
    }
}

}  // namespace GUI
