/*
 * Does the work that particle systems share: it places the emitter, keeps the system's age,
 * chooses the first values of particles and hands vertices to the renderer. Update() stores the
 * viewport and then calls UpdateParticles(), where a derived class creates and moves the
 * particles. Modify() may run several times between two updates; the moves and turns of the
 * emitter add up until Update() has passed them on and clears them. The accelerations are chosen
 * at a reset and shared by the particles, while life, size, colour and direction are chosen per
 * particle.
 */
#include "engine/particles/CParticleSystem.h"

#include "platform/Clock.h"

namespace Vendrake {
namespace {

constexpr float FullCircle = 360;  // degrees

float within(const PSL::Spread& spread) {
    return RandomNumber(spread.value - spread.random, spread.value + spread.random);
}

FPOINT sizeOf(const CRECT& rect) {
    return {float(rect.right) - float(rect.left), float(rect.bottom) - float(rect.top)};
}

FPOINT originOf(const CRECT& viewport) {
    return {float(viewport.left), float(viewport.top)};
}

float limitTurn(float degrees) {
    return std::clamp(degrees, -FullCircle, FullCircle);
}

// A height of almost 0 would make the quotient useless, so the ratio is then fixed at 10.
float proportion(const FPOINT& size) {
    return size.y > 0.00001f ? size.x / size.y : 10;
}

FPOINT limitSize(const FPOINT& size) {
    constexpr float Greatest = 100;
    return {std::clamp(size.x, 0.f, Greatest), std::clamp(size.y, 0.f, Greatest)};
}

uint8_t channel(int value) {
    return uint8_t(value);
}

}  // namespace

CParticleSystem::CParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter, int maxParticles,
                                 const CRECT& viewport, IBaseRenderer& renderer)
    : psl_(std::move(psl)),
      parameter_(parameter),
      renderer_(renderer),
      particles_(maxParticles),
      viewport_(viewport),
      previousViewport_(viewport) {
    // These flags must be set before the lines below, because both the track and PlaceOnScreen()
    // depend on them.
    if (psl_->moveType == PSL::MOVE_OVER_SCREEN) {
        parameter_.onScreen = false;
        parameter_.screenVertices = true;
    }
    // PlaceOnScreen() takes the middle of `link`, so `link` needs its first value before that
    // call.
    if (parameter_.linked) std::copy_n(parameter_.createdLink, 2, parameter_.link);
    if (!parameter_.onScreen && parameter_.screenVertices) parameter_.track -= originOf(viewport);
    // A new linked system begins in the middle of its line. Only Modify() shifts it.
    parameter_.emitter = PlaceOnScreen(parameter_, viewport, !parameter_.linked);
    // The derived part does not exist yet, so its own Reset() cannot run from here.
    CParticleSystem::Reset();
}

void CParticleSystem::Reset() {
    particles_.DeleteAll();
    age_ = 0;
    SetEmitterProperty();
}

void CParticleSystem::SetEmitterProperty() {
    // With a value of 5 and a random part of 1, the acceleration lies between 40 and 60.
    constexpr float Scale = 10;
    gravity_ = within(psl_->gravity) * Scale;
    radial_ = within(psl_->radial) * Scale;
    tangential_ = within(psl_->tangential) * Scale;
}

void CParticleSystem::SetViewPort(const CRECT& viewport) {
    previousViewport_ = std::exchange(viewport_, viewport);
    viewportShift_ = {};
    // When the viewport's left edge goes from 100 to 130, the shift is 30. Particles subtract it
    // to keep their place in the world.
    if (!parameter_.onScreen) viewportShift_ = originOf(viewport_) - originOf(previousViewport_);
}

bool CParticleSystem::Update(float seconds, const CRECT& viewport) {
    SetViewPort(viewport);
    // A stopped system still gets this call with 0 seconds, so its particles can follow the
    // viewport and the emitter.
    const bool goesOn = UpdateParticles(isStopped_ ? 0 : seconds);
    emitterMove_ = {};
    emitterTurn_ = 0;
    return goesOn;
}

bool CParticleSystem::UpdateByClock(const CRECT& viewport) {
    const auto now = uint32_t(platform::Clock::milliseconds());
    // The first call finds no earlier time and gets 0. Unsigned subtraction stays right when the
    // counter wraps: from 0xFFFFFFF0 to 0x10 is 32 milliseconds. The clock is stored even in a
    // pause or while stopped, so that time is not made up later.
    const uint32_t passed = now - std::exchange(lastClock_, now).value_or(now);
    return Update(IsPause(passed) ? 0 : float(passed) / 1000, viewport);
}

