#pragma once
// Functions with which tests build layouts, listen to windows and tap.
#include <list>

#include "engine/core/EngineInput.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/DemoUi.h"
#include "tests/pfs/Sandbox.h"

class GameUi : public PFS::Sandbox, protected DemoUi {
protected:
    // Writes a layout for the test. `windows` is the XML inside its root element. From the first
    // call on, the demo's own layouts are not found any more.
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
        subscriptions.emplace_back(
            source->subscribeEvent(event, {&Counter::onEvent, &counters.back()}));
    }

    // Sends the messages of one tap, as the engine does.
    static void tap(int x, int y) {
        for (const unsigned message :
             {Vendrake::INPUT_TOUCH_BEGAN, Vendrake::INPUT_TOUCH_ENDED, Vendrake::INPUT_CLICK})
            ui().OnWindowsMessage(0, message, x, y);
    }

    struct Counter {
        int* value;
        bool onEvent(const GUI::EventArgs&) { return ++*value; }
    };
    std::list<Counter> counters;
    // The windows outlive the counters, so the subscriptions end with the test.
    std::list<GUI::Event::ScopedConnection> subscriptions;
};
