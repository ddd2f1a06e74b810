// What ids and columns of the tables stand for, where the code has to know. Each list names the
// record and the column that hold its numbers.
#pragma once

namespace dravel::gsp {

// What opens at a level: the ids of main::CPlayUnlockConfig.
enum class Feature {
    Ladder = 1,
    CampWar,
    TrainingHall,
    BloodBattle,
    RaidBoss,
    Fragments,
    Evolution,
    Cultivation,
    Recasting,
    Enhancing,
    SkillTraining,
    Exploration,
};

// Ids of item::citemattr.
struct KnownItems {
    enum : int {
        RenameCard = 3004,
        TruceCard = 3006,
        TrainingPill = 3208,
        Silk = 3264,  // pays for costumes
        RecastIron = 3402,
        MonthCardGift = 3893,  // a pack
    };
};

// Whom a skill meets: aimTypes of item::cskillconfig.
struct SkillAims {
    enum : int { FrontRow = 1, BackRow, OneRow, OneColumn, One, Everybody, Another, Passive };
};

// What passive skills and bonds raise by a percentage: attrup of item::cskillconfig, and the first
// numbers in qiyuanattr of item::cheroconfig.
struct RaisedStats {
    enum : int { Army = 12, Attack = 22, Defence = 32, Wisdom = 42 };
};

// The type of task::cguankaconfig.
struct StageBattleTypes {
    enum : int { Ordinary, Boss = 2 };
};

// The type of game::cvipstore.
struct VipOfferTypes {
    enum : int { FromItsLevel = 1, AtItsLevel };
};

// The pricetype of task::ctimetaskconfig. Any other is gold.
struct TrainingPrices {
    enum : int { Silver = 1 };
};

// A record of task::chuifuconfig: what another life in the blood battle costs.
constexpr int LifePrices = 2000;

}  // namespace dravel::gsp
