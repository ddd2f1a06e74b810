/*
 * Plays the tile puzzle through its dialog: the tests tap cells, ask for hints, stop and restart
 * games, and check the drawn board, the marks, the sparks and what remains after closing. Launch()
 * starts a game from a fixed random seed, and the tests then ask the dialog's own TileBoard for
 * removable pairs instead of knowing the layout. Wait() and Play() let time pass, which the time
 * limit and the fading of sparks depend on. Positions are those of a 640 by 960 screen, and
 * BrightCells() converts them to captured pixels.
 */
#include "game/stages/modes/CLianLianKanDlg.h"

#include <algorithm>

#include "engine/effects/IEffect.h"
#include "engine/IEngine.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"
#include "engine/render/Renderer.h"
#include "game/home/CTopControlDialog.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "GUI/include/Window.h"
#include "platform/Audio.h"
#include "platform/Picture.h"
#include "tests/game/ScreenTest.h"

namespace {

using State = CLianLianKanDlg::State;

const std::string Board = "antiquegame/staticimage";

class CLianLianKanDlgTest : public ScreenTest {
protected:
    CLianLianKanDlg& Launch(int mode) {
        Enter();
        // Seeds the generator before the game is launched, so that a run can be repeated with the
        // same tiles.
        srand48(1);
        auto& puzzle = Open<CLianLianKanDlg>();
        puzzle.InitLianLianKan(0, 0, 0, mode);
        puzzle.LaunchGame(3, 0);
        Play("show " + Board);
        return puzzle;
    }

    GUI::Vector2 CentreOf(TileBoard::Point cell) {
        // Cells are 72 wide and high, and 36 leads to the middle: cell {1, 3} is centred 252 right
        // of and 108 below the corner of the board.
        return WindowOf(Board).GetScreenPos() +
               GUI::Vector2(72.F * float(cell.column) + 36, 72.F * float(cell.row) + 36);
    }

    void TapCell(TileBoard::Point cell) {
        const GUI::Vector2 centre = CentreOf(cell);
        // Taps the screen instead of calling a handler, so the dialog's own mapping from a
        // position to a cell is tested too. Cutting the centre to whole numbers moves it by less
        // than 1, far from the edge of the cell.
        Play("wait 400\ntap " + std::to_string(int(centre.d_x)) + " " +
             std::to_string(int(centre.d_y)));
    }

    // The cells that are drawn bright, one string for each row of the board. Call this right after
    // Picture(), because a frame that was shown cannot be read back.
    std::vector<std::string> BrightCells() {
        const auto screen = Vendrake::GetEngine()->CaptureAll();
        // Scales a position to the captured picture and reads the first of the pixel's four bytes.
        // With a display 1280 wide and no offset, x = 100 reads column 200.
        const auto redAt = [&](int x, int y) {
            const int column =
                g_adapter.GetDisplayOffsetX() + x * g_adapter.GetDisplayWidth() / 640;
            const int line = g_adapter.GetDisplayOffsetY() + y * g_adapter.GetDisplayHeight() / 960;
            return screen->pixels[4 * (line * screen->width + column)];
        };
        std::vector<std::string> rows(TileBoard::Rows, std::string(TileBoard::Columns, '.'));
        for (int row = 0; row < TileBoard::Rows; ++row)
            for (int column = 0; column < TileBoard::Columns; ++column) {
                const GUI::Vector2 centre = CentreOf({row, column});
                // Looks at the middle 40 by 40 of the cell, which keeps its neighbours out. A
                // single pixel with red above 200 makes the cell bright.
                for (int y = int(centre.d_y) - 20; y < int(centre.d_y) + 20; ++y)
                    for (int x = int(centre.d_x) - 20; x < int(centre.d_x) + 20; ++x)
                        if (redAt(x, y) > 200) rows[row][column] = '#';
            }
        return rows;
    }

    static Vendrake::IParticleManager& Particles() {
        return *Vendrake::GetEngine()->GetRenderer()->GetParticleManager();
    }

