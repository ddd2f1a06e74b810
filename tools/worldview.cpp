// Draws a map with the game's engine, for those who build maps:
//
//     worldview RESOURCES MAP PICTURE.png [X,Y [HOUR [SECONDS]]]
//
// RESOURCES is a resource root such as build/release/demo. Unless X,Y is near the border of the
// map, it is the middle of the view, and a hero walks there from the left. HOUR is the time of day,
// from 0 to 24. The picture shows the map after SECONDS.
#include <GLES2/gl2.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <thread>

#include "engine/core/IApp.h"
#include "engine/Engine.h"
#include "platform/Clock.h"
#include "platform/DesktopJava.h"
#include "platform/Director.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Picture.h"
#include "util/StringCover.h"

namespace {

using namespace Vendrake;

constexpr int Width = 1280;
constexpr int Height = 768;

// The game's area is the whole screen, and one unit is one pixel.
struct Screen : iadapter {
    bool init() override { return true; }
    int get_screen_w() override { return Width; }
    int get_screen_h() override { return Height; }
    int get_logic_w() override { return Width; }
    int get_logic_h() override { return Height; }
    int get_display_x() override { return 0; }
    int get_display_y() override { return 0; }
    int get_display_w() override { return Width; }
    int get_display_h() override { return Height; }
    int GetScreenType() override { return 0; }
};

void addHero(IWorld& world, const CPOINT& target) {
    ISprite* hero = world.NewSprite(VKSPRITE_LAYER(0), L"hero");
    hero->SetComponent(0, L"red", 0xFFFFFFFF);
    hero->SetComponent(1, L"sword", 0xFFFFFFFF);
    hero->SetDefaultAction(L"walk", ACTION_LOAD_NOW, 1, false);
    hero->SetMoveMask(1);
    hero->SetLocation({target.x - Width / 3, target.y});
    hero->MoveTo(target, 0, nullptr);
}

// Sleeps a little after each frame, so that files can be read in the background.
void runFrames(platform::ManualClock& clock, double seconds) {
    constexpr double Frame = 1.0 / 30;
    for (double time = 0; time < seconds; time += Frame) {
        clock.advance(Frame);
        platform::Director::instance().drawFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

}  // namespace

int main(int count, char** words) {
    VKLoadmapParam start;
    start.centre = {Width / 2, Height / 2};
    const bool hasPlace = count > 4;
    if (count < 4 ||
        (hasPlace && std::sscanf(words[4], "%d,%d", &start.centre.x, &start.centre.y) != 2)) {
        std::fputs("worldview RESOURCES MAP PICTURE.png [X,Y [HOUR [SECONDS]]]\n", stderr);
        return 2;
    }
    const float hour = count > 5 ? std::strtof(words[5], nullptr) : 12;
    const double seconds = count > 6 ? std::strtod(words[6], nullptr) : 2;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);

    platform::DesktopJava java;
    std::string root = words[1];
    java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
             [&root] { return root; });
    java.add(platform::RendererClass, "setAnimationInterval", [](float) {});
    platform::ManualClock clock;
    const auto window =
        platform::GlWindow::create("worldview", Width, Height, platform::GlWindow::Hidden);
    if (!window) return 1;
    platform::GlView::shared()->setFrameSize(Width, Height);

    Screen screen;
    IApp visitor;
    auto& engine = static_cast<Engine&>(*GetEngine());
    engine.SetAdapter(&screen);
    engine.GetConfigManager()->SetEnableMaskPic(true);
    EngineParameter parameter;
    parameter.application = &visitor;
    int result = 1;
    if (engine.Run(parameter)) {
        while (!engine.GetWorld()) runFrames(clock, 0.5);
        IWorld& world = *engine.GetWorld();
        const std::wstring map = s2ws(words[2]);
        if (world.LoadMap(map, map + L"/maze", &start, false)) {
            world.SetGameTime(hour / 24);
            addHero(world, start.centre);
            runFrames(clock, seconds);
            const platform::Picture picture = platform::gl::captureScreen({0, 0, Width, Height});
            if (platform::savePng(picture, words[3]))
                result = 0;
            else
                std::fprintf(stderr, "%s can't be written.\n", words[3]);
        } else {
            std::fprintf(stderr, "There is no map %s.\n", words[2]);
        }
    }
    engine.Exit();
    platform::Director::instance().runWithScene(nullptr);
    platform::Director::instance().setOpenGLView(nullptr);
    return result;
}
