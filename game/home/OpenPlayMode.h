#pragma once

#include "config/Numbers.h"

// Opens one of the five ways to grow stronger. False, with a tip, below its level.
bool OpenPlayMode(dravel::gsp::Feature mode);
