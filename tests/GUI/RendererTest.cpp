/*
 * Draws windows and geometry with the real renderer and checks the pixels that come out. In the
 * usual pattern, a test gives a Canvas a `paint` function, calls frame() and compares single
 * pixels or whole pictures. Pictures from files are loaded by another thread, so a test either
 * waits with framesUntil() or stops that thread with holdLoader() to see what is shown meanwhile.
 * Textures made from memory are ready at once and serve as the contrast. A `paint` function runs
 * again after invalidate(), so changed content needs that call.
 */
#include <gmock/gmock.h>

#include <future>
#include <random>

#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/elements/DragContainer.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/Texture.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"
#include "GUI/src/RendererModules/Engine2D/ReleasedPictures.h"
#include "platform/Clock.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"
#include "tests/GUI/Screen.h"
#include "tests/platform/Uploads.h"

namespace GUI {
namespace {

// Colours with alpha in the highest byte. pixel() returns its colour without alpha, so Green is
// compared with 0x00FF00.
constexpr uint32_t Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, White = 0xFFFFFFFF;

// Returns an imageset whose image "all" is a single pixel.
Imageset& makeDot(Renderer& renderer, uint32_t argb) {
    Texture& texture = renderer.createTexture();
    // The data comes from memory and not through the loader, so the image can be drawn in the very
    // next frame. Stretched over any area, its one pixel gives an even colour.
    texture.loadFromMemory(&argb, sizeof(argb), Size(1, 1), Texture::Rgba);
    Imageset& images = ImagesetManager::getSingleton().create("dot", texture);
    images.defineImage("all", Rect(0, 0, 1, 1), Vector2());
    return images;
}

// The loader thread loads nothing until `end` is set.
void holdLoader(std::promise<void>& end) {
    struct Obstacle : ITask {
        explicit Obstacle(std::future<void> end) : end(std::move(end)) {}
        // Blocks the thread that runs the task. Destroying the promise ends the wait too, so a
        // test that stops early does not block the loader for good.
        void Run() override { end.wait(); }
        std::future<void> end;
    };
    // Tasks that are queued later have to wait behind this one.
    CGUITaskManager::getSingleton().QueueTask(std::make_unique<Obstacle>(end.get_future()));
}

Canvas* addCanvas(Window& parent, const String& name, float x, float y, float width, float height) {
    auto* const window =
        static_cast<Canvas*>(WindowManager::getSingleton().createWindow("Canvas", name));
    parent.addChildWindow(window);
    // The relative parts are 0, so the numbers are pixels within the parent's content.
    window->setArea({0, x}, {0, y}, {0, width}, {0, height});
    return window;
}

// Makes an imageset that is named after its file. The area of 1 by 1 is the whole picture for the
// files of one pixel that the tests write.
const Image& imageOf(const char* file) {
    Imageset& set = ImagesetManager::getSingleton().createFromImageFile(file, file);
    set.defineImage("all", Rect(0, 0, 1, 1), Vector2());
    return set.getImage("all");
}

std::function<void(GeometryBuffer&)> square(const Image& image, float side) {
    // The image is captured by reference, so it must live as long as the function is used. Images
    // in an imageset do.
    return [&image, side](GeometryBuffer& buffer) {
        image.draw(buffer, Rect(0, 0, side, side), nullptr, ColourRect(White));
    };
}

TEST_F(Screen, APictureComesFromItsFileAndGoesWhenItIsNotDrawn) {
    // The upper row is red, red, green, green and the lower one blue, blue, white, white.
    WriteDisk("signs.tga", tga(4, 2, {Red, Red, Green, Green, Blue, Blue, White, White}));
    // The imageset writes the file's name with a capital S, while the file has a small one. It has
    // to be found nevertheless.
    WriteDisk("signs.imageset", R"(<Imageset Name="signs" Imagefile="Signs.tga">
        <Image Name="all" Width="4" Height="2"/>
        <Image Name="green" XPos="2" Width="2" Height="1" XOffset="1"/></Imageset>)");
    const Imageset& signs = ImagesetManager::getSingleton().create("signs.imageset");
    const Rect clip(0, 0, 64, 15);
    canvas->paint = [&](GeometryBuffer& buffer) {
        // Four by two pixels are stretched to 40 by 20. So red reaches from 10 to 30 and green
        // from there to 50, and the lower row begins at y = 20.
        signs.getImage("all").draw(buffer, Rect(10, 10, 50, 30), nullptr, ColourRect(White));
        // The image is 2 wide and drawn 8 wide, so its offset of 1 grows to 4 as well: 0, 5 stays
        // empty and 5, 5 is covered. Row 14 is the last one inside `clip`.
        signs.getImage("green").draw(buffer, Vector2(0, 0), Size(8, 30), &clip,
                                     ColourRect(0xFF008000));
    };
    platform::Picture seen;
    ASSERT_TRUE(framesUntil([&](const platform::Picture& now) {
        // framesUntil() only tells whether the condition came true, so the picture is kept here
        // for the checks below.
        seen = now;
        return pixel(now, 20, 12) != 0;
    }));
    const struct {
        int x, y;
        uint32_t color;
    } cases[] = {{12, 12, 0xFF0000}, {48, 12, 0x00FF00}, {12, 28, 0x0000FF}, {48, 28, 0xFFFFFF},
                 {9, 12, 0},         {50, 12, 0},        {12, 30, 0},        {0, 5, 0},
                 {5, 5, 0x008000},   {8, 14, 0x008000},  {8, 15, 0}};
    for (const auto& c : cases) EXPECT_EQ(pixel(seen, c.x, c.y), c.color) << c.x << ", " << c.y;

    canvas->hide();
    frame();
    // One frame without the picture is enough to release its texture.
    EXPECT_EQ(signs.getTexture(), nullptr);

    // Without automatic loading, the imageset keeps its texture although nothing draws it.
    ImagesetManager::getSingleton().get("signs").setAutoLoadTexture(false);
    canvas->show();
    frame();
    canvas->hide();
    frame();
    EXPECT_NE(signs.getTexture(), nullptr);
}

TEST_F(Screen, TheDisplayMayHaveOneRowMoreAboveThanBelow) {
    // A display with an odd height cannot be centred exactly in the even height of the window.
    struct : Adapter {
        int GetLogicHeight() override { return Side - 1; }
        int GetDisplayHeight() override { return Side - 1; }
    } oddAdapter;
    System::getSingleton().setAdapter(&oddAdapter);
    WriteDisk("green.tga", tga(1, 1, {Green}));
    canvas->paint = square(imageOf("green.tga"), Side);
    platform::Picture seen;
    EXPECT_TRUE(framesUntil([&](const platform::Picture& now) {
        seen = now;
        return pixel(now, 9, 9) != 0;
    }));
    // The spare row lies at the top: row 0 is empty, and the picture fills rows 1 to Side - 1.
    EXPECT_EQ(pixel(seen, 9, 0), 0u);
    EXPECT_EQ(pixel(seen, 9, 1), 0x00FF00u);
    EXPECT_EQ(pixel(seen, 9, Side - 1), 0x00FF00u);
    // The system holds a pointer to the adapter, and `oddAdapter` ends with this test.
    System::getSingleton().setAdapter(&adapter);
}

// The game's display may be as large as the window. Then setDisplaySize() changes nothing.
TEST_F(Screen, TheDisplayFillsTheWindowAtFirst) {
    // The fixture's system is replaced by a fresh one, on which setDisplaySize() has not been
    // called.
    System::destroy();
    const auto fresh = Engine2DRenderer::bootstrapSystem();
    const Size whole(Side + 2 * Border, Side + 2 * Border);
    EXPECT_EQ(fresh->getDisplaySize(), whole);
    EXPECT_EQ(fresh->getDefaultRenderingRoot().getRenderTarget().getArea(), Rect({}, whole));
}

TEST_F(Screen, AReleasedTextureIsNotDrawn) {
    Texture& texture = renderer->createTexture(Size(4, 8));
    EXPECT_EQ(texture.getSize(), Size(4, 8));
    renderer->MarkRenderTexture(&texture);
    EXPECT_TRUE(renderer->isTextureRender(&texture));
    renderer->ReleaseTexture(&texture);
    // The texture itself is gone by now. Its address merely serves as a key here and is not
    // followed.
    EXPECT_FALSE(renderer->isTextureRender(&texture));
}

TEST_F(Screen, SizesAreRoundedUpToPowersOfTwo) {
    // The fraction is dropped first, so 4.9 counts as 4. Zero and negative sizes give 2, and huge
    // ones end at 2 to the power of 32.
    const std::pair<float, float> cases[] = {{0, 2}, {1, 1},  {3, 4},          {4.9f, 4},
                                             {5, 8}, {-1, 2}, {1e20f, 0x1p32f}};
    for (const auto& [size, rounded] : cases)
        EXPECT_EQ(Engine2DRenderer::getSizeNextPOT(size), rounded) << size;
    // The longer side decides for both: 100 needs 128, and 30 gets the same instead of 32.
    EXPECT_EQ(renderer->getAdjustedSize({100, 30}), Size(128, 128));
}

TEST_F(Screen, PicturesComeBackAfterALostContext) {
    WriteDisk("green.tga", tga(1, 1, {Green}));
    canvas->paint = square(imageOf("green.tga"), Side);
    const auto isGreen = [](const platform::Picture& now) { return pixel(now, 9, 9) == 0x00FF00; };
    ASSERT_TRUE(framesUntil(isGreen));
    ASSERT_TRUE(window->loseContext());
    // A single frame() and no framesUntil(): the first frame after the loss has to be complete
    // already.
    EXPECT_TRUE(isGreen(frame()));
}

// A picture that is shown again soon is there at once, without loading its file. The file is loaded
// again if the picture may have changed or was lost.
TEST_F(Screen, APictureThatReturnsSoonIsThereAtOnceUnlessItMayBeAnother) {
    // Time passes only when the test says so, so a slow machine cannot make a picture too old.
    platform::ManualClock clock;
    const auto write = [&](uint32_t colour) { WriteDisk("sign.tga", tga(1, 1, {colour})); };
    write(Green);
    Imageset& set = ImagesetManager::getSingleton().createFromImageFile("sign", "sign.tga");
    set.defineImage("all", Rect(0, 0, 1, 1), Vector2());
    canvas->paint = [&](GeometryBuffer& buffer) {
        set.getImage("all").draw(buffer, Rect(0, 0, Side, Side), nullptr, ColourRect(White));
    };
    const auto showUntil = [&](uint32_t colour) {
        canvas->show();
        return framesUntil(
            [&](const platform::Picture& now) { return pixel(now, 9, 9) == colour; });
    };
    // The frame is needed, because the texture is released when a frame is drawn without it.
    const auto hide = [&] {
        canvas->hide();
        frame();
    };
    ASSERT_TRUE(showUntil(0x00FF00));
    const struct {
        const char* meanwhile;
        // Runs while the picture is hidden. A `first` of 0 means that the kept texture must not be
        // used and the file has to be loaded again.
        std::function<void()> happens;
        // the colours in the first frame (0: nothing is drawn yet) and in the end
        uint32_t first, last;
    } cases[] = {
        {"nothing", [] {}, 0x00FF00, 0x00FF00},
        {"the context is lost", [&] { window->loseContext(); }, 0, 0x00FF00},
        {"half a minute passes", [&] { clock.advance(30), frame(); }, 0, 0x00FF00},
        {"another picture is drawn over it",
         [&] {
             canvas->show();
             frame();
             // The texture can be reached only while the picture is shown. It now holds red, which
             // is not in the file, so it must not come back after hiding.
             set.getTexture()->updataFromMemory(&Red, Size(1, 1), Rect(0, 0, 1, 1), Texture::Rgba);
             hide();
         },
         0, 0x00FF00},
        {"the file changes", [&] { write(Blue); }, 0, 0x0000FF},
    };
    // Each case begins with the picture shown, as the case before leaves it. The changed file
    // comes last because it stays blue.
    for (const auto& c : cases) {
        hide();
        c.happens();
        canvas->show();
        EXPECT_EQ(pixel(frame(), 9, 9), c.first) << c.meanwhile;
        EXPECT_TRUE(showUntil(c.last)) << c.meanwhile;
    }
}

TEST_F(Screen, TheOldestOfTooManyReleasedPicturesGoes) {
    ReleasedPictures released;
    for (const wchar_t* file : {L"1", L"2", L"3", L"4", L"5"})  // 4 MB each; 16 MB are kept
        released.put({file, {}}, platform::Texture::create({{}, 1024, 1024, {}, {}}));
    // Five pictures take 20 MB. Dropping the first one leaves exactly the 16 MB that may stay, so
    // the second is still there.
    released.removeOld();
    EXPECT_EQ(released.take({L"1", {}}), nullptr);
    EXPECT_NE(released.take({L"2", {}}), nullptr);
}

// The root window is removed while one of its textures is still being loaded, or after the graphics
// processor has lost its memory. Nothing of it may stay on the display.
TEST_F(Screen, NothingIsLeftOfASheetThatIsGone) {
    WriteDisk("late.tga", tga(1, 1, {Green}));
    const Image& late = imageOf("late.tga");
    Imageset& ready = makeDot(*renderer, Red);
    for (const bool contextLost : {false, true}) {
        canvas->paint = [&](GeometryBuffer& buffer) {
            // `ready` covers the whole display and can be drawn at once. `late` lies within the
            // first 9 pixels, so the place 20, 20 depends on `ready` alone.
            ready.getImage("all").draw(buffer, Rect(0, 0, Side, Side), nullptr, ColourRect(White));
            if (!contextLost) late.draw(buffer, Rect(0, 0, 9, 9), nullptr, ColourRect(White));
        };
        // The round before has removed the sheet, so it is set again.
        System::getSingleton().setGUISheet(canvas);
        EXPECT_NE(pixel(frame(), 20, 20), 0u);
        // The context is lost in the second round only, because the first operand ends the
        // evaluation in the first round.
        ASSERT_TRUE(!contextLost || window->loseContext());
        System::getSingleton().setGUISheet(nullptr);
        EXPECT_EQ(pixel(frame(), 20, 20), 0u);
    }
}

TEST_F(Screen, AMissingOrBrokenPictureIsLoggedOnceAndNothingElseSuffers) {
    WriteDisk("good.tga", tga(1, 1, {Green}));
    // Long enough that reading the header succeeds, so the failure comes from the content.
    WriteDisk("broken.tga", "no picture at all, but long enough for a header");
    std::vector<const Image*> images;
    for (const char* file : {"missing.tga", "broken.tga", "good.tga"})
        images.push_back(&imageOf(file));
    canvas->paint = [&](GeometryBuffer& buffer) {
        // Each picture begins one pixel further to the right. The good one is drawn last and
        // covers 9, 9, whatever became of the others.
        for (size_t i = 0; i < images.size(); ++i)
            images[i]->draw(buffer, Rect(float(i), 0, Side, Side), nullptr, ColourRect(White));
    };
    ASSERT_TRUE(framesUntil([&](const platform::Picture& now) { return pixel(now, 9, 9) != 0; }));
    for (int i = 0; i < 3; ++i) {
        // Painting anew asks for all three pictures again, which gives a failed one the chance to
        // be loaded and logged twice.
        canvas->invalidate();
        EXPECT_EQ(pixel(frame(), 9, 9), 0x00FF00u);
    }
    // The loader takes its pictures from left to right. So once the last one is there, it would
    // have read the broken one again.
    WriteDisk("last.tga", tga(1, 1, {Blue}));
    images.push_back(&imageOf("last.tga"));
    canvas->invalidate();
    ASSERT_TRUE(
        framesUntil([&](const platform::Picture& now) { return pixel(now, 9, 9) == 0x0000FF; }));
    EXPECT_EQ(log.countOf("failed to load image 'missing.tga'"), 1u);
    EXPECT_EQ(log.countOf("failed to load image 'broken.tga'"), 1u);
}

// The rows of the data have 15 bytes, while GL by default expects a multiple of 4. The area to
// replace reaches beyond the data; the part beyond it is ignored.
TEST_F(Screen, APartOfATextureIsReplaced) {
    constexpr int Width = 5, Height = 3;
    const auto filled = [](uint8_t value) {
        return std::vector<uint8_t>(Width * Height * 3, value);
    };
    Texture& texture = renderer->createTexture();
    const Size size(Width, Height);
    // An empty area stands for the whole texture, which gets its size from this call.
    texture.updataFromMemory(filled(10).data(), size, Rect(), Texture::Rgb);
    // Columns 1 to 3 are replaced, and rows 1 and 2, since the data ends after row 2. The rest
    // keeps the value 10, which is 0x0A; 20 is 0x14.
    texture.updataFromMemory(filled(20).data(), size, Rect(1, 1, 4, 99), Texture::Rgb);
    Imageset& set = ImagesetManager::getSingleton().create("texture", texture);
    set.defineImage("all", Rect({}, size), Vector2());
    canvas->paint = [&](GeometryBuffer& buffer) {
        set.getImage("all").draw(buffer, Vector2(0, 0), nullptr);
    };
    const platform::Picture seen = frame();
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            EXPECT_EQ(pixel(seen, x, y), y > 0 && x > 0 && x < 4 ? 0x141414u : 0x0A0A0Au)
                << x << ", " << y;
}

// updataFromMemory() is not told how many bytes the data has. So it accepts only uncompressed
// formats.
TEST_F(Screen, APartOfATextureIsNoCompressedPicture) {
    // A new texture and one that has a size already must both refuse. The data is an empty string
    // while the size claims 2000 by 2000, so the exception has to come before any pixel is read.
    for (Texture* texture : {&renderer->createTexture(), &renderer->createTexture(Size(4, 4))})
        for (const auto format : {Texture::Pvrtc4, Texture::Dxt5, Texture::NoFormat})
            EXPECT_THROW(texture->updataFromMemory("", Size(2000, 2000), Rect(), format),
                         RendererException);
}

// A window with a surface of its own is first drawn into a texture. The screen has to look the same
// as without the surface.
TEST_F(Screen, AWindowWithASurfaceOfItsOwnLooksTheSame) {
    // Four different corners, so that a picture that is turned or mirrored on its way through the
    // texture is noticed.
    WriteDisk("signs.tga", tga(2, 2, {Red, Green, Blue, White}));
    Imageset& signs = ImagesetManager::getSingleton().createFromImageFile("signs", "signs.tga");
    signs.defineImage("all", Rect(0, 0, 2, 2), Vector2());
    Canvas* const sign = addCanvas(*canvas, "sign", 11, 7, 30, 40);
    sign->frame = 3;
    // Its place counts from inside the sign's frame: 11 + 3 + 5 = 19 and 7 + 3 + 10 = 20 on the
    // display.
    Canvas* const label = addCanvas(*sign, "label", 5, 10, 9, 8);
    for (Canvas* const each : {sign, label})
        each->paint = [&signs, each](GeometryBuffer& buffer) {
            signs.getImage("all").draw(buffer, Rect({}, each->getPixelSize()), nullptr,
                                       ColourRect(White));
        };
    platform::Picture plain;
    ASSERT_TRUE(framesUntil([&](const platform::Picture& now) {
        plain = now;
        return pixel(now, 20, 20) != 0;
    }));
    sign->setUsingAutoRenderingSurface(true);
    // Once the sign is drawn into its surface, the frames show only the surface's texture. The
    // sign's images must stay loaded meanwhile, because they are needed again when the window
    // changes.
    platform::ManualClock clock;
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(frame().pixels, plain.pixels);
        // A minute is longer than a released picture is kept. If the sign's images were released,
        // they could not be drawn at once after invalidate().
        clock.advance(60);
    }
    sign->invalidate();
    EXPECT_EQ(frame().pixels, plain.pixels);
    // Now one surface lies within another: the label is drawn into its texture, and that into the
    // sign's.
    label->setUsingAutoRenderingSurface(true);
    EXPECT_EQ(frame().pixels, plain.pixels);
    // A part may change while it is hidden. The sign must stay, and the part is drawn once it is
    // shown.
    label->hide();
    const platform::Picture unlabelled = frame();
    // Makes sure that the label can be seen at all. Otherwise the comparisons after hiding and
    // showing it would prove nothing.
    EXPECT_NE(unlabelled.pixels, plain.pixels);
    label->invalidate();
    EXPECT_EQ(frame().pixels, unlabelled.pixels);
    label->show();
    EXPECT_EQ(frame().pixels, plain.pixels);
    label->setUsingAutoRenderingSurface(false);
    // The label has no surface now, so moving it has to change the sign's texture.
    label->setPosition({{0, 8}, {0, 2}});
    const platform::Picture moved = frame();
    EXPECT_NE(moved.pixels, plain.pixels);
    auto& surface = static_cast<RenderingWindow&>(*sign->getRenderingSurface());
    // The GL name is read while the surface exists, because the surface takes its texture along
    // when it goes.
    const GLuint name = static_cast<Engine2DTexture&>(surface.getTextureTarget().getTexture())
                            .getEngineTexture()
                            ->name();
    EXPECT_TRUE(glIsTexture(name));
    const auto countBuffers = [] {
        int count = 0;
        // Tries the names from 1 to 99, which is enough for the few buffers here.
        for (GLuint buffer = 1; buffer < 100; ++buffer) count += glIsBuffer(buffer);
        return count;
    };
    const int buffers = countBuffers();
    sign->setUsingAutoRenderingSurface(false);
    EXPECT_EQ(frame().pixels, moved.pixels);
    EXPECT_FALSE(glIsTexture(name)) << "its memory is free again";
    // The surface had one vertex buffer to show its texture, and that is gone too.
    EXPECT_EQ(countBuffers(), buffers - 1);
    sign->setUsingAutoRenderingSurface(true);
    // After a rotation by 180 degrees, opposite corners have changed places.
    sign->setRotation(Vector3(0, 0, 180));
    const platform::Picture turned = frame();
    // The sign covers 11 to 41 and 7 to 47. Its lower right corner is white and now appears at the
    // upper left; the red one has gone to the lower right.
    EXPECT_EQ(pixel(turned, 12, 8), 0xFFFFFFu);
    EXPECT_EQ(pixel(turned, 39, 45), 0xFF0000u);
    sign->setScale({0.5f, 0.5f, 1});
    sign->setArea({0, 13}, {0, 9}, {0, 24}, {0, 36});
    const platform::Picture small = frame();
    // The area is 24 by 36 at 13, 9, with its middle at 25, 27. Half as large, the sign begins at
    // 19, 18, so 15, 12 is empty.
    EXPECT_EQ(pixel(small, 15, 12), 0u);
    // Turning the surface off and on creates a new one, which has to take over the rotation and
    // the scale that the window had before.
    sign->setUsingAutoRenderingSurface(false);
    sign->setUsingAutoRenderingSurface(true);
    EXPECT_EQ(frame().pixels, small.pixels) << "a new surface is turned and scaled too";
}

// The content lies inside the frame, where such a window has no room.
TEST_F(Screen, AWindowSmallerThanItsFrameShowsNoContent) {
    Imageset& images = makeDot(*renderer, White);
    Canvas* const sign = addCanvas(*canvas, "sign", 11, 7, 4, 4);
    // Two sides of 3 pixels each need 6, but the sign is only 4 wide and high.
    sign->frame = 3;
    auto* const label =
        static_cast<Canvas*>(WindowManager::getSingleton().createWindow("Canvas", "label"));
    sign->addChildWindow(label);
    // The label has no area of its own, so this minimum gives it a size. Without it there would be
    // nothing to clip.
    label->setMinSize({{0, 9}, {0, 9}});
    for (Canvas* const each : {canvas, label})
        each->paint = [&, each](GeometryBuffer& buffer) {
            images.getImage("all").draw(buffer, Rect({}, each->getPixelSize()), nullptr,
                                        ColourRect(each == label ? Red : Green));
        };
    for (const bool ownsSurface : {false, true}) {
        sign->setUsingAutoRenderingSurface(ownsSurface);
        // The label would begin at 11 + 3 and 7 + 3. The green of the canvas has to show there,
        // with a surface and without.
        EXPECT_EQ(pixel(frame(), 14, 10), 0x00FF00u) << ownsSurface;
    }
}

// The page is drawn into a texture, but an item in it is drawn on the screen itself while it is
// dragged. An item that a drag does not move has to look the same all the time.
TEST_F(Screen, AnItemStaysInItsPlaceWhenADragBeginsAndEnds) {
    Imageset& images = makeDot(*renderer, Green);
    WindowManager& windows = WindowManager::getSingleton();
    Window* const page = windows.createWindow("Canvas", "page");
    auto* const item = static_cast<DragContainer*>(windows.createWindow("DragContainer", "item"));
    auto* const picture = static_cast<Canvas*>(windows.createWindow("Canvas", "picture"));
    canvas->addChildWindow(page);
    page->addChildWindow(item);
    item->addChildWindow(picture);
    page->setArea({0, 11}, {0, 7}, {0, 40}, {0, 40});
    item->setArea({0, 5}, {0, 9}, {0, 20}, {0, 16});
    // Lets the item leave the page, so that dragging draws it on the screen and not in the page's
    // texture.
    item->setClippedByParent(false);
    // Fully opaque while it is dragged; otherwise its colour would change and the pictures would
    // differ.
    item->setDragAlpha(1);
    picture->setArea({0, 0}, {0, 0}, {1, 0}, {1, 0});
    // The picture fills the item and would catch the mouse button itself, so the drag would not
    // begin.
    picture->setMousePassThroughEnabled(true);
    picture->paint = [&](GeometryBuffer& buffer) {
        images.getImage("all").draw(buffer, Rect(0, 0, 20, 16), nullptr, ColourRect(White));
    };
    page->setUsingAutoRenderingSurface(true);
    const platform::Picture still = frame();
    EXPECT_EQ(pixel(still, 16, 16), 0x00FF00u);
    System& system = System::getSingleton();
    // The item covers 16 to 36 and 16 to 32, so this lies on it.
    system.injectMousePosition(20, 20);
    system.injectMouseButtonDown(LeftButton);
    // Far enough for the pressed button to count as a drag.
    system.injectMouseMove(9, 0);
    EXPECT_TRUE(item->isBeingDragged());
    EXPECT_EQ(frame().pixels, still.pixels);
    system.injectMouseButtonUp(LeftButton);
    EXPECT_FALSE(item->isBeingDragged());
    EXPECT_EQ(frame().pixels, still.pixels);
}

TEST_F(Screen, APictureThatComesLateAppearsInAWindowWithATexture) {
    WriteDisk("late.tga", tga(1, 1, {Green}));
    const Image& late = imageOf("late.tga");
    Canvas* const sign = addCanvas(*canvas, "sign", 11, 7, 30, 40);
    sign->paint = [&](GeometryBuffer& buffer) {
        late.draw(buffer, Rect(0, 0, 30, 40), nullptr, ColourRect(White));
    };
    sign->setUsingAutoRenderingSurface(true);
    std::promise<void> end;
    // Held before the first frame, so the window's texture is drawn without the picture at first.
    holdLoader(end);
    // Nothing may show in the place of the picture while it is missing. Several frames are drawn,
    // so the texture has been finished without it.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(pixel(frame(), 20, 20), 0u);
    end.set_value();
    platform::Picture seen;
    // Nobody calls invalidate() here: the arrival of the picture alone has to renew the window's
    // texture.
    ASSERT_TRUE(framesUntil([&](const platform::Picture& now) {
        seen = now;
        return pixel(now, 20, 20) != 0;
    }));
    // Looks at every pixel, so that an area that is off by one is noticed at any of its four
    // edges.
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x)
            ASSERT_EQ(pixel(seen, x, y), x >= 11 && x < 41 && y >= 7 && y < 47 ? 0x00FF00u : 0)
                << x << ", " << y;
}

