#pragma once
// The user interface of the game on the demo's resources, without the rest of the game.
#include <gtest/gtest.h>

#include <list>

#include "engine/EngineInput.h"
#include "engine/EngineLayer.h"
#include "engine/IEngine.h"
#include "game/shell/CGameUImanager.h"
#include "game/shell/CResolutionAdapter.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "pfs/CMountManager.h"
#include "platform/Clock.h"
#include "platform/DesktopJava.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "tests/pfs/Sandbox.h"
#include "util/StringCover.h"

class GameUi : public PFS::Sandbox {
protected:
    GameUi() {
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [] { return std::string(BINARY_DIR "/demo"); });
        packages.ParseMountElement(L"/knrp", s2ws(BINARY_DIR "/demo/artres"), L"", 0);
        packages.MountDevicesFromXML(L"/knrp/cfg/mount_ios.xml");
        platform::gl::setViewport({0, 0, 640, 960});
        g_adapter.init();
        CGameUImanager::CreateInstance();
        EXPECT_TRUE(ui().InitGameUI());
    }
    ~GameUi() override { CGameUImanager::RemoveInstance(); }

    static CGameUImanager& ui() { return *CGameUImanager::GetInstance(); }
    // A layout of the test's own, whose XML stands between the layout's tags. From then on, those
    // of the demo are not found.
    void write(const std::string& layout, const std::string& windows) {
        if (mounts.empty()) {
            Mount(L"/screens", Native());
            GUI::System::getSingleton().getResourceProvider()->setResourceGroupDirectory(
                "layouts", "/screens/");
        }
        WriteDisk(layout, "<GUILayout>" + windows + "</GUILayout>");
    }
    static GUI::Window* find(const GUI::String& name) {
        return GUI::WindowManager::getSingleton().findWindow(name);
    }

    static GUI::Window* add(const GUI::String& type, const GUI::String& name,
                            const GUI::Rect& area) {
        GUI::Window* const window = GUI::WindowManager::getSingleton().createWindow(type, name);
        window->setArea({0, area.d_left}, {0, area.d_top}, {0, area.getWidth()},
                        {0, area.getHeight()});
        window->setDisplaySizeChangePosEnabled(false);
        ui().AddWndToRootWindow(window);
        return window;
    }
    void count(GUI::EventSet* source, const GUI::String& event, int& counter) {
        counters.push_back({&counter});
        source->subscribeEvent(event, {&Counter::onEvent, &counters.back()});
    }

    // The messages of one touch, as the engine sends them.
    static void tap(int x, int y) {
        for (const unsigned message :
             {Vendrake::INPUT_TOUCH_BEGAN, Vendrake::INPUT_TOUCH_ENDED, Vendrake::INPUT_CLICK})
            ui().OnWindowsMessage(0, message, x, y);
    }

    void frame(double seconds = 0.02) {
        clock.advance(seconds);
        ui().Run(0, int(seconds * 1000));
        ui().Draw();
        GUI::ImagesetManager::getSingleton().UpdateTextureState();
    }

    struct Counter {
        int* value;
        bool onEvent(const GUI::EventArgs&) { return ++*value; }
    };
    std::list<Counter> counters;
    platform::ManualClock clock;
    platform::DesktopJava java;
    PFSX::CMountManager packages;
    std::unique_ptr<platform::GlWindow> window =
        platform::GlWindow::create("test", 640, 960, platform::GlWindow::Hidden);
    Vendrake::EngineLayer layer{Vendrake::GetEngine()};
};
