/*
 * Declares the records in chips.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/chips.def"
#include "config/Declare.h"
