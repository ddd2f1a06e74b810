/*
 * Builds single rows of the bag and the shop and checks what they show and what their buttons do.
 * One row class serves an item that the role owns, an ordinary offer and a VIP offer, and the
 * constructor's argument decides which parts are visible. The row's number becomes the prefix of
 * its window names, so row 0 is found under 0mainpackitem. Clicks are called directly on the row,
 * and their effect is read from the sent requests or the confirm dialog.
 */
#include "game/home/shared/MainPackItemUnit.h"

#include "game/events/shop/CBuyconfirmDlg.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/elements/ItemCell.h"
#include "tests/game/OtherLayouts.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class MainPackItemUnitTest : public ScreenTest {
protected:
    MainPackItemUnitTest() {
        Enter("veteran");
        SetAnswers(Answers::Off);
    }
};

TEST_F(MainPackItemUnitTest, ARowShowsAnItemOfTheBagOrAnOffer) {
    const auto shows = [this](const char* part) {
        return WindowOf(std::string("0mainpackitem/") + part).isVisible(true);
    };
    const auto text = [this](const char* part) {
        return WindowOf(std::string("0mainpackitem/") + part).getText();
    };
    CItem bun;
    bun.InitBaseInfo(3001);
    bun.m_strName = L"Bun";
    bun.m_strDescribe = L"Still warm.";
    bun.m_nNum = 12;
    for (const bool canUse : {true, false}) {
        bun.m_bCanUse = canUse;
        // The row lives for one turn of the loop, which frees its window names for the next.
        const MainPackItemUnit row(&bun, 0);
        EXPECT_EQ(text("name"), "Bun");
        EXPECT_EQ(text("name11"), "Still warm.");
        EXPECT_EQ(CellOf("0mainpackitem/item").GetTextUnit(GUI::ItemCellTextBottomRight)->text,
                  "12");
        EXPECT_TRUE(shows("use"));
        // An item that can't be used keeps its button, but disabled.
        EXPECT_EQ(WindowOf("0mainpackitem/use").isDisabled(), !canUse);
        for (const char* part : {"buy", "price", "yuanbao", "item/vip"}) EXPECT_FALSE(shows(part));
    }

    const CShopItem& offer = *MainRole().GetShopItemColumn().GetItems(1).front();
    const CVipShopItem& vipOffer = *MainRole().GetVipShopItemColumn().GetItems().front();
    const auto isOffer = [&](const CItem& item, int price) {
        EXPECT_EQ(text("name"), GUI::String(item.m_strName));
        EXPECT_EQ(text("name11"), GUI::String(item.m_strDescribe));
        EXPECT_EQ(text("price"), std::to_string(price));
        EXPECT_TRUE(shows("buy") && shows("price") && shows("yuanbao"));
        EXPECT_FALSE(shows("use") || shows("item/vip"));
    };
    {
        const MainPackItemUnit row(&offer, 0);
        isOffer(offer, offer.m_nPrice);
    }
    const MainPackItemUnit row(&vipOffer, 0);
    isOffer(vipOffer, vipOffer.m_nPrice);
}

TEST_F(MainPackItemUnitTest, HasNoVipMarkAtFirstWhateverItsLayoutSays) {
    const OtherLayouts layouts([](OtherLayouts::Texts& texts) {
        std::string& row = texts["mainpackitem.layout"];
        // The search starts at item/vip, so the mark that is changed is the first one after it and
        // not that of an earlier part.
        const std::string hidden = R"(Name="Visible" Value="False")";
        row.replace(row.find(hidden, row.find("item/vip")), hidden.size(),
                    R"(Name="Visible" Value="True")");
    });
    layouts.use();
    // The cast picks the constructor for bag items, as a bare nullptr would fit more than one
    // pointer type.
    const MainPackItemUnit row(static_cast<const CItem*>(nullptr), 0);
    OtherLayouts::useOurs();
    EXPECT_FALSE(WindowOf("0mainpackitem/item/vip").isVisible(true));
}

TEST_F(MainPackItemUnitTest, SoulsAndScoreBuyOneAtOnceAndGoldAsksHowMany) {
    // Gold comes last: its dialog stays open, and the checks for souls and points would find it.
    for (const auto& [shop, unit] : {std::pair{2, " souls"}, {3, " points"}, {1, ""}}) {
        // Drops the request of the turn before, so that the count below is of this click.
        ForgetSent();
        const CShopItem* const offer = MainRole().GetShopItemColumn().GetItems(shop).front();
        MainPackItemUnit row(offer, 0);
        EXPECT_EQ(WindowOf("0mainpackitem/price").getText(),
                  std::to_string(offer->m_nPrice) + unit);
        EXPECT_EQ(WindowOf("0mainpackitem/yuanbao").isVisible(true), shop == 1);
        row.HandleBuyBtnClicked();
        const auto sent = Sent<item::CBuyItem>();
        EXPECT_EQ(CBuyconfirmDlg::m_sSingletonDlg != nullptr, shop == 1);
        ASSERT_EQ(sent.size(), shop == 1 ? 0u : 1u);
        if (shop == 1) continue;
        EXPECT_EQ(sent[0].offerId, offer->m_nKey);
        EXPECT_EQ(sent[0].count, 1);
    }
}

TEST_F(MainPackItemUnitTest, AVipOfferIsMarkedAndSoldUpToItsLimit) {
    CVipShopItem& offer = *MainRole().GetVipShopItemColumn().GetItems().front();
    MainPackItemUnit row(&offer, 0);
    for (const int level : {1, 2}) {
        row.SetVipTip(level);
        EXPECT_EQ(WindowOf("0mainpackitem/item/vip").isVisible(true), level == 2);
    }
    EXPECT_EQ(WindowOf("0mainpackitem/item/vip").getProperty("Image"),
              "set:newcontrol11 image:vip2");
    // The sold-out case comes first, since the dialog opened with one left would still be there.
    // The offer changes after the row was built, so the row has to look at it when clicked.
    for (const int left : {0, 1}) {
        offer.m_nBoughtNum = offer.m_nStoreNum - left;
        row.HandleBuyBtnClicked();
        EXPECT_EQ(CBuyconfirmDlg::m_sSingletonDlg != nullptr, left == 1);
    }
}

}  // namespace
