/*
 * Declares the records in battle.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/battle.def"
#include "config/Declare.h"
