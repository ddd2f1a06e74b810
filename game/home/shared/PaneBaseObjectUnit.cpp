/*
 * Finds a list row by its object's key, skipping rows whose object is gone, and scrolls there.
 */
#include "game/home/shared/PaneBaseObjectUnit.h"

void ScrollToKey(ItemUnitPane& list, int key) {
    const auto& rows = list.GetUnits();
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto* row = dynamic_cast<const PaneBaseObjectUnit*>(rows[i].get());
        if (row && row->GetKey() == key && row->GetObject()) return list.ScrollTo(i);
    }
}
