#pragma once

#include <map>
#include <vector>

#include "game/heroes/HeroViews.h"
#include "game/home/shared/PaneBaseObjectUnit.h"

namespace GUI {
class Checkbox;
}
class CHero;

// A row with a hero and a check box, in the dialog that chooses the captain.
class TeamMemberItem : public PaneBaseObjectUnit {
public:
    TeamMemberItem(const CHero& hero, int64_t index);

    bool IsChecked() const;
    void SetChecked(bool checked);  // tells the open dialog, as a tap does
    void MarkAsCaptain();

    virtual void setButton() {}
    virtual void HandleClicked();  // chooses the hero

private:
    void initObjects(const CHero& hero);
    void HandleOnCheckBoxClicked();
    void HandleMemberClicked() { SetChecked(!IsChecked()); }

    GUI::Checkbox* m_box = nullptr;
};

// A row with a hero and a check box, in the dialog that chooses the captain's mates.
class TeamMatesItem : public TeamMemberItem {
public:
    using TeamMemberItem::TeamMemberItem;

    void setButton() override { HandleClicked(); }
    void HandleClicked() override;  // checks it if there is room, or clears it
};

// The list of both dialogs: first the troop, then the other heroes, one in each frame. Another hero
// is left out when the first listed hero with the same id also has the same colour.
class TeamList {
public:
    enum Kind { Captain, Mates };

    void Refresh(GUI::Window* pane, Kind kind);
    void AddNext();
    std::vector<TeamMemberItem*> GetRows() const;
    int CountChecked() const;

private:
    TeamMemberItem& Add(const CHero& hero);

    ItemUnitPane m_pane;
    Kind m_kind = Captain;
    std::map<int, int> m_shown;  // base ids in the list, each with its first colour
    RowQueue m_waiting;
};
