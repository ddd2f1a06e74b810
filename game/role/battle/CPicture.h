#pragma once

#include <vector>

#include "engine/core/Types.h"

// Usually a place on the battle field, in pixels, with y downward.
using SLocation = Vendrake::FPOINT;

struct SSize {
    float width = 0;
    float height = 0;
    SLocation Half() const { return {width / 2, height / 2}; }
};

// Where and how a picture is drawn.
struct SPicturePose {
    SLocation location;  // the top left corner before scaling and turning
    SSize size{100, 100};
    Vendrake::FRECT source{0, 0, 1, 1};  // the part of the texture, from 0 to 1
    float scale = 1;                     // about its middle
    SLocation rotationCentre;
    float rotation = 0;  // radians
    float alpha = 1;
    bool gray = false;
    float grayLevel = 0;
    float redLevel = 0;  // rises to grayLevel while `gray` is true; the renderer ignores it
};

// One textured rectangle of the battle, with the after-images that fade behind it. It does not own
// its texture; CPictureManager does.
class CPicture {
public:
    const SPicturePose& GetPose() const { return m_pose; }
    const SPicturePose& getLastPose() const { return m_lastPose; }
    void setLastPose(const SPicturePose& pose) { m_lastPose = pose; }

    int GetPicture() const { return m_texture; }
    void SetPicture(int texture) { m_texture = texture; }
    SLocation GetLocation() const { return m_pose.location; }
    void SetLocation(const SLocation& location) { m_pose.location = location; }
    SSize GetSize() const { return m_pose.size; }
    void SetSize(const SSize& size) { m_pose.size = size; }
    void SetSrcRect(float left, float top, float width, float height);
    float GetScale() const { return m_pose.scale; }
    void SetScale(float scale) { m_pose.scale = scale; }
    float GetAlpha() const { return m_pose.alpha; }
    void SetAlpha(float alpha) { m_pose.alpha = alpha; }
    void SetRotate(float angle) { m_pose.rotation = angle; }
    void SetRotate(const SLocation& centre, float angle);
    float GetGray() const { return m_pose.grayLevel; }
    // With `on`, the picture is grey from the top down. `coloured` is the part of its height, from
    // 0 to 1, that keeps its colours.
    void SetGray(bool on, float coloured);
    float GetRed() const { return m_pose.redLevel; }
    void SetRed(float coloured) { m_pose.redLevel = 1 - coloured; }

    void SetTail(int life);  // leaves an after-image that fades for `life` milliseconds
    void Tick(int now, int delta);

    void Draw() const;  // with its after-images
    void Draw(const SPicturePose& pose) const;
    // Draws a part of the picture at the pose's location. `from` and `to` are the part's corners in
    // the picture, from 0 to 1. The pose's source becomes that part.
    void DrawPart(SPicturePose& pose, const SLocation& from, const SLocation& to) const;

private:
    struct STail {
        SPicturePose pose;
        int remaining;
        int total;
    };

    void Draw(const SPicturePose& pose, const SLocation& part, float redLevel) const;

    SPicturePose m_pose;
    SPicturePose m_lastPose;
    int m_texture = 0;
    std::vector<STail> m_tails;  // oldest first
};

namespace Vendrake {

// Sets `out` to a rotation about `centre` (null: the origin), from the x axis towards the y axis.
VKMATRIX3* VKMatrixRotationPoint(VKMATRIX3* out, const FPOINT* centre, float angle);

}  // namespace Vendrake