// The texture of a text's characters is ready at once, but a picture has to be loaded. A text must
// not appear before the picture behind it, and the others must not vanish meanwhile.
TEST_F(Screen, ATextWaitsForThePictureBehindIt) {
    WriteDisk("late.tga", tga(1, 1, {Green}));
    WriteDisk("broken.tga", "no picture at all, but long enough for a header");
    // The broken picture never arrives. A text that waited for it as well would stay hidden for
    // good.
    const Image* const pictures[] = {&imageOf("broken.tga"), &imageOf("late.tga")};
    Imageset& ready = makeDot(*renderer, White);
    const auto text = [&](GeometryBuffer& buffer, float x = 0) {
        ready.getImage("all").draw(buffer, Rect(x, 0, x + 6, 6), nullptr, ColourRect(White));
    };
    // Draws a text at 20, then both pictures over it, then a text at 0 on top. The lower text may
    // show while the pictures are missing; the upper one has to wait.
    const auto sign = [&](GeometryBuffer& buffer) {
        text(buffer, 20);
        for (const Image* picture : pictures)
            picture->draw(buffer, Rect(0, 0, 30, 30), nullptr, ColourRect(White));
        text(buffer);
    };
    canvas->paint = sign;
    Canvas* const withTexture = addCanvas(*canvas, "with texture", 0, 32, 30, 30);
    withTexture->paint = sign;
    // The same scene inside a texture, where the same order has to hold.
    withTexture->setUsingAutoRenderingSurface(true);
    withTexture->hide();
    // Starts on the upper text and is then moved about over the pictures.
    Canvas* const moving = addCanvas(*canvas, "moving", 0, 0, 6, 6);
    // "beside" begins at 30, where the pictures end, so it has nothing to wait for.
    for (Canvas* window : {moving, addCanvas(*canvas, "beside", 30, 0, 6, 6)})
        window->paint = [&](GeometryBuffer& buffer) { text(buffer); };

    std::promise<void> end;
    holdLoader(end);
    using Colours = std::vector<uint32_t>;
    // Draws a frame and returns four colours: the text above the pictures, the text below them,
    // the text beside them and the moving text.
    const auto colours = [&](int x, int y) {
        const platform::Picture seen = frame();
        return Colours{pixel(seen, 2, 2), pixel(seen, 22, 2), pixel(seen, 32, 2),
                       pixel(seen, x + 2, y + 2)};
    };
    for (const auto& [x, y] : {std::pair(8, 10), {9, 10}, {10, 10}, {8, 40}, {9, 40}}) {
        // A new position in each frame means that the list of what is drawn is built again, and
        // each time the waiting has to be decided anew.
        moving->setPosition({{0, float(x)}, {0, float(y)}});
        // At y = 40 the moving text lies over the window with the texture, which reaches from 32
        // to 62. So that window is shown for these steps.
        withTexture->setVisible(y == 40);
        EXPECT_EQ(colours(x, y), (Colours{0, 0xFFFFFF, 0xFFFFFF, 0})) << x << ", " << y;
    }
    end.set_value();
    // Nothing is left to load after this, so one frame has to show the final state.
    CGUITaskManager::getSingleton().WaitUntilIdle();
    // The upper texts are there now, and the late picture has covered the lower one with its
    // green.
    EXPECT_EQ(colours(9, 40), (Colours{0xFFFFFF, 0x00FF00, 0xFFFFFF, 0xFFFFFF}));
}

