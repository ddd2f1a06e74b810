#pragma once
// Opens screens of the campaign, and the dialogs before and after a battle.

#include <vector>

#include "protocols/Handlers.h"

std::vector<dravel::gsp::MessageBinding> BindCampaignMessages();

// Game.cpp binds these to the events of CBattleManager.
void CloseBattlePreparation();
void ShowBattleResult();
