#pragma once

#include <optional>
#include <vector>

#include "engine/core/EngineBase.h"
#include "engine/core/IApp.h"
#include "engine/sprites/ISprite.h"
#include "engine/sprites/PathFinder.h"

namespace Vendrake {

// The position, direction and movement of a sprite. Sprite forwards most of its functions for
// movement to this class.
class MovableSpriteImp {
public:
    MovableSpriteImp(ISprite& owner, EngineBase& engine) : owner_(owner), engine_(engine) {}

    void setLocation(const FPOINT& location);  // also stops the movement
    const FPOINT& GetLocation() const { return location_; }
    void setDirection(const FPOINT& vector);
    FPOINT GetVector() const { return facing_; }
    VKDIRECTION getDirection() const;
    void SetLocationDirection(const astar::Point& place);
    astar::Point getLocationDirection() const;

    void MoveTo(const CPOINT& target, float range, const CPOINT* extent);
    void MoveTo(const std::vector<astar::Point>& path);
    void StopMove();
    bool IsMoving() const { return isMoving_; }
    void tick(int delta);
    void GetPath(std::vector<astar::Point>& path) const;
    bool InAttackRange(const CPOINT& target, float range, uint32_t mask) const;

    void KeepMoveTrail(bool keep);
    bool IsKeepMoveTrail() const { return keepsTrail_; }
    bool TakeMoveTrail(std::vector<astar::Point>& trail);

    float speed = 0.16f;
    uint32_t mask = 0;
    bool isSuspended = false;
    bool hasOnly4Directions = false;

private:
    void SetMoving(bool moving);
    void PassWaypoint();
    void AddTrail(const astar::Point& place);
    void Report(VKUSA_TYPE what);

    ISprite& owner_;
    EngineBase& engine_;
    FPOINT location_;
    FPOINT facing_{0, 1};

    // points_ and trail_ are in logic units.
    std::vector<astar::Point> points_;  // the next points, connected by straight lines
    std::vector<astar::Grid> cells_;    // the rest of a long way, not yet converted to points
    std::vector<astar::Point> trail_;
    bool keepsTrail_ = false;

    bool isMoving_ = false;
    std::optional<uint32_t> stopReport_;  // when to tell the game that the sprite has stopped
};

}  // namespace Vendrake
