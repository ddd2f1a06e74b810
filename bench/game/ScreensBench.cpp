// Opening each dialog with the role of "master", up to the end of the first frame, in which the
// server's answer is shown. The driver's pixels are left out. "first" is the first opening, with
// its pictures, in milliseconds.
#include <benchmark/benchmark.h>

#include <chrono>
#include <functional>

#include "game/heroes/troop/CBeautyDlg.h"
#include "game/heroes/troop/ChooseTeamLeaderDlg.h"
#include "game/heroes/troop/ChooseTeamMatesDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CBaseinfomationDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CChangenameDlg.h"
#include "game/home/CMainInterfaceDialog.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CBaseinfomationDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/CLevelUpGuideDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CMessagetipsDlg.h"
#include "game/home/CSettingDlg.h"
#include "game/home/CTopControlDialog.h"
#include "tests/game/Screens.h"

namespace {

struct Screen {
    std::string layout;
    std::function<void()> open;
    std::function<void()> close;
};

// What its opener does next, such as InitData(1), goes into the function.
template <class Dialog> Screen screen(
    const char* layout, void (*fill)(Dialog&) = [](Dialog&) {}) {
    const auto open = [fill] {
        Dialog* const dialog = Dialog::GetSingletonDialogAndShowIt();
        if (!dialog) throw std::runtime_error("the dialog does not open");
        fill(*dialog);
    };
    return {layout, open, Dialog::CloseDialog};
}

const Screen AllScreens[] = {
    screen<CChangenameDlg>("randomname2"),
    screen<CTopControlDialog>("topcontrol", [](CTopControlDialog& bar) { bar.InitData(); }),
    screen<CMainControlDlg>("maincontrol"),
    screen<CMessagetipsDlg>("messagetips"),
    screen<CSettingDlg>("setting"),
    screen<CBaseinfomationDlg>("baseinfomation", [](CBaseinfomationDlg& page) { page.InitData(); }),
    screen<CConfirm2Dlg>("confirm2", [](CConfirm2Dlg& box) { box.Init(TOP_UP_STAMINA); }),
    screen<CLevelUpDlg>("confirm3"),
    screen<CLevelUpGuideDlg>("levelupguide"),
    screen<CMainInterfaceNewDlg>("maininterfaceone"),
    screen<CMainInterfaceDialog>("maininterface"),
    screen<CBianQiangDlg>("bianqiang"),
    screen<CTeamOperDlg>("teamoperation", [](CTeamOperDlg& editor) { editor.Refresh(); }),
    screen<ChooseTeamLeaderDlg>("xuanzeduizhang"),
    screen<ChooseTeamMatesDlg>("xuanzeduiyuan"),
    screen<CBeautyDlg>("whorehouse"),
};

void measure(benchmark::State& state, const Screen& screen) {
    using Clock = std::chrono::steady_clock;
    constexpr int framesForPictures = 3;  // asked for, taken, drawn
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    game.Wait(1000);

    const Clock::time_point start = Clock::now();
    screen.open();
    game.Frames(framesForPictures);
    state.counters["first"] =
        std::chrono::duration<double, std::milli>(Clock::now() - start).count();

    for (auto _ : state) {
        state.PauseTiming();
        screen.close();
        game.Frames();
        state.ResumeTiming();
        screen.open();
        game.Frames();
    }
}

void openScreen(benchmark::State& state, const Screen& screen) try {
    measure(state, screen);
} catch (const std::exception& failure) {
    state.SkipWithError(failure.what());
}

// Their number is fixed, since each trial would start the game anew.
[[maybe_unused]] const bool AreRegistered = [] {
    constexpr int openings = 30;
    for (const Screen& screen : AllScreens)
        benchmark::RegisterBenchmark(("openScreen/" + screen.layout).c_str(), openScreen, screen)
            ->Iterations(openings)
            ->Unit(benchmark::kMillisecond);
    return true;
}();

}  // namespace
