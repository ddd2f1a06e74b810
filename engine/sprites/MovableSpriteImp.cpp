/*
 * Moves a sprite along straight lines between points. MoveTo() fills points_, and for a long way
 * also cells_; tick() walks along the points, and PassWaypoint() makes new ones from the cells
 * when they run out. location_ and facing_ are in map pixels, so they are converted whenever they
 * meet the points or the trail. The path finder belongs to the engine and is shared, so its mask
 * and area are set before each search.
 */
#include "engine/sprites/MovableSpriteImp.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/ConfigManager.h"
#include "engine/sprites/Directions.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

using astar::Point;

// Convert between map pixels and logic units, whose widths differ.
FPOINT toWorld(float x, float y) {
    return {x * WorldLogicCoord::N, y};
}
FPOINT toLogic(const FPOINT& world) {
    return {world.x / WorldLogicCoord::N, world.y};
}
FPOINT toLogic(const CPOINT& world) {
    return toLogic(toFloat(world));
}

}  // namespace

// Drops the way but leaves isMoving_ alone; the next tick() finds no points and starts the report
// of the stop.
void MovableSpriteImp::setLocation(const FPOINT& location) {
    location_ = location;
    trail_.clear();
    cells_.clear();
    points_.clear();
}

void MovableSpriteImp::setDirection(const FPOINT& vector) {
    if (astar::Direction{vector.x, vector.y}.IsLike({facing_.x, facing_.y})) return;
    // Records the place with the old direction, before the turn.
    AddTrail(getLocationDirection());
    facing_ = vector;
}

VKDIRECTION MovableSpriteImp::getDirection() const {
    if (!hasOnly4Directions) return DirectionOf(facing_);
    // Zero counts as left or up, so the initial direction (0, 1) gives DIR_DOWN_LEFT.
    if (facing_.x > 0) return facing_.y > 0 ? DIR_DOWN_RIGHT : DIR_UP_RIGHT;
    return facing_.y > 0 ? DIR_DOWN_LEFT : DIR_UP_LEFT;
}

void MovableSpriteImp::SetLocationDirection(const Point& place) {
    facing_ = toWorld(place.direction.dx, place.direction.dy);
    setLocation(toWorld(place.x, place.y));
}

Point MovableSpriteImp::getLocationDirection() const {
    const FPOINT at = toLogic(location_), way = toLogic(facing_);
    return {at.x, at.y, {way.x, way.y}};
}

void MovableSpriteImp::MoveTo(const CPOINT& target, float range, const CPOINT* extent) {
    astar::AFinder& finder = *engine_.GetPathFinder();
    if (!finder.map.cells) return;
    const Point here = getLocationDirection();
    finder.map.mask = mask;
    finder.map.UseWholeMap();
    if (extent) {
        // The extent is in map pixels and becomes a number of cells; a height of 160 gives 10.
        const astar::Grid size = astar::CellAt(toLogic(*extent).x, float(extent->y));
        finder.map.UseAround(astar::CellAt(here.x, here.y), size.x, size.y);
    }
    const FPOINT there = toLogic(target);
    switch (finder.find(here, toWhole(there.x), target.y,
                        engine_.GetConfigManager()->GetSpriteMoveSmoothLimit(), cells_, points_,
                        range)) {
        case astar::PATH_FOUND:
            AddTrail(here);
            return SetMoving(true);
        case astar::NO_PATH:
            return;  // the sprite stays on its current way, if it has one
        default:     // already within range: the game still gets the report of a stop
            stopReport_.reset();
            // SetMoving() ignores a call that changes nothing, so the sprite must count as moving
            // for the stop to be reported.
            isMoving_ = true;
            SetMoving(false);
    }
}

void MovableSpriteImp::MoveTo(const std::vector<Point>& path) {
    if (path.empty()) return;
    // These cells lead to the old target and would not fit behind the new points.
    cells_.clear();
    const Point last = points_.empty() ? getLocationDirection() : points_.back();
    // A path that begins where the current way ends is appended to it. Otherwise the sprite jumps
    // to the first point, which discards the old way and the trail.
    if (!(path.front() == last)) setLocation(toWorld(path.front().x, path.front().y));
    points_.insert(points_.end(), path.begin() + 1, path.end());
    SetMoving(true);
}

void MovableSpriteImp::StopMove() {
    AddTrail(getLocationDirection());
    cells_.clear();
    points_.clear();
}

