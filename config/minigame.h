/*
 * Declares the records in minigame.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/minigame.def"
#include "config/Declare.h"
