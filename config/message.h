/*
 * Declares the records and accessors of two lists, message.def and tips.def.
 */
#pragma once

#define RECORDS "config/message.def"
#include "config/Declare.h"
#define RECORDS "config/tips.def"
#include "config/Declare.h"