// Stopping is reported with a delay. If the sprite moves again before that, nothing is reported.
void MovableSpriteImp::SetMoving(bool moving) {
    constexpr int Delay = 80;
    if (std::exchange(isMoving_, moving) == moving) return;
    // A change while a report is pending can only be a new start. A stop at tick 1000 is due at
    // 1080; a start at 1050 cancels it, and the game hears of neither.
    if (stopReport_) {
        stopReport_.reset();
    } else if (moving) {
        Report(USA_MOVING_CHANGED);
    } else {
        stopReport_ = engine_.GetTick() + Delay;
    }
}

void MovableSpriteImp::tick(int delta) {
    // The signed difference stays right when the tick counter wraps: at 0xFFFFFFFF, a report due
    // at 5 gives -6 and waits.
    if (stopReport_ && int32_t(engine_.GetTick() - *stopReport_) >= 0) {
        // Cleared first, because the game may start a new movement during the report.
        stopReport_.reset();
        Report(USA_MOVING_CHANGED);
    }
    if (points_.empty()) return SetMoving(false);
    if (isSuspended) return;
    float way = float(delta) * speed;
    while (!points_.empty()) {
        const Point next = points_.front();
        const FPOINT here = toLogic(location_);
        facing_ = toWorld(next.direction.dx, next.direction.dy);
        const float distance = std::hypot(here.x - next.x, here.y - next.y);
        way -= distance;
        // A point at distance 0 is passed at once, which also avoids dividing by 0. With 4 units
        // to walk and a distance of 10, way is -6 and left is 0.6, so the sprite ends 60% of the
        // line before the point.
        if (way <= 0 && distance != 0) {
            const float left = -way / distance;
            location_ =
                toWorld(next.x + left * (here.x - next.x), next.y + left * (here.y - next.y));
            return;
        }
        location_ = toWorld(next.x, next.y);
        // The rest of the way is spent on the next point. The report in this call may change
        // points_, so the loop reads them afresh.
        PassWaypoint();
    }
}

void MovableSpriteImp::PassWaypoint() {
    AddTrail(points_.front());
    points_.erase(points_.begin());
    // The next part of a long way is tested against the map as it is now. Without cells, points_
    // stays empty and the movement ends.
    if (points_.empty()) {
        astar::AFinder& finder = *engine_.GetPathFinder();
        finder.map.mask = mask;
        finder.map.UseWholeMap();
        finder.smoothness2(getLocationDirection(), cells_,
                           engine_.GetConfigManager()->GetSpriteMoveSmoothLimit(), points_);
    }
    Report(USA_WAY_POINT);
}

void MovableSpriteImp::GetPath(std::vector<Point>& path) const {
    path.clear();
    if (points_.empty()) return;
    const CPOINT here = owner_.GetLogicLocation();
    // Cells that are not yet converted are missing from the result, so a long way appears shorter.
    path.push_back({float(here.x), float(here.y), {}});
    path.insert(path.end(), points_.begin(), points_.end());
}

bool MovableSpriteImp::InAttackRange(const CPOINT& target, float range, uint32_t cellMask) const {
    astar::AFinder& finder = *engine_.GetPathFinder();
    if (!finder.map.cells) return false;
    const FPOINT here = toLogic(location_), there = toLogic(target);
    if (std::hypot(there.x - here.x, there.y - here.y) > range) return false;
    finder.map.mask = cellMask;
    finder.map.UseWholeMap();
    // A target at the sprite's own place gives NO_LINE, which counts as in range.
    return finder.linePixel(toWhole(here.x), toWhole(here.y), toWhole(there.x), toWhole(there.y)) !=
           astar::LINE_BLOCKED;
}

void MovableSpriteImp::KeepMoveTrail(bool keep) {
    keepsTrail_ = keep;
    if (!keep) trail_.clear();
    AddTrail(getLocationDirection());
}

void MovableSpriteImp::AddTrail(const Point& place) {
    if (keepsTrail_ && (trail_.empty() || !(trail_.back() == place))) trail_.push_back(place);
}

bool MovableSpriteImp::TakeMoveTrail(std::vector<Point>& trail) {
    const Point here = getLocationDirection();
    AddTrail(here);
    if (trail_.size() < 2) return false;
    // The first place was already handed out as the last one of the previous call, so it is
    // skipped unless the list is empty. After A, B, C only C is kept, and the next call adds just
    // D.
    trail.insert(trail.end(), trail_.begin() + (trail.empty() ? 0 : 1), trail_.end());
    trail_.assign(1, here);
    return true;
}

void MovableSpriteImp::Report(VKUSA_TYPE what) {
    if (IApp* game = engine_.GetApp()) game->OnUpdateSpriteAction(&owner_, what);
}

}  // namespace Vendrake
