/*
 * Checks that a share becomes whole parts by cutting off the rest, yet without losing a part to
 * binary rounding: 0.29 * 100 is 28.999999999999996 as a double and must still give 29.
 */
#include "util/Share.h"

#include <gtest/gtest.h>

namespace {

TEST(Share, LosesNoPartToRounding) {
    for (int parts = 0; parts <= 200; ++parts) {
        EXPECT_EQ(partsOf(parts / 100.0), parts);
        EXPECT_EQ(partsOf(parts / 100.0F), parts);
        EXPECT_EQ(partsOf(parts / 1000.0F, 1000), parts);
    }
    EXPECT_EQ(partsOf(0.529), 52);
}

}  // namespace
