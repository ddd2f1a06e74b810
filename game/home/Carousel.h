#pragma once

// The motion of the home screen's strip of pictures, without any window. The finger drags the
// picture in the centre, which shrinks while its neighbour comes in and grows. Let go, the strip
// completes the step or springs back, by the same way in each frame. Places are pixels in the
// strip's area.
class Carousel {
public:
    static constexpr float Width = 640;  // of the area, and of the screen
    static constexpr float FullSize = 512;
    static constexpr float LeftRest = -FullSize, CentreRest = 64, RightRest = Width;

    struct Picture {
        float x = 0;
        float size = FullSize;  // it is a square
    };
    enum Step { Previous = -1, None, Next };

    void Press();
    bool Move(float deltaX, float pointerX);  // false when the strip does not follow
    void Release();
    Step Snap();  // one frame while IsMoving(); after a step, the pictures are at rest again

    void Rest();  // the pictures; a finger that is down goes on dragging
    void Stop() { m_snaps = m_outOfBounds = false; }

    bool IsMoving() const { return m_snaps || m_outOfBounds; }
    bool IsOutOfBounds() const { return m_outOfBounds; }

    // The neighbour of a position on a ring of 0 to last.
    static int Turn(int position, Step step, int last);

    Picture left{LeftRest}, centre{CentreRest}, right{RightRest};

private:
    Step Complete(Picture& coming, Step step);
    void SpringBack();

    float m_dragX = CentreRest;
    bool m_held = false;
    bool m_snaps = false;
    bool m_outOfBounds = false;  // the finger has left the screen, which starts the snap too
};
