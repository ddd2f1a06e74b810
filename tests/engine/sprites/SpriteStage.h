// A test engine with a catalogue of sprites, and a game that records what the sprites report.
#pragma once

#include "engine/core/IApp.h"
#include "engine/sprites/PathFinder.h"
#include "engine/sprites/SpriteManager.h"
#include "tests/engine/effects/EffectStage.h"

namespace Vendrake {

class SpriteStage : public EffectStage {
public:
    struct Game : IApp {
        void OnUpdateSpriteAction(ISprite* sprite, VKUSA_TYPE what) override {
            heard += std::to_string(what) + ' ';
            if (then) then(sprite, what);
        }
        void OnSpriteLocationError(ISprite*) override { heard += "off "; }
        std::string take() { return std::exchange(heard, {}); }

        std::string heard;
        std::function<void(ISprite*, VKUSA_TYPE)> then;
    };

    IApp* GetApp() override { return &game; }
    SpriteManager* GetSpriteManager() override { return &sprites; }
    astar::AFinder* GetPathFinder() override { return &paths; }
    bool GetWaterDepth(const CPOINT&, unsigned&) const override { return isOnMap; }

    // Writes an animation with one picture of 10 x 20 pixels for each frame. The renderer's list
    // `drawn` names a picture by the animation and the frame's number, such as "rise0". The
    // animation has layout 5: its directions to the left are mirrored.
    void AddAnimation(const std::string& name, int frames = 1) const {
        PAniPack pack;
        pack.layout = 5;
        pack.frames = frames;
        pack.parts = 1;
        pack.playTime = 1000;
        for (int direction = 0; direction < 5; ++direction)
            for (int frame = 0; frame < frames; ++frame)
                pack.sections.push_back(
                    {{0, -20, 10, 0}, L"/" + std::to_wstring(frame), {0, 0, 1, 1}, {}});
        for (int frame = 0; frame < frames; ++frame)
            WriteDisk(name + "/" + std::to_string(frame),
                      name.substr(name.rfind('/') + 1) + std::to_string(frame));
        Save(name + ".vpk", pack);
    }

    bool isOnMap = true;
    Game game;
    SpriteManager sprites;
    astar::AFinder paths;
};

}  // namespace Vendrake
