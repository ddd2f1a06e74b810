/*
 * Turns the visible particles into four vertices apiece and draws them with one picture in a
 * single call. Factors common to the whole system are worked out once before the loop; inside it,
 * a particle's centre is turned and tested for visibility before its corners are written. The same
 * code serves screen and world vertices, which differ in the sign of y, in culling and in how
 * turns apply.
 */
#include "engine/particles/CGeneralParticleSystem.h"

namespace Vendrake {
namespace {

// A rectangle that may be rotated. `right` and `down` lead from the centre to the middles of two
// sides.
struct Quad {
    FPOINT centre;
    FPOINT right;
    FPOINT down;
};

Quad turned(const FPOINT& centre, const FPOINT& half, const Turn& turn) {
    return {centre, turn({half.x, 0}), turn({0, half.y})};
}

// Writes the corners, clockwise from the top left.
TCT1VERTEX* write(TCT1VERTEX* to, const Quad& place, const Quad& texels, VKCOLOR colour,
                  float ySign) {
    constexpr FPOINT Corners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    for (const auto& [x, y] : Corners) {
        const FPOINT at = place.centre + place.right * x + place.down * y;
        const FPOINT texel = texels.centre + texels.right * x + texels.down * y;
        *to++ = {at.x, at.y * ySign, 0, 1, colour, texel.x, texel.y};
    }
    return to;
}

}  // namespace

// Returns the rotation with which the whole system is drawn. Render() uses it only for linked
// systems, and for particles that move on a path.
Turn CGeneralParticleSystem::DrawnTurn() const {
    if (psl_->movesOnPath && psl_->positionType == PSL::POS_PATH)
        return Turn::Exact(parameter_.emitterAngle * DegreesOfRadian);
    return Turn::Exact(parameter_.renderTurn * DegreesOfRadian);
}

bool CGeneralParticleSystem::IsSeen(const FPOINT& place) const {
    const float width = float(viewport_.Width()) * PositionScale();
    const float height = float(viewport_.Height()) * PositionScale();
    if (place.x < -cullMargin_ || place.x > width + cullMargin_ || place.y < -cullMargin_ ||
        place.y > height + cullMargin_)
        return false;
    if (parameter_.blindAreas.empty()) return true;
    const FPOINT way = place - parameter_.emitter;
    // Blind areas are relative to the emitter and in whole units, unlike the test against the view
    // above.
    const CPOINT point{toWhole(way.x + 0.5), toWhole(way.y + 0.5)};
    for (const CRECT& area : parameter_.blindAreas)
        if (area.Contains(point)) return false;
    return true;
}

bool CGeneralParticleSystem::Render(bool drawNow) {
    if (!layout_) return false;
    const bool isOnScreen = parameter_.screenVertices;
    const float ySign = isOnScreen ? 1 : -1;  // in the vertices of the world, y points up

    const bool isTurned =
        isOnScreen &&
        (parameter_.linked || (psl_->movesOnPath && psl_->positionType == PSL::POS_PATH));
    const Turn drawnTurn = isTurned ? DrawnTurn() : Turn();

    const int mode = isOnScreen ? parameter_.positionScaleMode : 0;
    const float scale =
        mode == 1 || mode == 2 ? Zoom() * parameter_.positionScales[mode - 1] : Zoom();
    // The halves are whole numbers before scaling, so a frame 65 wide counts as 64.
    const FPOINT frame{float(layout_->frameWidth / 2) * scale,
                       float(layout_->frameHeight / 2) * scale};

    // Half the size of one frame in the texture: 4 columns give 0.125. A negative value swaps the
    // corners that write() computes, which mirrors the picture.
    const FPOINT texels{(psl_->isMirroredX ? -0.5f : 0.5f) / float(layout_->columns),
                        (psl_->isMirroredY ? -0.5f : 0.5f) / float(layout_->rows)};
    // Turned texture coordinates would reach into neighbouring frames, so on the screen only
    // pictures with a single frame are turned.
    const bool isPictureTurned = !isOnScreen || layout_->frames == 1;
    const float emitterDegrees = parameter_.emitterAngle * DegreesOfRadian;
    // The 0.5 is for rounding the spin to whole degrees in the loop.
    float pictureTurn = 0, spin = 0.5f;
    if (isOnScreen && psl_->moveType == PSL::MOVE_WITH_EMITTER)
        pictureTurn = -emitterDegrees - psl_->emitterSpin;
    if (isOnScreen && psl_->alignsToEmitter) spin += emitterDegrees;

    // There is room for the whole pool, so the loop can write without checks; particles that are
    // not seen leave the end unused.
    vertices_.resize(size_t(particles_.GetTotal()) * 4);
    TCT1VERTEX* to = vertices_.data();
    particles_.ForEach([&](const CParticle& particle, int) {
        FPOINT centre = particle.position;
        if (isOnScreen) {
            centre -= {0.5f, 0.5f};
            if (isTurned)
                centre =
                    parameter_.emitter + drawnTurn(centre - parameter_.emitter) * parameter_.scale;
            if (!IsSeen(centre)) return;
        }
        const FPOINT half{frame.x * particle.size.x, frame.y * particle.size.y};
        Quad place = turned(centre, half, Turn(toWhole(particle.spin + spin)));
        // `right` is half a side long, hence the factor 2: a pivot of 0.5 shifts the picture by
        // half its width. The shift uses the turned sides, so the picture spins about its pivot.
        place.centre -= place.right * (2 * psl_->pivot.x) + place.down * (2 * psl_->pivot.y);

        // With 4 columns and 2 rows, frame 6 is in row 1 and column 2, and its middle is at
        // (0.625, 0.75).
        const int row = particle.frame / layout_->columns;
        const int column = particle.frame - row * layout_->columns;
        const FPOINT middle{(float(column) + 0.5f) / float(layout_->columns),
                            (float(row) + 0.5f) / float(layout_->rows)};
        const Turn turn = isPictureTurned ? Turn::Exact(particle.angle + pictureTurn) : Turn();
        to = write(to, place, turned(middle, texels, turn), particle.colour.Bytes(), ySign);
    });
    const size_t count = to - vertices_.data();
    // With nothing to draw, the result is false on the screen but true for world vertices.
    if (count == 0) return !isOnScreen;
    return Draw(layout_->Picture(), vertices_, count, drawNow || !isOnScreen);
}

}  // namespace Vendrake
