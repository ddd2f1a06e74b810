#pragma once
// What the dialogs for a victory and for a defeat have in common.

#include <functional>

#include "GUI/include/String.h"

namespace GUI {
class Window;
}
namespace dravel::gsp::fight {
struct BattleResult;
}

// The windows with the numbers of a battle's result.
class BattleRewards {
public:
    // `part` finds a window by the last part of its name, such as "num".
    void Find(const std::function<GUI::Window*(const char*)>& part);
    void Show(const dravel::gsp::fight::BattleResult& result, int number, int battleKind) const;

private:
    GUI::Window* m_number = nullptr;
    GUI::Window* m_money = nullptr;
    GUI::Window* m_reward = nullptr;
    GUI::Window* m_rewardName = nullptr;
    GUI::Window* m_experience = nullptr;
    GUI::String m_plainRewardName;  // text of m_rewardName in the layout
};

class CDialog;

// Called when a result has opened. `pane` is the part of it that grows; null: the layout has none.
void BeginResult(GUI::Window* pane);
void LeaveBattle(CDialog& result);
// Tells the player of a new level. False when there is none.
bool TellNewLevel();
// Tells the player of a new level or, without one, requests the dialog about the battle's helper.
// False when it does neither.
bool FollowBattleUp();
void ReplayBattle();
