#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using BeautyHouseTest = ServerTest;

TEST_F(BeautyHouseTest, EachCompanionSellsHerOwnCostumeAndStillWearsItAtTheNextLogin) {
    Player& player = enter("veteran");
    const int silk = countItems(player, KnownItems::Silk);
    hero::CBuySkin purchase;
    purchase.beautyId = 2;
    purchase.skinId = 1;
    EXPECT_EQ(request(purchase), refusal::Impossible) << "that of another";
    purchase.skinId = 2;
    EXPECT_EQ(request(purchase), 0);
    EXPECT_EQ(countItems(player, KnownItems::Silk), silk - 20);

    messages.clear();
    enter("veteran");
    EXPECT_EQ(received<hero::SSkinInfos>().at(0).skins.at(2).wornSkin, 2);
}

}  // namespace
}  // namespace server
