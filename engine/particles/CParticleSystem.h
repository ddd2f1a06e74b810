#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/particles/CParticle.h"
#include "engine/particles/PSL.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

// Particles made from one description. Whoever places them gives the emitter in the world or on the
// screen; the particles themselves lie on the screen.
class CParticleSystem {
public:
    enum Event { NO_EVENT, ENDED, BEGAN_ANEW };

    CParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter, int maxParticles,
                    const CRECT& viewport, IBaseRenderer& renderer);
    virtual ~CParticleSystem() = default;

    // False when it has ended or cannot run.
    bool Update(float seconds, const CRECT& viewport);
    bool UpdateByClock(const CRECT& viewport);  // by what has passed since it was last called
    virtual bool Render(bool drawNow) = 0;
    virtual void Reset();

    void Modify(const PSParameter& parameter, const CRECT& viewport);
    void Modify(const PSModifyParam& parameter, const CRECT& viewport);

    PSL& Description() const { return *psl_; }
    PSParameter& Parameter() { return parameter_; }
    float Life() const { return IsEqualFloat(parameter_.life, -1) ? psl_->life : parameter_.life; }
    int GetNumActiveParticles() const { return particles_.GetUsed(); }
    void SetStopFlag(bool stop) { isStopped_ = stop; }
    // What has happened since it was last asked.
    Event TakeEvent() { return std::exchange(event_, NO_EVENT); }

protected:
    struct Step {
        float move;
        float age;
    };

    virtual bool UpdateParticles(float seconds) = 0;
    virtual void ResizeParticleArry(int, int) {}
    // Whether that much time between two drawings counts as none.
    virtual bool IsPause(uint32_t /*milliseconds*/) const { return false; }

    Step Advance(float seconds);
    float Age() const { return age_; }
    float Zoom() const { return psl_->zoom * parameter_.scale; }
    // How much larger places are on the screen than in the world.
    float PositionScale() const {
        return parameter_.positionScaleMode != 0 ? parameter_.positionScales[1] : 1;
    }
    FPOINT RectScale() const;
    // Whether a particle that has died begins anew at once.
    bool IsReused() const {
        return parameter_.cycle && psl_->isContinuous && IsEqualFloat(parameter_.emitterAngle, 0);
    }
    bool HasEnded() const { return age_ > Life(); }
    bool End();  // false, for the caller to return

    // How a new particle begins.
    void InitParticleLife(CParticle& particle) const;
    void InitParticleAlphaColor(CParticle& particle) const;
    float RandomDirection() const;
    static CParticle::Change RandomTurn(const PSL::Rotation& rotation);
    static void Launch(CParticle& particle, float angle, float speed);

    void Accelerate(CParticle& particle) const;
    bool Draw(int picture, const std::vector<TCT1VERTEX>& vertices, size_t count, bool drawNow);

    const XHardRef<PSL> psl_;
    PSParameter parameter_;
    IBaseRenderer& renderer_;
    CRecyclingArray<CParticle> particles_;
    std::vector<TCT1VERTEX> vertices_;  // room for the drawn ones

    CRECT viewport_;
    CRECT previousViewport_;
    FPOINT viewportShift_;
    FPOINT emitterMove_;  // since the last update
    float emitterTurn_ = 0;

private:
    void SetEmitterProperty();  // draws the accelerations of a run
    void SetViewPort(const CRECT& viewport);
    FPOINT PlaceOnScreen(const PSModifyParam& parameter, const CRECT& viewport) const;
    void StretchLink();
    void ResizeEmitter(const PSModifyParam& parameter);

    float age_ = 0;
    float gravity_ = 0;  // of this run, like the others
    float radial_ = 0;
    float tangential_ = 0;
    std::optional<uint32_t> lastClock_;
    bool isStopped_ = false;
    Event event_ = NO_EVENT;
};

}  // namespace Vendrake
