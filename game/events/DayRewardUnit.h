#pragma once

#include <string>

#include "game/shell/ui/ItemUnitPane.h"

// A row with the reward of one day, and the button that claims it.
class DayRewardUnit : public PaneItemUnit {
public:
    GUI::Window* GetClaimButton() const { return Child(m_root + "/buy"); }

protected:
    DayRewardUnit(int64_t index, const GUI::String& root)
        : PaneItemUnit(index, root + ".layout"), m_root(root) {}

    void ShowDay(int itemId, const std::wstring& description, int state);

private:
    const GUI::String m_root;  // name of the root window and of the layout
};
