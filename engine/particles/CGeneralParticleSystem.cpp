/*
 * Simulates a pool of picture particles. Each update places the emitter, then ages the particles
 * and moves those that live on, and emits new ones last. PlaceEmitter has to run before the rest,
 * because it sets the turn, its centre and the target that the placing and aiming functions read.
 * A dead particle either leaves the pool or restarts in its slot; restarts are counted in
 * recycled_, and emission holds back for them. The path functions share path_, of which
 * keyPointIndex_ can limit the used part.
 */
#include "engine/particles/CGeneralParticleSystem.h"

namespace Vendrake {
namespace {

constexpr int MaxParticles = 20'000;
constexpr int MaxResizedParticles = 2000;
constexpr int MaxEmissionRate = 1000;
constexpr float Pi = FullTurn / 2;

CPOINT toWholePoint(const FPOINT& point) {
    return {toWhole(point.x), toWhole(point.y)};
}

// Turns the initial velocity to the emission angle, rounded to whole degrees.
void steer(CParticle& particle) {
    const Turn turn(toWhole(particle.emissionAngle * DegreesOfRadian + 0.5f));
    // The length is kept and only the direction changes: (3, 4) at angle 0 becomes (5, 0).
    particle.initialVelocity = FPOINT{turn.cos, turn.sin} * VectorLength(particle.initialVelocity);
}

}  // namespace

// The pool never gets more than MaxParticles slots, whatever the description asks for. path_
// shares ownership with the description while pointing at its path, so the path stays alive
// without being copied.
CGeneralParticleSystem::CGeneralParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter,
                                               const CRECT& viewport, IBaseRenderer& renderer)
    : CParticleSystem(psl, parameter, std::min(psl->maxParticles, MaxParticles), viewport,
                      renderer),
      path_(psl, &psl->path),
      emissionRate_(psl->emissionRate) {}

// The key point survives a reset; SetKeyPointIndex relies on this, as it sets the index first and
// resets afterwards.
void CGeneralParticleSystem::Reset() {
    CParticleSystem::Reset();
    emissionRemainder_ = 0;
    recycled_ = 0;
    leftPathPlaces_.clear();
}

void CGeneralParticleSystem::SetParticleSysResouce(XHardRef<PSTEXTUREINFOSTRUCT> layout) {
    layout_ = std::move(layout);
    const FPOINT &start = psl_->startSize, &end = psl_->endSize;
    // Half of the largest extent at the start or the end of a life. A frame of 64 x 32 that grows
    // from 1 to 2 gives 0.5 * max(128, 64) = 64.
    cullMargin_ = 0.5f * std::max(float(layout_->frameWidth) * std::max(start.x, end.x),
                                  float(layout_->frameHeight) * std::max(start.y, end.y));
}

// Afterwards UpdateParticles and Render return false until SetParticleSysResouce is called again.
void CGeneralParticleSystem::ReleaseResource() {
    layout_ = nullptr;
    particles_.DeleteAll();
    vertices_ = {};
}

void CGeneralParticleSystem::ResizeParticleArry(int count, int rate) {
    count = std::clamp(count, 0, MaxResizedParticles);
    if (count != particles_.GetTotal()) particles_.Resize(count);
    // A rate below 1 leaves the old rate in force, so a small share of the path cannot stop
    // emission altogether.
    if (rate >= 1) emissionRate_ = std::min(rate, MaxEmissionRate);
}

bool CGeneralParticleSystem::SetKeyPointIndex(int index) {
    // The cast keeps the comparison signed. Otherwise -1 would turn into a huge number and be
    // refused here, before it could select the whole path.
    if (index >= int(path_->size())) return false;
    keyPointIndex_ = std::max(index, -1);
    if (index < 0) return false;
    if (psl_->pathPointCount > 0) {
        // Both numbers start from the description, so repeated calls do not shrink the system
        // further and further. Index 50 of 200 points gives a quarter: 400 particles become 100,
        // and a rate of 40 becomes 10.
        const double part = double(index) / psl_->pathPointCount;
        ResizeParticleArry(toWhole(psl_->maxParticles * part), toWhole(psl_->emissionRate * part));
    }
    Reset();
    return true;
}

