#pragma once

#include <memory>

class CBattler;
class CPictureAction;

// The motions of a fighter. The table of skills refers to them by these numbers.
enum enumActions : int {
    eActionNone,
    eActionLunge,
    eActionRecoilVertical,
    eActionRecoilHorizontal,
    eActionEnterDrop,
    eActionPulse,
    eActionFadeOut,
    eActionArrive,
    eActionLeap,  // onto the target, if there is only one
    eActionSplitDeath,
    eActionSplitDeathLong,
    eActionHitFly,
    eActionHide,
    eActionDie,
    eActionEnterDropTurn,
    eActionEnterFade
};

// Builds the motions of fighters from their places and the table of parameters.
class CActionManager {
public:
    // The action tells the fighter when it begins and ends. Null for eActionNone or an unknown
    // kind.
    static std::unique_ptr<CPictureAction> CreateAction(enumActions kind, CBattler* fighter);
};
