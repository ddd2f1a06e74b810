#pragma once

#include <optional>
#include <vector>

#include "engine/sprites/ISprite.h"
#include "engine/world/CameraSmoother.h"
#include "engine/world/IWorld.h"

namespace Vendrake {

// How the view follows its sprite.
enum VKCAMERA_UPDATE_TYPE : int {
    CAMERA_CENTRED = 0,
    CAMERA_EASED = 1,      // within seconds
    CAMERA_DEAD_ZONE = 2,  // when it leaves the middle
    CAMERA_BOX = 3,        // the same, with the sprite's own steps
    CAMERA_SMOOTH = 4      // as a CCameraSmoother does
};

// Shakes the view; the game's own.
class ShakeScreenController {
public:
    virtual ~ShakeScreenController() = default;
    virtual CPOINT Shake(int now, int delta) = 0;  // how far off the view is in this frame
};

// The part of the map that is seen. The world has one. Places are in map pixels.
class Camera {
public:
    void SetShakeScreenController(ShakeScreenController* controller);
    ShakeScreenController* GetShakeScreenController() const { return shaker_; }
    const CPOINT& GetShake() const { return shake_; }     // how far off the view is
    void SetCameraUpdateType(VKCAMERA_UPDATE_TYPE type);  // an unknown one is only kept
    VKCAMERA_UPDATE_TYPE GetCameraUpdateType() const { return type_; }

    void SetSize(int width, int height);  // on the screen
    void SetScale(float scale);           // screen pixels for each of the map
    float GetScale() const { return scale_; }
    void SetPosition(const CPOINT& leftTop);
    const CRECT& GetView() const { return view_; }

    // For a new map: the sprite, if there is one, and the view move there.
    void Reset(const CPOINT& centre, const CPOINT& worldSize);
    void Attach(ISprite* sprite);  // or none
    ISprite* GetSprite() const { return sprite_; }

    // Where a view around a place begins that does not leave the world, or one of another size.
    CPOINT GetLTPosFromCenterPos(const CPOINT& centre) const {
        return GetLTPosFromCenterPos(centre, world_);
    }
    CPOINT GetLTPosFromCenterPos(const CPOINT& centre, const CPOINT& worldSize) const;

    // Once a frame. While it is suspended, it only shakes; the smoother goes on unseen.
    void Update(int now, int delta, bool suspend);

    // Whether the view is another than when it was last told to be known.
    bool IsChanged() const { return isChanged_; }
    void SetKnown() { isChanged_ = false; }

private:
    void tick(int delta);  // of the smoother
    void ResetSmooth(const CPOINT& centre);

    // Where the view is to begin: by its way of following, and by each of those that are not at
    // once.
    CPOINT Follow(int now);
    CPOINT UpdateCameraPos2(const CPOINT& sprite, int now);
    CPOINT UpdateCameraPos3(const CPOINT& sprite) const;
    CPOINT UpdateCameraPos4(const CPOINT& sprite);
    CPOINT UpdateCameraPosSmooth() const;

    CPOINT Middle() const;
    void SizeSmoother();
    void Shift(const CPOINT& way);

    CRECT view_;
    CPOINT size_;   // on the screen
    CPOINT world_;  // 0 until there is a map
    float scale_ = 1;
    bool isChanged_ = true;
    ISprite* sprite_ = nullptr;
    VKCAMERA_UPDATE_TYPE type_ = CAMERA_CENTRED;
    VKCAMERA_UPDATE_TYPE following_ = CAMERA_CENTRED;  // the last known one

    ShakeScreenController* shaker_ = nullptr;
    CPOINT shake_;  // that the view is off by

    // What the ways of following remember, in their order.
    CPOINT lastAim_;
    bool isEasing_ = false;
    int easeStart_ = 0;
    std::optional<CPOINT> lastLocation_;
    CCameraSmoother smoother_;
    std::vector<astar::Point> path_;
};

}  // namespace Vendrake
