/*
 * Checks that the prepared battle request goes out after the ones for formation and helpers, and
 * that a later setProtocol replaces an earlier one.
 */
#include "game/role/battle/CBattlePrepare.h"

#include <gmock/gmock.h>

#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"
#include "protocols/Stage.h"
#include "tests/game/ScreenTest.h"

namespace {

using namespace dravel::gsp;
using CBattlePrepareTest = ScreenTest;

TEST_F(CBattlePrepareTest, AsksForHelpersOrTheFormationAndThenSendsTheLastRequestAsItIs) {
    Enter();
    SetAnswers(Answers::Off);
    static fight::msg::CBeginBloodFight other;
    static stage::CFightStageBattle campaign;
    CBattlePrepare& prepare = CBattlePrepare::NewInstance();
    prepare.setProtocol(other);
    prepare.setProtocol(campaign);
    // Set after setProtocol and still expected in what is sent: prepare refers to the object
    // itself, which therefore must live until the sending.
    campaign.battleId = 1011;
    prepare.sendSnd();

    EXPECT_THAT(SentTypes(),
                testing::ElementsAre(form::msg::CGetForm::TYPE, helper::msg::CHelpers::TYPE,
                                     stage::CFightStageBattle::TYPE));
    EXPECT_EQ(Sent<stage::CFightStageBattle>().at(0).battleId, 1011);
}

}  // namespace
