#pragma once

#include <deque>

#include "engine/particles/CParticleSystem.h"
#include "engine/particles/ParticlePictures.h"

namespace Vendrake {

// Particles that are pictures: emitted from a point, a line, an ellipse, a rectangle or a path.
class CGeneralParticleSystem final : public CParticleSystem {
public:
    CGeneralParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter, const CRECT& viewport,
                           IBaseRenderer& renderer);

    bool Render(bool drawNow) override;
    void Reset() override;

    // Sets the pictures. Without them, the system emits nothing.
    void SetParticleSysResouce(XHardRef<PSTEXTUREINFOSTRUCT> layout);
    void ReleaseResource();
    bool GetLoadedResFlag() const { return layout_ != nullptr; }

    void ResizeParticleArry(int count, int rate) override;
    // Uses the path only up to the point `index`, usually with proportionally fewer particles, and
    // resets the system. -1 stands for the whole path; the function then returns false and resets
    // nothing.
    bool SetKeyPointIndex(int index);
    // Sets another path, for this system only.
    void SetPathVector(const std::vector<CPOINT>& points);
    // These read the path from a file in "artres/effect/particle/path" of the document directory,
    // and return false when the file cannot be read.
    bool SetPSLPathPointVector(const std::wstring& name);  // stores `name` in the description
    bool LoadFullPathPoint();                              // uses the name in the description

private:
    bool UpdateParticles(float seconds) override;
    bool IsPause(uint32_t milliseconds) const override { return milliseconds > 100; }
    void PlaceEmitter();
    void Move(CParticle& particle, float seconds);
    void MoveByType(CParticle& particle) const;
    bool MoveOnPath(CParticle& particle) const;
    void MoveOnRectangle(CParticle& particle);
    void Aim(CParticle& particle) const;
    bool HitLines(CParticle& particle) const;
    void Die(CParticle& particle);

    bool CreateNewParticles(float seconds);
    int CountNewParticles(float seconds);
    void InitParticleFrame(CParticle& particle) const;
    int StartOnPath(const CParticle& particle);
    void InitParticlePos(CParticle& particle);
    FPOINT PlaceOnLine();
    FPOINT PlaceOnEllipse() const;
    FPOINT PlaceOnRectangle() const;
    FPOINT PlaceOnPath();
    void InitParticleSpeed(CParticle& particle) const;

    bool Aims() const { return psl_->aimsAtTrack || psl_->aimsAtHole; }
    FPOINT TurnAboutCentre(const FPOINT& point) const {
        return turnCentre_ + turn_(point - turnCentre_);
    }
    float PlacementZoom() const { return parameter_.linked ? psl_->zoom : Zoom(); }
    int PathLength() const;
    int WrapOnPath(double index) const;

    Turn DrawnTurn() const;
    bool IsSeen(const FPOINT& place) const;

    XHardRef<PSTEXTUREINFOSTRUCT> layout_;
    float cullMargin_ = 50;  // about half the size of the largest particle at a zoom of 1

    XHardRef<const PSL::Path> path_;  // the path of the description, or one that was set later
    int emissionRate_;
    float emissionRemainder_ = 0;
    int recycled_ = 0;  // particles that started again; emission pauses to make up for them

    Turn turn_;  // the emitter's current rotation
    FPOINT turnCentre_;
    CPOINT target_;  // the point at which particles aim

    int lineIndex_ = -1;
    int pathIndex_ = 0;
    int keyPointIndex_ = -1;          // the last path point that is used; -1: all are used
    std::deque<int> leftPathPlaces_;  // path points where particles have died; new ones start there
};

}  // namespace Vendrake
