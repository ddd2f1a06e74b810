#pragma once

namespace GUI {
class Window;
}

// With these functions, screens take part in the guide for new players. While there is no guide, no
// step is open or due.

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

bool IsGuideStepOpen(int step);               // the step has not been shown yet
bool IsGuideBetween(int finished, int open);  // `finished` has been shown, `open` has not
bool IsGuideStepDue(int step);                // the step is open, and the one before it is not
void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target);
void FinishGuideStep();               // finishes the step on the screen
void FinishGuideStepIfDue(int step);  // for when the player has pressed what it points at

// Name of the effect that draws a ring around the window to press.
inline constexpr const wchar_t* GuideRing = L"geffect/ui/newguide/yindao_quan";
// Puts the window in front even of other windows that are always on top, but not of topmost ones.
void KeepInFront(GUI::Window& window);
