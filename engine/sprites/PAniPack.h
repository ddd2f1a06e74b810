#pragma once

#include <string>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// What an animation is, but for its pictures.
struct AniInfo {
    int32_t first = 0;  // this and "eighth" are only kept for the programs that write packs
    uint32_t textureFormat = 0;
    int32_t drawMode = 0;  // DrawPictureParam::blend
    int32_t playTime = 0;  // of all frames, in milliseconds
    int32_t parts = 0;     // pictures in each frame
    int32_t frames = 0;    // 0, like the parts, when it has no pictures
    int32_t layout = 0;    // 1 to 8: which directions it has
    int32_t eighth = 0;
    int32_t systemLevel = 0;  // of the ConfigManager, below which it is not drawn
    int32_t effectBindType = 0;
    CPOINT baseLeft{-10, 0};  // the line on which it stands, for the order of drawing
    CPOINT baseRight{10, 0};
    CPOINT origin;
    CRECT box;  // around its pictures

    int StoredDirections() const;
    // Which of the stored directions is shown for a direction, or -1; it may have to be mirrored.
    int StoredDirection(int direction) const;
    bool IsMirrored(int direction) const;
    int GetDirMask() const;  // a bit for each direction that is shown
    // Layout 8 does not own up to the direction that it mirrors.
    bool TestDir(int direction) const {
        return StoredDirection(direction) >= 0 && !(layout == 8 && IsMirrored(direction));
    }

    int FrameTime() const { return frames > 0 ? playTime / frames : 0; }  // milliseconds
    int FrameAt(int64_t time, int frameTime) const {
        return frameTime > 0 && frames > 0 ? static_cast<int>(time / frameTime % frames) : 0;
    }
};

// An animation as a file (".vpk"). Its pictures are files of their own, beside it.
struct PAniPack : PObject, AniInfo {
    // One picture of a frame. Its place is relative to the point where the animation stands.
    struct FileSec {
        CRECT place;
        std::wstring picture;
        FRECT area;                   // of the picture, 0 to 1
        std::vector<CPOINT> outline;  // within the place, for finding what lies under a point

        template <class Archive> void fields(Archive& a) { a(place, picture, area, outline); }
    };

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    std::vector<FileSec> sections;  // by stored direction, then by frame

private:
    size_t countSections(const XIStream& from, int version) const;
};

}  // namespace Vendrake
