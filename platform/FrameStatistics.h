// Counts frames and shows how many there were in the last second, in digits like those of a pocket
// calculator. They are cleared into the picture, so they need neither font nor shader.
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
