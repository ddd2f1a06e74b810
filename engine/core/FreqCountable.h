#pragma once

#include <cstdint>

#include "engine/core/TimerOB.h"

namespace Vendrake {

// Counts the frames per second. Each call of OnTimer() counts as one second. Main thread only.
class FreqCountable : public TimerOB {
public:
    FreqCountable() { AttachTimer(); }

    void OnTimer() override {
        ++count_.beats;
        count_.inLastBeat = count_.frames - count_.atLastBeat;
        count_.atLastBeat = count_.frames;
    }

    // The average since the last reset; 0 before the first OnTimer().
    float GetFPS() const { return count_.beats ? float(count_.frames) / float(count_.beats) : 0; }
    float GetLatestFPS() const { return float(count_.inLastBeat); }
    void ResetFPSCounter() { count_ = {}; }

protected:
    void CountFrame() { ++count_.frames; }

private:
    struct Count {
        uint32_t beats = 0;
        uint32_t frames = 0;
        uint32_t atLastBeat = 0;
        uint32_t inLastBeat = 0;
    };

    Count count_;
};

}  // namespace Vendrake
