// The formation and, before a battle of a stage, the choice of a helper. The request for the battle
// is sent after them.
#include "game/stages/CFormationDlg.h"

#include "config/battle.h"
#include "demo/server/Fight.h"
#include "demo/server/Friendships.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Image.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Form.h"
#include "protocols/Stage.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using form::msg::CChangeForm;
using Slots = CFormationDlg::Slots;

constexpr const char* Start = "zhenxing1/kaishizhandou";

GUI::String PictureOf(int hero) {
    return GUI::PropertyHelper::imageToString(CIconManager::GetInstance()->GetRoleMiddleByID(hero));
}

// The first card has no number of its own and the others count from 1, so slot 2 is linshiyong11
// and slot 6 is linshiyong15.
std::string Card(int slot) {
    return "zhenxing/*/linshiyong1" + (slot == 1 ? "" : std::to_string(slot - 1));
}

helper::Helpers Lender(const wchar_t* name, int heroId) {
    helper::Helpers helper;
    // This id needs more than 32 bits. Cut to 32 it would be 705032704, so the tests that read it
    // back from a request also prove its width.
    helper.roleId = 5'000'000'000;
    helper.helperType = 1;
    helper.name = name;
    helper.heroId = heroId;
    helper.heroLook = 0x30;
    helper.heroLevel = 77;
    return helper;
}

class CFormationDlgTest : public ScreenTest {
protected:
    // Sends an offer of helpers as the server would. The kind 9 belongs to the whole offer and has
    // to come back in the requests for the helper that is chosen.
    void Offer(std::list<helper::Helpers> helpers) {
        helper::msg::SHelpers offer;
        offer.helpers = std::move(helpers);
        offer.helperKind = 9;
        Receive(offer);
    }

    void Place(const Slots& slots) {
        form::msg::SGetFrom formation;
        formation.slots = slots;
        Receive(formation);
    }

    // Rows are counted from 0, in the order of the offer.
    void ChooseRow(int row) { Tap(std::to_string(row) + "ZhuZhanXuanZeHaoYouItem/*ItemButton"); }
};

TEST_F(CFormationDlgTest, IsRearrangedByDraggingAndKeptByTheServer) {
    server::Player& role = Enter();
    Slots slots = server::formationOf(role);
    // The test drags a card to slot 6 as an empty place. If it were taken, the drag would swap two
    // heroes and the expected formation below would be wrong.
    ASSERT_FALSE(slots.count(6));
    CFormationDlg::Edit();
    Frames(3);
    for (const auto& [slot, key] : slots) {
        const CHero& hero = *MainRole().GetHeroColumn().GetHeroByKey(key);
        EXPECT_EQ(TextOf("*/LV" + std::to_string(slot)), "LV " + std::to_string(hero.getLevel()));
        EXPECT_EQ(PropertyOf("zhenxing/role" + std::to_string(slot), "Image"),
                  PictureOf(hero.m_nID));
    }
    const std::string frame = PropertyOf(Card(1), "Image");

    // A drag to an empty slot moves the hero, and one to a taken slot swaps the two. Slot 1 is
    // therefore empty after the first drag, and the heroes of 2 and 3 have changed places after
    // the second.
    Drag(Card(1), Card(6));
    Drag(Card(2), Card(3));
    Drag(Card(1), Card(2));                         // does nothing, as slot 1 is empty by now
    Drag(Card(2), "zhenxing/case/imageback/hint");  // does nothing, as it ends outside the field
    EXPECT_TRUE(IsShown("*/duizhangicon6"));
    EXPECT_FALSE(IsShown("zhenxing/role1") || IsShown("*/LV1"));
    // The frame belongs to the hero and moves along with him, and the slot he left gets the plain
    // white card.
    EXPECT_EQ(PropertyOf(Card(6), "Image"), frame);
    EXPECT_EQ(PropertyOf(Card(1), "Image"), "set:newbattle11 image:cardbbwhite");
    Tap(Start);

    // Repeats the drags on the formation from the start: the key of slot 1 goes to slot 6, slot 1
    // vanishes from the map, and 2 and 3 are swapped.
    slots[6] = slots.extract(1).mapped();
    std::swap(slots[2], slots[3]);
    EXPECT_EQ(server::formationOf(role), slots);
    EXPECT_FALSE(IsShown("zhenxing"));
    // The drags themselves send nothing. The formation is asked for once and goes to the server as
    // a whole when the player taps the button.
    EXPECT_EQ(SentTypes(), (std::vector{form::msg::CGetForm::TYPE, CChangeForm::TYPE}));
}

