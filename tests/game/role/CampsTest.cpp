// How colours, item ids and stats depend on the role's camp.
#include "config/item.h"
#include "tests/game/role/RoleData.h"

namespace {

using Camps = RoleData;

TEST_F(Camps, NearerOnesHaveBetterColours) {
    CMainRoleDataManager& data = Enter();
    const std::string colours[] = {"443321", "443312", "214433", "124433", "332144", "331244"};
    for (int own = 1; own <= 6; ++own) {
        data.GetRoleDetail().camp = own;
        std::string seen, souls;
        for (int camp = 1; camp <= 6; ++camp) {
            seen += std::to_string(data.getColorWithCamp(camp, 0));
            souls += std::to_string(data.getColor(6001 + 100 * camp, 0));
        }
        EXPECT_EQ(seen, colours[own - 1]) << own;
        EXPECT_EQ(souls, colours[own - 1]) << own;
    }
    EXPECT_EQ(data.getOtherColorWithCamp(2, 6, 0), 2);
}

TEST_F(Camps, ShareTheirStrength) {
    CMainRoleDataManager& data = Enter();
    const struct {
        int own, camp;
        float strength;
    } cases[] = {{1, 1, 1},    {1, 2, 0.92F}, {1, 4, 0.74F}, {2, 4, 0.73F}, {3, 1, 0.65F},
                 {6, 3, 0.5F}, {1, 0, 1},     {1, 7, 1},     {0, 3, 1},     {-4, 3, 1}};
    for (const auto& c : cases) {
        data.GetRoleDetail().camp = c.own;
        EXPECT_FLOAT_EQ(data.getAttribute(c.camp), c.strength) << c.own << " " << c.camp;
    }
}

TEST_F(Camps, HaveVariantsOfItems) {
    Table("item.citemattr", Record("id='3900' camp='0' par1='4123'") +
                                Record("id='4423' camp='4' color='1' icon='7' name='Bow'") +
                                Record("id='3001' camp='7' color='3' icon='8' name='Stew'"));
    role.camp = 3;
    CMainRoleDataManager& data = Enter();
    EXPECT_EQ(data.getItemIdWithIdAndDis(0, 4123), 4123);
    EXPECT_EQ(data.getItemIdWithIdAndDis(2, 4123), 4423);
    EXPECT_EQ(data.getItemIdWithIdAndDis(7, 4123), 4123) << "there are six";
    EXPECT_TRUE(data.getCampWithItemidAndDis(1, 4323));
    EXPECT_TRUE(data.getCampWithItemidAndDis(2, 4423));
    EXPECT_FALSE(data.getCampWithItemidAndDis(2, 4323));

    const auto& items = dravel::gsp::item::GetcitemattrTableInstance();
    const auto variant = data.getIconAndColorWithCfg(items.getRecorder(3900), 2);
    EXPECT_EQ(variant.usedId, 4423);
    EXPECT_EQ(variant.icon, 7);
    EXPECT_EQ(variant.color, 4);
    EXPECT_EQ(variant.name, L"Bow");
    EXPECT_EQ(data.getIconAndColorWithCfg(items.getRecorder(3900), 1).usedId, -1);
    EXPECT_EQ(data.getIconAndColorWithCfg(items.getRecorder(3001), 1).color, 3);

    data.GetRoleDetail().camp = 0;
    EXPECT_EQ(data.getItemIdWithIdAndDis(2, 4123), 4123) << "nobody is in the world yet";
    EXPECT_EQ(data.getColorWithCamp(2, 5), 5);
}

}  // namespace
