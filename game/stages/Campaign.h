#pragma once
// Opens the screens of the campaign, and those before and after each battle.

#include <vector>

#include "protocols/Handlers.h"

std::vector<dravel::gsp::MessageBinding> BindCampaignMessages();

// Game.cpp binds these to the events of CBattleManager.
void CloseBattlePreparation();
void ShowBattleResult();
