// What the id of an item or a hero says without a look into the tables.
#pragma once

enum class ItemFamily { Goods = 3, Equipment, Skill, Soul, Hero = 9 };

constexpr ItemFamily FamilyOf(int id) {
    return static_cast<ItemFamily>(id / 1000);
}

constexpr int TrainingPill = 3208;
