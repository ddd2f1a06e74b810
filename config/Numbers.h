// Names for ids and values in the tables.
#pragma once

namespace dravel::gsp {

// Features that open at a certain level. The numbers are the ids of main::CPlayUnlockConfig.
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
        MonthCardGift = 3893,  // a pack of items
    };
};

// The targets of a skill: aimTypes of item::cskillconfig.
struct SkillAims {
    enum : int { FrontRow = 1, BackRow, OneRow, OneColumn, One, Everybody, Another, Passive };
};

// The stats that passive skills and bonds raise: attrup of item::cskillconfig, and the first number
// in each text of qiyuanattr of item::cheroconfig.
struct RaisedStats {
    enum : int { Army = 12, Attack = 22, Defence = 32, Wisdom = 42 };
};

// Values of `type` in task::cguankaconfig.
struct StageBattleTypes {
    enum : int { Ordinary, Boss = 2 };
};

// Values of `type` in game::cvipstore: whether an offer is open from its VIP level on, or only at
// that level.
struct VipOfferTypes {
    enum : int { FromItsLevel = 1, AtItsLevel };
};

// Values of `pricetype` in task::ctimetaskconfig. Any other value means gold.
struct TrainingPrices {
    enum : int { Silver = 1 };
};

// The id of the record in task::chuifuconfig with the prices of another life in the blood battle.
constexpr int LifePrices = 2000;

}  // namespace dravel::gsp
