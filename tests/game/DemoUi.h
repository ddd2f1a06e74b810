/*
 * Sets up the game's interface on a hidden window of 640 x 960, with the demo's files mounted and
 * a clock that moves when told to. Construction prepares everything in order, and each frame()
 * then advances time, updates and draws.
 */
#pragma once
// The user interface of the game on the demo's resources, without the rest of the game.
#include "engine/EngineLayer.h"
#include "engine/IEngine.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "GUI/include/ImagesetManager.h"
#include "pfs/CMountManager.h"
#include "platform/Clock.h"
#include "platform/DesktopJava.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "util/StringCover.h"

class DemoUi {
public:
    DemoUi() {
        // The asset directory and the packages have to be in place before InitGameUI() at the end,
        // which works on the demo's resources.
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [] { return std::string(BINARY_DIR "/demo"); });
        packages.ParseMountElement(L"/knrp", s2ws(BINARY_DIR "/demo/artres"), L"", 0);
        packages.MountDevicesFromXML(L"/knrp/cfg/mount_ios.xml");
        platform::gl::setViewport({0, 0, 640, 960});
        g_adapter.init();
        CGameUImanager::CreateInstance();
        ui().InitGameUI();
    }
    // Runs before the members are destroyed, so the window and the engine layer still exist while
    // the interface is removed.
    ~DemoUi() { CGameUImanager::RemoveInstance(); }

    static CGameUImanager& ui() { return *CGameUImanager::GetInstance(); }

    void frame(double seconds = 0.02) {
        // The clock and Run() get the same step: 0.02 seconds are 20 milliseconds.
        clock.advance(seconds);
        ui().Run(0, int(seconds * 1000));
        ui().Draw();
        GUI::ImagesetManager::getSingleton().UpdateTextureState();
    }

protected:
    platform::ManualClock clock;
    platform::DesktopJava java;
    PFSX::CMountManager packages;
    std::unique_ptr<platform::GlWindow> window =
        platform::GlWindow::create("test", 640, 960, platform::GlWindow::Hidden);
    Vendrake::EngineLayer layer{Vendrake::GetEngine()};
};
