// Tests how the running program draws the demo's sprite.
#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "app/Program.h"
#include "engine/IEngine.h"
#include "platform/GlState.h"
#include "platform/Matrix.h"
#include "platform/Picture.h"
#include "platform/RenderTexture.h"

namespace app {
namespace {

// Steers a headless program by script up to the login button, then creates a sprite directly
// through the engine and draws it into an off-screen target. Pictures taken frame by frame are
// compared with each other, and a further component must then change the picture.
TEST(Sprites, TheHeroWalksAndIsDressed) {
    Program program([] {
        Options options;
        options.resources = BINARY_DIR "/demo";
        options.headless = true;
        return options;
    }());
    const auto play = [&](const std::string& lines) {
        std::istringstream script(lines);
        std::ostringstream output;
        // The lambda's own name hides the function, so the call has to name the namespace.
        app::play(script, program, output);
    };
    play("until logindialog/LoginBtn");
    Vendrake::IEngine& engine = *Vendrake::GetEngine();
    const uint32_t hero = engine.CreateEngineSprite(L"hero");
    engine.SetEngineSpriteLoc(hero, {48, 102});
    engine.SetEngineSpriteDirection(hero, Vendrake::DIR_RIGHT);
    ASSERT_TRUE(engine.SetEngineSpriteComponent(hero, 0, L"blue", 0xFFFFFFFF));
    ASSERT_TRUE(engine.SetEngineSpriteDefaultAction(hero, L"run"));

    const auto target = platform::RenderTexture::create(96, 112);
    const auto look = [&] {
        target->begin(0, 0, 0, 0);
        platform::projection().load(platform::Matrix::orthographic(0, 96, 112, 0));
        engine.RendererEngineSprite(hero);
        platform::Picture seen = platform::gl::capture({0, 0, 96, 112});
        target->end();
        return seen;
    };
    std::set<std::vector<uint8_t>> pictures;
    for (int i = 0; i < 40; ++i) {
        play("frames 1");
        // The set drops pictures seen before, so 40 frames leave one entry for each distinct pose.
        pictures.insert(look().pixels);
    }
    EXPECT_EQ(pictures.size(), 5u) << "the legs go there and back";
    // No frame is played between this picture and the next, so only the sword can make them
    // differ.
    const platform::Picture bare = look();
    ASSERT_TRUE(engine.SetEngineSpriteComponent(hero, 1, L"sword", 0xFFFFFFFF));
    EXPECT_NE(look().pixels, bare.pixels);
    engine.ReleaseEngineSprite(hero);
}

}  // namespace
}  // namespace app
