/*
 * Declares the records in item.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/item.def"
#include "config/Declare.h"
