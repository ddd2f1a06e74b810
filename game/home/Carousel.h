#pragma once

// The motion of the home screen's strip of pictures, without any window. The finger drags the
// picture in the centre, which shrinks while its neighbour comes in and grows. When the finger is
// lifted, the strip moves on to the neighbour or springs back, by the same distance in each frame.
// Positions are pixels in the strip's area.
class Carousel {
public:
    static constexpr float Width = 640;  // of the area, and of the screen
    static constexpr float FullSize = 512;
    static constexpr float LeftRest = -FullSize, CentreRest = 64, RightRest = Width;

    struct Picture {
        float x = 0;
        float size = FullSize;  // width and height
    };
    enum Step { Previous = -1, None, Next };

    void Press();
    bool Move(float deltaX, float pointerX);  // false when the strip does not follow the finger
    void Release();
    // Called each frame while IsMoving(). Returns a step when it is complete; the pictures are at
    // rest then.
    Step Snap();

    void Rest();  // resets the pictures; a finger that is down continues to drag
    void Stop() { m_snaps = m_outOfBounds = false; }

    bool IsMoving() const { return m_snaps || m_outOfBounds; }
    bool IsOutOfBounds() const { return m_outOfBounds; }

    // The position before or after this one, in a ring of the positions 0 to `last`.
    static int Turn(int position, Step step, int last);

    Picture left{LeftRest}, centre{CentreRest}, right{RightRest};

private:
    Step Complete(Picture& coming, Step step);
    void SpringBack();

    float m_dragX = CentreRest;
    bool m_held = false;
    bool m_snaps = false;
    // The finger has left the screen. The strip then snaps as if the finger were lifted.
    bool m_outOfBounds = false;
};
