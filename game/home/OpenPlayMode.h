#pragma once

#include "config/Numbers.h"

// Opens one of the five modes in which a role grows stronger. When the role's level is too low,
// shows a tip and returns false.
bool OpenPlayMode(dravel::gsp::Feature mode);
