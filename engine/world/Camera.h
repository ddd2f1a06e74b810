#pragma once

#include <optional>
#include <vector>

#include "engine/sprites/ISprite.h"
#include "engine/world/CameraSmoother.h"
#include "engine/world/IWorld.h"

namespace Vendrake {

// How the view follows its sprite. CAMERA_CENTRED keeps the sprite in the middle, except near the
// ends of the map.
enum VKCAMERA_UPDATE_TYPE : int {
    CAMERA_CENTRED = 0,
    CAMERA_EASED = 1,      // moves gradually to the sprite
    CAMERA_DEAD_ZONE = 2,  // moves when the sprite leaves a small area in the middle
    CAMERA_BOX = 3,        // like DEAD_ZONE, but usually moves as far as the sprite has moved
    CAMERA_SMOOTH = 4      // glides after the sprite, and looks ahead on its way
};

// Shakes the view while it is set with IWorld::SetShakeScreenController().
class ShakeScreenController {
public:
    virtual ~ShakeScreenController() = default;
    virtual CPOINT Shake(int now, int delta) = 0;  // returns the offset of the view in this frame
};

// The visible part of the map. The world has one camera. Positions are in map pixels.
class Camera {
public:
    void SetShakeScreenController(ShakeScreenController* controller);
    ShakeScreenController* GetShakeScreenController() const { return shaker_; }
    const CPOINT& GetShake() const { return shake_; }  // offset of the view in this frame
    // An unknown type is stored, but has no effect.
    void SetCameraUpdateType(VKCAMERA_UPDATE_TYPE type);
    VKCAMERA_UPDATE_TYPE GetCameraUpdateType() const { return type_; }

    void SetSize(int width, int height);  // size of the view on the screen
    void SetScale(float scale);           // above 1, the view shows less of the map
    float GetScale() const { return scale_; }
    void SetPosition(const CPOINT& leftTop);
    const CRECT& GetView() const { return view_; }

    // Called for a new map. Moves the view, and the attached sprite if there is one, to `centre`.
    void Reset(const CPOINT& centre, const CPOINT& worldSize);
    void Attach(ISprite* sprite);  // null: the view follows nothing
    ISprite* GetSprite() const { return sprite_; }

    // The top left corner of a view around `centre`. If the view fits into the world, or into
    // `worldSize`, it is moved so that it stays inside.
    CPOINT GetLTPosFromCenterPos(const CPOINT& centre) const {
        return GetLTPosFromCenterPos(centre, world_);
    }
    CPOINT GetLTPosFromCenterPos(const CPOINT& centre, const CPOINT& worldSize) const;

    // Called once a frame if time has passed. With `suspend`, the view still shakes, but does not
    // follow the sprite.
    void Update(int now, int delta, bool suspend);

    // Whether the view may have changed since the last call of SetKnown().
    bool IsChanged() const { return isChanged_; }
    void SetKnown() { isChanged_ = false; }

private:
    void tick(int delta);  // updates the gliding view of CAMERA_SMOOTH
    void ResetSmooth(const CPOINT& centre);

    // Follow() returns the new top left corner of the view. For all types but CAMERA_CENTRED, it
    // calls one of the functions below.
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
    CPOINT world_;  // size of the map; 0 until there is one
    float scale_ = 1;
    bool isChanged_ = true;
    ISprite* sprite_ = nullptr;
    VKCAMERA_UPDATE_TYPE type_ = CAMERA_CENTRED;
    VKCAMERA_UPDATE_TYPE following_ = CAMERA_CENTRED;  // the last valid type that was set

    ShakeScreenController* shaker_ = nullptr;
    CPOINT shake_;  // offset of the view by shaking

    // For CAMERA_EASED.
    CPOINT lastAim_;  // the last target for the middle of the view
    bool isEasing_ = false;
    int easeStart_ = 0;
    // For CAMERA_BOX.
    std::optional<CPOINT> lastLocation_;
    // For CAMERA_SMOOTH.
    CCameraSmoother smoother_;
    std::vector<astar::Point> path_;
};

}  // namespace Vendrake