void CGeneralParticleSystem::SetPathVector(const std::vector<CPOINT>& points) {
    path_ = std::make_shared<PSL::Path>(ComputePathAngle(points));
    pathIndex_ = 0;
    // A key point beyond the end of the new path would lead to reads outside it, so the whole path
    // is used instead.
    if (keyPointIndex_ >= int(points.size())) keyPointIndex_ = -1;
}

bool CGeneralParticleSystem::SetPSLPathPointVector(const std::wstring& name) {
    psl_->pathFile = name;
    return LoadFullPathPoint();
}

bool CGeneralParticleSystem::LoadFullPathPoint() {
    constexpr float Distance = 3;
    std::wstring name = psl_->pathFile;
    std::replace(name.begin(), name.end(), L'\\', L'/');
    // Backslashes have been replaced by now, and the added slash lets a leading ".." match too:
    // "..\a" is tested as "/../a". A name such as "a..b" still passes.
    const bool leavesFolder = (L"/" + name).find(L"/../") != name.npos;
    CPslPathObject file;
    if (leavesFolder || !file.LoadFromNativePath(L"artres/effect/particle/path/" + name))
        return false;
    std::vector<CPOINT> points = file.Sample(Distance);
    // The points are transformed before SetPathVector, because it computes the path angles from
    // them. When loading fails, this is not reached and the old path stays.
    TransformPoint(points, psl_->pathZoom, psl_->pathSpin, psl_->pathMirror);
    psl_->pathPointCount = int(points.size());
    SetPathVector(points);
    return true;
}

int CGeneralParticleSystem::PathLength() const {
    // The key point itself is included: index 4 means the five points 0 to 4.
    return keyPointIndex_ >= 0 ? keyPointIndex_ + 1 : int(path_->size());
}

int CGeneralParticleSystem::WrapOnPath(double index) const {
    const int length = PathLength();
    // The remainder of a negative number is negative in C++, hence the correction below. With 5
    // points, 12 becomes 2, and -3 becomes 2 as well. An empty path gives 0.
    const int wrapped = length > 0 ? toWhole(index) % length : 0;
    return wrapped < 0 ? wrapped + length : wrapped;
}

bool CGeneralParticleSystem::UpdateParticles(float seconds) {
    // The negated test also refuses NaN, while a tiny negative step from rounding is let through.
    if (!layout_ || !(seconds > -0.00001f)) return false;
    const Step step = Advance(seconds);
    PlaceEmitter();
    particles_.ForEach([&](CParticle& particle, int) {
        if (particle.Update(step.age))
            Move(particle, step.move);
        else
            Die(particle);
    });
    // Emission comes last, so new particles are not aged or moved in the step that creates them,
    // and the restarts counted by Die() are already known.
    return CreateNewParticles(step.move);
}

void CGeneralParticleSystem::PlaceEmitter() {
    FPOINT& emitter = parameter_.emitter;
    if (psl_->moveType == PSL::MOVE_OVER_SCREEN) {
        const auto width = float(viewport_.Width()), height = float(viewport_.Height());
        // The emitter is set again at each update, to the middle of the view, or to the middle of
        // its top edge for a line.
        emitter = {width / 2, psl_->positionType == PSL::POS_LINE ? 0 : height / 2};
        if (parameter_.positionScaleMode != 0 && !parameter_.linked)
            emitter = emitter * parameter_.positionScales[1];
    }
    turn_ = Turn(toWhole(parameter_.emitterAngle * DegreesOfRadian + psl_->emitterSpin + 0.5f));
    // The centre depends on the emitter's final place, and the target below on turn_, so this
    // order matters.
    turnCentre_ = emitter + psl_->spinCentre * PlacementZoom();
    if (psl_->aimsAtTrack)
        target_ = toWholePoint(parameter_.track);
    else
        target_ = toWholePoint(emitter + turn_(psl_->hole * Zoom()));
}

