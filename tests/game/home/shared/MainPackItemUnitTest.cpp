#include "game/home/shared/MainPackItemUnit.h"

#include "game/events/shop/CBuyconfirmDlg.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/Window.h"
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

TEST_F(MainPackItemUnitTest, SoulsAndScoreBuyOneAtOnceAndGoldAsksHowMany) {
    for (const auto& [shop, unit] : {std::pair{2, " souls"}, {3, " points"}, {1, ""}}) {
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
    for (const int left : {0, 1}) {
        offer.m_nBoughtNum = offer.m_nStoreNum - left;
        row.HandleBuyBtnClicked();
        EXPECT_EQ(CBuyconfirmDlg::m_sSingletonDlg != nullptr, left == 1);
    }
}

}  // namespace
