/*
 * Checks the window that shows another player and his troop. Each test makes up the server's
 * answer with Look() and reads the windows it fills. Since the dialog is reused for the next
 * player, whatever he lacks must be cleared, not just left unwritten.
 */
#include "game/social/CLookDlg.h"

#include <gmock/gmock.h>

#include "config/item.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Image.h"
#include "protocols/Friends.h"
#include "tests/game/social/SocialScreens.h"

namespace {

using namespace dravel::gsp;

class CLookDlgTest : public SocialScreens {
protected:
    // Fills the troop with equal heroes. A vice hero also brings a second one with the next id, so
    // 9101 is joined by 9102, while 0 leaves both places empty.
    void Look(int64_t roleId, int8_t isFriend, size_t heroes, int16_t viceHero = 0,
              int8_t camp = 0) {
        SWatchRole role;
        role.roleId = roleId;
        role.name = Hostile;
        role.level = 12;
        role.vipLevel = 1;
        role.camp = camp;
        role.isFriend = isFriend;
        role.troops.assign(heroes, {9106, 0, 0x12, 0, 0, 0, viceHero, 2,
                                    int16_t(viceHero ? viceHero + 1 : 0), 3, 0});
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
    // A friend can be written to, a stranger invited, and the player himself neither. His own role
    // comes last, so the texts checked after the loop are his.
    for (const auto& each : cases) {
        Look(each.id, each.isFriend, 1);
        EXPECT_EQ(IsEnabled("teamoperation*/msg"), each.writes);
        EXPECT_EQ(IsEnabled("teamoperation*/invite"), each.invites);
    }
    EXPECT_EQ(TextOf("teamoperation*/name"), ws2s(Hostile));
    EXPECT_EQ(TextOf("teamoperation*/name1"), "等级：12");
    EXPECT_EQ(TextOf("teamoperation*/id"), std::to_string(Role().role.roleId));

    Look(LargeId, 0, 1);
    Tap("teamoperation*/invite");
    EXPECT_EQ(Sent<friends::CSendFriendReq>().at(0).roleId, LargeId);
    Look(LargeId, 1, 1);
    Tap("teamoperation*/msg");
    EXPECT_EQ(WhoGetsTheText(), LargeId);
}

TEST_F(CLookDlgTest, ASecondPlayerKeepsNothingOfTheFirstTroop) {
    // CTeamOperDlg has windows of the same names. So the names of CLookDlg's windows get a "+" in
    // front.
    Open<CTeamOperDlg>();
    Look(1, 0, 5, 9101);
    EXPECT_TRUE(HasHero("duiyuan1"));
    // This reference is used again after the second player has arrived, which relies on the dialog
    // keeping its cells and only changing their content.
    const GUI::ItemCell& last = CellOf("+teamoperation/caseback/case/duiyuan1");
    EXPECT_EQ(last.GetEquipColorImage()->getName(), "wupinkuang4");
    EXPECT_EQ(last.GetTextUnit(GUI::ItemCellTextBottomRight)->text, "2");
    EXPECT_EQ(TextOf("+*/level2"), "Tamsel");
    const auto& heroes = item::GetcheroconfigTableInstance();
    for (const auto& [label, hero, colour] :
         {std::tuple("+*/fujiang11", 9101, "FF00FF00"), {"+*/fujiang52", 9102, "FF038DEE"}}) {
        EXPECT_EQ(TextOf(label), ws2s(heroes.getRecorder(hero).name));
        // Skips the three characters in front of the first colour and takes its eight hex digits.
        EXPECT_EQ(PropertyOf(label, "TextColours").substr(3, 8), colour);
    }

    // Three heroes after five, without vice heroes and from another camp: the cell "duiyuan1",
    // filled before, must lose its image, its coloured frame and its number.
    Look(2, 0, 3, 0, 1);
    EXPECT_TRUE(HasHero("duiyuan3"));
    EXPECT_FALSE(HasHero("duiyuan4") || HasHero("duiyuan1"));
    EXPECT_EQ(last.GetEquipColorImage()->getName(), "wupinkuang1");
    EXPECT_EQ(last.GetTextUnit(GUI::ItemCellTextBottomRight)->text, "");
    // Joined, the three texts are empty only if each of them is.
    EXPECT_EQ(TextOf("+*/fujiang11") + TextOf("+*/fujiang52") + TextOf("+*/level4"), "");

    // Both dialogs have a button of this name; the "+" selects the one in front, and the page
    // below must stay open.
    Tap("+teamoperation/sure");
    EXPECT_FALSE(CLookDlg::m_sSingletonDlg);
    EXPECT_TRUE(CTeamOperDlg::m_sSingletonDlg) << "the page from which he looked";
}

}  // namespace
