#include "game/home/Carousel.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float HalfSize = Carousel::FullSize / 2;
constexpr float SnapSpeed = 30;  // pixels a frame
// The part of its size that the centre picture has lost when it has moved by HalfSize.
constexpr float CentreShrink = 0.25F;
constexpr float SideScale = 0.5F;  // a neighbour begins to come in at this part of its full size

float CentreSize(float x) {
    const float travel = std::min(1.F, std::abs(x - Carousel::CentreRest) / HalfSize);
    return Carousel::FullSize * (1 - CentreShrink * travel);
}

float SideSize(float travel) {
    return std::min(Carousel::FullSize, Carousel::FullSize * SideScale + (1 - SideScale) * travel);
}

}  // namespace

void Carousel::Press() {
    m_held = true;
    m_dragX = CentreRest;
}

bool Carousel::Move(float deltaX, float pointerX) {
    if (centre.x == CentreRest) m_snaps = false;
    if (m_snaps || !m_held) return false;
    m_dragX += deltaX;
    if (pointerX <= 0 || pointerX >= Width) m_outOfBounds = true;

    Rest();
    centre = {m_dragX, CentreSize(m_dragX)};
    const float way = m_dragX - CentreRest;
    if (way < 0) right = {RightRest + way, SideSize(-way)};
    if (way > 0) left = {LeftRest + way, SideSize(way)};
    return true;
}

void Carousel::Release() {
    m_held = m_outOfBounds = false;
    m_snaps = true;
}

Carousel::Step Carousel::Snap() {
    // Ends the drag. Otherwise each further movement would take the strip back to the finger. But a
    // finger that comes in from the edge has not moved the strip yet, and goes on.
    if (m_outOfBounds && centre.x != CentreRest) m_held = false;
    centre.size = CentreSize(centre.x);
    if (centre.x > CentreRest + HalfSize) return Complete(left, Previous);
    if (centre.x < CentreRest - HalfSize) return Complete(right, Next);
    SpringBack();
    return None;
}

Carousel::Step Carousel::Complete(Picture& coming, Step step) {
    const float direction = step == Previous ? 1 : -1;
    coming.size = SideSize(std::abs(coming.x - (step == Previous ? LeftRest : RightRest)));
    coming.x += direction * SnapSpeed;
    centre.x += direction * SnapSpeed;
    if (direction * (CentreRest - coming.x) >= SnapSpeed) return None;

    Stop();
    Rest();
    return step;
}

void Carousel::SpringBack() {
    if (left.x > LeftRest) left = {left.x - SnapSpeed, SideSize(left.x - LeftRest)};
    if (right.x < RightRest) right = {right.x + SnapSpeed, SideSize(RightRest - right.x)};
    const float way = centre.x - CentreRest;
    centre.x -= std::copysign(SnapSpeed, way);
    if (std::abs(way) >= 2 * SnapSpeed) return;
    Stop();
    Rest();
}

void Carousel::Rest() {
    left = {LeftRest};
    centre = {CentreRest};
    right = {RightRest};
}

int Carousel::Turn(int position, Step step, int last) {
    return (position + step + last + 1) % (last + 1);
}
