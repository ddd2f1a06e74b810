#pragma once
// What opens the screens of the campaign, and those before and after every battle.

#include <vector>

#include "protocols/Handlers.h"

std::vector<dravel::gsp::MessageBinding> BindCampaignMessages();

// For the battle's events.
void CloseBattlePreparation();
void ShowBattleResult();
