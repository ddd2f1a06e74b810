#pragma once
// The fixture for tests of screens; Screens.h has its operations.
//
//     using CNewEmailDlgTest = ScreenTest;
//
//     TEST_F(CNewEmailDlgTest, ClearsTheBox) {
//         Enter("veteran");
//         Open<CNewEmailDlg>();
//         Tap("email/emailcase/clear");
//         EXPECT_EQ(Sent<msg::CClearSysMsg>().size(), 1u);
//         EXPECT_FALSE(IsShown("*msgitem"));
//     }
#include <gtest/gtest.h>

#include "tests/game/Screens.h"

class ScreenTest : public testing::Test, protected Screens {
protected:
    // Runs one more frame, so that flaws of the test's last action are found too.
    void TearDown() override {
        if (!HasFailure()) Frames();
    }
};
