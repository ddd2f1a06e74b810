#pragma once
// The user interface on a real GL context, with files that each test writes for itself.
#include <functional>
#include <thread>

#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/IAdapter.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Picture.h"
#include "tests/GUI/Files.h"

namespace GUI {

// A window that is drawn by a function of the test.
class Canvas : public Window {
public:
    using Window::Window;
    std::function<void(GeometryBuffer&)> paint;
    float frame = 0;  // the space between the edges of the window and its children

private:
    Rect getUnclippedInnerRect_impl() const override {
        return getUnclippedOuterRect() + Rect(frame, frame, -frame, -frame);
    }
    void populateGeometryBuffer() override {
        if (paint) paint(getGeometryBuffer());
    }
};

// The display has 64 x 64 pixels, one for each logical unit. In the GL window, a border of 8 pixels
// surrounds the display.
class Screen : public Files {
protected:
    static constexpr int Side = 64, Border = 8;

    struct Adapter : IAdapter {
        int GetLogicWidth() override { return Side; }
        int GetLogicHeight() override { return Side; }
        int GetScreenWidth() override { return Side + 2 * Border; }
        int GetScreenHeight() override { return Side + 2 * Border; }
        int GetDisplayOffsetX() override { return Border; }
        int GetDisplayOffsetY() override { return Border; }
        int GetDisplayWidth() override { return Side; }
        int GetDisplayHeight() override { return Side; }
    };

    Screen() {
        System::create(*renderer, &provider, nullptr, nullptr, nullptr, "", "")
            .setAdapter(&adapter);
        renderer->setDisplaySize(Size(Side, Side));
        WindowFactoryManager::getSingleton().addFactory<Canvas>("Canvas");
        canvas =
            static_cast<Canvas*>(WindowManager::getSingleton().createWindow("Canvas", "sheet"));
        canvas->setArea({{0, 0}, {0, 0}, {1, 0}, {1, 0}});
        System::getSingleton().setGUISheet(canvas);
    }
    ~Screen() override {
        System::destroy();
        renderer.reset();
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    }

    // Draws a frame as the game does, and returns a picture of the display.
    platform::Picture frame() {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        System::getSingleton().renderGUI();
        ImagesetManager::getSingleton().UpdateTextureState();
        return capture();
    }
    static platform::Picture capture() {
        return platform::gl::capture({Border, Border, Side, Side});
    }
    // Draws frames until the condition is true. Returns false if that takes too long. The pauses
    // let the loader thread load what the frames need.
    template <class Condition> bool framesUntil(Condition condition) {
        for (int i = 0; i < 2000; ++i) {
            if (condition(frame())) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    // Returns the pixel as 0xRRGGBB.
    static uint32_t pixel(const platform::Picture& picture, int x, int y) {
        const uint8_t* at = &picture.pixels[(size_t(y) * picture.width + x) * 4];
        return at[0] << 16 | at[1] << 8 | at[2];
    }

    std::unique_ptr<platform::GlWindow> window = platform::GlWindow::create(
        "test", Side + 2 * Border, Side + 2 * Border, platform::GlWindow::Hidden);
    Adapter adapter;
    std::unique_ptr<Engine2DRenderer> renderer = Engine2DRenderer::bootstrapSystem();
    Canvas* canvas = nullptr;
};

}  // namespace GUI