// Returns for how many seconds the particles `move` and `age`. If `seconds` is above 0.2, they do
// not move; with `cycle`, they do not age either.
CParticleSystem::Step CParticleSystem::Advance(float seconds) {
    constexpr float Longest = 0.2f;
    // The system's age takes the whole time, even if the step is too long for the particles to
    // move.
    age_ += seconds;
    if (HasEnded() && parameter_.cycle) {
        // The surplus is dropped: with a life of 2, an age of 2.3 becomes 0, not 0.3. Living
        // particles are left as they are.
        age_ = 0;
        event_ = BEGAN_ANEW;
    }
    if (seconds <= Longest) return {seconds, seconds};
    return {0, parameter_.cycle ? 0 : seconds};
}

bool CParticleSystem::End() {
    event_ = ENDED;
    return false;
}

// The flags come from `parameter_`, but the emitter, link and scale from `parameter`, so new flags
// must be stored before this is called. The scale applies last and also covers the interface
// centre: x = 500 with the viewport at 100 and a scale of 2 gives 800.
FPOINT CParticleSystem::PlaceOnScreen(const PSModifyParam& parameter, const CRECT& viewport,
                                      bool isShifted) const {
    FPOINT place = parameter.emitter;
    if (parameter_.linked) place = (parameter.link[0] + parameter.link[1]) * 0.5f;
    if (!parameter_.onScreen && parameter_.screenVertices) place -= originOf(viewport);
    if (isShifted && psl_->isInterface) place += psl_->interfaceCentre;
    return parameter.positionScaleMode != 0 ? place * parameter.positionScales[1] : place;
}

// Stores the flags and the created link first, because the other Modify() reads them from
// `parameter_`.
void CParticleSystem::Modify(const PSParameter& parameter, const CRECT& viewport) {
    parameter_.life = parameter.life;
    parameter_.layer = parameter.layer;
    parameter_.cycle = parameter.cycle;
    parameter_.drawnByLayer = parameter.drawnByLayer;
    parameter_.linked = parameter.linked;
    std::copy_n(parameter.createdLink, 2, parameter_.createdLink);
    // The constructor has fixed these two flags for MOVE_OVER_SCREEN, and they must stay that way.
    if (psl_->moveType != PSL::MOVE_OVER_SCREEN) {
        parameter_.screenVertices = parameter.screenVertices;
        parameter_.onScreen = parameter.onScreen;
    }
    Modify(static_cast<const PSModifyParam&>(parameter), viewport);
}

// Does not take over `track`. With MOVE_OVER_SCREEN, the emitter keeps its place.
void CParticleSystem::Modify(const PSModifyParam& parameter, const CRECT& viewport) {
    // Must come before the assignment below, since it compares the new lengths with the old ones.
    ResizeEmitter(parameter);
    const float turn = parameter.emitterAngle - parameter_.emitterAngle;
    // A negative difference gets a full turn added: from 6 to 0.1 radians, -5.9 becomes about
    // 0.38.
    emitterTurn_ += turn < 0 ? turn + FullTurn : turn;
    FPOINT emitter = parameter_.emitter;
    if (psl_->moveType != PSL::MOVE_OVER_SCREEN) emitter = PlaceOnScreen(parameter, viewport, true);
    emitterMove_ += emitter - parameter_.emitter;

    const FPOINT track = parameter_.track;
    // This overwrites the track and the emitter too, so the kept track and the converted emitter
    // are put back afterwards.
    static_cast<PSModifyParam&>(parameter_) = parameter;
    parameter_.track = track;
    parameter_.emitter = emitter;
    if (parameter_.linked) StretchLink();
}

// Finds the scale and turn that map the created line onto the present one. From (10, 0) to (0,
// 20), the scale is 2 and the turn a quarter circle. The two atan2() arguments are the cross and
// dot products, which give the angle its sign. A created line without length leaves the scale
// alone and gives a turn of 0.
void CParticleSystem::StretchLink() {
    const FPOINT created = parameter_.createdLink[1] - parameter_.createdLink[0];
    const FPOINT now = parameter_.link[1] - parameter_.link[0];
    const float length = VectorLength(created);
    if (length > 0) parameter_.scale = VectorLength(now) / length;
    parameter_.renderTurn =
        std::atan2(created.x * now.y - created.y * now.x, created.x * now.x + created.y * now.y);
}

