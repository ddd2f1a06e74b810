/*
 * Declares the records in para.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/para.def"
#include "config/Declare.h"
