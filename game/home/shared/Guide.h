#pragma once

namespace GUI {
class Window;
}

// A screen's part in the guide of a new player. Without a guide, no step is due.

// The steps, in the order in which they come; each is named after what it points at.
enum GuideStepId {
    GuideHead = 1,
    GuideLeaveSettings,
    GuideCampaignPage,
    GuideFirstBattle,
    GuideFight,
    GuideHelper,
    GuideFormation,
    GuideVictory,
    GuideAddFriend,
    GuideLeaveHelper,
    GuideRecruitPage,
    GuideDraw,
    GuideLineupPage,
    GuideFreePlace,
    GuideChooseHero,
    GuideConfirmHero,
    GuideHomePage,
    GuideBackpack,
    GuideUseItem,
    GuideItemCard,
    GuideHomePageAgain,
    GuideRewards,
    GuideClaim,
    GuideRewardCard,
    GuideCampaignPageAgain,
    GuideSecondBattle,
};

bool IsGuideStepOpen(int step);               // it has not been shown yet
bool IsGuideBetween(int finished, int open);  // the one step has been shown, the other not
bool IsGuideStepDue(int step);                // it is open, and the one before it is not
void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target);
void FinishGuideStep();               // the one on the screen
void FinishGuideStepIfDue(int step);  // the player has pressed what it points at

inline constexpr const wchar_t* GuideRing = L"geffect/ui/newguide/yindao_quan";  // an effect
void KeepInFront(GUI::Window& window);  // even of the others that are always on top