TEST_F(CFormationDlgTest, ACardThatIsLetGoLiesInItsPlace) {
    Enter();
    CFormationDlg::Edit();
    // The card's place is read only after the dialog has slid in, since a position taken on the
    // way would not be where the card belongs.
    Wait(MillisecondsToSlideIn);
    const GUI::Window& card = WindowOf("zhenxing/case/imageback/zhenxinglist/linshiyong1");
    const GUI::Rect place = card.getUnclippedOuterRect();
    const auto [x, y] = place.getCentre();
    Touch(platform::Finger::Down, x, y);
    Frames();
    // Four pixels are enough to see that the card follows the finger, and they end on the card's
    // own slot. Letting go there must put it back exactly, without an offset.
    Touch(platform::Finger::Moved, x + 4, y + 3);
    Frames();
    EXPECT_NE(card.getUnclippedOuterRect(), place);
    Touch(platform::Finger::Up, x + 4, y + 3);
    Frames();
    EXPECT_EQ(card.getUnclippedOuterRect(), place);
    Tap("zhenxing/case/imageback/back");
    EXPECT_FALSE(IsShown("zhenxing"));
}

TEST_F(CFormationDlgTest, SendsTheHeldRequestOnceTheServerHasTakenTheFormation) {
    Enter();
    static const fight::msg::CEnterLadder Request;
    // The request for the battle is held while the player looks at the formation.
    CBattlePrepare::NewInstance().setProtocol(Request);
    Frames(3);
    SetAnswers(Answers::Off);
    Tap(Start);
    // The tap sends only the formation. The button is disabled from then on, so that the formation
    // cannot go out twice while the answer is awaited.
    EXPECT_TRUE(Sent<fight::msg::CEnterLadder>().empty());
    EXPECT_FALSE(IsEnabled(Start));

    // This answer releases the held request. The dialog stays open behind the waiting sign until
    // the battle itself arrives.
    Receive(form::msg::SChangeFrom());
    EXPECT_EQ(Sent<fight::msg::CEnterLadder>().size(), 1U);
    EXPECT_TRUE(IsShown("zhenxing"));
    EXPECT_TRUE(IsWaiting()) << "for the battle";
}

