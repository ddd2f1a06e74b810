#pragma once

#include <optional>

#include "engine/core/Types.h"

namespace Vendrake {

// Chooses the one finger whose touches the game gets. That is the newest finger, but as long as the
// current one moves, others are ignored. So a hand that holds the phone, or a finger that brushes
// the screen, does not disturb the player. Independent of the engine: points are in logic
// coordinates, times in seconds.
class PlayingFinger {
public:
    bool isDown() const { return id_.has_value(); }
    bool is(int id) const { return id_ == id; }

    // These return whether the finger is the chosen one, so that the game gets the touch.
    bool begin(int id, const CPOINT& point, double now, bool isBesideGame);
    bool move(int id, const CPOINT& point, double now);
    bool end(int id);
    bool cancel();  // ends the touches of all fingers; false if none was chosen

    // Lets another finger take over when the chosen one no longer moves, for a player who scrolls
    // with two thumbs in turn. If the finger `id` takes over with this movement, returns where it
    // touched the screen.
    std::optional<CPOINT> takeTurn(int id, const CPOINT& point, double now);

private:
    struct Arrival {
        int id;
        CPOINT point;
        double time;
    };

    bool isMoving(double now) const;
    void play(const Arrival& finger);

    std::optional<int> id_;
    double arrivedAt_ = 0;
    // Where the chosen finger touched the screen; later, where its last sufficiently long movement
    // ended. Empty if it was chosen by a touch beside the game: its movements then never count.
    std::optional<CPOINT> rest_;
    std::optional<double> movedAt_;  // when that movement ended; empty: there was none yet
    std::optional<Arrival> next_;    // another finger, put down while the chosen one moved
};

}  // namespace Vendrake
