#pragma once

#include "engine/render/Renderer.h"
#include "engine/world/MapFile.h"
#include "engine/world/MapObject.h"

namespace Vendrake {

// A picture that waves, such as a flag.
class Distort final : public PictureObject {
public:
    Distort(EngineBase& engine, const SubMap::ObjInfo& record, const PDistortionObject& object,
            const LoadingPicResrc& image, const LoadingPicResrc* nightImage = nullptr);

    void Update(unsigned delta) override;
    void AddPictures(std::vector<PicResrc*>& pictures) const override;

private:
    struct Part {
        PicResrc* picture;
        CRECT place;  // within the whole picture
    };
    // How far the waves move the corners of the mesh at the moment, in pixels. There is one entry
    // for each column, or for each row, of corners.
    using Wave = std::vector<float>;

    void SetWave(Wave& wave) const;
    float HeightAt(float part) const;
    FPOINT CornerAt(int column, int row) const;  // how far the waves move this corner
    void Draw(VKCOLOR colour) override;
    void DrawMesh(DrawPictureParam param, const FRECT& place, const Part& part) const;

    std::vector<Part> parts_;
    std::vector<PicResrc*> nightPictures_;  // loaded, but never drawn
    const uint32_t meshType_;
    const float waveNumber_;
    const std::vector<FPOINT> curve_;
    const float period_;
    float phase_ = 0;
    Wave alongWidth_;  // this and alongHeight_ are empty if the picture cannot wave
    Wave alongHeight_;
};

}  // namespace Vendrake