// A longer line or a larger rectangle usually gets more particles.
void CParticleSystem::ResizeEmitter(const PSModifyParam& parameter) {
    double growth = 0;
    const FPOINT line = Line();
    const auto [width, height] = sizeOf(psl_->rect);
    // A line counts only if it is nearly level, as its width then stands for its length.
    if (psl_->positionType == PSL::POS_LINE && parameter.lineLength > 0 &&
        !IsEqualFloat(parameter.lineLength, parameter_.lineLength) && std::abs(line.x) > 10 &&
        std::abs(line.y) < 3) {
        growth = parameter.lineLength / std::abs(line.x);
    } else if (psl_->positionType == PSL::POS_RECTANGLE && parameter.rectWidth > 0 &&
               parameter.rectHeight > 0 && width > 0 && height > 0 &&
               !(IsEqualFloat(parameter.rectWidth, parameter_.rectWidth) &&
                 IsEqualFloat(parameter.rectHeight, parameter_.rectHeight))) {
        // On a path the number follows the outline, otherwise the area. From 10 by 20 to 20 by 20,
        // growth is about 1.33 or 2.
        growth = psl_->movesOnPath ? (parameter.rectWidth + parameter.rectHeight) / (width + height)
                                   : parameter.rectWidth / width * (parameter.rectHeight / height);
    }
    // Growth is relative to the description, not to the last size, so repeated changes do not
    // multiply. It stays 0 when nothing relevant has changed.
    if (growth > 0)
        ResizeParticleArry(toWhole(psl_->maxParticles * growth),
                           toWhole(psl_->emissionRate * growth));
}

FPOINT CParticleSystem::RectScale() const {
    const auto [width, height] = sizeOf(psl_->rect);
    // Without a usable size on either side the scale is 1, which also prevents a division by zero.
    if (parameter_.rectWidth <= 0 || parameter_.rectHeight <= 0 || width == 0 || height == 0)
        return {1, 1};
    return {parameter_.rectWidth / width, parameter_.rectHeight / height};
}

void CParticleSystem::InitParticleLife(CParticle& particle) const {
    particle.age = particle.ageOffset = 0;
    particle.life = RandomNumber(psl_->particleLife.min, psl_->particleLife.max);
    particle.sizeCurve = psl_->sizeCurve;

    // Start and end share one random amount, so a particle that begins larger than usual also ends
    // larger, within the limits below.
    const float more = RandomNumber(-psl_->sizeRandom, psl_->sizeRandom);
    FPOINT &start = particle.startSize, &end = particle.endSize;
    start = psl_->startSize;
    end = psl_->endSize;
    switch (psl_->sizeRandomType) {
        case PSL::SIZE_RANDOM_ALL:
            start += {more, more};
            end += {more, more};
            break;
        case PSL::SIZE_RANDOM_X:
            start.x += more;
            end.x += more;
            break;
        case PSL::SIZE_RANDOM_Y:
            start.y += more;
            end.y += more;
            break;
        case PSL::SIZE_RANDOM_IN_PROPORTION:
            // Keeps the ratio of width to height: {2, 1} with 0.5 more becomes {3, 1.5}.
            start += FPOINT{proportion(start), 1} * more;
            end += FPOINT{proportion(end), 1} * more;
            break;
        default:
            start = end = {};
    }
    // A negative random amount can push a size below 0, which would mirror the picture.
    start = limitSize(start);
    end = limitSize(end);
}

void CParticleSystem::InitParticleAlphaColor(CParticle& particle) const {
    particle.alphaCurve = psl_->alphaCurve;
    particle.middleAlpha = float(psl_->middleAlpha);
    particle.middleAlphaTime = psl_->middleAlphaTime;
    particle.colourCurve = psl_->colourCurve;

    const auto& [startRed, startGreen, startBlue] = psl_->startColour;
    const auto& [endRed, endGreen, endBlue] = psl_->endColour;
    const uint8_t startAlpha = channel(psl_->startAlpha), endAlpha = channel(psl_->endAlpha);
    // A changing colour is taken from the description as it is, without the tint.
    if (psl_->changesColour) {
        particle.startColour = {channel(startRed), channel(startGreen), channel(startBlue),
                                startAlpha};
        particle.endColour = {channel(endRed), channel(endGreen), channel(endBlue), endAlpha};
        return;
    }

    // The three channels share this part, so the result is a blend of the start and end colours.
    // With `hasAnyColour`, each channel is drawn separately instead.
    const float part = psl_->hasAnyColour ? 0 : RandomNumber(0.f, 1.f);
    const VKCOLOR tint = parameter_.vertexColour;
    const bool isTinted = tint != 0xFFFFFFFF && tint != 0xFF000001;
    const auto choose = [&](int start, int end, int tintShift) {
        const float chosen = psl_->hasAnyColour
                                 ? float(RandomNumber(0, 255))
                                 : CParticle::Between(part, float(start), float(end));
        const auto value = uint8_t(toWhole(chosen));
        // A tint channel of 128 turns 200 into 100, as the fraction is cut off.
        const float tinting = isTinted ? float(tint >> tintShift & 255) / 255 : 1;
        return uint8_t(tinting * float(value));
    };
    // The tint holds red in bits 16 to 23 and blue in the lowest byte, unlike Colour::Bytes(). Its
    // alpha is not used.
    const uint8_t red = choose(startRed, endRed, 16);
    const uint8_t green = choose(startGreen, endGreen, 8);
    const uint8_t blue = choose(startBlue, endBlue, 0);
    // Start and end get the same colour, so only alpha changes during the life.
    particle.startColour = {red, green, blue, startAlpha};
    particle.endColour = {red, green, blue, endAlpha};
}

