#pragma once

#include <algorithm>
#include <vector>

#include "game/shell/ui/ItemUnitPane.h"

// Rewards for topping up, or for spending, certain amounts of gold.

// The names of the windows that show the rewards.
struct MilestoneWindows {
    const char *panel, *list, *countdown, *total, *description;
};

struct Milestone {
    int threshold;
    int itemId;
    bool isReached;
};

// The row of one reward. GetIndex() counts from 1.
class MilestoneUnit : public PaneItemUnit {
public:
    // The root window has the layout's name. The names of the other windows are appended to it.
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

// Fills the list with a row for each reward of the record that has not been claimed yet.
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