// If IsReused() is true, a dead particle starts again at once.
void CGeneralParticleSystem::Die(CParticle& particle) {
    particle.ageOffset = 0;
    // The place is noted before the particle is deleted or reused. The list never grows beyond the
    // size of the pool.
    if (psl_->movesOnPath && psl_->pathStart == PSL::PATH_IN_TURN &&
        int(leftPathPlaces_.size()) < particles_.GetTotal())
        leftPathPlaces_.push_back(particle.pathIndex);
    if (!IsReused()) return particles_.Delete(particle);
    ++recycled_;
    particle.age = 0;
    InitParticlePos(particle);
    // Aiming particles keep their speed here; Move() gives them a new direction at each step.
    if (!Aims()) InitParticleSpeed(particle);
    InitParticleAlphaColor(particle);
    particle.Update(0);
    InitParticleFrame(particle);
}

void CGeneralParticleSystem::Move(CParticle& particle, float seconds) {
    if (psl_->isAnimated) {
        // The sum is rounded and then wrapped. Start frame 2, age 0.66 and rate 10 give 2 + 6.6 +
        // 0.5 = 9.1, so frame 9, which is frame 1 of 8.
        const double frame = particle.startFrame + particle.age * particle.frameRate + 0.5;
        particle.frame = int(toWhole<unsigned>(frame) % unsigned(layout_->frames));
    }
    // On a path, the position follows from the age alone, so velocity and move type do not count.
    if (!MoveOnPath(particle)) {
        particle.position += particle.velocity * (seconds * Zoom());
        MoveByType(particle);
    }
    if (psl_->movesOnPath && psl_->positionType == PSL::POS_RECTANGLE) MoveOnRectangle(particle);
    if (Aims()) {
        Aim(particle);
        steer(particle);
    }
    const bool hasLines = !parameter_.blockLines.empty() || !parameter_.reflectLines.empty();
    // A particle stopped by a block line is not accelerated. A reflected one is, because HitLines
    // returns false for it.
    if (!hasLines || !HitLines(particle)) Accelerate(particle);
}

bool CGeneralParticleSystem::MoveOnPath(CParticle& particle) const {
    if (!psl_->movesOnPath || psl_->positionType != PSL::POS_PATH) return false;
    // Computed from the age instead of added up, so no error builds up. Age 2, speed 30 and start
    // 10 give 70, which is point 20 on a path of 50.
    particle.pathIndex =
        WrapOnPath(double{particle.age} * particle.speed + particle.startPathIndex);
    if (path_->empty()) {
        particle.position = {100, 100};
        return true;
    }
    const auto& [place, angle] = (*path_)[particle.pathIndex];
    // The y axis of the path runs opposite to that of the particle positions.
    particle.position = parameter_.emitter + FPOINT{place.x, -place.y};
    if (psl_->alignsToPath) {
        const float spin = angle + psl_->alignedAngle;
        particle.spinChange = {spin, spin, 0};
    }
    return true;
}

void CGeneralParticleSystem::MoveByType(CParticle& particle) const {
    FPOINT& place = particle.position;
    if (psl_->moveType == PSL::MOVE_FREELY && parameter_.screenVertices) {
        // Moves against the view, so that the particle seems to stay in its place in the world
        // while the view scrolls.
        place -= viewportShift_ * PositionScale();
    } else if (psl_->moveType == PSL::MOVE_WITH_EMITTER) {
        place += emitterMove_;
        if (emitterTurn_ <= 0.00001f) return;
        // The initial velocity and the position turn by the same angle, so the particles swing
        // round as if fixed to the emitter.
        particle.emissionAngle += emitterTurn_;
        const Turn direction = Turn::Exact(particle.emissionAngle * DegreesOfRadian);
        particle.initialVelocity =
            FPOINT{direction.cos, direction.sin} * VectorLength(particle.initialVelocity);
        const Turn turn = Turn::Exact(emitterTurn_ * DegreesOfRadian);
        const FPOINT centre = parameter_.emitter + psl_->spinCentre * Zoom();
        place = centre + turn(place - centre);
    } else if (psl_->moveType == PSL::MOVE_OVER_SCREEN) {
        place -= viewportShift_;
        // A particle reappears only after it has left the view completely. With a view 800 wide
        // and a margin of 50, the span is 900, so x = -60 becomes 840.
        const FPOINT span{float(previousViewport_.Width()) + 2 * cullMargin_,
                          float(previousViewport_.Height()) + 2 * cullMargin_};
        if (place.x < -cullMargin_) place.x += span.x;
        if (place.x > float(viewport_.Width()) + cullMargin_) place.x -= span.x;
        if (place.y > float(viewport_.Height()) + cullMargin_)
            place.y -= span.y;  // from the bottom to the top, but not the other way round
    }
}

