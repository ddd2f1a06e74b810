/*
 * Draws an object built of pieces that swing, shear or slide, some of them carried along by the
 * main piece. Each piece with an image has a node, which holds its motion, and one element for
 * each picture. Update() turns the motion into matrices, the main node first because the others
 * build on it, and Draw() applies them to the elements. The game time decides when pieces for the
 * night are visible.
 */
#include "engine/world/LkoTree.h"

#include <algorithm>
#include <cstdlib>

#include "engine/render/Renderer.h"

namespace Vendrake {
namespace {

constexpr uint32_t Dawn = 755'000;
constexpr uint32_t Dusk = 6'745'000;

// Changes the value, and reverses the speed at the limits.
void swing(float& value, float& speed, float least, float most, float seconds) {
    // With a value of 9, a speed of 4 and a limit of 10, half a second gives 11, which becomes 10
    // with a speed of -4. Setting the sign, not flipping it, makes the value turn inwards whatever
    // the sign was.
    value += speed * seconds;
    if (value > most) {
        value = most;
        speed = -std::abs(speed);
    } else if (value < least) {
        value = least;
        speed = std::abs(speed);
    }
}

SortBaseRectType baseOf(const SubMap::ObjInfo& record, const PLinkedObject& object) {
    const CPOINT place = CPOINT{record.rect.left, record.rect.top} - object.anchor;
    const CPOINT &left = object.basePoints[1], &right = object.basePoints[3];
    return {place, {left.x, left.y, right.x, right.y}, record.rect};
}

}  // namespace

LkoTree::LkoTree(EngineBase& engine, const SubMap::ObjInfo& record, const PLinkedObject& object,
                 const std::vector<const LoadingPicResrc*>& images)
    : PictureObject(engine, record.rect, record.colour, baseOf(record, object)) {
    const CPOINT trunk = object.pieces[object.main].position;
    // Keeps the front for the main piece, wherever it stands among the pieces. PlacementOf() and
    // Update() rely on this.
    nodes_.resize(1);
    for (size_t i = 0; i < object.pieces.size(); ++i) {
        if (!images[i]) continue;
        const PLANTPICINFO& piece = object.pieces[i];
        LkoTreeNode& node = i == object.main ? nodes_.front() : nodes_.emplace_back();
        node.sway = piece.sway;
        // At least 1, because Move() divides by the size.
        node.size = {std::max(piece.width, 1), std::max(piece.height, 1)};
        const CPOINT centre = piece.position + CPOINT{piece.width / 2, piece.height / 2};
        // For the main piece this is a position on the map, for the others a distance from the
        // main piece.
        const CPOINT offset = i == object.main
                                  ? CPOINT{place.left, place.top} + centre - object.anchor
                                  : piece.pivot - trunk;
        node.centre = toFloat(centre);
        node.offset = toFloat(offset);
        for (size_t part = 0; part < images[i]->pictures.size(); ++part) {
            const CRECT& area = images[i]->form.pieces[part];
            // Stores an index, since nodes_ may move its contents when it grows. The elements keep
            // the order of the pieces, in which Draw() draws them.
            elements_.push_back(
                {images[i]->pictures[part],
                 {float(area.left), float(area.top), float(area.right), float(area.bottom)},
                 size_t(&node - nodes_.data())});
        }
    }
    RandomBrightTime();
    Update(0);
}

void LkoTree::AddPictures(std::vector<PicResrc*>& pictures) const {
    for (const LkoEle& element : elements_) pictures.push_back(element.picture);
}

// Each piece gets its own times, so that lanterns do not all light up at the same moment.
void LkoTree::RandomBrightTime() {
    constexpr uint32_t Spread = 10'000;
    for (LkoTreeNode& node : nodes_) {
        // The start is from 0 to 9'999 after Dusk, and the end from 1 to 10'000 before Dawn. So
        // new times, which Update() sets when a day begins, do not make a piece flicker.
        node.brightStart = Dusk + uint32_t(lrand48()) % Spread;
        node.brightEnd = Dawn - Spread + uint32_t(lrand48()) % Spread;
    }
}

bool LkoTree::LkoTreeNode::IsShown(uint32_t time) const {
    // The night runs across the end of the day's count, so one of the two comparisons is enough.
    return !(sway.flags & Sway::ONLY_AT_NIGHT) || time >= brightStart || time <= brightEnd;
}

VKMATRIX3 LkoTree::LkoTreeNode::Move(float seconds) {
    constexpr float Radian = 0.017453292f;
    VKMATRIX3 matrix;
    switch (sway.type) {
        case Sway::ROTATE:
            swing(angle, sway.swingSpeed, sway.swingMin, sway.swingMax, seconds);
            return VKMATRIX3::Rotation(angle * Radian);
        case Sway::STRETCH: {
            float speed = float(sway.stretchSpeed);
            const float limit = float(sway.stretchLimit);
            swing(stretch, speed, -limit, limit, seconds);
            // Keeps the direction for the next call, as swing() worked on a copy.
            sway.stretchSpeed = toWhole(speed);
            if (sway.stretchAxis == 0) {
                // Slants the piece about its centre: with a stretch of 10 and a height of 100, a
                // point 50 below the centre moves 5 sideways.
                matrix.m[1][0] = stretch / float(size.y);
            } else {
                matrix.m[0][1] = stretch / float(size.x);
            }
            return matrix;
        }
        default:
            swing(shift.x, sway.shiftSpeed.x, sway.shiftMin.x, sway.shiftMax.x, seconds);
            swing(shift.y, sway.shiftSpeed.y, sway.shiftMin.y, sway.shiftMax.y, seconds);
            return VKMATRIX3::Translation(shift.x, shift.y);
    }
}

VKMATRIX3 LkoTree::PlacementOf(const LkoTreeNode& node) const {
    const LkoTreeNode& trunk = nodes_.front();
    if (&node == &trunk) return VKMATRIX3::Translation(node.offset.x, node.offset.y);
    // The matrix on the left acts first. Here the piece takes over the whole motion of the main
    // piece, including its turning. Below, only its position is transformed, so the piece itself
    // does not turn with it.
    if (node.sway.attachment == Sway::TO_PARENT)
        return VKMATRIX3::Translation(node.offset.x, node.offset.y) * trunk.moved;
    const bool isMoved = node.sway.attachment == Sway::TO_MOVED_PLACE;
    const FPOINT place = VKVec3TransformCoord(node.offset, isMoved ? trunk.moved : trunk.placement);
    return VKMATRIX3::Translation(place.x, place.y);
}

void LkoTree::Update(unsigned delta) {
    const uint32_t time = engine_.GetGameTime();
    const bool isDay = time > Dawn && time <= Dusk;
    if (isDay && !isDay_) RandomBrightTime();
    isDay_ = isDay;

    // The swing values stay as they are meanwhile, so the motion later goes on from the same
    // point.
    if (!engine_.GetConfigManager()->IsEnableLinkedObjs()) return SimpleUpdate();
    for (LkoTreeNode& node : nodes_) {
        node.placement = PlacementOf(node);
        // The piece moves about its own centre first and is then put in its place.
        node.moved = node.Move(float(delta) / 1000) * node.placement;
    }
}

void LkoTree::SimpleUpdate() {
    const LkoTreeNode& trunk = nodes_.front();
    for (LkoTreeNode& node : nodes_) {
        const FPOINT place = &node == &trunk ? node.offset : trunk.offset + node.offset;
        node.moved = VKMATRIX3::Translation(place.x, place.y);
    }
}

void LkoTree::Draw(VKCOLOR colour) {
    const CRECT view = engine_.GetViewport();
    const float scale = engine_.GetWorldScale();
    const VKMATRIX3 toScreen = VKMATRIX3::Translation(float(-view.left), float(-view.top)) *
                               VKMATRIX3::Scaling(scale, scale);
    const uint32_t time = engine_.GetGameTime();
    DrawPictureParam param;
    param.colours = &colour;
    param.colourCount = 1;
    for (const LkoEle& element : elements_) {
        const LkoTreeNode& node = nodes_[element.node];
        param.picture = element.picture->GetHandle();
        if (!param.picture || !node.IsShown(time)) continue;
        // Brings the centre of the piece to the origin, about which Move() turns and slants.
        const VKMATRIX3 matrix =
            VKMATRIX3::Translation(-node.centre.x, -node.centre.y) * node.moved * toScreen;
        param.matrix = &matrix;
        param.destination = &element.place;
        engine_.GetRenderer()->DrawPicture(param);
    }
}

}  // namespace Vendrake
