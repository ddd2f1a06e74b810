#pragma once

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "game/stages/modes/TileBoard.h"

// The tile puzzle against the clock, on a screen of its own. No control opens it, and its result
// goes nowhere. The engine draws its tiles and the sparks of a path over the board's window.
class CLianLianKanDlg : public CSingletonDialog<CLianLianKanDlg> {
public:
    using Point = TileBoard::Point;
    enum class State { StartPage, Prepared, Playing, Result, Finished };
    static constexpr int ReturnsToStartPage = 1;  // a mode; in any other, a game's end closes it

    GUI::String GetLayoutFileName() const override { return "antiquegame.layout"; }

    void InitLianLianKan(int activity, int64_t npcId, int serviceId, int mode);
    void LaunchGame(int difficulty, int round);
    void Tick(int now, int delta);
    int GetResult() const { return m_board.Removed(); }
    void SendResult(int) {}
    State GetState() const { return m_state; }
    const TileBoard& GetBoard() const { return m_board; }

    void HandleDrawImage();
    // No window is bound to these.
    void HandlePointOut();  // a hint
    void HandleStartGame();
    void HandleExitGame();
    void HandleGotoOpStatePage();
    void HandleGoBackToStartPage() { GoToStartPage(); }

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    // Effects on the board that are taken away together. One that ends by itself leaves the list.
    struct Marks : CUIEffectNotify {
        void OnEnd(Vendrake::IEffect* effect) override;

        std::vector<Vendrake::IEffect*> effects;
    };

    void PrepareGame();
    void StartGame();
    void HandleWindowUpdate(const GUI::UpdateEventArgs& e);
    void ShowTime();
    void DisplayResult();
    void FinishGame();
    void GoToStartPage();

    void HandleBtnDown(const GUI::MouseEventArgs& e);
    void StartRemove(const TileBoard::Route& route);
    void EndRemove(const TileBoard::Pair& tiles);

    GUI::Rect RectOf(Point cell) const;  // on the screen
    void DrawGrid();
    void AddEffect(Point cell, const wchar_t* name, bool loops, Marks* marks);
    void RemoveEffects(Marks& marks);
    void AddSparks(Point from, Point to);
    void RemoveSparks();

    TileBoard m_board;
    State m_state = State::StartPage;
    int m_mode = 0;
    int m_difficulty = 0;
    float m_secondsLeft = 0;  // of the state
    Watched<int> m_shownSeconds;
    std::optional<Point> m_selected;
    std::vector<TileBoard::Pair> m_hints;
    size_t m_hint = 0;  // shown last
    int m_hintsLeft = 0;

    GUI::Window* m_boardWindow = nullptr;
    std::array<int, 2> m_sheets{};  // pictures of the engine
    std::vector<int> m_sparks;      // its particle systems
    Marks m_selectionMarks;
    Marks m_hintMarks;
    std::vector<std::pair<CDialog*, GUI::WindowRef<>>> m_hidden;  // each lives as its window does
};
