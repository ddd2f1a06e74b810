#pragma once

#include <cstdint>

#include "engine/core/TimerOB.h"

namespace Vendrake {

// Counts frames against the beats of the timer source, which stand for seconds. Main thread only.
class FreqCountable : public TimerOB {
public:
    FreqCountable() { AttachTimer(); }

    void OnTimer() override {
        ++count_.beats;
        count_.inLastBeat = count_.frames - count_.atLastBeat;
        count_.atLastBeat = count_.frames;
    }

    // Since the last reset; 0 before its first beat.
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
