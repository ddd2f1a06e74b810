#pragma once
// Enters the world with the demo's account "veteran", and prepares its equipment and skills.
#include "config/Numbers.h"
#include "game/heroes/equipment/Equipment.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/Window.h"
#include "tests/game/ScreenTest.h"

class EquipmentScreens : public ScreenTest {
protected:
    static constexpr int Sword = 4001;
    static constexpr int Jerkin = 4002;
    static constexpr int Book = 5121;

    // Leaves the role only the equipment and skills that its troop wears.
    EquipmentScreens() {
        server::Player& player = RoleOf("veteran");
        for (const int bag : {BagTypes::Equipment, BagTypes::Skills})
            for (const dravel::gsp::Item& item : std::vector(player.role.bags[bag].items))
                if (!server::isWorn(player, item.itemKey))
                    server::takeItem(player, bag, item.itemKey);
        Enter("veteran");
    }

    // Returns the key of the new item.
    int Give(int id, int level = 1) {
        const int key = server::giveItem(Role(), id).itemKey;
        if (level > 1) SetLevel(server::bagOf(id), key, level);
        Frames(2);
        return key;
    }
    void SetLevel(int bag, int key, int level) {
        using namespace dravel::gsp::item;
        dravel::gsp::Item& item = server::ownItem(Role(), bag, key);
        item.tips = bag == BagTypes::Equipment ? server::tipsOf(EquipItemData{int16_t(level), 0, 0})
                                               : server::tipsOf(SkillItemData{int8_t(level), 0, 7});
        server::refreshItem(Role(), item);
    }
    void Take(int bag, int key) {
        server::takeItem(Role(), bag, key);
        Frames(2);
    }
    void KeepIrons(int count) {
        server::takeItems(Role(), dravel::gsp::KnownItems::RecastIron,
                          server::countItems(Role(), dravel::gsp::KnownItems::RecastIron) - count);
        Frames(2);
    }
    const dravel::gsp::Troop& TroopAt(int place) {
        return *std::next(Role().role.troops.begin(), place);
    }
    // Returns the name of the row that shows the item or skill `name`: the row's number, then
    // `layout`.
    std::string RowOf(const std::string& layout, const std::string& name) {
        for (int row = 0; IsShown(std::to_string(row) + layout); ++row)
            if (TextOf(std::to_string(row) + layout + "/name") == name)
                return std::to_string(row) + layout;
        throw std::runtime_error("no row shows " + name);
    }
};