// Here, psl_->direction counts counter-clockwise, although angles on the screen count clockwise.
float CParticleSystem::RandomDirection() const {
    const float middle = parameter_.emitterAngle - psl_->direction * RadiansOfDegree;
    // The spread is the whole width: 60 allows 30 degrees to either side.
    const float half = psl_->directionSpread * RadiansOfDegree * 0.5f;
    return RandomNumber(middle - half, middle + half);
}

CParticle::Change CParticleSystem::RandomTurn(const PSL::Rotation& rotation) {
    if (rotation.anyAngle) {
        const float middle = RandomNumber(0.f, FullCircle);
        // Here `random` sets how far the particle turns, not how its start varies. A middle of 350
        // with 30 gives a turn from 320 to 360, because the end is capped.
        return {std::max(middle - rotation.random, -FullCircle),
                std::min(middle + rotation.random, FullCircle), 0.5f};
    }
    const auto around = [&](float angle) {
        return RandomNumber(limitTurn(angle - rotation.random), limitTurn(angle + rotation.random));
    };
    const float start = around(rotation.start);
    return {start, around(rotation.end), rotation.curve};
}

void CParticleSystem::Launch(CParticle& particle, float angle, float speed) {
    particle.emissionAngle = angle;
    particle.speed = speed;
    // The particle flies in a direction of whole degrees, while `emissionAngle` keeps the exact
    // angle.
    const Turn turn(toWhole(angle * DegreesOfRadian));
    particle.velocity = particle.initialVelocity = FPOINT{turn.cos, turn.sin} * speed;
}

void CParticleSystem::Accelerate(CParticle& particle) const {
    const float radial = particle.age * radial_, tangential = particle.age * tangential_;
    // Velocity is worked out anew from the launch velocity and the age, not added up step by step.
    // Setting `age` back to 0 therefore also takes away the speed gained so far. With a gravity of
    // 50, two seconds add 100 to y.
    particle.velocity = particle.initialVelocity;
    particle.velocity.y += particle.age * gravity_;
    if (radial == 0 && tangential == 0) return;
    const Turn turn(toWhole(particle.emissionAngle * DegreesOfRadian));
    // Radial and tangential are relative to the launch direction, not to the particle's place
    // around the emitter.
    particle.velocity += turn({radial, tangential});
}

bool CParticleSystem::Draw(int picture, const std::vector<TCT1VERTEX>& vertices, size_t count,
                           bool drawNow) {
    // Values of `screenBlend` other than 2, 3 and 6 keep the blending that the renderer has at
    // this moment, also for particles that are drawn later.
    PSL_RENDSTATE state{renderer_.GetAlphaBlendSrcType(), renderer_.GetAlphaBlendDstType()};
    if (psl_->screenBlend == 2) state = {ALPHABLEND_SRCALPHA, ALPHABLEND_ONE};
    if (psl_->screenBlend == 3) state = {ALPHABLEND_ONE, ALPHABLEND_ONE};
    if (psl_->screenBlend == 6) state = {ALPHABLEND_SRCALPHA, ALPHABLEND_INVSRCALPHA};
    // Collected particles carry their blending with them, so the renderer's own settings stay
    // untouched. Drawing at once changes these settings and does not restore them.
    if (!drawNow)
        return renderer_.CollectParticles(picture, psl_->colourBlend, state, vertices.data(),
                                          int(count));
    renderer_.SetTextureColorBlendType(psl_->colourBlend);
    renderer_.SetAlphaBlendSrcType(state.source);
    renderer_.SetAlphaBlendDstType(state.destination);
    return renderer_.DrawParticles(picture, vertices.data(), int(count));
}

}  // namespace Vendrake
