// Reads the parts of composite effects from any XML, and moves each part to several frames.
#include "engine/effects/EffectClip.h"
#include "pfs/xml/CFileReader.h"

namespace {

// Needs no resources and no canvas: it reports itself ready at once, plays from construction and
// draws nothing. UpdatePass reads DrawnColour so that the colour is worked out as well.
struct Part : Vendrake::Effect {
    explicit Part(Vendrake::EngineBase& engine) : Effect(engine) { PlayLoaded(); }
    Vendrake::VKEFFECT_TYPE GetType() const override { return Vendrake::EFFECT_ANIMATION; }
    Vendrake::VKEFFECT_RESOURCE AssureResource(bool) override { return Vendrake::EFFECT_READY; }
    void Render(Vendrake::Canvas*) override {}
    bool UpdatePass(unsigned) override { return DrawnColour() == 0; }
    void StartNextPass(unsigned) override {}
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    XMLIO::CFileReader reader;
    if (reader.OpenData(data, size) != 0) return 0;
    Vendrake::EngineBase engine;
    for (const XMLIO::CINode& node : reader.GetRootNode().GetElements()) {
        Part part(engine);
        part.LoadAttribute(node);
        Vendrake::EffectClip clip;
        clip.Load(node, nullptr, Vendrake::EffectClip::LOAD_TOOLS_DATA);
        // The start, a point between two frames, whole frames, and 1e9, where neighbouring floats
        // lie 64 apart and adding 1 changes nothing. Restart comes before each Drive, so every
        // frame is asked for afresh.
        for (const float frame : {0.0f, 0.5f, 1.0f, 7.0f, 1e9f}) {
            clip.Restart();
            clip.Drive(part, frame, 100, {});
        }
    }
    return 0;
}
