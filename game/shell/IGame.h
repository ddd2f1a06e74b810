#pragma once

namespace dravel::gsp {
struct RoleDetail;
}

// What the shell (game/shell) needs from the rest of the game: the role, the battle and the
// screens. game/Game.cpp implements this class, the application owns the object. Main thread only.
class IGame {
public:
    virtual ~IGame() = default;  // called after the end of the user interface

    // Makes the managers that do not exist yet. Called at start-up, and whenever a role enters the
    // world.
    virtual void Start() = 0;
    virtual void End() = 0;  // called before the end of the user interface
    virtual void Tick(int now, int delta) = 0;
    virtual void ContextRestored() = 0;

    // Called while the application is in StateBattle. Until IsBattleShown() is true, the windows
    // are drawn instead of the battle.
    virtual bool IsBattleShown() const = 0;
    virtual void DrawBattle(int now) = 0;
    virtual void TouchBattle(int x, int y) = 0;  // called when a finger comes down

    virtual bool DrawsOwnBackground() const = 0;
    // Called with an input message before the windows get it. Returns true to keep it from them.
    virtual bool FilterTouch(unsigned message, int x, int y) = 0;
    virtual bool ReturnKey() = 0;  // the soft keyboard's return key; true when the game has used it

    virtual void ScreenShotTaken() = 0;  // called when the screenshot to share is taken
    virtual void Shared() = 0;           // called when the player's post is published

    // Called at the login of an account that has no role yet, or several.
    virtual void ChooseRole() = 0;
    // A role enters the world. When the game is reconnecting, it may be the same role as before.
    virtual void EnterWorld(const dravel::gsp::RoleDetail& role, bool reconnecting) = 0;
    virtual void ConnectionLost() = 0;
    virtual void LeaveWorld() = 0;
};
