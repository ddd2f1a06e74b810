/*
 * Declares the records in attr.def and the accessors of their tables.
 */
#pragma once

#define RECORDS "config/attr.def"
#include "config/Declare.h"
