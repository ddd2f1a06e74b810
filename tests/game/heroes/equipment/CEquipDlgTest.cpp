/*
 * Checks the list of equipment and skills, and the card that shows one item of it. Pieces enter
 * and leave the bags through the server's helpers, and the open list and card have to follow
 * within the next frames. The buttons of a row and those of its card lead to the same dialogs, so
 * several tests go both ways. The card is also opened directly with an item and a mode, since the
 * mode decides which buttons it offers.
 */
#include "game/heroes/equipment/CEquipDlg.h"

#include "game/heroes/equipment/CEquipStrongDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"
#include "util/StringCover.h"

namespace {

// Adds a way to open the list on a given tab.
class CEquipDlgTest : public EquipmentScreens {
protected:
    // The chosen tab is kept by the main role and not by the dialog, so it must be set before
    // InitData builds the list. The wait gives the list time to add its rows.
    void OpenList(int tab, CEquipDlg::Page page = CEquipDlg::Equipment) {
        MainRole().m_nEquipTab = tab;
        Open<CEquipDlg>().InitData(page);
        Wait(1000);
    }
};

TEST_F(CEquipDlgTest, TabsFilterEquipmentButNotSkills) {
    Give(Jerkin);
    OpenList(1);
    // Tab 1 has the five weapons of the troop. The jerkin is in the bag as well but must not
    // appear until its own tab is tapped.
    EXPECT_EQ(TextsOf("*equipitem/name").size(), 5u);
    EXPECT_EQ(TextOf("0equipitem/already").rfind("Held by ", 0), 0u);
    EXPECT_EQ(WindowOf("0equipitem/already").getPosition().d_x, GUI::UDim(0, 300));
    Tap("equip/clo");
    // The worn pieces take rows 0 to 4, so the spare jerkin comes sixth. Nobody holds it, and its
    // holder's text is empty.
    EXPECT_EQ(TextOf("5equipitem/name"), "Recruit's Jerkin");
    EXPECT_EQ(TextOf("5equipitem/score"), "162");
    EXPECT_EQ(TextOf("5equipitem/already"), "");
    EXPECT_TRUE(IsShown("equip/background/title/d"));
    const std::string info = TextOf("equip/case/info");
    Picture("equip");

    // Switches the page of the open dialog while the clothing tab is still chosen. That tab must
    // not hide any of the five skills, and going back must restore the tabs and the old info text.
    CEquipDlg::m_sSingletonDlg->InitData(CEquipDlg::Skills);
    Frames();
    EXPECT_EQ(TextsOf("*equipitem/name").size(), 5u);
    EXPECT_FALSE(IsShown("equip/clo") || IsShown("*equipitem/casting"));
    EXPECT_EQ(PropertyOf("0equipitem/shuxing", "Image"), "set:newbutton1 image:faqiang");
    EXPECT_FALSE(IsShown("equip/background/title/d")) << "skills are not for sale";
    EXPECT_EQ(TextOf("equip/case/info"), MessageText(47));
    CEquipDlg::m_sSingletonDlg->InitData(CEquipDlg::Equipment);
    Frames();
    EXPECT_EQ(TextOf("equip/case/info"), info);
    EXPECT_TRUE(IsShown("equip/clo"));
}

// Several changes within one frame must lead to a single rebuilding of the list.
TEST_F(CEquipDlgTest, FollowsManyItemsWithOneRebuilding) {
    OpenList(1);
    struct FirstRows {
        bool Count(const GUI::EventArgs& e) {
            // Each rebuilding creates the window of the first row once, so counting that name
            // counts the rebuildings.
            made += static_cast<const GUI::WindowEventArgs&>(e).window->getName() == "0equipitem";
            return true;
        }
        int made = 0;
    } firstRows;
    // Declared after firstRows and therefore destroyed before it, so the subscription ends while
    // the counter still exists.
    const GUI::Event::ScopedConnection counting = GUI::WindowManager::getSingleton().subscribeEvent(
        GUI::WindowManager::EventWindowCreated, {&FirstRows::Count, &firstRows});
    // No frame runs between the three gifts. The list must wait for the next frame, build once and
    // then have 5 + 3 = 8 rows.
    for (int i = 0; i < 3; ++i) server::giveItem(Role(), Sword);
    Frames();
    EXPECT_EQ(firstRows.made, 1);
    EXPECT_EQ(TextsOf("*equipitem/name").size(), 8u);
}

TEST_F(CEquipDlgTest, ButtonsFollowTheLevelAndWhatTheRoleOwns) {
    // Without irons, recasting depends on a second sword alone, which the test holds back at
    // first.
    KeepIrons(0);
    const int sword = Give(Sword, 29);
    OpenList(1);
    // Looks the row up by name at every call, because the row may have another number after the
    // bag has changed.
    const auto button = [&](const char* name) {
        return IsEnabled(RowOf("equipitem", "Recruit's Sword") + name);
    };
    EXPECT_TRUE(button("/strong"));
    EXPECT_FALSE(button("/casting"));
    // One level more, from 29 to 30, ends enhancing for this role, while the second sword makes
    // recasting possible.
    SetLevel(BagTypes::Equipment, sword, 30);
    Give(Sword);
    EXPECT_FALSE(button("/strong"));
    EXPECT_TRUE(button("/casting"));
}

TEST_F(CEquipDlgTest, TheButtonsOfARowAndOfItsCardOpenADialogForTheItem) {
    Give(Sword);
    Give(Book);
    // Each entry has a button's name in the row and on the card, which differ for recasting:
    // casting and strong1. The last text is the window in which the opened dialog names the item.
    const struct {
        CEquipDlg::Page page;
        std::string row, button, buttonOfCard, name;
    } buttons[] = {
        {CEquipDlg::Equipment, "Recruit's Sword", "strong", "strong", "equipstrong/case/name"},
        {CEquipDlg::Equipment, "Recruit's Sword", "casting", "strong1", "equipcast/case/name"},
        {CEquipDlg::Skills, "Ember Blade", "strong", "strong", "skillstrong/case/addname"}};
    for (const auto& [page, row, button, buttonOfCard, name] : buttons) {
        for (const bool fromCard : {false, true}) {
            OpenList(1, page);
            Tap(RowOf("equipitem", row) + (fromCard ? "/item" : "/" + button));
            if (fromCard) Tap("equiptips/" + buttonOfCard);
            EXPECT_EQ(TextOf(name), row);
            EXPECT_FALSE(IsShown("equiptips"));
            // The part before the first slash is the dialog itself: equipcast/case/name gives
            // equipcast, and so equipcast/case/cansel. Closing it leaves a clean start for the
            // next round.
            Tap(name.substr(0, name.find('/')) + "/case/cansel");
        }
    }
}

TEST_F(CEquipDlgTest, ALowLevelIsToldWhenRecastingOpens) {
    // One level below the 13 that the tip asks for. Both the row's button and the card's must
    // refuse, and the card must close as well.
    MainRole().GetRoleDetail().level = 12;
    OpenList(0);
    Tap("0equipitem/casting");
    EXPECT_EQ(LastTip(), "此功能13级开放!");
    Tap("0equipitem/item");
    Tap("equiptips/strong1");
    EXPECT_FALSE(IsShown("equiptips") || IsShown("equipcast"));
}

TEST_F(CEquipDlgTest, ScrollsToAnItemThatWasToBeEnhanced) {
    // Forty more pieces make the list long enough to have to scroll to the piece at index 27.
    server::giveItem(Role(), Jerkin, 10);
    server::giveItem(Role(), Sword, 30);
    Frames(2);
    MainRole().m_nEquipTab = 0;
    // Taken from the main role's bag after the frames have run, so the index matches the row
    // 27equipitem on tab 0.
    const int key = MainRole().GetItemsByBag(BagTypes::Equipment)[27]->m_nKey;
    Open<CEquipStrongDlg>().InitData(key, FromList);
    Tap("equipstrong/case/cansel");
    // The row has to end up within 66 pixels of the list's top edge, so it need not be exactly the
    // first one in view.
    EXPECT_NEAR(WindowOf("27equipitem").GetScreenPos().d_y,
                WindowOf("equip/case/equiplist").GetScreenPos().d_y, 66);
}

TEST_F(CEquipDlgTest, TheCardOffersWhatItsModeAllows) {
    const CItem* const weapon = MainRole().GetItemByKey(BagTypes::Equipment, TroopAt(0).weaponKey);
    const CItem* const skill =
        MainRole().GetItemByKey(BagTypes::Skills, TroopAt(0).skillKeys.front());
    const CItem* const own =
        MainRole().GetHeroColumn().GetHeroByKey(int{TroopAt(0).heroKey})->GetBindSkill();
    // What the card offers depends on the item and the mode together: from the lineup a weapon can
    // be enhanced, recast and changed, a skill cannot be recast, and a view-only card offers
    // nothing.
    const struct {
        const CItem* item;
        EquipEnterWay way;
        bool enhance, recast, change;
    } cases[] = {
        {own, FromOwnSkill, true, false, false},    {skill, FromLineup, true, false, true},
        {skill, FromHeroCard, false, false, false}, {weapon, ViewOnly, false, false, false},
        {weapon, FromList, true, true, false},      {weapon, FromLineup, true, true, true}};
    for (const auto& [item, mode, enhance, recast, change] : cases) {
        SCOPED_TRACE(mode);
        Open<CEquipTipsDlg>().InitData(item, mode, 0);
        EXPECT_EQ(TextOf("equiptips/name"), ws2s(item->m_strName));
        EXPECT_EQ(IsEnabled("equiptips/strong"), enhance);
        // A hidden button and a disabled one both count as not offered, since the card may do
        // either.
        EXPECT_EQ(IsShown("equiptips/strong1") && IsEnabled("equiptips/strong1"), recast);
        EXPECT_EQ(IsEnabled("equiptips/change"), change);
    }
    // The card of the last case, the weapon from the lineup, is still open here.
    EXPECT_EQ(TextsOf("equiptips/skillname*").size(), 2u);
    EXPECT_EQ(PropertyOf("equiptips/image", "Image"), "set:newcontrol13 image:qi");
    Picture("equiptips");
}

TEST_F(CEquipDlgTest, ARefinedSkillsCardShowsWhatRefiningAdds) {
    // A skill of the role's camp, and one of another camp.
    for (const auto& [id, grade, gain, mark] :
         {std::tuple(int{Book}, 4, "4%", "level4"), {5421, 10, "8%", "levelup"}}) {
        // The reference leads into the server's copy of the bag. Its grade is changed there, and
        // refreshItem has to follow before the game knows of it.
        dravel::gsp::Item& book = server::ownItem(Role(), BagTypes::Skills, Give(id));
        book.tips = server::tipsOf(dravel::gsp::item::SkillItemData{1, int8_t(grade), 0});
        server::refreshItem(Role(), book);
        Open<CEquipTipsDlg>().InitData(MainRole().GetItemByKey(BagTypes::Skills, book.itemKey),
                                       FromList, 0);
        Wait(1000);
        for (const char* row : {"2", "3", "4"})
            EXPECT_EQ(TextOf(std::string("equiptips/skillname") + row), gain);
        EXPECT_EQ(PropertyOf("equiptips/skill1", "Image"), "set:newbutton1 image:faqiang") << id;
        EXPECT_EQ(PropertyOf("equiptips/skill2", "Image"), "set:newbutton1 image:wubao") << id;
        EXPECT_EQ(PropertyOf("equiptips/image", "Image"), "set:newcontrol13 image:ji") << id;
        EXPECT_EQ(PropertyOf("equiptips/step", "Image"),
                  std::string("set:newbutton1 image:") + mark);
    }
    Picture("equiptips-refined");
    // The skill's card showed gains in rows 2 to 4. A weapon with two values comes after it, so
    // nothing of the longer card may remain in the third place.
    Open<CEquipTipsDlg>().InitData(
        MainRole().GetItemByKey(BagTypes::Equipment, TroopAt(0).weaponKey), FromList, 0);
    EXPECT_EQ(TextsOf("equiptips/skillname*").size(), 2u);
    EXPECT_TRUE(IsShown("equiptips/skill2"));
    EXPECT_FALSE(IsShown("equiptips/skill3"));
}

TEST_F(CEquipDlgTest, TheCardGoesWithItsItem) {
    const int sword = Give(Sword);
    OpenList(1);
    Tap("5equipitem/item");
    EXPECT_TRUE(IsShown("5equipitem")) << "the card does not close the list behind it";
    // The card is closed by its own button first and opened again, which shows that closing it
    // leaves the row usable.
    Tap("equiptips/cast");
    EXPECT_FALSE(IsShown("equiptips"));
    Tap("5equipitem/item");
    EXPECT_EQ(TextOf("equiptips/name"), "Recruit's Sword");
    EXPECT_EQ(TextOf("equiptips/level"), "1");
    EXPECT_EQ(PropertyOf("equiptips/color", "Image"), "set:newbutton1 image:white");
    const CItem& item = *MainRole().GetItemByKey(BagTypes::Equipment, sword);
    EXPECT_EQ(TextOf("equiptips/pingfen"), std::to_string(item.m_nScore));
    EXPECT_EQ(WindowOf("equiptips/name6").getText(), GUI::String(item.m_strDescribe));
    EXPECT_EQ(WindowOf("equiptips/drop").getText(), GUI::String(item.m_strDrop));
    EXPECT_EQ(TextsOf("equiptips/skillname*"), (std::vector<std::string>{"27", "11"}));
    EXPECT_EQ(PropertyOf("equiptips/skill1", "Image"), "set:newbutton1 image:gong");
    EXPECT_EQ(PropertyOf("equiptips/skill2", "Image"), "set:newbutton1 image:ji");
    // The card is open on this very sword, so both the card and the row must go when the sword
    // does.
    Take(BagTypes::Equipment, sword);
    EXPECT_FALSE(IsShown("equiptips") || IsShown("5equipitem"));

    // A hero's own skill is reached through the hero and not through a bag, so its card has to
    // notice that the hero has gone.
    const int hero = server::giveHero(Role(), 9305).heroKey;
    Frames(2);
    // Set before the card opens, because the text about where to find the item is left out when
    // the card is filled.
    MainRole().GetRoleDetail().shieldState = 2;
    Open<CEquipTipsDlg>().InitData(MainRole().GetHeroColumn().GetHeroByKey(hero)->GetBindSkill(),
                                   FromOwnSkill, 0);
    EXPECT_FALSE(IsShown("equiptips/drop")) << "a shielded game does not tell where to find it";
    server::takeHeroes(Role(), {hero});
    Frames(2);
    EXPECT_FALSE(IsShown("equiptips")) << "a hero's own skill goes with the hero";
}

}  // namespace
