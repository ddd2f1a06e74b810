#pragma once

namespace dravel::gsp {
struct RoleDetail;
}

// All that the shell needs of the floors above it: the role, the battle and the screens.
// game/Game.cpp implements it, the application owns it. Main thread only.
class IGame {
public:
    virtual ~IGame() = default;  // after the user interface

    // Makes the managers that are missing: at start-up, and whenever a role enters.
    virtual void Start() = 0;
    virtual void End() = 0;  // while the user interface is still there
    virtual void Tick(int now, int delta) = 0;
    virtual void ContextRestored() = 0;

    // While the game's state is StateBattle. Until the battle is shown, the windows stay.
    virtual bool IsBattleShown() const = 0;
    virtual void DrawBattle(int now) = 0;
    virtual void TouchBattle(int x, int y) = 0;  // a finger comes down

    virtual bool DrawsOwnBackground() const = 0;
    // Before the windows hear of an input message; true when they shall not.
    virtual bool FilterTouch(unsigned message, int x, int y) = 0;
    virtual bool ReturnKey() = 0;  // of the soft keyboard; true when it is taken

    virtual void ScreenShotTaken() = 0;  // for what the player shares
    virtual void Shared() = 0;           // and the post is there

    virtual void ChooseRole() = 0;  // the story or the list of roles is about to be shown
    // A role enters: for the first time, or, while reconnecting, perhaps the same one again.
    virtual void EnterWorld(const dravel::gsp::RoleDetail& role, bool reconnecting) = 0;
    virtual void ConnectionLost() = 0;
    virtual void LeaveWorld() = 0;
};