// The texts of a dialog do not wait for a picture of the page below the dialog.
TEST_F(Screen, ATextDoesNotWaitForWhatThePictureBehindItCovers) {
    for (const char* file : {"page.tga", "dialog.tga"}) WriteDisk(file, tga(1, 1, {Green}));
    Canvas* const page = addCanvas(*canvas, "page", 0, 0, 60, 60);
    addCanvas(*canvas, "dialog", 0, 0, 30, 30)->paint = square(imageOf("dialog.tga"), 30);
    Imageset& ready = makeDot(*renderer, White);
    // The dialog ends at 30. The texts reach from 10 to 16, from 26 to 32 and from 40 to 46.
    for (const auto& [name, x] : {std::pair("on it", 10), {"at its edge", 26}, {"beside it", 40}})
        addCanvas(*canvas, name, float(x), 0, 6, 6)->paint = square(ready.getImage("all"), 6);
    // The dialog's picture must have arrived before the loader is held, because only the page's
    // picture shall be missing.
    ASSERT_TRUE(framesUntil([&](const auto& now) { return pixel(now, 2, 2) == 0x00FF00; }));
    std::promise<void> end;
    holdLoader(end);
    page->paint = square(imageOf("page.tga"), 60);
    page->invalidate();
    const platform::Picture seen = frame();
    // The dialog hides the page completely under this text, so the page's missing picture does not
    // matter to it.
    EXPECT_EQ(pixel(seen, 12, 2), 0xFFFFFFu);
    // Two columns of this text lie beyond the dialog, on the page itself. So the text waits, and
    // the dialog's green shows in its place.
    EXPECT_EQ(pixel(seen, 27, 2), 0x00FF00u);
    // Only the page lies below this text. Neither of them is shown yet.
    EXPECT_EQ(pixel(seen, 42, 2), 0u);
    end.set_value();
}

