#include "engine/core/PlayingFinger.h"

#include <utility>

#include "engine/core/EngineInput.h"

namespace Vendrake {
namespace {

constexpr double MovingTime = 0.3;

}  // namespace

bool PlayingFinger::isMoving(double now) const {
    return id_ && movedAt_ && now - *movedAt_ < MovingTime;
}

void PlayingFinger::play(const Arrival& finger) {
    id_ = finger.id;
    arrivedAt_ = finger.time;
    rest_ = finger.point;
    movedAt_.reset();
    next_.reset();
}

bool PlayingFinger::begin(int id, const CPOINT& point, double now, bool isBesideGame) {
    if (isMoving(now)) {
        next_ = {id, point, now};
        return false;
    }
    play({id, point, now});
    if (isBesideGame) rest_.reset();
    return true;
}

std::optional<CPOINT> PlayingFinger::takeTurn(int id, const CPOINT& point, double now) {
    if (!next_ || next_->id != id || isMoving(now)) return {};
    if (TravelOf(toFloat(point) - toFloat(next_->point)) < DragTravel) return {};
    play(Arrival(*next_));
    return rest_;
}

// Right after the touch, and while the finger moves, a movement counts if it is at least Tremble
// long. Otherwise it has to be DragTravel long, since a resting hand shifts now and then.
bool PlayingFinger::move(int id, const CPOINT& point, double now) {
    if (!is(id)) return false;
    const float least = now - arrivedAt_ < MovingTime || isMoving(now) ? Tremble : DragTravel;
    if (rest_ && TravelOf(toFloat(point) - toFloat(*rest_)) >= least) {
        rest_ = point;
        movedAt_ = now;
    }
    return true;
}

bool PlayingFinger::end(int id) {
    if (next_ && next_->id == id) next_.reset();
    if (!is(id)) return false;
    id_.reset();
    return true;
}

bool PlayingFinger::cancel() {
    next_.reset();
    return std::exchange(id_, {}).has_value();
}

}  // namespace Vendrake
