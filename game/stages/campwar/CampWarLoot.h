#pragma once

#include <cstdint>
#include <vector>

namespace GUI {
class Window;
}

// The times at which chests fall, in seconds of the server's clock. There are fifty at most, 10 to
// 20 seconds apart. Some of them may lie after the end of the war.
std::vector<int64_t> LootTimes(int count, int round, int64_t secondsOfRoundLeft, int64_t now);

// The chest that falls across the camp war's dialog from time to time.
class CampWarLoot {
public:
    void SetWindows(GUI::Window* chest, const GUI::Window* dialog);
    void Schedule(std::vector<int64_t> times) { m_lootTimes = std::move(times); }
    void SetLeft(int chests) { m_lootLeft = chests; }  // how many the role may still pick up

    void Run(int64_t now);  // moves the falling chest; `now`: seconds of the server's clock
    void Hide();            // until the next Run()
    void PickUp();          // no other chest falls until Schedule() is called

private:
    bool IsDue(int64_t now) const;
    void PutBack();

    GUI::Window* m_pChest = nullptr;
    const GUI::Window* m_pDialog = nullptr;
    std::vector<int64_t> m_lootTimes;
    int m_lootLeft = 10;
    bool m_lootShown = false;
};