TEST_F(Screen, ATextWaitsForAPictureThatAWindowWithATextureGetsBehindIt) {
    WriteDisk("late.tga", tga(1, 1, {Green}));
    Canvas* const sign = addCanvas(*canvas, "sign", 0, 0, 40, 40);
    // The sign has nothing to paint at first, so its texture is empty and the text in front of it
    // does not wait.
    sign->setUsingAutoRenderingSurface(true);
    Canvas* const text = addCanvas(*canvas, "text", 0, 0, 6, 6);
    text->paint = square(makeDot(*renderer, White).getImage("all"), 6);
    std::promise<void> end;
    holdLoader(end);
    for (int x = 0; x < 6; ++x) {
        text->setPosition({{0, float(x)}, {0, 0}});
        // The sign's texture was already in use for three frames. From here on it lacks a picture,
        // and the text has to notice that although the text itself is ready.
        if (x == 3) {
            sign->paint = square(imageOf("late.tga"), 40);
            sign->invalidate();
        }
        // The text is 6 wide and begins at x, so x + 3 lies in its middle each time.
        EXPECT_EQ(pixel(frame(), x + 3, 3), x < 3 ? 0xFFFFFFu : 0) << x;
    }
    end.set_value();
}

// The game draws with matrices, a scissor box and a shader of its own before and after the user
// interface.
TEST_F(Screen, AFrameLeavesTheStateOfTheGameAsItWas) {
    Imageset& images = makeDot(*renderer, White);
    EXPECT_EQ(images.getTexture()->getSize(), Size(1, 1));
    canvas->paint = [&](GeometryBuffer& buffer) {
        // Clipping makes the user interface set a scissor box of its own, which must not remain
        // afterwards.
        const Rect clip(5, 6, 20, 30);
        images.getImage("all").draw(buffer, Rect(0, 0, Side, Side), &clip, ColourRect(White));
    };
    // Saves the matrices, so that the test can change them and restore them at its end.
    platform::projection().push();
    platform::modelView().push();
    // Two different translations, so that a mix-up of the two matrices is noticed as well.
    platform::projection().load(platform::Matrix::translation(1, 2, 3));
    platform::modelView().load(platform::Matrix::translation(4, 5, 6));
    platform::gl::setScissor({true, {7, 8, 50, 40}});
    platform::pushShader("ShaderPositionColor");
    const auto currentProgram = [] {
        GLint program = 0;
        glGetIntegerv(GL_CURRENT_PROGRAM, &program);
        return program;
    };
    // The shader's program is read after the push, since this is what each frame has to bring
    // back.
    const GLint program = currentProgram();
    for (int i = 0; i < 2; ++i) {
        System::getSingleton().renderGUI();
        EXPECT_EQ(platform::projection().top().m, platform::Matrix::translation(1, 2, 3).m);
        EXPECT_EQ(platform::modelView().top().m, platform::Matrix::translation(4, 5, 6).m);
        const platform::gl::Scissor scissor = platform::gl::scissor();
        EXPECT_TRUE(scissor.on);
        EXPECT_EQ(scissor.box.x, 7);
        EXPECT_EQ(scissor.box.y, 8);
        EXPECT_EQ(scissor.box.width, 50);
        EXPECT_EQ(scissor.box.height, 40);
        // Starts at -1, so that a query that writes nothing is not taken for the expected 0.
        GLint vertices = -1;
        glGetIntegerv(GL_ARRAY_BUFFER_BINDING, &vertices);
        // No vertex buffer may stay bound, because GL would then read the game's vertex pointers
        // as offsets into it.
        EXPECT_EQ(vertices, 0);
        EXPECT_EQ(currentProgram(), program);
        canvas->hide();  // so the second frame is empty
    }
    // Undoes the shader, the matrices and the scissor box, which outlast the window system of this
    // test.
    platform::popShader();
    platform::projection().pop();
    platform::modelView().pop();
    platform::gl::setScissor({});
}

