// Functions that several screens of the campaign use.
#pragma once

#include <string>

namespace GUI {
class ItemCell;
class Window;
}  // namespace GUI
namespace dravel::gsp::task {
struct cfubenconfig;
struct cguankaconfig;
}  // namespace dravel::gsp::task
class CDialog;

constexpr int AllStarsOfBattle = 3;
constexpr int AllStarsOfStage = 27;  // needed for the star reward, however many battles there are

// --- A stage

void ShowStageHead(GUI::ItemCell* cell, GUI::Window* name,
                   const dravel::gsp::task::cfubenconfig& stage);
std::wstring StarsText(int message, int stars, const dravel::gsp::task::cfubenconfig& stage);
// Opens the stage. If its battles are not known yet, requests them first. When the role's level is
// too low, only shows a tip.
void EnterStage(const dravel::gsp::task::cfubenconfig& stage);
void ClaimStarReward(int stageId);
void ClaimClearance(int stageId);

// A cell for an item and its caption, such as the windows "item1" and "name1" of a group.
class DropCell {
public:
    DropCell(const GUI::Window* group, int number);  // throws when a window is missing

    void Show(const std::wstring& name, int icon, int color, int count) const;
    void ShowReward(int itemId, int variant) const;  // does nothing for an unknown item
    void Hide() const;

private:
    GUI::ItemCell* m_cell;
    GUI::Window* m_name;
};

// --- A battle

// Shows the battle's name, rewards and price in the windows of the group.
void ShowBattleFigures(const GUI::Window* group, const dravel::gsp::task::cguankaconfig& battle);
bool PassStamina(int needed);  // false when the role has less; the dialog to top it up opens then
// Handles the fight button of `detail`, a dialog that was opened from this row of the stage. If the
// battle can be fought, `detail` closes, and the story or the choice of a helper follows.
void StartStageBattle(CDialog& detail, int row, int battleId);
void PrepareStageBattle(int battleId);
