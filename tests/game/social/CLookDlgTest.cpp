#include "game/social/CLookDlg.h"

#include <gmock/gmock.h>

#include "game/heroes/troop/CTeamOperDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;

class CLookDlgTest : public SocialScreens {
protected:
    void Look(int64_t roleId, int8_t isFriend, size_t heroes, int16_t viceHero = 0) {
        SWatchRole role;
        role.roleId = roleId;
        role.name = Hostile;
        role.level = 12;
        role.vipLevel = 1;
        role.isFriend = isFriend;
        role.troops.assign(heroes, {9106, 0, 0x12, 0, 0, 0, viceHero, 2, 0, 0, 0});
        Receive(role);
    }
    bool HasHero(const std::string& cell) {
        return CellOf("+teamoperation/caseback/case/" + cell).GetImage();
    }
};

TEST_F(CLookDlgTest, FriendsAreWrittenToAndStrangersInvited) {
    const struct {
        int64_t id;
        int8_t isFriend;
        bool writes, invites;
    } cases[] = {{LargeId, 1, true, false},
                 {LargeId, 0, false, true},
                 {Role().role.roleId, 0, false, false}};
    for (const auto& each : cases) {
        Look(each.id, each.isFriend, 1);
        EXPECT_EQ(IsEnabled("teamoperation*/msg"), each.writes);
        EXPECT_EQ(IsEnabled("teamoperation*/invite"), each.invites);
    }
    EXPECT_EQ(TextOf("teamoperation*/name"), ws2s(Hostile));
    EXPECT_EQ(TextOf("teamoperation*/name1"), "等级：12");
}

TEST_F(CLookDlgTest, ASecondPlayerKeepsNothingOfTheFirstTroop) {
    // CTeamOperDlg has windows of the same names. So the names of CLookDlg's windows get a "+" in
    // front.
    Open<CTeamOperDlg>();
    Look(1, 0, 5, 9101);
    EXPECT_TRUE(HasHero("duiyuan1"));
    EXPECT_EQ(TextOf("+*/level2"), "Tamsel");
    EXPECT_NE(TextOf("+*/fujiang11"), "");
    EXPECT_EQ(PropertyOf("+*/fujiang11", "TextColours").substr(3, 8), "FF00FF00");

    Look(2, 0, 3);
    EXPECT_TRUE(HasHero("duiyuan3"));
    EXPECT_FALSE(HasHero("duiyuan4") || HasHero("duiyuan1"));
    EXPECT_EQ(TextOf("+*/fujiang11") + TextOf("+*/level4"), "");
}

}  // namespace
