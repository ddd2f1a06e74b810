/*
 * Draws small window trees with a renderer that records quads, and checks which areas are drawn,
 * in what order, how they are clipped and how often geometry is built. The fixture registers a
 * window type that puts one image into its geometry and counts its builds. Its draw() sets this
 * shared count to zero, renders one frame and returns the recorded areas, so a test reads the
 * count after the frame in question and before the next. Some tests change or destroy windows from
 * event handlers in the middle of a frame.
 */
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

const Rect Dialog(100, 50, 400, 250);

// Draws one image over its whole area. `built` counts how often windows of this class build their
// geometry. A window named "broken" fails to do so.
class Picture : public Window {
public:
    using Window::Window;

    static inline int built = 0;

protected:
    void populateGeometryBuffer() override {
        ++built;
        const Image& image =
            ImagesetManager::getSingleton().get("component").getImage("CommonBack");
        // Thrown before the image is drawn, so the failing window adds no quad, though the attempt
        // is counted.
        if (getName() == "broken") throw std::runtime_error("no picture");
        // The image is placed relative to the window, which is why moving a window needs no new
        // geometry.
        image.draw(getGeometryBuffer(), Vector2(), getPixelSize(), nullptr);
    }
};

class WindowDrawingTest : public UserInterface {
protected:
    WindowDrawingTest() {
        WindowFactoryManager::getSingleton().addFactory<Picture>("Picture");
        ImagesetManager::getSingleton()
            .create("component", renderer.createTexture(Size(16, 16)))
            .defineImage("CommonBack", Rect(0, 0, 16, 16), {});
    }

    // Draws the next frame. Returns the drawn areas, from back to front.
    std::vector<Rect> draw() {
        Picture::built = 0;
        system().renderGUI();
        std::vector<Rect> areas;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads()) areas.push_back(quad.area);
        return areas;
    }
    using Areas = std::vector<Rect>;
};

TEST_F(WindowDrawingTest, DrawsTheVisibleTreeAndKeepsAStillOne) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    Window* button = make("button", dialog, Rect(250, 0, 350, 20), "Picture");
    Window* hidden = make("hidden", dialog, Rect(0, 0, 9, 9), "Picture");
    hidden->hide();
    // The button starts at (250, 0) in a dialog that starts at (100, 50), so it is drawn from
    // (350, 50). It ends at 450, past the dialog's right edge at 400, so clipping matters.
    const Areas all{Dialog, Rect(350, 50, 450, 70)};
    EXPECT_EQ(draw(), all);
    EXPECT_EQ(renderer.getQuads().back().clip, Dialog);
    EXPECT_EQ(Picture::built, 2);
    for (const bool clipped : {false, true}) {
        button->setClippedByParent(clipped);
        draw();
        EXPECT_EQ(renderer.getQuads().back().clip, clipped ? Dialog : Rect(0, 0, 1024, 768));
    }
    hidden->invalidate();
    EXPECT_EQ(draw(), all);
    EXPECT_EQ(Picture::built, 0);

    // When a window is moved, its geometry is not built again.
    dialog->setXPosition({0, 0});
    EXPECT_EQ(draw(), (Areas{Rect(0, 50, 300, 250), Rect(250, 50, 350, 70)}));
    EXPECT_EQ(Picture::built, 0);
    button->invalidate();
    draw();
    EXPECT_EQ(Picture::built, 2);
    button->setDrawIt(false);
    button->invalidate();
    EXPECT_EQ(draw().size(), 1u);
    hidden->show();
    EXPECT_EQ(draw().size(), 2u);
    dialog->OnShiedUI();
    EXPECT_EQ(draw(), Areas{});
    dialog->OnShowUI();
    // The dialog alone is left, since one child is hidden and the other still has its drawing
    // switched off from above.
    hidden->hide();
    EXPECT_EQ(draw().size(), 1u);
}

TEST_F(WindowDrawingTest, ANewOrderIsDrawnAtOnce) {
    const Rect left(0, 0, 20, 20), right(10, 0, 30, 20);
    make("left", sheet, left, "Picture");
    Window* window = make("right", sheet, right, "Picture");
    EXPECT_EQ(draw(), (Areas{left, right}));
    window->moveToBack();
    EXPECT_EQ(draw(), (Areas{right, left}));
}

TEST_F(WindowDrawingTest, AWindowIsBuiltAnewWhenItsStateChanges) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    // This frame uses up the build that a new window needs, so the count of 1 below belongs to the
    // change.
    draw();
    // The order counts: each entry starts from the state the one before has left, so that
    // deactivate() finds an active dialog and enable() a disabled one.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"active", [&] { dialog->activate(); }},
        {"no longer active", [&] { dialog->deactivate(); }},
        {"disabled", [&] { dialog->disable(); }},
        {"enabled", [&] { dialog->enable(); }}};
    for (const auto& [state, change] : changes) {
        change();
        draw();
        EXPECT_EQ(Picture::built, 1) << state;
    }
}

