#include "GUI/include/elements/IrregularFigure.h"

#include <cmath>

namespace GUI {

namespace {

constexpr float RotationSpeed = 160;  // degrees a second

}  // namespace

void IrregularFigure::SetBackImage(const Image* image) {
    if (image == d_backImage) return;
    d_backImage = image;
    invalidate();
}

// The wheel is divided into seven equal parts: six for the areas, and one that belongs to no area.
// The angle is negative if that is the shorter way.
float IrregularFigure::GetAngleByClickAreaID(int areaID) {
    constexpr float Step = 360.0f / 7;
    if (areaID < 1 || areaID > 6) return 0;
    return (areaID <= 3 ? areaID : areaID - 7) * Step;
}

bool IrregularFigure::SetRotationTarget(int areaID) {
    if (d_rotating || areaID <= 0) return false;
    d_rotating = true;
    d_targetArea = areaID;
    return true;
}

float IrregularFigure::GetAngle() const {
    const float way = d_rotating ? RotationSpeed * d_rotationTime : 0;
    return d_baseAngle + std::copysign(way, GetAngleByClickAreaID(d_targetArea));
}

void IrregularFigure::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    if (!d_rotating) return;
    d_rotationTime += elapsed;
    const float angle = GetAngleByClickAreaID(d_targetArea);
    if (d_rotationTime <= std::trunc(std::fabs(angle)) / RotationSpeed) return;
    d_rotating = false;
    d_rotationTime = 0;
    d_baseAngle += angle;
}

void IrregularFigure::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    const int area = GetAreaIDByScreenPos(e.position);
    if (e.button == LeftButton && SetRotationTarget(area)) fireAreaClicked(area, EventNamespace, e);
}

}  // namespace GUI
