#pragma once

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "game/stages/modes/TileBoard.h"

// The tile puzzle against the clock, on a screen of its own. No control opens it, and its result is
// not sent. The engine draws the tiles over the board's window, and sparks along the path between
// two tiles that are removed.
class CLianLianKanDlg : public CSingletonDialog<CLianLianKanDlg> {
public:
    using Point = TileBoard::Point;
    enum class State { StartPage, Prepared, Playing, Result, Finished };
    // The mode in which a game leads back to the start page. In any other mode, the dialog closes
    // after a game.
    static constexpr int ReturnsToStartPage = 1;

    GUI::String GetLayoutFileName() const override { return "antiquegame.layout"; }

    void InitLianLianKan(int activity, int64_t npcId, int serviceId, int mode);
    void LaunchGame(int difficulty, int round);
    void Tick(int now, int delta);
    int GetResult() const { return m_board.Removed(); }
    void SendResult(int) {}
    State GetState() const { return m_state; }
    const TileBoard& GetBoard() const { return m_board; }

    void HandleDrawImage();
    // Not used: no window of the dialog's layout leads to these functions.
    void HandlePointOut();  // shows a hint
    void HandleStartGame();
    void HandleExitGame();
    void HandleGotoOpStatePage();
    void HandleGoBackToStartPage() { GoToStartPage(); }

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    // Effects on the board that are removed together. An effect that has ended leaves the list.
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
    float m_secondsLeft = 0;  // until the state ends
    Watched<int> m_shownSeconds;
    std::optional<Point> m_selected;
    std::vector<TileBoard::Pair> m_hints;
    size_t m_hint = 0;  // index of the hint that was shown last
    int m_hintsLeft = 0;

    GUI::Window* m_boardWindow = nullptr;
    std::array<int, 2> m_sheets{};  // ids of the engine's pictures
    std::vector<int> m_sparks;      // ids of the engine's particle systems
    Marks m_selectionMarks;
    Marks m_hintMarks;
    // The dialogs that this one hides, each with its window. A dialog still exists if its window
    // does.
    std::vector<std::pair<CDialog*, GUI::WindowRef<>>> m_hidden;
};
