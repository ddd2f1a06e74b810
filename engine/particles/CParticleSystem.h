#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/particles/CParticle.h"
#include "engine/particles/PSL.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

// Particles that follow one description. The emitter is placed in the world or on the screen. The
// particles have positions on the screen, unless `screenVertices` is false.
class CParticleSystem {
public:
    enum Event { NO_EVENT, ENDED, BEGAN_ANEW };

    CParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter, int maxParticles,
                    const CRECT& viewport, IBaseRenderer& renderer);
    virtual ~CParticleSystem() = default;

    // Update() and UpdateByClock() return false when the system ends or cannot run. Render()
    // returns false when it cannot draw. It may also return false when no particle is visible.
    bool Update(float seconds, const CRECT& viewport);
    bool UpdateByClock(const CRECT& viewport);  // updates by the time since the last call
    virtual bool Render(bool drawNow) = 0;
    virtual void Reset();

    void Modify(const PSParameter& parameter, const CRECT& viewport);
    void Modify(const PSModifyParam& parameter, const CRECT& viewport);

    PSL& Description() const { return *psl_; }
    PSParameter& Parameter() { return parameter_; }
    float Life() const { return IsEqualFloat(parameter_.life, -1) ? psl_->life : parameter_.life; }
    int GetNumActiveParticles() const { return particles_.GetUsed(); }
    void SetStopFlag(bool stop) { isStopped_ = stop; }
    // Returns the latest event since the last call.
    Event TakeEvent() { return std::exchange(event_, NO_EVENT); }

protected:
    struct Step {
        float move;
        float age;
    };

    virtual bool UpdateParticles(float seconds) = 0;
    virtual void ResizeParticleArry(int, int) {}
    // Whether a gap of this length between two updates is a pause, in which UpdateByClock() lets no
    // time pass.
    virtual bool IsPause(uint32_t /*milliseconds*/) const { return false; }

    Step Advance(float seconds);
    float Age() const { return age_; }
    float Zoom() const { return psl_->zoom * parameter_.scale; }
    // The factor from distances in the world to distances on the screen.
    float PositionScale() const {
        return parameter_.positionScaleMode != 0 ? parameter_.positionScales[1] : 1;
    }
    FPOINT RectScale() const;
    // From one end of the emitter to the other, if it is a line.
    FPOINT Line() const {
        return psl_->moveType == PSL::MOVE_OVER_SCREEN ? FPOINT{float(viewport_.Width()), 0}
                                                       : psl_->line[1] - psl_->line[0];
    }
    // Whether dead particles start again at once.
    bool IsReused() const {
        return parameter_.cycle && psl_->isContinuous && IsEqualFloat(parameter_.emitterAngle, 0);
    }
    bool HasEnded() const { return age_ > Life(); }
    bool End();  // reports the end; always returns false

    // These choose the initial values of a particle.
    void InitParticleLife(CParticle& particle) const;
    void InitParticleAlphaColor(CParticle& particle) const;
    float RandomDirection() const;
    static CParticle::Change RandomTurn(const PSL::Rotation& rotation);
    // Sets the velocity. `angle` is in radians.
    static void Launch(CParticle& particle, float angle, float speed);

    void Accelerate(CParticle& particle) const;
    bool Draw(int picture, const std::vector<TCT1VERTEX>& vertices, size_t count, bool drawNow);

    const XHardRef<PSL> psl_;
    PSParameter parameter_;
    IBaseRenderer& renderer_;
    CRecyclingArray<CParticle> particles_;
    std::vector<TCT1VERTEX> vertices_;  // of the drawn particles; a member only to reuse its memory

    CRECT viewport_;
    CRECT previousViewport_;
    FPOINT viewportShift_;
    FPOINT emitterMove_;  // how far the emitter has moved since the last update
    float emitterTurn_ = 0;

private:
    void SetEmitterProperty();  // chooses the accelerations
    void SetViewPort(const CRECT& viewport);
    // With `isShifted`, the place is shifted by the interface centre if the description has one.
    FPOINT PlaceOnScreen(const PSModifyParam& parameter, const CRECT& viewport,
                         bool isShifted) const;
    void StretchLink();
    void ResizeEmitter(const PSModifyParam& parameter);

    float age_ = 0;
    float gravity_ = 0;  // chosen at each reset, like radial_ and tangential_
    float radial_ = 0;
    float tangential_ = 0;
    std::optional<uint32_t> lastClock_;
    bool isStopped_ = false;
    Event event_ = NO_EVENT;
};

}  // namespace Vendrake
