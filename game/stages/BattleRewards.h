#pragma once
// What the dialogs of a victory and of a defeat do alike.

#include <functional>

#include "GUI/include/String.h"

namespace GUI {
class Window;
}
namespace dravel::gsp::fight {
struct BattleResult;
}

// The figures of a result.
class BattleRewards {
public:
    void Find(const std::function<GUI::Window*(const char*)>& part);  // by its name
    void Show(const dravel::gsp::fight::BattleResult& result, int number, int battleKind) const;

private:
    GUI::Window* m_number = nullptr;
    GUI::Window* m_money = nullptr;
    GUI::Window* m_reward = nullptr;
    GUI::Window* m_rewardName = nullptr;
    GUI::Window* m_experience = nullptr;
    GUI::String m_plainRewardName;  // the layout's
};

class CDialog;

void LeaveBattle(CDialog& result);
// Each answers false when there is nothing of the kind.
bool TellNewLevel();
bool FollowBattleUp();  // the same, or else asks who has helped
void ReplayBattle();