// Steers the particle clockwise along the sides of the rectangle, and deletes it at the end of the
// last side.
void CGeneralParticleSystem::MoveOnRectangle(CParticle& particle) {
    const auto& [left, top, right, bottom] = psl_->rect;
    const FPOINT scale = RectScale();
    const FPOINT way = particle.position - parameter_.emitter;
    // Undoes scale and zoom, so that the place can be compared with the rectangle in the units of
    // the description.
    const FPOINT place{way.x / (scale.x * Zoom()), way.y / (scale.y * Zoom())};
    float& angle = particle.emissionAngle;
    // Angle 0 leads right and Pi / 2 down. In a rectangle from (0, 0) to (100, 50), a particle at
    // (40, 0) goes right, at (101, 20) down, at (101, 51) left and at (-2, 50) up. Once it is
    // above the top, its round is over.
    if (place.x >= float(left) - 1 && place.x <= float(right)) {
        if (place.y <= float(top) + 1) angle = 0;
        if (place.y >= float(bottom)) angle = Pi;
    } else if (place.x > float(right)) {
        angle = place.y <= float(bottom) ? Pi / 2 : Pi;
    } else if (place.x < float(left)) {
        angle = Pi * 3 / 2;
    }
    if (place.y < float(top)) particles_.Delete(particle);
    steer(particle);
}

// A particle that has reached the target keeps its direction.
void CGeneralParticleSystem::Aim(CParticle& particle) const {
    const CPOINT place = toWholePoint(particle.position);
    if (place == target_) return;
    const float angle = AngleFromUp(toFloat(target_) - toFloat(place));
    const float spin = angle * DegreesOfRadian;
    particle.spinChange = {spin, spin, 0};
    // The emission angle counts from the right, not from above, hence the three quarter turns. A
    // target straight above has angle 0 here and gives the direction (0, -1), which is up on the
    // screen.
    particle.emissionAngle = angle + Pi * 3 / 2;
}

// Returns true when a line has stopped the particle.
bool CGeneralParticleSystem::HitLines(CParticle& particle) const {
    // The lines are given relative to the emitter, so the particle's place is too.
    const CPOINT place = toWholePoint(particle.position - parameter_.emitter);
    for (const LINE& line : parameter_.blockLines) {
        if (!PtInLine(place, line)) continue;
        particle.velocity = {};
        particle.frame = particle.startFrame;
        // Start and end are made equal, so the resting particle does not go on turning.
        particle.spin = particle.spinChange.start = particle.spinChange.end;
        particle.angle = particle.angleChange.start = particle.angleChange.end;
        return true;
    }
    for (const LINE& line : parameter_.reflectLines) {
        if (!PtInLine(place, line)) continue;
        const CPOINT direction = line.from - line.to;
        const float side = place.x > place.y ? -1 : 1;
        const float angle = Computer2VectorAngle(toFloat(direction), toFloat(place) * side);
        Launch(particle, particle.emissionAngle + 2 * angle, particle.speed);
        // Only the first line that is hit reflects; a second one would turn the particle again in
        // the same step.
        break;
    }
    return false;
}

