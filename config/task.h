/*
 * Declares the records in task.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/task.def"
#include "config/Declare.h"
