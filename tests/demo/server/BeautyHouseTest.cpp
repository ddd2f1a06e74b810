/*
 * Plays through the companions' house: buying costumes with silk, and evening visits that raise
 * favour. The tests keep their own tally of silk, favour and bar length, and compare it with each
 * reply and with the page requested afterwards.
 */
#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using BeautyHouseTest = ServerTest;

TEST_F(BeautyHouseTest, EachCompanionSellsHerOwnCostumeAndStillWearsItAtTheNextLogin) {
    Player& player = enter("veteran");
    // Counted before all three purchases, so the difference of 20 at the end also shows that the
    // two refused ones cost nothing.
    const int silk = countItems(player, KnownItems::Silk);
    hero::CBuySkin purchase;
    purchase.beautyId = 2;
    purchase.skinId = 1;
    EXPECT_EQ(request(purchase), refusal::Impossible) << "that of another";
    purchase.skinId = 2;
    EXPECT_EQ(request(purchase), 0);
    const hero::BeautySkinInfo skins = received<hero::SSkinInfo>().at(0).skins;
    EXPECT_EQ(skins.beautyId, 2);
    EXPECT_EQ(skins.wornSkin, 2);
    EXPECT_EQ(skins.ownedSkins, std::list<int32_t>{2});
    EXPECT_EQ(request(purchase), refusal::AlreadyTaken);
    EXPECT_EQ(countItems(player, KnownItems::Silk), silk - 20);

    // Without this, the lookup below might find a message from the first login instead of the one
    // that the second login sends.
    messages.clear();
    enter("veteran");
    EXPECT_EQ(received<hero::SSkinInfos>().at(0).skins.at(2).wornSkin, 2);
}

TEST_F(BeautyHouseTest, AnEveningRaisesAllFavoursAndAFullBarBringsSilkAndALongerBar) {
    constexpr int Hostess = 3, Friend = 1;
    Player& player = enter("veteran");
    hero::CSleepWithBeauty visit;
    visit.beautyId = Hostess;
    int favour = 10;
    int bar = 30;
    for (int evening = 1; evening <= 4; ++evening) {
        const int silk = countItems(player, KnownItems::Silk);
        EXPECT_EQ(request(visit), 0);
        EXPECT_EQ(received<hero::SSendBeautyStatus>().at(0).visits, evening);
        const auto reply = received<hero::SSleepWithBeauty>().at(0);
        const int news = reply.favours.at(Hostess);
        // A negative number tells of a full bar, and its size is the new length. From a bar of 30
        // the news is -60, and favour starts again at a third of it, 20.
        if (news < 0) {
            bar += 30;
            EXPECT_EQ(news, -bar);
            favour = bar / 3;
        } else {
            EXPECT_GE(news, favour + 12) << "twice as much on her day of the week";
            EXPECT_LE(news, favour + 28);
            favour = news;
        }
        EXPECT_EQ(reply.reward.itemNum, news < 0 ? 5 : 0);
        EXPECT_EQ(countItems(player, KnownItems::Silk), silk + reply.reward.itemNum);
        // The companion who isn't visited gains one point of favour each evening.
        EXPECT_EQ(reply.favours.at(Friend), 10 + evening);

        request(hero::CEnterBeautyHouse());
        const auto page = received<hero::SEnterBeautyHouse>().at(0).beauties;
        // The page is a list that starts at index 0, whereas the favours in the reply are looked
        // up by id.
        EXPECT_EQ(page.at(Hostess - 1).favour, favour);
        EXPECT_EQ(page.at(Hostess - 1).maxFavour, bar);
        // Another visit right away is refused for the time being, which the five minutes below
        // cure. After the fourth evening the day's limit is the reason instead.
        EXPECT_EQ(request(visit), evening < 4 ? refusal::Impossible : refusal::NoMoreToday);
        world.advanceTo(world.now() + 5 * World::Minute);
    }
    // The bar must have filled by now: even the least gain of 12 leads from 10 over 22 to 34, past
    // 30, on the second evening.
    EXPECT_GT(bar, 30);
    player.role.vipLevel = 4;
    EXPECT_EQ(request(visit), 0) << "a fifth evening";
}

}  // namespace
}  // namespace server
