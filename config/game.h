/*
 * Declares the records in game.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/game.def"
#include "config/Declare.h"
