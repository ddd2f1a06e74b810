/*
 * Turns picture poses into calls of the renderer. The setters only change m_pose; Tick() ages the
 * after-images and raises the red level, and every public way to draw ends in the private Draw(),
 * which builds the renderer's parameters. An after-image is a full copy of the pose, so later
 * changes to the picture leave it alone.
 */
#include "game/role/battle/CPicture.h"

#include <algorithm>

#include "engine/render/Renderer.h"
#include "game/role/battle/BattleEngine.h"
#include "util/WholeNumber.h"

using namespace Vendrake;

// The product applies from left to right: it moves the centre to the origin, turns, and moves
// back. In another order the picture would swing round the wrong point.
VKMATRIX3* Vendrake::VKMatrixRotationPoint(VKMATRIX3* out, const FPOINT* centre, float angle) {
    const auto [x, y] = centre ? *centre : FPOINT();
    *out =
        VKMATRIX3::Translation(-x, -y) * VKMATRIX3::Rotation(angle) * VKMATRIX3::Translation(x, y);
    return out;
}

// Takes a size but stores edges: left 0.25 and width 0.5 give a right edge of 0.75.
void CPicture::SetSrcRect(float left, float top, float width, float height) {
    m_pose.source = {left, top, left + width, top + height};
}

void CPicture::SetRotate(const SLocation& centre, float angle) {
    m_pose.rotationCentre = centre;
    m_pose.rotation = angle;
}

// The pose stores the grey share, so `coloured` 0.3 becomes a grayLevel of 0.7.
void CPicture::SetGray(bool on, float coloured) {
    m_pose.gray = on;
    m_pose.grayLevel = 1 - coloured;
}

// A life of zero or less leaves nothing, which also keeps Tick() from dividing by zero.
void CPicture::SetTail(int life) {
    if (life > 0) m_tails.push_back({m_pose, life, life});
}

// The red step counts calls, not milliseconds: a grayLevel of 0.7 is reached from 0 in nine calls,
// the last one capped.
void CPicture::Tick(int, int delta) {
    constexpr double RedStep = 0.08;
    for (STail& tail : m_tails) {
        // Alpha is set before the time is taken off. With a life of 300 and steps of 100, the
        // after-image is drawn at 1, then at 2/3, and is removed in the third call.
        tail.pose.alpha = float(tail.remaining) / float(tail.total);
        tail.remaining -= delta;
    }
    const auto isOver = [](const STail& tail) { return tail.remaining <= 0; };
    m_tails.erase(std::remove_if(m_tails.begin(), m_tails.end(), isOver), m_tails.end());
    if (m_pose.gray && m_pose.grayLevel > m_pose.redLevel)
        m_pose.redLevel = std::min(float(m_pose.redLevel + RedStep), m_pose.grayLevel);
}

void CPicture::Draw() const {
    for (const STail& tail : m_tails) Draw(tail.pose);
    Draw(m_pose);
}

void CPicture::Draw(const SPicturePose& pose) const {
    Draw(pose, {1, 1}, pose.redLevel);
}

// Changes the caller's pose, so a second call with the same pose would cut a part out of the part.
// From {0, 0.5} to {1, 1} draws the lower half, half as high, at the pose's location.
void CPicture::DrawPart(SPicturePose& pose, const SLocation& from, const SLocation& to) const {
    const FRECT whole = pose.source;
    pose.source = {whole.left + from.x * whole.Width(), whole.top + from.y * whole.Height(),
                   whole.left + to.x * whole.Width(), whole.top + to.y * whole.Height()};
    Draw(pose, to - from, 1);
}

void CPicture::Draw(const SPicturePose& pose, const SLocation& part, float redLevel) const {
    Renderer* const renderer = GetBattleEngine().GetRenderer();
    if (!renderer || m_texture == 0 || pose.alpha <= 0) return;
    const auto [width, height] = pose.size;
    // Half of the growth goes to each side, which keeps the middle in place: size 100 at scale 1.5
    // starts 25 pixels further left and is 150 wide.
    const SLocation growth = SLocation{width, height} * (pose.scale - 1);
    const auto [left, top] = pose.location - growth * 0.5f;
    const FRECT destination{left, top, left + part.x * width + growth.x,
                            top + part.y * height + growth.y};
    // Alpha fills the top byte; the white below it leaves the texture's colours unchanged.
    const VKCOLOR colour = VKCOLOR{toWhole<uint8_t>(pose.alpha * 255)} << 24 | 0xFFFFFF;
    // `param` holds only addresses, so this matrix, like `destination` and `colour`, has to live
    // until DrawPicture() returns.
    VKMATRIX3 turn;

    DrawPictureParam param;
    param.picture = m_texture;
    param.destination = &destination;
    if (pose.rotation != 0)
        param.matrix = VKMatrixRotationPoint(&turn, &pose.rotationCentre, pose.rotation);
    param.colours = &colour;
    param.colourCount = 1;
    param.source = &pose.source;
    param.grey = pose.gray;
    param.greyLimit = pose.grayLevel;
    param.redLimit = redLevel;
    renderer->DrawPicture(param);
}