// A window is turned about its vertical axis. Its near edge has to look longer than its far edge.
TEST_F(Screen, AWindowTurnedAwayIsSeenInPerspective) {
    // A display that is twice as wide as high.
    struct : Adapter {
        int GetLogicHeight() override { return Side / 2; }
        int GetDisplayHeight() override { return Side / 2; }
    } wideAdapter;
    System::getSingleton().setAdapter(&wideAdapter);
    // The new adapter alone does not change the display; the system has to be told its size.
    System::getSingleton().notifyDisplaySizeChanged(Size(Side, Side / 2));
    Imageset& images = makeDot(*renderer, White);
    Canvas* const sign = addCanvas(*canvas, "sign", 16, 8, 32, 16);
    sign->paint = [&](GeometryBuffer& buffer) {
        images.getImage("all").draw(buffer, Rect(0, 0, 32, 16), nullptr, ColourRect(White));
    };
    sign->setRotation(Vector3(0, 60, 0));
    // The display fills the lower half of the picture, and the sign's middle lies at 32, 48.
    const platform::Picture seen = frame();
    // Turned by 60 degrees, 32 pixels shrink to 16 and would reach from 24 to 40. In perspective
    // the far edge on the left moves inwards, past 24, and the near one on the right outwards,
    // past 41. Rows 40 and 55 are the sign's first and last: at 40 they are covered, but at 27 the
    // sign is shorter.
    const struct {
        int x, y;
        bool isSign;
    } cases[] = {{24, 48, false}, {27, 48, true}, {41, 48, true},  {44, 48, false},
                 {27, 40, false}, {40, 40, true}, {27, 55, false}, {40, 55, true}};
    for (const auto& c : cases)
        EXPECT_EQ(pixel(seen, c.x, c.y) != 0, c.isSign) << c.x << ", " << c.y;
    // Puts the fixture's adapter back before `wideAdapter` ends.
    System::getSingleton().setAdapter(&adapter);
}

