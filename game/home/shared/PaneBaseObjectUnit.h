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

    // Null when the role no longer has the object, or when it is of another type.
    template <class T = CBaseObject> T* GetObject() const {
        return dynamic_cast<T*>(m_object.get());
    }
    int GetKey() const { return m_object.key(); }

private:
    Kept<CBaseObject> m_object;
};

// Scrolls to the first row whose object has this key, on any page. Does nothing when there is none.
void ScrollToKey(ItemUnitPane& list, int key);
