#include "game/home/shared/PaneBaseObjectUnit.h"

#include "GUI/include/elements/ScrollablePane.h"

void ScrollToKey(GUI::ScrollablePane* pane, ItemUnitPane& list, int key) {
    const auto& rows = list.GetUnits();
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto* row = dynamic_cast<const PaneBaseObjectUnit*>(rows[i].get());
        if (!row || row->GetKey() != key || !row->GetObject()) continue;
        const size_t shown = list.ShowUpTo(i);
        return pane->setVerticalScrollPosition(float(i) / float(shown));
    }
}