// Half transparent windows lie inside one another. Their colours must not change when the inner
// windows get textures of their own.
TEST_F(Screen, WhatIsHalfTransparentIsSoInATexture) {
    // The image is half transparent itself, so each layer lets the one below shine through.
    Imageset& images = makeDot(*renderer, 0x80FFFFFF);
    const auto paint = [&](float side, uint32_t colour) {
        return [&images, side, colour](GeometryBuffer& buffer) {
            images.getImage("all").draw(buffer, Rect(0, 0, side, side), nullptr,
                                        ColourRect(colour));
        };
    };
    canvas->paint = paint(Side, Red);
    std::vector<Canvas*> windows{canvas};
    for (const float side : {40.f, 20.f}) {
        // Each window lies at 10, 10 in the one before: the outer one covers 10 to 50 and the
        // inner one 20 to 40.
        Canvas* const window = addCanvas(*windows.back(), std::to_string(side), 10, 10, side, side);
        // The inner window is tinted with a half transparent white, which makes it about a quarter
        // opaque.
        window->paint = paint(side, side == 40 ? Green : 0x80FFFFFF);
        windows.push_back(window);
    }
    const auto colours = [this] {
        const platform::Picture seen = frame();
        std::vector<int> channels;
        // The places 5, 15 and 25 lie on the canvas alone, in the outer window and in the inner
        // one. Each gives red, green and blue, nine numbers in all.
        for (const int place : {5, 15, 25})
            for (const int shift : {16, 8, 0})
                channels.push_back(pixel(seen, place, place) >> shift & 0xFF);
        return channels;
    };
    const std::vector<int> plain = colours();
    // An opaque layer would bring a channel to 255. The limit shows that the layers are really
    // mixed.
    EXPECT_THAT(plain, testing::Pointwise(testing::Le(), std::vector<int>(9, 200)));
    for (const size_t own : {1, 2}) {
        // The surface of the outer window stays on when the inner one gets its own, so the second
        // round has one texture within another. The additional rounding may cost up to 2 steps.
        windows[own]->setUsingAutoRenderingSurface(true);
        const std::vector<int> turned = colours();
        for (size_t i = 0; i < plain.size(); ++i) EXPECT_NEAR(turned[i], plain[i], 2) << own << i;
    }
    // The innermost window becomes empty. Its place must now look like the window around it.
    windows[2]->paint = [](GeometryBuffer&) {};
    windows[2]->invalidate();
    // The last three numbers belong to the inner window and the three before them to the outer
    // one. If the texture were not cleared first, the old content would remain in it.
    const std::vector<int> cleared = colours();
    EXPECT_EQ(std::vector<int>(cleared.end() - 3, cleared.end()),
              std::vector<int>(cleared.end() - 6, cleared.end() - 3));
}

