#pragma once

#include <map>
#include <vector>

#include "game/heroes/HeroViews.h"
#include "game/home/shared/PaneBaseObjectUnit.h"

namespace GUI {
class Checkbox;
}
class CHero;

// A hero with a check box, in the choice of the captain.
class TeamMemberItem : public PaneBaseObjectUnit {
public:
    TeamMemberItem(const CHero& hero, int64_t index);

    bool IsChecked() const;
    void SetChecked(bool checked);  // the open dialog hears of it, as of a tap
    void MarkAsCaptain();

    virtual void setButton() {}
    virtual void HandleClicked();  // chooses it

private:
    void initObjects(const CHero& hero);
    void HandleOnCheckBoxClicked();
    void HandleMemberClicked() { SetChecked(!IsChecked()); }

    GUI::Checkbox* m_box = nullptr;
};

// The same in the choice of the mates.
class TeamMatesItem : public TeamMemberItem {
public:
    using TeamMemberItem::TeamMemberItem;

    void setButton() override { HandleClicked(); }
    void HandleClicked() override;  // checks it if there is room, or clears it
};

// The list of both choices: the troop first, then the other heroes, one a frame, and of each kind
// and colour only one.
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
    std::map<int, int> m_shown;  // the first colour of each base id
    RowQueue m_waiting;
};
