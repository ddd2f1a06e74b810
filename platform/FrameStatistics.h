// Counts frames and draws the number of frames of the last second, in seven-segment digits. It
// draws them with glClear, so they need neither font nor shader.
#pragma once

namespace platform {

class FrameStatistics {
public:
    void count(double now);
    int framesPerSecond() const { return shown_; }
    void draw() const;

private:
    double since_ = 0;
    int counted_ = 0;
    int shown_ = 0;
};

}  // namespace platform