// The notice moves in every frame, in front of a window that stands still. Only the vertices of the
// notice are uploaded again.
TEST_F(Screen, WhatLiesBelowAllThatMovesIsNotUploadedAgain) {
    Imageset& images = makeDot(*renderer, White);
    Canvas* const notice = addCanvas(*canvas, "notice", 0, 0, 9, 9);
    for (Canvas* window : {canvas, notice})
        window->paint = [&](GeometryBuffer& buffer) {
            images.getImage("all").draw(buffer, Rect(0, 0, 9, 9), nullptr, ColourRect(Green));
        };
    size_t bytes = 0;
    // Each step is 10 pixels, so the notice leaves its former place completely.
    for (const float x : {0.f, 10.f, 20.f, 30.f}) {
        notice->setPosition({{0, x}, {0, 0}});
        const size_t before = uploadedVertexBytes;
        const platform::Picture seen = frame();
        // Overwritten in each round, so only the last frame counts. The first ones may still
        // upload everything.
        bytes = uploadedVertexBytes - before;
        EXPECT_EQ(pixel(seen, int(x) + 5, 5), 0x00FF00u);
        // The canvas paints its own square here, which has to stay although it is not uploaded
        // again.
        EXPECT_EQ(pixel(seen, 5, 5), 0x00FF00u);
    }
    // One quad of two triangles, which is the notice alone.
    EXPECT_EQ(bytes, 6 * sizeof(Vertex));
}

