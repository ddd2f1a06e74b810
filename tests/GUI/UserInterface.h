#pragma once
// The user interface without a screen. It has a root window, `sheet`, and a clock that only moves
// when a test advances it.
//
// The fixtures here and in elements/, and what they are for. Each extends the one around it and has
// a header of its name.
//
//     UserInterface       windows, touches and events
//       Writing           texts in a font with characters of one size
//         Widgets         what a widget does; its look draws nothing
//           RichText      rich edit boxes
//         Skins           what a widget draws
//           Lists         lists and trees
//             AllWidgets  all types of widgets
//     Files               files of the test, and the log
//       Fonts             texts in real fonts, without a screen
//       Screen            pixels, on a real GL context
#include <gtest/gtest.h>

#include <list>
#include <sstream>

#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Clock.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {

// Records the events that it is subscribed to, as "name:event name:event".
class EventLog {
public:
    void listen(Window* window, const std::vector<String>& events) {
        listen(*window, window->getName(), events);
    }
    void listen(EventSet& set, const String& name, const std::vector<String>& events) {
        for (const String& event : events) {
            Entry& entry = d_entries.emplace_back(Entry{this, name + ":" + event});
            entry.connection = set.subscribeEvent(event, {&Entry::onEvent, &entry});
        }
    }
    std::string take() {
        std::string heard;
        heard.swap(d_heard);
        return heard;
    }

private:
    struct Entry {
        EventLog* log;
        String text;
        Event::ScopedConnection connection = {};

        bool onEvent(const EventArgs&) {
            log->d_heard += (log->d_heard.empty() ? "" : " ") + std::string(text.c_str());
            return true;
        }
    };

    std::list<Entry> d_entries;
    std::string d_heard;
};

class UserInterface : public testing::Test {
protected:
    struct Renderer : RecordingRenderer {
        using RecordingRenderer::RecordingRenderer;
        TextureTarget* createTextureTarget() override {
            return hasTargets ? RecordingRenderer::createTextureTarget() : nullptr;
        }
        bool hasTargets = true;
    };

    explicit UserInterface(const Size& display = Size(1024, 768)) : renderer(display) {
        System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
        sheet = make("sheet", nullptr, {{0, 0}, {0, 0}, {1, 0}, {1, 0}});
        system().setGUISheet(sheet);
    }
    ~UserInterface() override { System::destroy(); }

    static System& system() { return System::getSingleton(); }
    static WindowManager& windows() { return WindowManager::getSingleton(); }

    static Window* make(const String& name, Window* parent, const URect& area,
                        const String& type = "DefaultWindow") {
        Window* const window = windows().createWindow(type, name);
        window->setArea(area);
        if (parent) parent->addChildWindow(window);
        return window;
    }
    // The area is relative to the parent, in pixels.
    static Window* make(const String& name, Window* parent, const Rect& area,
                        const String& type = "DefaultWindow") {
        return make(name, parent,
                    URect({0, area.d_left}, {0, area.d_top}, {0, area.d_right}, {0, area.d_bottom}),
                    type);
    }

    static std::string layoutOf(const Window& window) {
        std::ostringstream xml;
        windows().writeWindowLayoutToStream(window, xml);
        return xml.str();
    }
    // Records the sounds that are played from now on.
    static std::string& recordSounds() {
        static std::string sounds;
        sounds.clear();
        system().d_PlayUISoundFunc = [](const String& sound) { sounds += sound.c_str(); };
        return sounds;
    }

    // --- The finger
    static bool press(float x, float y, MouseButton button = LeftButton) {
        system().injectMousePosition(x, y);
        return system().injectMouseButtonDown(button);
    }
    static bool release(float x, float y, MouseButton button = LeftButton) {
        system().injectMousePosition(x, y);
        return system().injectMouseButtonUp(button);
    }
    static void tap(float x, float y, MouseButton button = LeftButton) {
        press(x, y, button);
        release(x, y, button);
    }
    static void slide(float x, float y) {
        const Vector2 from = MouseCursor::getSingleton().getPosition();
        system().injectMouseMove(x - from.d_x, y - from.d_y);
    }

    platform::ManualClock clock;
    Renderer renderer;
    EventLog log;
    Window* sheet = nullptr;
};

}  // namespace GUI