struct Invalidator {
    Window* window;
    int times = 1;

    bool onEvent(const EventArgs&) {
        // With 1, the first event invalidates the window and lowers the count to 0. Later events
        // only lower it further.
        if (times-- > 0) window->invalidate();
        return true;
    }
};

TEST_F(WindowDrawingTest, WhatIsInvalidatedWhileDrawingComesInTheNextFrame) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    Invalidator invalidator{dialog};
    dialog->subscribeEvent("EndRender", {&Invalidator::onEvent, &invalidator});
    // The first frame builds the new dialog, and at its end the handler invalidates it. That must
    // not get lost, so the second frame builds again. By then the handler does nothing, and the
    // third frame builds nothing.
    for (const int expected : {1, 1, 0}) {
        draw();
        EXPECT_EQ(Picture::built, expected);
    }
}

TEST_F(WindowDrawingTest, AWindowThatFailsLeavesTheOthers) {
    make("broken", sheet, Dialog, "Picture");
    make("whole", sheet, Dialog, "Picture");
    EXPECT_EQ(draw(), Areas{Dialog});
}

// A handler destroys the window at the end of its drawing. The next frame must not draw its
// geometry again.
TEST_F(WindowDrawingTest, AWindowMayGoWhileItIsDrawn) {
    struct Closer {
        bool onEvent(const EventArgs& e) {
            WindowManager::getSingleton().destroyWindow(
                static_cast<const WindowEventArgs&>(e).window);
            return true;
        }
    } closer;
    make("dialog", sheet, Dialog, "Picture")
        ->subscribeEvent("EndRender", {&Closer::onEvent, &closer});
    EXPECT_EQ(draw(), Areas{Dialog});
    EXPECT_EQ(draw(), Areas{});
}

TEST_F(WindowDrawingTest, ScaledWindowsAreDrawnThroughATexture) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    Window* button = make("button", dialog, Rect(10, 10, 20, 20), "Picture");
    button->setUsingAutoRenderingSurface(true);
    // No surface is asked for here: the scale makes the dialog take one by itself.
    dialog->setScale({0.5f, 0.5f, 1});
    ASSERT_TRUE(dialog->isUsingAutoRenderingSurface());
    EXPECT_EQ(draw(), Areas{Dialog});
    // The reference is kept over the moves below, so this same surface has to change its owner
    // each time.
    auto& surface = static_cast<RenderingWindow&>(*button->getRenderingSurface());
    EXPECT_EQ(&surface.getOwner(), dialog->getRenderingSurface());
    // The button's texture is drawn wherever the button lies.
    Window* panel = make("panel", sheet, Rect(0, 0, 50, 50));
    // The panel has no texture. A button inside it therefore belongs to the next surface further
    // up: the display's root while the panel lies in the sheet, and the dialog's while it lies in
    // the dialog.
    panel->addChildWindow(button);
    EXPECT_EQ(&surface.getOwner(), &renderer.getDefaultRenderingRoot());
    dialog->addChildWindow(panel);
    EXPECT_EQ(&surface.getOwner(), dialog->getRenderingSurface());
    sheet->addChildWindow(panel);
    EXPECT_EQ(&surface.getOwner(), &renderer.getDefaultRenderingRoot());
    dialog->addChildWindow(button);
    EXPECT_EQ(&surface.getOwner(), dialog->getRenderingSurface());
    EXPECT_EQ(draw(), Areas{Dialog});
    dialog->setSize({{0, 200}, {0, 150}});
    EXPECT_EQ(draw(), Areas{Rect(100, 50, 300, 200)});
    dialog->setSize({{0, 300}, {0, 200}});

    // What moves in a texture is drawn into it anew.
    Window* label = make("label", dialog, Rect(0, 0, 9, 9), "Picture");
    for (const int expected : {3, 0}) {
        draw();
        EXPECT_EQ(Picture::built, expected);
    }
    // In the first test a move costs no build. Here the dialog's texture still shows the label at
    // its old place, so something has to be built.
    label->setXPosition({0, 9});
    draw();
    EXPECT_GT(Picture::built, 0);
    windows().destroyWindow(label);

    dialog->setUsingAutoRenderingSurface(false);
    EXPECT_EQ(draw(), (Areas{Dialog, Rect(110, 60, 120, 70)}));
    windows().destroyWindow(dialog);
    EXPECT_EQ(draw(), Areas{});
}

