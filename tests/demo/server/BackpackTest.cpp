/*
 * Uses supplies from the backpack and compares the gain with the number in each item's own
 * description, read from the item table. Each supply is first used three at a time, then in a
 * number that exceeds what is left.
 */
#include <regex>

#include "config/item.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using BackpackTest = ServerTest;

TEST_F(BackpackTest, EachSupplyIsUsedUpForWhatItsDescriptionPromises) {
    Player& player = enter("veteran");
    for (const auto& [id, currency] : {std::pair(3001, Currency::Stamina),
                                       {3002, Currency::Vigour},
                                       {3007, Currency::Silver},
                                       {3008, Currency::Silver},
                                       {3009, Currency::Silver},
                                       {3010, Currency::Gold},
                                       {3011, Currency::Gold}}) {
        const std::wstring promise = item::GetcitemattrTableInstance().getRecorder(id).describe;
        std::wsmatch amount;
        // The first run of digits counts as the promised amount, so a description must name it
        // before any other number. The assertion stops the test before `stoi` could throw on an
        // empty match.
        ASSERT_TRUE(std::regex_search(promise, amount, std::wregex(L"[0-9]+")));
        item::CUseItem use;
        use.bag = item::BagTypes::Items;
        use.itemKey = giveItem(player, id).itemKey;
        use.itemNum = 3;
        const int count = countItems(player, id);
        // Three are used at once, so a description that promises 50 calls for a gain of 150.
        const int64_t gain = 3 * std::stoi(amount.str());
        const int64_t before = balance(player, currency);
        EXPECT_EQ(request(use), 0);
        EXPECT_EQ(countItems(player, id), count - 3);
        EXPECT_EQ(balance(player, currency), before + gain) << id;

        // With `count - 3` left, this asks for exactly one too many: of 10, 7 remain and 8 are
        // asked for. The whole request must fail, with no gain for the 7.
        use.itemNum = static_cast<int16_t>(count - 2);
        EXPECT_EQ(request(use), refusal::TooFew);
        EXPECT_EQ(balance(player, currency), before + gain) << id;
    }
}

}  // namespace
}  // namespace server
