/*
 * Declares the records in main.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/main.def"
#include "config/Declare.h"
