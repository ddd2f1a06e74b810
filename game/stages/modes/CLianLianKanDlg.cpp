/*
 * Runs a game in which the player clears a board of tiles in linked pairs before time is up.
 * LaunchGame fills the board and starts play; from then on HandleWindowUpdate drives the states,
 * with m_secondsLeft counting down whichever one is current. Clicks go through HandleBtnDown to
 * StartRemove and EndRemove, which change the board, and clearing it ends play early. Drawing runs
 * apart from this: the render effect calls HandleDrawImage, which reads the board and m_sparks,
 * while Tick ages the sparks. InitLianLianKan must set the mode before a game finishes, since the
 * mode decides what follows.
 */
#include "game/stages/modes/CLianLianKanDlg.h"

#include <algorithm>
#include <cmath>

#include "config/minigame.h"
#include "engine/IEngine.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"
#include "engine/render/Renderer.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CMessageManager.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/Window.h"
#include "util/MessageText.h"

namespace {

constexpr const char* StartPage = "antiquegame/defult";
constexpr const char* TimeText = "antiquegame/alow/time";

constexpr const wchar_t* SelectedEffect = L"geffect/zaxue/lianliankanxuangkuang01chixu";
constexpr const wchar_t* SelectingEffect = L"geffect/zaxue/lianliankanxuangkuang01kaishi";
constexpr const wchar_t* HintEffect = L"geffect/zaxue/lianliankanxuangkuang02chixu";
constexpr const wchar_t* VanishEffect = L"geffect/zaxue/lianliankanxiaoshi";

// Pictures are numbered from 1, row by row, so a sheet has room for the numbers 1 to 24.
constexpr int SheetColumns = 8;
constexpr int SheetRows = 3;
constexpr int HintsOfGame = 3;
constexpr float ResultSeconds = 1;
constexpr float FinishSeconds = 2;

enum Messages {
    NoHintMessage = 142797,
    ShuffledMessage = 142807,
    HintMessage = 142849,
    TimeMessage = 143710,
    ReadyMessage = 143711,
};

// Draws the board, and over it the effects on its window.
class CLianLianKanRenderEffect : public CUIRenderEffect {
public:
    void performPostRenderFunctions() override {
        DrawAmongWindows([this] {
            IfOpen(&CLianLianKanDlg::HandleDrawImage);
            Draw();
        });
    }
};

Vendrake::Renderer& Renderer() {
    return *Vendrake::GetEngine()->GetRenderer();
}

Vendrake::IParticleManager& Particles() {
    return *Renderer().GetParticleManager();
}

Vendrake::FPOINT CentreOf(const GUI::Rect& rect) {
    const auto [x, y] = rect.getCentre();
    return {x, y};
}

// Returns the picture's place as fractions of the sheet. Number 0 marks an empty cell, so 1 is
// subtracted first. Picture 10 gives 9, which is row 1, column 1: from 1/8 to 2/8 across and from
// 1/3 to 2/3 down.
Vendrake::FRECT PartOfSheet(int picture) {
    const auto [row, column] = std::div(picture - 1, SheetColumns);
    return {float(column) / SheetColumns, float(row) / SheetRows, float(column + 1) / SheetColumns,
            float(row + 1) / SheetRows};
}

const auto& Difficulties() {
    return dravel::gsp::minigame::GetclianliankandifficultyconfigTableInstance();
}

void StopMusic() {
    if (CSoundManager* sounds = CSoundManager::GetInstance()) sounds->StopBGMusic();
}

void Ask(const std::wstring& question, BoxAnswer yes) {
    CMessageManager::GetInstance()->AddConfirmBox(
        CMessageManager::Question, question, std::move(yes), {},
        StringCover::getMessageString(YesMessage), StringCover::getMessageString(NoMessage));
}

}  // namespace

void CLianLianKanDlg::OnCreate() {
    CDialog::OnCreate();
    Child(StartPage)->hide();
    m_boardWindow = Child("antiquegame/staticimage");
    m_boardWindow->getGeometryBuffer().setRenderEffect(new CLianLianKanRenderEffect);
    On(m_boardWindow, GUI::Window::EventMouseButtonDown, &CLianLianKanDlg::HandleBtnDown);
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CLianLianKanDlg::HandleWindowUpdate);
    On(MainRole().m_eventFrame,
       [this] { Tick(MainRole().GetFrameNow(), MainRole().GetFrameTime()); });
    m_sheets = {Renderer().LoadPicture(L"/image/antiquecount.tga"),
                Renderer().LoadPicture(L"/image/antiquecount1.tga")};

    // Notes only the dialogs that are visible now, so that DestroyDialog does not bring up one
    // that was hidden before. The window is kept beside the pointer because a dialog may be
    // destroyed while this one is open.
    for (CDialog* dialog : CGameUImanager::GetInstance()->GetCurShowDlgs()) {
        if (dialog == this || !dialog->IsVisible()) continue;
        m_hidden.emplace_back(dialog, dialog->GetWindow());
        dialog->SetVisible(false);
    }
}

