// What several screens of the campaign show and do alike.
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
constexpr int AllStarsOfStage = 27;  // however many battles it has

// --- A stage

void ShowStageHead(GUI::ItemCell* cell, GUI::Window* name,
                   const dravel::gsp::task::cfubenconfig& stage);
std::wstring StarsText(int message, int stars, const dravel::gsp::task::cfubenconfig& stage);
// Shows its battles, after asking for them if need be; or tells the level that it takes.
void EnterStage(const dravel::gsp::task::cfubenconfig& stage);
void ClaimStarReward(int stageId);
void ClaimClearance(int stageId);

// A cell and its caption: "item1" and "name1" below a group, and so on.
class DropCell {
public:
    DropCell(const GUI::Window* group, int number);  // throws when one is missing

    void Show(const std::wstring& name, int icon, int color, int count) const;
    void ShowReward(int itemId, int variant) const;  // of the tables, if there is such an item
    void Hide() const;

private:
    GUI::ItemCell* m_cell;
    GUI::Window* m_name;
};

// --- A battle

// Its name, rewards and price, in the windows below the group.
void ShowBattleFigures(const GUI::Window* group, const dravel::gsp::task::cguankaconfig& battle);
bool PassStamina(int needed);  // a role that has less is offered more
// The fight button of a battle's detail, which was opened from that row of the stage. Unless the
// battle cannot be fought, the detail closes, and the story or the choice of a helper follows.
void StartStageBattle(CDialog& detail, int row, int battleId);
void PrepareStageBattle(int battleId);
