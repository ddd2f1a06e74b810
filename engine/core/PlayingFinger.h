#pragma once

#include <optional>

#include "engine/core/Types.h"

namespace Vendrake {

// Chooses the finger that plays: the newest, but one that moves keeps the others away. So neither
// the hand that holds the phone nor a finger that brushes the screen takes anything from it. It
// knows no engine: points are in logic coordinates, times in seconds.
class PlayingFinger {
public:
    bool isDown() const { return id_.has_value(); }
    bool is(int id) const { return id_ == id; }

    // Each answers whether this is the finger that plays, and to be heard.
    bool begin(int id, const CPOINT& point, double now, bool isBesideGame);
    bool move(int id, const CPOINT& point, double now);
    bool end(int id);
    bool cancel();  // all fingers at once

    // Two thumbs may draw a list in turn, of which one comes before the other has gone. Answers
    // where the finger that moves here came down, if it plays from here on.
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
    std::optional<CPOINT> rest_;     // where it was last seen to move to; none if that never counts
    std::optional<double> movedAt_;  // and when, if it has left its spot at all
    std::optional<Arrival> next_;    // another that came meanwhile
};

}  // namespace Vendrake
