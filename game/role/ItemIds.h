// These functions read the family and the camp of an item or a hero from its id.
#pragma once

enum class ItemFamily { Goods = 3, Equipment, Skill, Soul, Common, Hero = 9 };

constexpr ItemFamily FamilyOf(int id) {
    return static_cast<ItemFamily>(id / 1000);
}

// Returns the camp of equipment, skills, souls and heroes. Numbers other than 1 to 6 stand for no
// camp.
constexpr int CampOf(int id) {
    return id / 100 % 10;
}
