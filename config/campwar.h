/*
 * Declares the records in campwar.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/campwar.def"
#include "config/Declare.h"