bool CGeneralParticleSystem::CreateNewParticles(float seconds) {
    for (int left = CountNewParticles(seconds); left > 0; --left) {
        // When the pool is full, the rest of the count is dropped, not saved for later.
        if (particles_.GetUsed() == particles_.GetTotal()) break;
        // After the end, the system reports true as long as old particles live; then End()
        // decides.
        if (HasEnded()) return particles_.GetUsed() > 0 || End();
        CParticle& particle = *particles_.New();
        InitParticleFrame(particle);
        // The random range is cut to 0 to 50 frames: 45 with a spread of 10 gives 35 to 50.
        if (psl_->isAnimated)
            particle.frameRate =
                RandomNumber(std::max(0.f, psl_->frameRate.value - psl_->frameRate.random),
                             std::min(50.f, psl_->frameRate.value + psl_->frameRate.random));
        if (psl_->movesOnPath) particle.startPathIndex = StartOnPath(particle);
        InitParticleLife(particle);
        // The position comes before the speed: Aim() reads the position, and PlaceOnPath()
        // advances pathIndex_, from which InitParticleSpeed() takes the angle.
        InitParticlePos(particle);
        InitParticleSpeed(particle);
        InitParticleAlphaColor(particle);
        particle.Update(0);
    }
    return true;
}

int CGeneralParticleSystem::CountNewParticles(float seconds) {
    // Without continuous emission, the whole pool starts in one burst, and again only when no
    // particle is left.
    if (!psl_->isContinuous) return particles_.GetUsed() > 0 ? 0 : particles_.GetTotal();
    // The fraction is carried over, so low rates work with short steps: 25 per second for 0.05 s
    // gives 1.25, which emits 1 and keeps 0.25.
    emissionRemainder_ += float(std::max(emissionRate_, 0)) * seconds;
    const int count = toWhole(emissionRemainder_);
    emissionRemainder_ -= float(count);
    // With 5 restarts and 2 new particles due at each step, two steps emit nothing and leave 3 and
    // then 1. In the third, 2 is more than 1, so both are emitted and the counter is cleared.
    if (count > recycled_) {
        recycled_ = 0;
        return count;
    }
    recycled_ -= count;
    return 0;
}

void CGeneralParticleSystem::InitParticleFrame(CParticle& particle) const {
    particle.frame = particle.startFrame =
        psl_->startsAtFirstFrame ? 0 : RandomNumber(0, layout_->frames - 1);
}

int CGeneralParticleSystem::StartOnPath(const CParticle& particle) {
    switch (psl_->pathStart) {
        case PSL::PATH_FROM_START:
            return 0;
        case PSL::PATH_BY_CHANCE:
            return RandomNumber(0, std::max(PathLength() - 1, 0));
        case PSL::PATH_IN_TURN: {
            // Places are taken in the order in which particles died there; with none noted, the
            // start of the path serves.
            if (leftPathPlaces_.empty()) return 0;
            const int place = leftPathPlaces_.front();
            leftPathPlaces_.pop_front();
            return place;
        }
        default:
            return particle.startPathIndex;
    }
}

void CGeneralParticleSystem::InitParticlePos(CParticle& particle) {
    // Lines and paths already apply the emitter's turn in their own functions, so turning them
    // here would do it twice.
    switch (psl_->positionType) {
        case PSL::POS_LINE:
            particle.position = PlaceOnLine();
            return;
        case PSL::POS_ELLIPSE:
            particle.position = TurnAboutCentre(PlaceOnEllipse());
            return;
        case PSL::POS_RECTANGLE:
            particle.position = TurnAboutCentre(PlaceOnRectangle());
            return;
        case PSL::POS_PATH:
            particle.position = PlaceOnPath();
            return;
        default:
            particle.position = TurnAboutCentre(parameter_.emitter);
    }
}

// Between two linked points, the particles start one after another along the line. Otherwise they
// start anywhere on it.
FPOINT CGeneralParticleSystem::PlaceOnLine() {
    const FPOINT line =
        parameter_.linked ? parameter_.createdLink[1] - parameter_.createdLink[0] : Line();
    FPOINT half = line * (0.5f * PlacementZoom());
    // lineLength replaces only lines that are nearly level and not very short: a half of (50, 1)
    // with a length of 300 becomes (150, 0).
    if (parameter_.lineLength > 0 && std::abs(half.x) > 10 && std::abs(half.y) < 3)
        half = {parameter_.lineLength * 0.5f, 0};
    const FPOINT from = TurnAboutCentre(parameter_.emitter - half);
    const FPOINT to = TurnAboutCentre(parameter_.emitter + half);
    float part = 0;
    if (parameter_.linked) {
        // The index starts at -1 and includes the total, so both ends are reached: a pool of 4
        // gives 0, 0.25, 0.5, 0.75, 1 and then 0 again.
        if (++lineIndex_ > particles_.GetTotal()) lineIndex_ = 0;
        part = float(lineIndex_) / float(particles_.GetTotal());
    } else {
        part = RandomNumber(0.f, 1.f);
    }
    return from + (to - from) * part;
}