    std::vector<Vendrake::IEffect*> Effects() {
        return CGameUImanager::GetInstance()->getUIEffectsByWindow(&WindowOf(Board));
    }
    // The places of the effects that mark tiles.
    std::vector<GUI::Vector2> Marks() {
        std::vector<GUI::Vector2> places;
        for (const Vendrake::IEffect* effect : Effects())
            places.emplace_back(effect->GetLocation().x, effect->GetLocation().y);
        return places;
    }
};

TEST_F(CLianLianKanDlgTest, IsPlayedToItsEndAndGivesTheScreenBack) {
    auto& puzzle = Launch(0);
    EXPECT_FALSE(IsShown("maincontrol"));
    const int particles = Particles().GetParticleSystemCount();
    Picture("puzzle-at-its-beginning");
    const std::string empty = "........";
    // The outermost cells stay free of tiles: eight rows of six make 48 tiles on a board of ten
    // rows and eight columns.
    const std::string full = ".######.";
    EXPECT_EQ(BrightCells(), (std::vector<std::string>{empty, full, full, full, full, full, full,
                                                       full, full, empty}));
    // Closes a dialog that the puzzle has hidden. At its end, the puzzle shows the hidden dialogs
    // again, but must skip this one.
    CTopControlDialog::CloseDialog();

    // GetResult() counts removed tiles, so it grows by 2 with each pair. The pair is searched anew
    // in each pass because the board has changed, and at(0) throws if there is no move.
    for (int removed = 2; removed <= TileBoard::Tiles; removed += 2) {
        const TileBoard::Pair tiles = puzzle.GetBoard().SearchLinkedPoints().at(0);
        // Creates and deletes a system just to learn the newest number. The checks below count on
        // consecutive numbers, so the first spark of this pair is last + 1.
        const int last = Particles().CreateParticleSystem(L"inception.psl", {}, true);
        Particles().DeleteParticleSystem(last);
        TapCell(tiles.first);
        TapCell(tiles.second);
        ASSERT_EQ(puzzle.GetResult(), removed);
        if (removed != 10) continue;
        // Everything above the count from the beginning is taken for sparks of this pair. So the
        // sparks of earlier pairs must have gone by now, or last + sparks would point past the
        // newest one.
        const int sparks = Particles().GetParticleSystemCount() - particles;
        ASSERT_GT(sparks, 0) << "they join the two tiles";
        // The sparks form a chain: the first one starts at the first tile, and the last one ends
        // at the second.
        const Vendrake::FPOINT begin = Particles().GetParticleSystemParameter(last + 1)->link[0];
        const Vendrake::FPOINT end = Particles().GetParticleSystemParameter(last + sparks)->link[1];
        EXPECT_EQ(GUI::Vector2(begin.x, begin.y), CentreOf(tiles.first));
        EXPECT_EQ(GUI::Vector2(end.x, end.y), CentreOf(tiles.second));
        Frames(4);
        Picture("puzzle");
        Wait(3000);
        EXPECT_EQ(Particles().GetParticleSystemCount(), particles);
    }
    EXPECT_EQ(puzzle.GetState(), State::Result);
    Play("gone antiquegame 4");
    EXPECT_TRUE(IsShown("maincontrol"));
}

TEST_F(CLianLianKanDlgTest, ASecondTapEndsTheSelection) {
    auto& puzzle = Launch(0);
    TapCell({1, 1});
    // This corner holds no tile, so the tap must leave the selection as it is. Only the second tap
    // on {1, 1} ends it, without counting as a move.
    TapCell({0, 0});
    EXPECT_FALSE(Effects().empty());
    TapCell({1, 1});
    EXPECT_TRUE(Effects().empty());
    EXPECT_EQ(puzzle.GetResult(), 0);
}

// The engine deletes the effects later than the dialog. An effect that still notified the dialog
// would use freed memory, which perhaps only sanitizers report.
TEST_F(CLianLianKanDlgTest, ClosesWhileATileIsBeingSelected) {
    auto& puzzle = Launch(0);
    TapCell({1, 3});
    // A selected tile carries two effects at the same place.
    EXPECT_EQ(Marks(), std::vector(2, CentreOf({1, 3})));
    puzzle.HandlePointOut();
    CLianLianKanDlg::CloseDialog();
    // Deletes the closed dialog for good before the next frames run, so that effects which outlive
    // it meet a dialog that no longer exists.
    DeleteRetired();
    Frames(2);
    EXPECT_TRUE(IsShown("maincontrol"));
}

TEST_F(CLianLianKanDlgTest, FreesItsPictures) {
    Enter();
    Vendrake::Renderer& renderer = *Vendrake::GetEngine()->GetRenderer();
    // A probe that tells the newest picture number. The dialog's two sheets are then expected at
    // the next two numbers.
    const int last = renderer.NewPicture(1, 1);
    CLianLianKanDlg::GetSingletonDialogAndShowIt();
    // The first pass finds both sheets and closes the dialog, and the second finds them freed. The
    // second CloseDialog() runs with the dialog already closed.
    for (const bool isOpen : {true, false}) {
        Vendrake::PictureInfo info;
        for (const int sheet : {last + 1, last + 2})
            EXPECT_EQ(renderer.GetPictureInfo(sheet, info), isOpen);
        CLianLianKanDlg::CloseDialog();
    }
    renderer.FreePicture(last);
}

TEST_F(CLianLianKanDlgTest, TheStartPageStopsAGameAndAsksBeforeTheNext) {
    auto& puzzle = Launch(0);
    // Expects the hint at the first pair of the current board. A failed ASSERT leaves just this
    // lambda, and the test goes on.
    const auto expectHintForFirstMove = [&] {
        puzzle.HandlePointOut();
        ASSERT_EQ(Marks().size(), 2u);
        EXPECT_EQ(Marks()[0], CentreOf(puzzle.GetBoard().SearchLinkedPoints().at(0).first));
    };
    expectHintForFirstMove();
    // The second of three hints. Without a move in between it goes on to the next pair, but after
    // the removal below, the third must begin at the first pair again.
    puzzle.HandlePointOut();
    const TileBoard::Pair tiles = puzzle.GetBoard().SearchLinkedPoints().at(0);
    TapCell(tiles.first);
    TapCell(tiles.second);
    EXPECT_EQ(LastTip(), MessageText(142849)) << "moves are left, so nothing was shuffled";
    Wait(3000);
    expectHintForFirstMove();
    // Leaves one tile selected, so that the old game still has marks when it is stopped.
    TapCell(puzzle.GetBoard().SearchLinkedPoints().at(0).first);
    puzzle.HandleGotoOpStatePage();
    EXPECT_FALSE(IsShown("antiquegame/defult"));

    puzzle.HandleGoBackToStartPage();
    EXPECT_TRUE(IsShown("antiquegame/defult"));
    // Longer than this game's time limit. A stopped game must not run out meanwhile, so its result
    // is still 2 until the question is answered.
    Wait(200'000);
    puzzle.HandleStartGame();
    EXPECT_EQ(puzzle.GetState(), State::StartPage);
    EXPECT_EQ(puzzle.GetResult(), 2);

    Tap("*messagebox/ok");
    EXPECT_EQ(puzzle.GetState(), State::Playing);
    EXPECT_EQ(puzzle.GetResult(), 0);
    EXPECT_TRUE(Effects().empty()) << "they marked tiles of the old game";
    // The old game has used up its three hints, so this one shows that a new game brings its own.
    expectHintForFirstMove();
    puzzle.HandleGoBackToStartPage();
    puzzle.HandleExitGame();
    EXPECT_FALSE(IsShown("antiquegame")) << "no game is lost, so there is no question";
}

TEST_F(CLianLianKanDlgTest, GivesThreeHintsAndReturnsToItsStartWhenTimeIsUp) {
    auto& puzzle = Launch(CLianLianKanDlg::ReturnsToStartPage);
    const std::vector<TileBoard::Pair> pairs = puzzle.GetBoard().SearchLinkedPoints();
    ASSERT_GE(pairs.size(), 3u);
    for (size_t hint = 0; hint < 4; ++hint) {
        puzzle.HandlePointOut();
        EXPECT_EQ(LastTip(), MessageText(hint < 3 ? 142849 : 142797));
        // The fourth request gives another tip and no new marks, so those of the third pair stay:
        // min(3, 2) = 2.
        const TileBoard::Pair& shown = pairs[std::min<size_t>(hint, 2)];
        EXPECT_EQ(Marks(), (std::vector{CentreOf(shown.first), CentreOf(shown.second)}));
    }
    const platform::Audio& audio = platform::Audio::instance();
    EXPECT_TRUE(audio.isBackgroundMusicPlaying());
    Wait(178'000);
    // The clock has to reach 0 before the start page replaces it with its own text, so the two
    // expectations stand in this order.
    Play("expect antiquegame/alow/time Time: 0\nexpect antiquegame/alow/time Ready?");
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    EXPECT_TRUE(Effects().empty());

    // There is no game 99, so the call must leave the start page as it is. Game 1 then starts with
    // 300 on its clock.
    puzzle.LaunchGame(99, 0);
    EXPECT_EQ(puzzle.GetState(), State::StartPage);
    puzzle.LaunchGame(1, 0);
    EXPECT_EQ(TextOf("antiquegame/alow/time"), "Time: 300");
    puzzle.HandleExitGame();
    Tap("*messagebox/ok");
    EXPECT_FALSE(IsShown("antiquegame"));
}

}  // namespace