// Undoes what OnCreate and the game set up. The base call comes last, as the steps before it still
// use the board's window and the members.
void CLianLianKanDlg::DestroyDialog() {
    for (const auto& [dialog, window] : m_hidden)
        if (window) dialog->SetVisible(true);
    StopMusic();
    RemoveEffects(m_selectionMarks);
    RemoveEffects(m_hintMarks);
    if (m_boardWindow) m_boardWindow->getGeometryBuffer().setRenderEffect(nullptr);
    // An id of 0 means that there is no picture: the array starts out as zeros.
    for (const int sheet : m_sheets)
        if (sheet != 0) Renderer().FreePicture(sheet);
    RemoveSparks();
    CSingletonDialog::DestroyDialog();
}

// --- The course of a game

// The activity, the NPC and the service that offer the puzzle are not used.
void CLianLianKanDlg::InitLianLianKan(int, int64_t, int, int mode) {
    m_mode = mode;
}

void CLianLianKanDlg::LaunchGame(int difficulty, int) {
    m_difficulty = difficulty;
    PrepareGame();
}

void CLianLianKanDlg::PrepareGame() {
    // A difficulty without a record changes nothing: the state, the board and the clock stay as
    // they were.
    if (!Difficulties().hasRecorder(m_difficulty)) return;
    const auto& difficulty = Difficulties().getRecorder(m_difficulty);
    m_secondsLeft = static_cast<float>(difficulty.time);
    m_hintsLeft = HintsOfGame;
    m_hints.clear();
    m_selected.reset();
    RemoveEffects(m_selectionMarks);
    RemoveEffects(m_hintMarks);
    m_board.BuildGrid(difficulty.iconcount);
    // A freshly built grid may have no pair that can be linked. The result is ignored here, so the
    // player gets no message about a shuffle before the first move.
    m_board.EnsureMove();

    // The time text may still hold the ready message from GoToStartPage, so ShowTime has to write
    // it even if the number equals the one shown last.
    m_shownSeconds.Forget();
    ShowTime();
    m_state = State::Prepared;
    Child(StartPage)->show();
    StartGame();
}

void CLianLianKanDlg::StartGame() {
    m_state = State::Playing;
    if (CSoundManager* sounds = CSoundManager::GetInstance()) sounds->PlayBGMusic(m_eBGMusic);
}

// One countdown serves three states. When it reaches 0, Playing leads to Result, Result to
// Finished, and Finished to the start page or to closing. DisplayResult and FinishGame refill
// m_secondsLeft for the state they enter.
void CLianLianKanDlg::HandleWindowUpdate(const GUI::UpdateEventArgs& e) {
    // Relies on the order of the enum: StartPage and Prepared come before Playing and have no
    // countdown.
    if (m_state < State::Playing) return;
    m_secondsLeft = std::max(m_secondsLeft - e.d_timeSinceLastFrame, 0.F);
    // Comes before the check for 0, so the player sees 0 in the frame in which play ends. In the
    // later states the text stays, since m_secondsLeft then measures a pause.
    if (m_state == State::Playing) ShowTime();
    if (m_secondsLeft > 0) return;

    if (m_state == State::Playing) return DisplayResult();
    if (m_state == State::Result) return FinishGame();
    if (m_mode == ReturnsToStartPage) return GoToStartPage();
    OnClose();
}

void CLianLianKanDlg::ShowTime() {
    // Rounds up, so 59.2 seconds show as 60, and 0 appears only when the time is really up. The
    // text is set only when the whole number changes, not in each frame.
    const int seconds = GUI::toWhole<int>(std::ceil(m_secondsLeft));
    if (m_shownSeconds.Changes(seconds))
        SetMessage(Child(TimeText), TimeMessage, {std::to_wstring(seconds)});
}

// Reached when the time runs out and when the last tiles are removed. Leaving Playing makes
// HandleBtnDown ignore further clicks.
void CLianLianKanDlg::DisplayResult() {
    m_state = State::Result;
    m_secondsLeft = ResultSeconds;
    RemoveSparks();
    RemoveEffects(m_selectionMarks);
    RemoveEffects(m_hintMarks);
}

