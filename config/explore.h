/*
 * Declares the records in explore.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/explore.def"
#include "config/Declare.h"