// Random rectangles with different textures overlap, and some are clipped. A later one must cover
// the earlier ones, even after one of them has moved.
TEST_F(Screen, WhatIsDrawnTogetherKeepsItsOrder) {
    std::vector<Texture*> textures;
    for (int i = 0; i < 4; ++i) {
        textures.push_back(&renderer->createTexture());
        // All textures are plain white, so the vertices decide the colour. They differ only in
        // being separate textures, which tempts the renderer to sort by them.
        const std::vector<uint32_t> pixels(16, 0xFFFFFFFF);
        textures[i]->loadFromMemory(pixels.data(), 64, Size(4, 4), Texture::Rgba);
    }
    // A fixed seed gives the same boxes in each run, so a failure can be repeated.
    std::mt19937 random(7);
    // Returns a number from 0 to `most` - 1.
    const auto upTo = [&random](int most) { return int(random() % most); };
    RenderingRoot& root = renderer->getDefaultRenderingRoot();
    struct Box {
        GeometryBuffer& buffer;
        int x, y, width, height;
        int end, low;  // the right and the lower edge of the clipping region
        uint32_t color;
    };
    std::vector<Box> boxes;
    // Gives the box a random place. In one of four cases the right half is clipped away, and
    // independently of that the lower half. A box that is 1 wide has then nothing left, since 1 /
    // 2 is 0.
    const auto move = [&](Box& box) {
        box.x = upTo(Side), box.y = upTo(Side);
        box.end = upTo(4) == 0 ? box.x + box.width / 2 : Side;
        box.low = upTo(4) == 0 ? box.y + box.height / 2 : Side;
        box.buffer.setTranslation(Vector3(float(box.x), float(box.y), 0));
        // The region counts in pixels of the display and does not move with the translation, so it
        // is set again for each place.
        box.buffer.setClippingRegion(Rect(0, 0, float(box.end), float(box.low)));
    };
    for (int i = 0; i < 400; ++i) {
        const int width = 1 + upTo(12), height = 1 + upTo(12);
        const uint32_t color = random() & 0xFFFFFF;
        // Makes one corner: u and v are 0 or 1 and choose the left or right and the upper or lower
        // edge.
        const auto vertex = [&](int u, int v) {
            return Vertex{float(u * width),
                          float(v * height),
                          0,
                          uint8_t(color >> 16),
                          uint8_t(color >> 8),
                          uint8_t(color),
                          255,
                          0,
                          0};
        };
        Vertex quad[] = {vertex(0, 0), vertex(0, 1), vertex(1, 1),
                         vertex(1, 1), vertex(1, 0), vertex(0, 0)};
        // Only the first triangle is rotated, and by whole steps, so it remains the same triangle
        // with the same direction.
        std::rotate(quad, quad + upTo(3), quad + 3);  // any corner may come first
        GeometryBuffer& buffer = renderer->createGeometryBuffer();
        buffer.setActiveTexture(textures[upTo(4)]);
        buffer.appendGeometry(quad, std::size(quad));
        // The order of adding is the order of drawing, which `boxes` repeats.
        root.addGeometryBuffer(BaseQueue, buffer);
        boxes.push_back({buffer, 0, 0, width, height, 0, 0, color});
        move(boxes.back());
    }
    // Paints the boxes one after another into an array, so a later one overwrites the earlier
    // ones, and compares this with what the renderer shows.
    const auto expectToSeeAll = [&] {
        std::vector<uint32_t> expected(Side * Side);
        for (const Box& box : boxes)
            for (int row = box.y; row < std::min({Side, box.low, box.y + box.height}); ++row)
                for (int column = box.x; column < std::min({Side, box.end, box.x + box.width});
                     ++column)
                    expected[row * Side + column] = box.color;
        glClear(GL_COLOR_BUFFER_BIT);
        renderer->beginRendering();
        root.draw();
        renderer->endRendering();
        const platform::Picture seen = capture();
        // Counting gives one number for a failure instead of thousands of messages.
        size_t wrong = 0;
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) wrong += pixel(seen, x, y) != expected[y * Side + x];
        EXPECT_EQ(wrong, 0u);
    };
    expectToSeeAll();
    // The last box, the first one and some between them move. The position in the list matters,
    // because whatever was prepared for the boxes before the moving one may be used again.
    for (const int moving : {399, 399, 100, 399, 350, 0, 200}) {
        SCOPED_TRACE(moving);
        move(boxes[moving]);
        expectToSeeAll();
        // Nothing has changed since the last call, so this one checks the drawing of a list that
        // is already built.
        expectToSeeAll();
    }
    for (const size_t left : {399, 150}) {
        SCOPED_TRACE(left);
        // Boxes leave from the end, first a single one and then 249 more. Each buffer is taken out
        // of the queue before its box is forgotten.
        for (; boxes.size() > left; boxes.pop_back())
            root.removeGeometryBuffer(BaseQueue, boxes.back().buffer);
        expectToSeeAll();
    }
}

// Two veils use the same texture, and the first one has an effect. The effect draws its veil twice,
// and ends before the second veil is drawn.
TEST_F(Screen, AnEffectEndsBeforeWhatLiesAboveIsDrawn) {
    struct Probe : RenderEffect {
        explicit Probe(std::vector<uint32_t>& seen) : seen(seen) {}
        int getPassCount() const override { return 2; }
        void performPreRenderFunctions(int) override {}
        void performPostRenderFunctions() override {
            // Reads the display at the moment when the effect ends, so it tells what had been
            // drawn until then.
            const platform::Picture now = capture();
            seen.insert(seen.end(), {pixel(now, 12, 7), pixel(now, 42, 7)});
        }
        bool realiseGeometry(RenderingWindow&, GeometryBuffer&) override { return true; }
        bool update(float, RenderingWindow&) override { return true; }

        // Refers to the test's vector, so the effect has to be removed before that vector ends.
        std::vector<uint32_t>& seen;
    };
    Imageset& images = makeDot(*renderer, 0x80FFFFFF);
    std::vector<GeometryBuffer*> veils;
    // The veils lie side by side and share a texture, so without the effect they could be drawn in
    // one go.
    for (const float x : {10.f, 40.f}) {
        veils.push_back(&renderer->createGeometryBuffer());
        veils.back()->setClippingRegion(Rect(0, 0, Side, Side));
        images.getImage("all").draw(*veils.back(), Rect(x, 5, x + 9, 15), nullptr,
                                    ColourRect(White));
        renderer->getDefaultRenderingRoot().addGeometryBuffer(BaseQueue, *veils.back());
    }
    const auto draw = [&] {
        glClear(GL_COLOR_BUFFER_BIT);
        renderer->beginRendering();
        renderer->getDefaultRenderingRoot().draw();
        renderer->endRendering();
        const platform::Picture now = capture();
        return std::vector<uint32_t>{pixel(now, 12, 7), pixel(now, 42, 7)};
    };
    // White with the alpha 0x80 over black gives 0x80 in each channel.
    EXPECT_EQ(draw(), (std::vector<uint32_t>{0x808080, 0x808080}));
    std::vector<uint32_t> seen;
    veils[0]->setRenderEffect(new Probe(seen));
    const std::vector<uint32_t> both = draw();
    // The second pass covers half of what is still dark: 0x80 and about 0x3F more give about 0xBF.
    EXPECT_GT(both[0], 0xB0B0B0u);
    EXPECT_EQ(both[1], 0x808080u);
    // Two numbers mean that the effect ended once and not after each pass. The 0 shows that the
    // second veil was not drawn yet, while the first had both of its passes.
    EXPECT_EQ(seen, (std::vector<uint32_t>{both[0], 0}));
    seen.clear();
    veils[1]->setTranslation({1, 0, 0});  // so the list of what is drawn is built again
    EXPECT_EQ(draw(), both);
    EXPECT_EQ(seen, (std::vector<uint32_t>{both[0], 0})) << "the effect ends once";
    // Without the effect the first veil is drawn once again, as at the start.
    veils[0]->setRenderEffect(nullptr);
    EXPECT_EQ(draw(), (std::vector<uint32_t>{0x808080, 0x808080}));
}

}  // namespace
}  // namespace GUI