// Starts the second pause, of 2 seconds, after which HandleWindowUpdate leaves the game.
void CLianLianKanDlg::FinishGame() {
    m_state = State::Finished;
    m_secondsLeft = FinishSeconds;
    StopMusic();
    if (m_mode == ReturnsToStartPage && Difficulties().hasRecorder(m_difficulty))
        SendResult(RateResult(GetResult(), Difficulties().getRecorder(m_difficulty).result));
}

void CLianLianKanDlg::GoToStartPage() {
    // Also stops the countdown, because this state comes before Playing.
    m_state = State::StartPage;
    Child(StartPage)->show();
    SetMessage(Child(TimeText), ReadyMessage);
}

void CLianLianKanDlg::HandleGotoOpStatePage() {
    Child(StartPage)->hide();
}

void CLianLianKanDlg::HandleStartGame() {
    // The answer comes later, when the dialog may be closed, and the callback uses this. WhileOpen
    // guards against that.
    Ask(L"开始游戏？", WhileOpen([this] { PrepareGame(); }));
}

void CLianLianKanDlg::HandleExitGame() {
    // Asks only while a game or its result is on. In the other states there is nothing to
    // interrupt, so the dialog closes at once.
    if (m_state != State::Playing && m_state != State::Result) return OnClose();
    Ask(L"退出游戏？", WhileOpen([this] { OnClose(); }));
}

// --- The player's moves

void CLianLianKanDlg::HandleBtnDown(const GUI::MouseEventArgs& e) {
    if (m_state != State::Playing || e.button != GUI::LeftButton) return;
    const GUI::Rect first = RectOf({0, 0});
    // Converts the click to a cell by its distance from the top left cell. Rounding down matters
    // at the edge: a click half a cell left of the board gives column -1, while a plain cast would
    // give 0 and hit the first column.
    const Point cell{
        GUI::toWhole<int>(std::floor((e.position.d_y - first.d_top) / first.getHeight())),
        GUI::toWhole<int>(std::floor((e.position.d_x - first.d_left) / first.getWidth()))};
    // A click on an empty cell leaves an earlier selection as it is.
    if (m_board.At(cell) == 0) return;

    if (!m_selected) {
        m_selected = cell;
        AddEffect(cell, SelectedEffect, true, &m_selectionMarks);
        AddEffect(cell, SelectingEffect, false, &m_selectionMarks);
        return;
    }
    // The second click ends the selection whatever comes of it: the same tile, a pair without a
    // route, or a removal.
    const Point other = *std::exchange(m_selected, std::nullopt);
    RemoveEffects(m_selectionMarks);
    if (other == cell) return;
    if (const auto route = m_board.FindShortRoad(other, cell); !route.empty()) StartRemove(route);
}

void CLianLianKanDlg::StartRemove(const TileBoard::Route& route) {
    RemoveEffects(m_hintMarks);
    // The vanishing effects belong to no list, so RemoveEffects does not cut them short.
    for (const Point cell : {route.front(), route.back()})
        AddEffect(cell, VanishEffect, false, nullptr);
    // Draws one line for each leg of the route. A route of three points, with one bend, gets two
    // lines.
    for (size_t i = 1; i < route.size(); ++i) AddSparks(route[i - 1], route[i]);
    EndRemove({route.front(), route.back()});
}

void CLianLianKanDlg::EndRemove(const TileBoard::Pair& tiles) {
    m_board.Remove(tiles);
    // The stored pairs hold for the old board only. HandlePointOut searches again once the list is
    // empty.
    m_hints.clear();
    if (GetResult() == TileBoard::Tiles) DisplayResult();
    if (m_board.EnsureMove()) ShowTip(ShuffledMessage);
}

// As long as the board stays the same, each further hint shows the next pair.
void CLianLianKanDlg::HandlePointOut() {
    if (m_state != State::Playing) return;
    if (m_hintsLeft == 0) return ShowTip(NoHintMessage);
    if (m_hints.empty()) {
        m_hints = m_board.SearchLinkedPoints();
        m_hint = 0;
        if (m_hints.empty()) return;
    } else {
        // Steps through the pairs and wraps round: with two pairs, the index goes 0, 1, 0.
        m_hint = (m_hint + 1) % m_hints.size();
    }

    const TileBoard::Pair& tiles = m_hints[m_hint];
    m_board.KeepLinked(tiles);
    RemoveEffects(m_hintMarks);
    for (const Point cell : {tiles.first, tiles.second})
        AddEffect(cell, HintEffect, true, &m_hintMarks);
    // Counted only here, so a search that finds no pair costs no hint.
    --m_hintsLeft;
    ShowTip(HintMessage);
}

