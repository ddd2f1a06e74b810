// What the id of an item or a hero tells without the tables.
#pragma once

enum class ItemFamily { Goods = 3, Equipment, Skill, Soul, Common, Hero = 9 };

constexpr ItemFamily FamilyOf(int id) {
    return static_cast<ItemFamily>(id / 1000);
}

// The camp of equipment, skills, souls and heroes; NoCamp for what is the same in every camp.
constexpr int CampOf(int id) {
    return id / 100 % 10;
}
