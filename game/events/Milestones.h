#pragma once

#include <algorithm>
#include <vector>

#include "game/shell/ui/ItemUnitPane.h"

// Rewards at marks of gold, for topping it up and for spending it.

// The names of the windows that show them.
struct MilestoneWindows {
    const char *panel, *list, *countdown, *total, *description;
};

struct Milestone {
    int threshold;
    int itemId;
    bool isReached;
};

// The reward at one mark. Rows count from 1.
class MilestoneUnit : public PaneItemUnit {
public:
    // The root's name is the layout's; the others follow it.
    struct Windows {
        const char *root, *cell, *name, *description, *button;
    };

    void InitSelf() override;
    virtual void Claim() = 0;

protected:
    MilestoneUnit(const Windows& windows, int64_t index, const Milestone& mark)
        : PaneItemUnit(index + 1, GUI::String(windows.root) + ".layout"),
          m_mark(mark),
          m_windows(windows) {}

    const Milestone m_mark;

private:
    const Windows m_windows;
};

class CSumaddcashitemUnit : public MilestoneUnit {
public:
    CSumaddcashitemUnit(int64_t index, const Milestone& mark);
    void Claim() override;
};

class CLeijixiaohaoUnit : public MilestoneUnit {
public:
    CLeijixiaohaoUnit(int64_t index, const Milestone& mark);
    void Claim() override;
};

// Fills the list with a row for each mark of the record that the view has not claimed.
template <class Row, class Record, class View>
void ListMilestones(ItemUnitPane& list, const Record& record, const View& view) {
    std::vector<Milestone> open;
    for (size_t place = 0; place < record.yuanbao.size(); ++place) {
        const int threshold = record.yuanbao[place];
        if (std::count(view.claimed.begin(), view.claimed.end(), threshold) > 0) continue;
        const int itemId = place < record.items.size() ? record.items[place] : 0;
        open.push_back({threshold, itemId, view.total >= threshold});
    }
    list.Fill<Row>(open);
}