// --- Drawing the board

GUI::Rect CLianLianKanDlg::RectOf(Point cell) const {
    // Clicks, tiles, effects and sparks all take their positions from this function, so they stay
    // aligned if the window moves or changes its size.
    const GUI::Size& board = m_boardWindow->getPixelSize();
    const GUI::Size size(board.d_width / TileBoard::Columns, board.d_height / TileBoard::Rows);
    const GUI::Vector2 offset(float(cell.column) * size.d_width, float(cell.row) * size.d_height);
    return {m_boardWindow->GetScreenPos() + offset, size};
}

void CLianLianKanDlg::HandleDrawImage() {
    DrawGrid();
    // Drawn after the tiles, so that the sparks lie on top of them.
    for (const int system : m_sparks) Particles().RenderParticleSystem(system, true, true);
}

void CLianLianKanDlg::DrawGrid() {
    for (int row = 0; row < TileBoard::Rows; ++row) {
        for (int column = 0; column < TileBoard::Columns; ++column) {
            const int picture = m_board.At({row, column});
            if (picture == 0) continue;
            const GUI::Rect cell = RectOf({row, column});
            const Vendrake::FRECT destination{cell.d_left, cell.d_top, cell.d_right, cell.d_bottom};
            const Vendrake::FRECT source = PartOfSheet(picture);
            Vendrake::DrawPictureParam tile;
            // The parameter holds pointers to the two local rectangles, which must live until
            // DrawPicture returns.
            tile.picture = m_sheets[0];
            tile.destination = &destination;
            tile.source = &source;
            Renderer().DrawPicture(tile);
        }
    }
}

// RectOf gives screen positions, but the effect is placed relative to the board's window. A centre
// at x 430 in a window that starts at 400 becomes 30.
void CLianLianKanDlg::AddEffect(Point cell, const wchar_t* name, bool loops, Marks* marks) {
    const Vendrake::FPOINT centre = CentreOf(RectOf(cell));
    const GUI::Vector2 corner = m_boardWindow->GetScreenPos();
    Vendrake::IEffect* const effect = CGameUImanager::GetInstance()->AddUIEffect(
        m_boardWindow, name, loops, GUI::toWhole<int>(centre.x - corner.d_x),
        GUI::toWhole<int>(centre.y - corner.d_y), marks);
    if (effect && marks) marks->effects.push_back(effect);
}

// The engine deletes the effects later, when the dialog and `marks` may be gone. So the effects
// must not notify `marks` any more.
void CLianLianKanDlg::RemoveEffects(Marks& marks) {
    // Empties the list before the loop, so that nothing which changes the list meanwhile can
    // disturb the iteration.
    for (Vendrake::IEffect* effect : std::exchange(marks.effects, {})) {
        effect->RemoveNotify(&marks);
        CGameUImanager::GetInstance()->RemoveUIEffect(m_boardWindow, effect);
    }
}

void CLianLianKanDlg::Marks::OnEnd(Vendrake::IEffect* effect) {
    CUIEffectNotify::OnEnd(effect);
    // Without this, RemoveEffects would later use the pointer of an effect that has ended by
    // itself.
    effects.erase(std::remove(effects.begin(), effects.end(), effect), effects.end());
}

void CLianLianKanDlg::AddSparks(Point from, Point to) {
    Vendrake::PSParameter line;
    line.onScreen = line.linked = true;
    line.createdLink[0] = CentreOf(RectOf(from));
    line.createdLink[1] = CentreOf(RectOf(to));
    // An id of 0 means that no system was created, so there is nothing to update or delete later.
    if (const int system = Particles().CreateParticleSystem(L"inception.psl", line, true))
        m_sparks.push_back(system);
}

void CLianLianKanDlg::RemoveSparks() {
    for (const int system : std::exchange(m_sparks, {})) Particles().DeleteParticleSystem(system);
}

void CLianLianKanDlg::Tick(int, int delta) {
    // Rebuilds the list from the systems that are still running and deletes the others. The delta
    // is in milliseconds and the particles take seconds, so 16 becomes 0.016.
    for (const int system : std::exchange(m_sparks, {})) {
        if (Particles().UpdateParticleSystem(system, float(delta) / 1000))
            m_sparks.push_back(system);
        else
            Particles().DeleteParticleSystem(system);
    }
}
