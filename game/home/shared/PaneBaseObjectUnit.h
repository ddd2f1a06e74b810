#pragma once

#include "game/home/shared/Kept.h"
#include "game/role/CItem.h"
#include "game/shell/ui/ItemUnitPane.h"

// A row that stands for an item, a hero or an offer.
class PaneBaseObjectUnit : public PaneItemUnit {
public:
    PaneBaseObjectUnit(int64_t index, const CBaseObject* object, const GUI::String& layout,
                       bool loadNow = false)
        : PaneItemUnit(index, layout, loadNow), m_object(object) {}

    // Null when the role has it no more, or when it is something else.
    template <class T = CBaseObject> T* GetObject() const {
        return dynamic_cast<T*>(m_object.get());
    }
    int GetKey() const { return m_object.key(); }

private:
    Kept<CBaseObject> m_object;
};

// Scrolls to the first row with an object of that key, on whichever page, if there is one.
void ScrollToKey(ItemUnitPane& list, int key);
