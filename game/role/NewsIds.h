// The ids in the role's list of news: each puts a mark on the way to something that waits.
#pragma once

enum NewsId {
    NEWS_REWARDS = 1,
    NEWS_LADDER = 3,
    NEWS_FRIENDS,
    NEWS_FREE_DRAW,
    NEWS_WHEEL = 51,
    NEWS_TRAINING_HALL = 61,
    NEWS_FRAGMENTS,
    NEWS_RAID_BOSS = 64,
    NEWS_FIRST_EXTRA_WHEEL = 511,
    NEWS_LAST_EXTRA_WHEEL = 513,
};

// News of something to claim from an activity.
enum ActivityNews {
    NEWS_MEAL = 21,
    NEWS_SIGN_IN,
    NEWS_LEVEL_GIFT,
    NEWS_TOP_UP,
    NEWS_MONTH_CARD,
    NEWS_SPENDING,
};
