#pragma once

#include <memory>

class CBattler;
class CPictureAction;

// What a fighter can be seen to do. The table of skills names them by number.
enum enumActions : int {
    eActionNone,
    eActionLunge,
    eActionRecoilVertical,
    eActionRecoilHorizontal,
    eActionEnterDrop,
    eActionPulse,
    eActionFadeOut,
    eActionArrive,
    eActionLeap,  // onto its one target
    eActionSplitDeath,
    eActionSplitDeathLong,
    eActionHitFly,
    eActionHide,
    eActionDie,
    eActionEnterDropTurn,
    eActionEnterFade
};

// Builds the motions of fighters, from where they stand and from the table of parameters.
class CActionManager {
public:
    // The fighter hears of its beginning and its end. Null for a kind that there is not.
    static std::unique_ptr<CPictureAction> CreateAction(enumActions kind, CBattler* fighter);
};
