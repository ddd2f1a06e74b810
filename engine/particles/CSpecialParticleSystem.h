#pragma once

#include "engine/particles/CParticleSystem.h"

namespace Vendrake {

// A picture that stands still for a while and then breaks into pieces: each is one particle.
class CSpecialParticleSystem final : public CParticleSystem {
public:
    CSpecialParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter, const CRECT& viewport,
                           IBaseRenderer& renderer);

    bool Render(bool drawNow) override;
    void Reset() override;

    // The extents tell where the picture ends in its texture, from 0 to 1. Returns false when the
    // picture does not exist, or was already set.
    bool SetShapePsTexture(int picture, float uExtent, float vExtent);
    int GetSpecialPSTextureHandle() const { return picture_; }
    void SetShapePsVertexs(const std::vector<SHAPE>& shapes);  // starts again with these pieces
    void SetShapePsScale(float x, float y) { scale_ = {x, y}; }
    void SetSilentTime(float seconds) { silentTime_ = seconds; }

private:
    bool UpdateParticles(float seconds) override;
    bool CreateNewParticles();
    void Move(CParticle& particle, float seconds);
    float DirectionOf(const SHAPE& shape, float byChance);
    FPOINT PlaceOf(const SHAPE& shape) const {
        return {shape.centre.x * size_.x, shape.centre.y * size_.y};
    }
    void AddPiece(const CParticle& particle, const SHAPE& shape);
    void AddFan(const std::vector<TCT1VERTEX>& fan);

    std::vector<SHAPE> shapes_;
    int picture_ = 0;
    FPOINT size_{1024, 768};  // of the picture
    FPOINT extent_{1, 1};
    FPOINT scale_{1, 1};
    float silentTime_ = 0;
    float silence_ = 0;  // seconds since the last reset
    bool isSecondHalf_ = false;
    std::vector<TCT1VERTEX> fan_;
};

}  // namespace Vendrake