TEST_F(WindowDrawingTest, AWindowMayLoseItsTextureWhileItIsDrawn) {
    for (const String event : {"StartRender", "EndRender"}) {
        Window* dialog = make("dialog", sheet, Dialog, "Picture");
        Window* button = make("button", dialog, Rect(10, 10, 20, 20), "Picture");
        dialog->setUsingAutoRenderingSurface(true);
        button->subscribeEvent(
            event, +[](const EventArgs& e) {
                static_cast<const WindowEventArgs&>(e)
                    .window->getParent()
                    ->setUsingAutoRenderingSurface(false);
                return true;
            });
        draw();
        // The frame in which the surface goes is not judged. In the one after it, both windows
        // have to be drawn straight to the display.
        EXPECT_EQ(draw(), (Areas{Dialog, Rect(110, 60, 120, 70)})) << event;
        windows().destroyWindow(dialog);
        draw();
    }
}

TEST_F(WindowDrawingTest, WithoutTexturesAWindowIsDrawnAsItIsAndMayAskAgain) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    renderer.hasTargets = false;
    dialog->setScale({0.5f, 0.5f, 1});
    EXPECT_FALSE(dialog->isUsingAutoRenderingSurface());
    EXPECT_EQ(draw(), Areas{Dialog});
    renderer.hasTargets = true;
    // The window asks anew now that textures are available. The scale was set before the surface
    // existed and has to be handed on to it.
    dialog->setUsingAutoRenderingSurface(true);
    ASSERT_TRUE(dialog->getRenderingSurface());
    EXPECT_EQ(static_cast<RenderingWindow*>(dialog->getRenderingSurface())->getScale(),
              Vector3(0.5f, 0.5f, 1));

    const Rect tooLarge(0, 0, 5000, 100);
    dialog->setMaxSize({{0, 5000}, {0, 100}});
    dialog->setArea({{0, 0}, {0, 0}, {0, 5000}, {0, 100}});
    EXPECT_FALSE(dialog->isUsingAutoRenderingSurface());
    EXPECT_EQ(draw(), Areas{tooLarge});
    dialog->setUsingAutoRenderingSurface(true);
    EXPECT_FALSE(dialog->isUsingAutoRenderingSurface());
}

TEST_F(WindowDrawingTest, AModalWindowCoversTheDisplayBehindIt) {
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    const Rect display(0, 0, 1024, 768);
    dialog->activate();
    EXPECT_EQ(draw(), Areas{Dialog});
    dialog->setModalState(true);
    EXPECT_EQ(draw(), (Areas{display, Dialog}));
    // The backdrop must keep covering the display when the dialog moves, be it by position or by
    // alignment.
    dialog->setXPosition({0, 0});
    EXPECT_EQ(draw().front(), display);
    dialog->setHorizontalAlignment(HorizontalAlignment::Centre);
    EXPECT_EQ(draw().front(), display);
    dialog->setModalState(false);
    EXPECT_EQ(draw().size(), 1u);
}

TEST_F(WindowDrawingTest, TheBackdropFadesWithAModalWindowButIsThereBeforeOneThatSlidesIn) {
    const auto shade = [this] {
        draw();
        return renderer.getQuads().front().topLeftARGB >> 24;
    };
    Window* dialog = make("dialog", sheet, Dialog, "Picture");
    dialog->setModalState(true);
    // An alpha of 0 makes the backdrop vanish with the dialog. Once a slide has begun, the
    // backdrop is opaque although no time pulse has moved the dialog yet.
    dialog->setAlpha(0);
    EXPECT_EQ(shade(), 0u);
    dialog->setProperty("CreateEffectType", "Right");
    dialog->BeginCreateEffect();
    EXPECT_EQ(shade(), 255u);
}

TEST_F(WindowDrawingTest, TheBackdropStaysWhileTheModalWindowIsCarriedAlong) {
    Window* dialog = make("dialog", sheet, Dialog);
    make("question", dialog, Rect(10, 10, 90, 90), "Picture")->setModalState(true);
    draw();
    // The modal child keeps its place within the dialog but moves on the display, and the backdrop
    // must not go along.
    dialog->setXPosition({0, 0});
    EXPECT_EQ(draw().front(), Rect(0, 0, 1024, 768));
}

TEST_F(WindowDrawingTest, AlphaIsInheritedUnlessSwitchedOff) {
    Window* dialog = make("dialog", sheet, Dialog);
    Window* button = make("button", dialog, Dialog);
    log.listen(button, {"AlphaChanged", "InheritAlphaChanged"});
    dialog->setAlpha(0.5f);
    button->setAlpha(0.5f);
    EXPECT_EQ(button->getEffectiveAlpha(), 0.25f);
    // The button reports twice: once for the dialog's alpha, which it inherits, and once for its
    // own.
    EXPECT_EQ(log.take(), "button:AlphaChanged button:AlphaChanged");
    button->setInheritsAlpha(false);
    // Without the dialog's share the effective alpha rises from 0.25 to 0.5, which is a change of
    // alpha too.
    EXPECT_EQ(log.take(), "button:InheritAlphaChanged button:AlphaChanged");
    dialog->setAlpha(7);
    EXPECT_EQ(dialog->getAlpha(), 1);
    EXPECT_EQ(log.take(), "");
}

}  // namespace
}  // namespace GUI