TEST_F(CFormationDlgTest, TellsTheHelperFromAHeroWhoseKeyIsItsId) {
    // One number is the key of the player's own hero, the id of the helper's hero and so a value
    // in both roles. Code that compared a key with an id would take one for the other.
    constexpr int Same = 9101;
    RoleOf("veteran").role.heroes.back().heroKey = Same;
    Enter();
    SetAnswers(Answers::Off);
    Offer({Lender(L"Ada", Same)});
    ChooseRow(0);
    EXPECT_FALSE(IsEnabled(Start)) << "the formation has not arrived yet";
    EXPECT_FALSE(IsShown("zhenxing/role*"));
    // The helper gets the first free place, which is slot 2. Slot 9 is not one of the six places
    // on the field and has to be sent back as it came.
    Place({{1, Same}, {9, 4}});
    EXPECT_FALSE(IsShown("*/haoyouicon1"));
    EXPECT_TRUE(IsShown("*/haoyouicon2"));
    EXPECT_EQ(TextOf("*/LV2"), "LV 77");
    EXPECT_EQ(PropertyOf("zhenxing/role2", "Image"), PictureOf(Same));
    EXPECT_EQ(PropertyOf(Card(2), "Image"), "set:newbattle11 image:cardbborange");

    // The helper moves to the empty slot 5. Then the player's hero is dragged onto him from slot
    // 1, and the two swap: the hero ends in 5 and the helper in 1.
    Drag(Card(2), Card(5));
    Drag(Card(1), Card(5));
    Tap(Start);
    const CChangeForm sent = Sent<CChangeForm>().at(0);
    // The helper is not among the slots, since those hold keys of the player's own heroes. His
    // place travels in helperSlot.
    EXPECT_EQ(sent.slots, (Slots{{5, Same}, {9, 4}}));
    EXPECT_EQ(sent.helperSlot, 1);
    EXPECT_EQ(sent.helperKind, 9);
    const auto choice = Sent<helper::msg::CSaveSelectHelpers>().at(0);
    EXPECT_EQ(choice.roleId, 5'000'000'000);
    EXPECT_EQ(choice.helperKind, 9);
    EXPECT_EQ(choice.helperType, 1);
    EXPECT_EQ(Sent<form::msg::CGetForm>().size(), 1U);
}

TEST_F(CFormationDlgTest, TheFirstOfTwoHelpersFightsUntilThePlayerGoesBack) {
    Enter();
    SetAnswers(Answers::Off);
    helper::Helpers bea = Lender(L"Bea", 9102);
    bea.roleId = 2;
    Offer({Lender(L"Ada", 9101), bea});
    // Taps the first row and, 60 ms later, the second, before the formation can cover the list.
    // Only the first choice may be sent.
    PlayAtOnce("tap 320 200\nwait 60\ntap 320 340\nwait 500\n");
    const auto chosen = [this] {
        std::vector<int64_t> lenders;
        for (const auto& choice : Sent<helper::msg::CSaveSelectHelpers>())
            lenders.push_back(choice.roleId);
        return lenders;
    };
    EXPECT_EQ(chosen(), (std::vector<int64_t>{5'000'000'000}));
    Tap("zhenxing/case/imageback/back");
    // Going back frees the choice, so the second helper can be taken now and is told to the server
    // as well.
    ChooseRow(1);
    EXPECT_EQ(chosen(), (std::vector<int64_t>{5'000'000'000, 2}));
    // In an empty formation the helper takes slot 1. The picture has to be that of Bea's hero,
    // with nothing left of the first choice.
    Place({});
    EXPECT_EQ(PropertyOf("zhenxing/role1", "Image"), PictureOf(9102));
}

TEST_F(CFormationDlgTest, TheOtherStartControlIsDeadOnceTheFormationIsSent) {
    constexpr const char* OtherStart = "zhenxing/case/imageback/nameBG/name";
    Enter();
    SetAnswers(Answers::Off);
    Offer({Lender(L"Ada", 9101)});
    ChooseRow(0);
    // The control is shown by hand, so that the test can tap it.
    WindowOf(OtherStart).show();
    Place({{1, 1}});
    Tap(OtherStart);
    // The first tap has sent the formation. The control must stay dead even after the answer, or a
    // second tap would send it again.
    Receive(form::msg::SChangeFrom());  // the server has taken the formation
    Tap(OtherStart);
    EXPECT_EQ(Sent<CChangeForm>().size(), 1U);
}

TEST_F(CFormationDlgTest, AFullFormationHasNoRoomForTheHelper) {
    Enter();
    SetAnswers(Answers::Off);
    Offer({Lender(L"Ada", 9101)});
    ChooseRow(0);
    Place({{1, 1}});
    EXPECT_TRUE(IsShown("*/haoyouicon2"));
    // The second formation fills all six places, so the helper who stood in slot 2 has to give
    // way. The request then carries 0 as his slot and his kind, which stands for no helper.
    Place({{1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}});
    Tap(Start);
    const CChangeForm sent = Sent<CChangeForm>().at(0);
    EXPECT_EQ(sent.slots.size(), 6U);
    EXPECT_EQ(sent.helperSlot, 0);
    EXPECT_EQ(sent.helperKind, 0);
}

TEST_F(CFormationDlgTest, FriendsAreOfferedFirstAndAComputerCharacterLast) {
    server::Player& role = Enter();
    // One rival becomes a friend, so the offer holds both friends and others. The friend's row
    // comes first and shows 10 where each of the others shows 5.
    role.state<server::Friendships>().friends = {World().rivals().front()->role.roleId};
    static const stage::CFightStageBattle Request;
    CBattlePrepare::NewInstance().setProtocol(Request);
    Frames(3);
    EXPECT_EQ(TextsOf("*/YouQingDian"), (std::vector<std::string>{"10", "5", "5", "5", "5"}));
    EXPECT_EQ(TextsOf("*/zhuzhanshenfen1").size(), 1U);
    EXPECT_EQ(TextsOf("*/ZhuZhanShenFen").size(), 4U);
    EXPECT_EQ(TextOf("4*/PlayerLevel"), "30");

    // A tap on the icon chooses the row too, not only one on its button. The helper lands in slot
    // 6, the place that this account leaves empty.
    Tap("4*/ZhenYingIcon");
    EXPECT_EQ(Sent<helper::msg::CSaveSelectHelpers>().size(), 1U);
    EXPECT_EQ(TextsOf("*/haoyouicon*").size(), 1U);
    EXPECT_EQ(PropertyOf(Card(6), "Image"), "set:newbattle11 image:cardbbpurple");
}

TEST_F(CFormationDlgTest, ARowShowsTheLenderAndTheHero) {
    const std::string row = "0ZhuZhanXuanZeHaoYouItem/";
    Enter();
    SetAnswers(Answers::Off);
    helper::Helpers ada = Lender(L"Ada", 9201);
    ada.level = 21;
    ada.power = 1234;
    // One byte holds two figures of the hero: the upper digit 3 selects the frame wupinkuang3, and
    // the lower digit 5 is the number in the corner of the cell.
    ada.heroLook = 0x35;
    helper::Helpers computer = Lender(L"Bot", 11011);
    computer.helperType = helper::HelperTypes::Computer;
    Offer({ada, computer});
    EXPECT_EQ(TextOf(row + "PlayerLevel"), "21");
    EXPECT_EQ(TextOf(row + "ZhanDouLiScore"), "1234");
    EXPECT_EQ(PropertyOf(row + "ZhenYingIcon", "Image"), CMainRoleDataManager::GetCampIcon(2));
    const GUI::ItemCell& hero = CellOf(row + "CardIcon");
    EXPECT_EQ(hero.GetImage()->getName(), "9201");
    EXPECT_EQ(hero.GetEquipColorImage()->getName(), "wupinkuang3");
    EXPECT_EQ(hero.GetTextUnit(GUI::ItemCellTextBottomRight)->text, "5");
    // For a computer's helper the id leads to a record of the battle table, and the picture is the
    // icon named there. A player's hero above is drawn by his own id.
    const auto& figure = battle::GetcbattlenpcconfigTableInstance().getRecorder(11011);
    EXPECT_EQ(CellOf("1ZhuZhanXuanZeHaoYouItem/CardIcon").GetImage()->getName(),
              std::to_string(figure.icon));
}

TEST_F(CFormationDlgTest, ANewOfferReplacesTheRowsUnlessOneIsChosen) {
    Enter();
    SetAnswers(Answers::Off);
    // The braces call the list's constructor with a count and a value, which makes twenty equal
    // helpers.
    Offer({20, Lender(L"Ada", 9101)});
    EXPECT_EQ(TextsOf("*HaoYouItem/name").size(), 20U) << "all are listed at once";
    Offer({Lender(L"Bea", 9102)});
    EXPECT_EQ(TextsOf("*HaoYouItem/name"), std::vector<std::string>{"Bea"});
    ChooseRow(0);
    // A helper is chosen by now, so even an empty offer must leave the rows alone. Before the
    // choice, a new offer replaced all twenty.
    Offer({});
    EXPECT_EQ(TextsOf("*HaoYouItem/name"), std::vector<std::string>{"Bea"});
}

}  // namespace
