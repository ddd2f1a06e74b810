#pragma once

#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// The properties of an animation, apart from its pictures.
struct AniInfo {
    int32_t first = 0;  // `first` and `eighth` are only stored, not used
    uint32_t textureFormat = 0;
    int32_t drawMode = 0;  // a PictureBlend
    int32_t playTime = 0;  // duration of all frames together, in milliseconds
    int32_t parts = 0;     // pictures in each frame
    int32_t frames = 0;    // 0: not loaded. Frames without pictures take their time, too.
    int32_t layout = 0;    // 1 to 8; decides which directions it has
    int32_t eighth = 0;
    int32_t systemLevel = 0;  // VpkEffect draws nothing if ConfigManager::GetSystemLevel() is lower
    int32_t effectBindType = 0;
    // baseLeft and baseRight are the ends of the line on which the animation stands, relative to
    // its location. The world uses this line to sort effects for drawing.
    CPOINT baseLeft{-10, 0};
    CPOINT baseRight{10, 0};
    CPOINT origin;
    CRECT box;  // area that its pictures cover

    int StoredDirections() const;
    // The stored direction that is shown for a direction, or -1. IsMirrored() says whether its
    // pictures must be mirrored.
    int StoredDirection(int direction) const;
    bool IsMirrored(int direction) const;
    int GetDirMask() const;  // a bit for each direction that can be shown
    // Whether the animation has this direction. For layout 8, the mirrored direction does not
    // count.
    bool TestDir(int direction) const {
        return StoredDirection(direction) >= 0 && !(layout == 8 && IsMirrored(direction));
    }

    int FrameTime() const { return frames > 0 ? playTime / frames : 0; }  // in milliseconds
    int FrameAt(int64_t time, int frameTime) const {
        return frameTime > 0 && frames > 0 ? static_cast<int>(time / frameTime % frames) : 0;
    }
};

// An animation as it is stored in a ".vpk" file. Its pictures are separate files: "/walk.vpk" with
// the picture "/a.png" uses the file "/walk/a.png".
struct PAniPack : PObject, AniInfo {
    // One picture of a frame. Its place is relative to the location of the object that shows the
    // animation.
    struct FileSec {
        CRECT place;
        std::wstring picture;
        FRECT area;  // part of the picture, from 0 to 1; only stored
        // Relative to `place`. The outline of a frame's first picture is used to test whether a
        // point is on the object.
        std::vector<CPOINT> outline;

        template <class Archive> void fields(Archive& a) { a(place, picture, area, outline); }
    };

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::vector<FileSec> sections;  // sorted by stored direction, then by frame

private:
    size_t countSections(const XIStream& from, int version) const;
};

}  // namespace Vendrake
