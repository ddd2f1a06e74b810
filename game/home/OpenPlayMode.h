#pragma once

#include "config/Numbers.h"

// Opens the page of TrainingHall, Fragments, BloodBattle, RaidBoss or Exploration. When the role
// may not open it yet, shows a tip and returns false.
bool OpenPlayMode(dravel::gsp::Feature mode);