FPOINT CGeneralParticleSystem::PlaceOnEllipse() const {
    CPOINT radii = psl_->radii;
    // Smaller random radii fill the inside; the fixed ones keep all particles on the outline.
    if (psl_->isFilled) radii = {RandomNumber(0, radii.x), RandomNumber(0, radii.y)};
    const Turn turn(RandomNumber(-180, 180));
    return parameter_.emitter +
           FPOINT{float(radii.x) * turn.cos, float(radii.y) * turn.sin} * PlacementZoom();
}

FPOINT CGeneralParticleSystem::PlaceOnRectangle() const {
    const auto& [left, top, right, bottom] = psl_->rect;
    CPOINT place{RandomNumber(left, right), RandomNumber(top, bottom)};
    if (!psl_->isFilled && psl_->isPathInOrder) {
        // All start in the top left corner, from where MoveOnRectangle() can lead them round.
        place = {left, top};
    } else if (!psl_->isFilled) {
        const int side = RandomNumber(0, 3);
        if (side == 0) place.x = left;
        if (side == 1) place.y = bottom;
        if (side == 2) place.x = right;
        if (side == 3) place.y = top;
    }
    const FPOINT scale = RectScale() * PlacementZoom();
    return parameter_.emitter + FPOINT{float(place.x) * scale.x, float(place.y) * scale.y};
}

FPOINT CGeneralParticleSystem::PlaceOnPath() {
    if (path_->empty()) return {100, 100};
    int index = 0;
    if (psl_->isPathInOrder) {
        // The path or its used part may have become shorter since pathIndex_ was stored, so it is
        // checked before use.
        index = pathIndex_ < PathLength() ? pathIndex_ : 0;
        double part = 1;
        if (keyPointIndex_ >= 0 && psl_->pathPointCount > 0)
            part = double(keyPointIndex_) / psl_->pathPointCount;
        // This is the place for the next particle. It follows the age of the system and slows down
        // with the used part: age 2, speed 50 and half of the path give point 50.
        pathIndex_ = WrapOnPath(double{Age()} * psl_->emitterSpeed * part);
    } else if (psl_->pathStart == PSL::PATH_IN_TURN) {
        index = WrapOnPath(pathIndex_);
    } else if (psl_->pathStart != PSL::PATH_FROM_START) {
        index = RandomNumber(0, PathLength() - 1);
    }
    const FPOINT& place = (*path_)[index].place;
    return TurnAboutCentre(parameter_.emitter + FPOINT{place.x, -place.y} * PlacementZoom());
}

void CGeneralParticleSystem::InitParticleSpeed(CParticle& particle) const {
    const float speed = RandomNumber(psl_->speed.min, psl_->speed.max);
    particle.emissionAngle = RandomDirection();
    particle.spinChange = RandomTurn(psl_->spin);
    // Aiming takes precedence over alignment to the motion, and that over alignment to the path.
    // Aim() also replaces the random emission angle, so Launch() has to come last.
    if (Aims()) {
        Aim(particle);
    } else if (psl_->alignsToMotion) {
        const float spin = particle.emissionAngle * DegreesOfRadian + psl_->alignedAngle;
        particle.spinChange = {spin, spin, 0};
    } else if (psl_->alignsToPath && psl_->positionType == PSL::POS_PATH && psl_->isPathInOrder &&
               !psl_->movesOnPath && !path_->empty()) {
        const float spin = (*path_)[std::max(pathIndex_ - 1, 0)].angle + psl_->alignedAngle;
        particle.spinChange = {spin, spin, 0};
    }
    particle.angleChange = RandomTurn(psl_->angle);
    Launch(particle, particle.emissionAngle, speed);
}

}  // namespace Vendrake
