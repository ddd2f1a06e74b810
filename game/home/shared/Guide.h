#pragma once

#include <initializer_list>

namespace GUI {
class Window;
}

// With these functions, screens take part in the guide for new players. While there is no guide, no
// step is open or due.

// The steps of the main sequence, in their order.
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

bool IsGuideStepOpen(int step);               // whether the step can still appear
bool IsGuideBetween(int finished, int open);  // `open` can still appear, `finished` cannot
bool IsGuideStepDue(int step);                // the step is open, and the one before it is not
void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target);
void FinishGuideStep();               // removes the step that the guide is showing
void FinishGuideStepIfDue(int step);  // like FinishGuideStep(), but only while `step` is due
// Reports steps as finished without showing them, in this order, and only those that are due then.
void SkipGuideSteps(std::initializer_list<int> steps);

// Name of the effect that draws a ring around the window to press.
inline constexpr const wchar_t* GuideRing = L"geffect/ui/newguide/yindao_quan";
// Puts the window in front of its siblings, except for message tips and windows with the property
// TopMost.
void KeepInFront(GUI::Window& window);
