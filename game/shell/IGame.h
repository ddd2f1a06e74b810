#pragma once

namespace dravel::gsp {
struct RoleDetail;
}

// What the shell needs from the code above it: the role, the battle and the screens. game/Game.cpp
// implements it, the application owns it. Main thread only.
class IGame {
public:
    virtual ~IGame() = default;  // called after the end of the user interface

    // Makes the managers that do not exist yet. Called at start-up, and whenever a role enters.
    virtual void Start() = 0;
    virtual void End() = 0;  // called before the end of the user interface
    virtual void Tick(int now, int delta) = 0;
    virtual void ContextRestored() = 0;

    // Called while the state is StateBattle. The windows are drawn until IsBattleShown() is true.
    virtual bool IsBattleShown() const = 0;
    virtual void DrawBattle(int now) = 0;
    virtual void TouchBattle(int x, int y) = 0;  // a finger comes down

    virtual bool DrawsOwnBackground() const = 0;
    // Gets each input message that is meant for the windows before they do. True keeps it from
    // them.
    virtual bool FilterTouch(unsigned message, int x, int y) = 0;
    virtual bool ReturnKey() = 0;  // the soft keyboard's return key; true when the game has used it

    virtual void ScreenShotTaken() = 0;  // the screenshot that the player shares is taken
    virtual void Shared() = 0;           // the player's post is published

    virtual void ChooseRole() = 0;  // the story or the list of roles is about to be shown
    // A role enters the world. When the game is reconnecting, it may be the same role as before.
    virtual void EnterWorld(const dravel::gsp::RoleDetail& role, bool reconnecting) = 0;
    virtual void ConnectionLost() = 0;
    virtual void LeaveWorld() = 0;
};
