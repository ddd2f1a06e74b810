#pragma once

namespace GUI {
class Window;
}

// A screen's part in the guide of a new player. Without a guide, no step is due.

// The steps, in the order in which they come; each is named after what it points at.
enum GuideStepId {
    GUIDE_HEAD = 1,
    GUIDE_LEAVE_SETTINGS,
    GUIDE_CAMPAIGN_PAGE,
    GUIDE_FIRST_BATTLE,
    GUIDE_FIGHT,
    GUIDE_HELPER,
    GUIDE_FORMATION,
    GUIDE_VICTORY,
    GUIDE_ADD_FRIEND,
    GUIDE_LEAVE_HELPER,
    GUIDE_RECRUIT_PAGE,
    GUIDE_DRAW,
    GUIDE_LINEUP_PAGE,
    GUIDE_FREE_PLACE,
    GUIDE_CHOOSE_HERO,
    GUIDE_CONFIRM_HERO,
    GUIDE_HOME_PAGE,
    GUIDE_BACKPACK,
    GUIDE_USE_ITEM,
    GUIDE_ITEM_CARD,
    GUIDE_HOME_PAGE_AGAIN,
    GUIDE_REWARDS,
    GUIDE_CLAIM,
    GUIDE_REWARD_CARD,
    GUIDE_CAMPAIGN_PAGE_AGAIN,
    GUIDE_SECOND_BATTLE,
};

bool IsGuideStepOpen(int step);               // it has not been shown yet
bool IsGuideBetween(int finished, int open);  // the one step has been shown, the other not
bool IsGuideStepDue(int step);                // it is open, and the one before it is not
void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target);
void FinishGuideStep();               // the one on the screen
void FinishGuideStepIfDue(int step);  // the player has pressed what it points at

inline constexpr const wchar_t* GuideRing = L"geffect/ui/newguide/yindao_quan";  // an effect
void KeepInFront(GUI::Window& window);  // even of the others that are always on top
