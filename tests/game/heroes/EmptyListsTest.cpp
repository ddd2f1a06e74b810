// Tests when an empty list says that it is empty.
#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewEmailDlg.h"
#include "protocols/Friends.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using EmptyListsTest = ScreenTest;

// The bags are emptied before Enter, so the game starts with nothing to list. Every dialog below
// must then show its note until its first row arrives.
TEST_F(EmptyListsTest, TheNoteGoesWithTheFirstRow) {
    for (auto& [type, bag] : RoleOf("newcomer").role.bags) bag.items.clear();
    Enter("newcomer");
    // Checks both sides of the change: the note is there while the list is empty, and gone three
    // frames after the server hands over one thing that belongs in the list.
    const auto expectNoteUntil = [this](const std::string& note, int firstThing) {
        EXPECT_TRUE(IsShown(note)) << note;
        server::giveItem(Role(), firstThing);
        Frames(3);
        EXPECT_FALSE(IsShown(note)) << note;
    };

    Open<CMainPackDlg>();
    expectNoteUntil("mainpack/case/none", 3001);
    Open<CEquipDlg>().InitData(CEquipDlg::Skills);
    expectNoteUntil("equip/case/equiplist/empty", 5121);
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Sell, 0, 0, 0);
    expectNoteUntil("equipsale/case/equiplist/empty", 4001);
    Open<CHeroDlg>().ShowSoulTab();
    expectNoteUntil("military/case/none", 6101);
    // The list of heroes is checked in the same way: 9305 is the id of a hero, and giveItem takes
    // it like the ids of the items above.
    Open<CHeroSelectDlg>().InitData(CHeroSelectDlg::SellHeroes, nullptr, nullptr);
    expectNoteUntil("militarychoose/case/none", 9305);
}

TEST_F(EmptyListsTest, TheNoteWaitsForTheServersAnswer) {
    constexpr const char* Letters = "email/emailcase/case/msglist/empty";
    constexpr const char* Friends = "msglist/msglistcase/case/friendlist/empty";
    constexpr const char* Trades = "exchange/case/equiplist/empty";
    Enter();
    // With the answers off, opening a dialog leaves its list unknown rather than empty, and the
    // note must stay hidden. The replies received below are built without entries, so they alone
    // tell the dialog that there is nothing.
    SetAnswers(Answers::Off);
    Open<CNewEmailDlg>();
    EXPECT_FALSE(IsShown(Letters));
    Receive(msg::SReplySysMsg());
    EXPECT_TRUE(IsShown(Letters));

    Open<CMsglistDlg>();
    EXPECT_FALSE(IsShown(Friends));
    Receive(friends::SFriendList());
    EXPECT_TRUE(IsShown(Friends));
    // The list of friends is still empty here, so the note has to go because of the tap and not
    // because of a new row.
    Tap("msglist/msglistcase/invite");
    EXPECT_FALSE(IsShown(Friends));

    Open<CExchangeDlg>();
    EXPECT_FALSE(IsShown(Trades));
    Receive(item::SRefreshTradeList());
    EXPECT_TRUE(IsShown(Trades));
    Tap("exchange/youqingduihuan");
    EXPECT_FALSE(IsShown(Trades));
}

}  // namespace
