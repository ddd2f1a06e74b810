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
    void SetChecked(bool checked);  // a change notifies the open dialog, as a tap does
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
    void HandleClicked() override;  // toggles the box, unless too many would be checked then
};

// The list of heroes in the dialogs that choose the captain and his mates. Refresh() adds the
// heroes of the troop. Then each AddNext() adds at most one of the other heroes. Of several heroes
// with the same id and colour, the list usually shows one.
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
    std::map<int, int> m_shown;  // base ids in the list, each with the colour of its first hero
    RowQueue m_waiting;
};
