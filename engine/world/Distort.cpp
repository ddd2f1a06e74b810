/*
 * Draws a picture made of one or more parts, and ripples it as a mesh of cells. The constructor
 * decides whether the picture can ripple, and only then gives the two lists of corner offsets a
 * size. Update() moves the phase on and refills the lists, which DrawMesh() reads through
 * CornerAt(). While the lists are empty, Draw() uses plain rectangles instead.
 */
#include "engine/world/Distort.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Shapes.h"

namespace Vendrake {
namespace {

constexpr int CellSize = 16;
constexpr int LargestSide = 2048;
constexpr double Circle = 6.283185307179586;

int cellsIn(int length) {
    // Rounds up: 32 gives 2 cells, and 33 gives 3.
    return (length + CellSize - 1) / CellSize;
}

SortBaseRectType baseOf(const SubMap::ObjInfo& record, const PImg& form) {
    constexpr int Reach = 50;
    const CRECT& place = record.rect;
    const CPOINT &left = form.basePoints[1], &right = form.basePoints[3];
    return {{place.left, place.top},
            {left.x, left.y, right.x, right.y},
            {place.left - Reach, place.top - Reach, place.right + Reach, place.bottom + Reach}};
}

}  // namespace

// Only pictures whose sides are powers of 2, up to 2048, can wave.
Distort::Distort(EngineBase& engine, const SubMap::ObjInfo& record, const PDistortionObject& object,
                 const LoadingPicResrc& image, const LoadingPicResrc* nightImage)
    : PictureObject(engine, record.rect, record.colour, baseOf(record, image.form)),
      meshType_(object.meshType),
      waveNumber_(object.waveNumber),
      curve_(object.curve),
      period_(object.period) {
    if (nightImage) nightPictures_ = nightImage->pictures;
    CRECT whole;
    for (size_t i = 0; i < image.pictures.size(); ++i) {
        const CRECT& part = image.form.pieces[i];
        parts_.push_back({image.pictures[i], part});
        whole = {std::min(whole.left, part.left), std::min(whole.top, part.top),
                 std::max(whole.right, part.right), std::max(whole.bottom, part.bottom)};
    }
    const bool isWaving = whole.left == 0 && whole.top == 0 && IsPower2(whole.right) &&
                          IsPower2(whole.bottom) &&
                          std::max(whole.right, whole.bottom) <= LargestSide;
    if (!isWaving) return;
    // There is one corner more than there are cells: a side of 256 has 16 cells and 17 corners.
    alongWidth_.resize(cellsIn(whole.right) + 1);
    alongHeight_.resize(cellsIn(whole.bottom) + 1);
    Update(0);
}

void Distort::AddPictures(std::vector<PicResrc*>& pictures) const {
    for (const Part& part : parts_) pictures.push_back(part.picture);
    pictures.insert(pictures.end(), nightPictures_.begin(), nightPictures_.end());
}

void Distort::Update(unsigned delta) {
    // The period is in seconds: with a period of 2, 500 ms add a quarter of a circle. A period of
    // 0 stops the wave instead of dividing by zero, and a negative one runs it backwards.
    if (std::abs(period_) > 0)
        phase_ = float(std::fmod(phase_ + Circle * delta / 1000 / period_, Circle));
    SetWave(alongWidth_);
    SetWave(alongHeight_);
}

void Distort::SetWave(Wave& wave) const {
    // The curve is read from 0 at the first corner to 1 at the last. With a curve height of 0.5, a
    // corner moves at most 0.5 * 16 = 8 pixels either way. For an empty list the loop does not
    // run.
    const float last = float(wave.size()) - 1;
    for (size_t i = 0; i < wave.size(); ++i)
        wave[i] = HeightAt(float(i) / last) * CellSize * std::sin(float(i) * waveNumber_ + phase_);
}

float Distort::HeightAt(float part) const {
    if (curve_.empty()) return 0;
    auto next = std::find_if(curve_.begin(), curve_.end(),
                             [part](const FPOINT& point) { return point.x >= part; });
    if (next == curve_.begin()) return next->y;
    // Past the last point, the line through the last two points goes on. With (0, 0) and (0.5, 1),
    // a part of 0.25 gives 0.5, and a part of 1 gives 2.
    if (next == curve_.end()) --next;
    if (next == curve_.begin()) return next->y;
    const FPOINT& last = *(next - 1);
    if (next->x == last.x) return next->y;
    return last.y + (next->y - last.y) * (part - last.x) / (next->x - last.x);
}

FPOINT Distort::CornerAt(int column, int row) const {
    // A narrow part at the far edge can ask for a corner past the end: one from 24 to 32 needs
    // corners 2 and 3, but a side of 32 has only 0 to 2. The lists must not be empty here, or
    // size() - 1 would wrap round.
    const float byColumn = alongWidth_[std::min<size_t>(column, alongWidth_.size() - 1)];
    const float byRow = alongHeight_[std::min<size_t>(row, alongHeight_.size() - 1)];
    switch (meshType_) {
        case DOWN_ALONG_WIDTH:
            return {0, byColumn};
        case BOTH_ALONG_WIDTH:
            return {byColumn, byColumn};
        case RIGHT_ALONG_HEIGHT:
            return {byRow, 0};
        case BOTH_ALONG_HEIGHT:
            return {byRow, byRow};
        default:
            return {byRow, byColumn};
    }
}

void Distort::Draw(VKCOLOR colour) {
    const CRECT view = engine_.GetViewport();
    const float scale = engine_.GetWorldScale();
    const bool isWaving = !alongWidth_.empty() && engine_.GetConfigManager()->IsEnableLinkedObjs();
    for (const Part& part : parts_) {
        const CPOINT at{place.left - view.left, place.top - view.top};
        const FRECT destination{
            float(part.place.left + at.x) * scale, float(part.place.top + at.y) * scale,
            float(part.place.right + at.x) * scale, float(part.place.bottom + at.y) * scale};
        DrawPictureParam param;
        param.picture = part.picture->GetHandle();
        param.colours = &colour;
        param.colourCount = 1;
        param.destination = &destination;
        if (!param.picture) continue;
        if (isWaving) {
            DrawMesh(param, destination, part);
        } else {
            engine_.GetRenderer()->DrawPicture(param);
        }
    }
}

// The waves turn each cell into a parallelogram, which a matrix can describe.
void Distort::DrawMesh(DrawPictureParam param, const FRECT& place, const Part& part) const {
    constexpr FRECT Unit{0, 0, 1, 1};
    const float scale = engine_.GetWorldScale();
    // Rounds down and stretches the cells to fill the part: a width of 40 gives 2 columns of 20
    // pixels.
    const int columns = std::max(part.place.Width() / CellSize, 1);
    const int rows = std::max(part.place.Height() / CellSize, 1);
    // Counts from the corner of the whole picture, so that the wave runs on from part to part.
    const CPOINT first{cellsIn(part.place.left), cellsIn(part.place.top)};
    const float width = place.Width() / float(columns), height = place.Height() / float(rows);
    param.destination = &Unit;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const FPOINT at = CornerAt(first.x + column, first.y + row);
            const FPOINT right = CornerAt(first.x + column + 1, first.y + row);
            const FPOINT below = CornerAt(first.x + column, first.y + row + 1);
            // The rows hold the two sides and the first corner of the cell on the screen. The
            // fourth corner becomes right + below - at. That is just where CornerAt() puts it,
            // since each wave depends on the column alone or the row alone, so neighbouring cells
            // meet without gaps.
            const VKMATRIX3 matrix{
                {{width + (right.x - at.x) * scale, (right.y - at.y) * scale, 0},
                 {(below.x - at.x) * scale, height + (below.y - at.y) * scale, 0},
                 {place.left + float(column) * width + at.x * scale,
                  place.top + float(row) * height + at.y * scale, 1}}};
            const FRECT source{float(column) / float(columns), float(row) / float(rows),
                               float(column + 1) / float(columns), float(row + 1) / float(rows)};
            param.matrix = &matrix;
            param.source = &source;
            engine_.GetRenderer()->DrawPicture(param);
        }
    }
}

}  // namespace Vendrake
