#include "engine/particles/CSpecialParticleSystem.h"

namespace Vendrake {

CSpecialParticleSystem::CSpecialParticleSystem(XHardRef<PSL> psl, const PSParameter& parameter,
                                               const CRECT& viewport, IBaseRenderer& renderer)
    : CParticleSystem(psl, parameter, int(psl->shapes.size()), viewport, renderer),
      shapes_(psl->shapes) {}

void CSpecialParticleSystem::Reset() {
    CParticleSystem::Reset();
    silence_ = 0;
}

bool CSpecialParticleSystem::SetShapePsTexture(int picture, float uExtent, float vExtent) {
    if (picture == 0 || picture == picture_) return false;
    picture_ = picture;
    extent_ = {uExtent, vExtent};
    PictureInfo info;
    if (!renderer_.GetPictureInfo(picture, info)) return false;
    size_ = {float(info.width), float(info.height)};
    Reset();
    return true;
}

void CSpecialParticleSystem::SetShapePsVertexs(const std::vector<SHAPE>& shapes) {
    shapes_ = shapes;
    psl_->maxParticles = int(shapes.size());
    particles_.Resize(psl_->maxParticles);
    Reset();
}

bool CSpecialParticleSystem::UpdateParticles(float seconds) {
    if (picture_ == 0 || shapes_.empty()) return false;
    silence_ += seconds;
    if (silence_ < silentTime_) return true;
    const Step step = Advance(seconds);
    particles_.ForEach([&](CParticle& particle, int index) {
        if (particle.Update(step.age)) return Move(particle, step.move);
        particle.ageOffset = 0;
        if (!IsReused()) return particles_.Delete(particle);
        particle.age = 0;
        particle.position = PlaceOf(shapes_[index]);
        particle.Update(0);
    });
    return CreateNewParticles();
}

// With MOVE_OVER_SCREEN, a piece that leaves the screen comes back at the opposite side. If it left
// at the bottom, it looks and moves like a new one, but does not live longer. If it left at the
// top, it gets older by a tenth of its life.
void CSpecialParticleSystem::Move(CParticle& particle, float seconds) {
    Accelerate(particle);
    FPOINT& place = particle.position;
    place += particle.velocity * (seconds * Zoom());
    if (psl_->moveType == PSL::MOVE_WITH_EMITTER) place += emitterMove_;
    if (psl_->moveType == PSL::MOVE_FREELY) place -= viewportShift_;
    if (psl_->moveType != PSL::MOVE_OVER_SCREEN) return;
    place -= viewportShift_;
    const auto width = float(previousViewport_.Width());
    const auto height = float(previousViewport_.Height());
    if (place.x < 0) place.x += width;
    if (place.x > float(viewport_.Width())) place.x -= width;
    if (place.y < 0) {
        place.y += height;
        particle.age += particle.life * 0.1f;
    }
    if (place.y > float(viewport_.Height())) {
        place.y -= height;
        particle.ageOffset += std::exchange(particle.age, 0.f);
    }
}

// When there are no pieces, creates all of them, unless the system has ended.
bool CSpecialParticleSystem::CreateNewParticles() {
    if (particles_.GetUsed() > 0) return true;
    if (HasEnded()) return End();
    for (const SHAPE& shape : shapes_) {
        CParticle& particle = *particles_.New();
        InitParticleLife(particle);
        particle.position = PlaceOf(shape);
        particle.spinChange = RandomTurn(psl_->spin);
        const float speed = RandomNumber(psl_->speed.min, psl_->speed.max);
        Launch(particle, DirectionOf(shape, RandomDirection()), speed);
        InitParticleAlphaColor(particle);
        particle.Update(0);
    }
    return true;
}

// With `fliesApart`, pieces fly away from the middle of the picture. Otherwise, if there are only
// two pieces, they fly in opposite directions.
float CSpecialParticleSystem::DirectionOf(const SHAPE& shape, float byChance) {
    if (psl_->fliesApart) {
        const FPOINT way = PlaceOf(shape) - size_ * 0.5f;
        const float angle = std::atan2(way.y, way.x);
        return angle < 0 ? angle + FullTurn : angle;
    }
    if (shapes_.size() != 2) return byChance;
    isSecondHalf_ = !isSecondHalf_;
    return (psl_->direction + (isSecondHalf_ ? 0 : 180)) * RadiansOfDegree;
}

// Always draws at once, even if the caller wants the particles to be collected and drawn later.
bool CSpecialParticleSystem::Render(bool) {
    vertices_.clear();
    if (silence_ < silentTime_) {
        const float right = float(viewport_.Width()) - 0.5f,
                    bottom = float(viewport_.Height()) - 0.5f;
        const auto& [u, v] = extent_;
        AddFan({{-0.5f, -0.5f, 0, 1, ~0u, 0, 0},
                {right, -0.5f, 0, 1, ~0u, u, 0},
                {right, bottom, 0, 1, ~0u, u, v},
                {-0.5f, bottom, 0, 1, ~0u, 0, v}});
    } else {
        particles_.ForEach(
            [&](const CParticle& particle, int index) { AddPiece(particle, shapes_[index]); });
    }
    return vertices_.empty() || Draw(picture_, vertices_, vertices_.size(), true);
}

void CSpecialParticleSystem::AddPiece(const CParticle& particle, const SHAPE& shape) {
    constexpr float Margin = 64, MarginAbove = 256;
    const FPOINT place{particle.position.x * scale_.x - 0.5f,
                       particle.position.y * scale_.y - 0.5f};
    if (place.x < -Margin || place.x > float(viewport_.Width()) + Margin ||
        place.y < -MarginAbove || place.y > float(viewport_.Height()) + Margin)
        return;

    const Turn turn(toWhole(particle.spin + 0.5f));
    const FPOINT scale{size_.x * particle.size.x * scale_.x, size_.y * particle.size.y * scale_.y};
    fan_.clear();
    for (auto vertex = shape.vertices.rbegin(); vertex != shape.vertices.rend(); ++vertex) {
        const FPOINT way = *vertex - shape.centre;
        const FPOINT corner = place + turn({way.x * scale.x, way.y * scale.y});
        fan_.push_back({corner.x, corner.y, 0, 1, particle.colour.Bytes(), vertex->x * extent_.x,
                        vertex->y * extent_.y});
    }
    AddFan(fan_);
}

// Adds the triangles of the fan as quads. The last quad may be only one triangle.
void CSpecialParticleSystem::AddFan(const std::vector<TCT1VERTEX>& fan) {
    for (size_t i = 1; i + 1 < fan.size(); i += 2) {
        const size_t last = std::min(i + 2, fan.size() - 1);
        vertices_.insert(vertices_.end(), {fan[0], fan[i], fan[i + 1], fan[last]});
    }
}

}  // namespace Vendrake
