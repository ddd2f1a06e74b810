/*
 * Plans when chests fall and moves the single chest window. LootTimes() gives the times,
 * Schedule() and SetLeft() store them and the number left, and Run() starts a fall near a planned
 * time and lowers the chest until it leaves the dialog. SetWindows() has to come before anything
 * that touches the windows.
 */
#include "game/stages/campwar/CampWarLoot.h"

#include <algorithm>
#include <cstdlib>

#include "GUI/include/Window.h"

namespace {

constexpr int MostChests = 50;
constexpr int64_t RoundSeconds = 120;
constexpr int64_t WarSeconds = 5 * RoundSeconds;
constexpr int64_t ShortestPause = 10;
constexpr int64_t LongestPause = 20;
constexpr float FallPerFrame = 3;

}  // namespace

std::vector<int64_t> LootTimes(int count, int round, int64_t secondsOfRoundLeft, int64_t now) {
    count = std::clamp(count, 0, MostChests);
    // In round 2 with 60 seconds left, 60 - 240 + 600 gives 420 for the rest of the war. For 30
    // chests the pause is 420 / 31 = 13 seconds; for 10 it would be 38 and is cut to 20.
    const int64_t secondsLeft = secondsOfRoundLeft - round * RoundSeconds + WarSeconds;
    const int64_t pause = std::clamp(secondsLeft / (count + 1), ShortestPause, LongestPause);
    std::vector<int64_t> times;
    for (int chest = 1; chest <= count; ++chest) times.push_back(now + pause * chest);
    return times;
}

void CampWarLoot::SetWindows(GUI::Window* chest, const GUI::Window* dialog) {
    m_pChest = chest;
    m_pDialog = dialog;
    PutBack();
}

bool CampWarLoot::IsDue(int64_t now) const {
    // One second of tolerance keeps a fall from being missed when the frames skip the exact
    // second.
    return std::any_of(m_lootTimes.begin(), m_lootTimes.end(),
                       [now](int64_t time) { return std::abs(time - now) <= 1; });
}

void CampWarLoot::Run(int64_t now) {
    if (m_lootLeft <= 0) return Hide();
    m_lootShown = m_lootShown || IsDue(now);
    if (!m_lootShown) return;
    const float top = m_pChest->getYPosition().d_offset;
    if (top > m_pDialog->getPixelSize().d_height) return PutBack();
    m_pChest->show();
    m_pChest->setYPosition({0, top + FallPerFrame});
}

void CampWarLoot::Hide() {
    m_pChest->hide();
}

void CampWarLoot::PickUp() {
    PutBack();
    m_lootTimes.clear();
}

void CampWarLoot::PutBack() {
    const GUI::Size size = m_pChest->getPixelSize();
    const float left = (m_pDialog->getPixelSize().d_width - size.d_width) / 2;
    m_pChest->setPosition({{0, left}, {0, -size.d_height}});
    m_lootShown = false;
    Hide();
}
