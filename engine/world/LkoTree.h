#pragma once

#include "engine/world/MapFile.h"
#include "engine/world/MapObject.h"

namespace Vendrake {

// A plant or lantern: a trunk, and pieces that hang from it, each of which sways in its own way.
class LkoTree final : public PictureObject {
public:
    // `images` has an entry for each piece. A piece whose entry is null is left out, but the trunk
    // must have an image.
    LkoTree(EngineBase& engine, const SubMap::ObjInfo& record, const PLinkedObject& object,
            const std::vector<const LoadingPicResrc*>& images);

    void Update(unsigned delta) override;
    void AddPictures(std::vector<PicResrc*>& pictures) const override;

private:
    struct LkoEle {
        PicResrc* picture;
        FRECT place;  // within the image of its piece
        size_t node;
    };
    struct LkoTreeNode {
        VKMATRIX3 Move(float seconds);
        bool IsShown(uint32_t time) const;

        Sway sway;
        CPOINT size;
        FPOINT centre;  // the point of the image about which the piece moves
        // Where `centre` lies: on the map for the trunk, relative to the trunk's centre for other
        // pieces.
        FPOINT offset;

        float angle = 0;
        float stretch = 0;
        FPOINT shift;
        // Times of day. A piece with Sway::ONLY_AT_NIGHT, such as a light, is shown from
        // brightStart to brightEnd.
        uint32_t brightStart = 0;
        uint32_t brightEnd = 0;
        VKMATRIX3 placement;  // the piece's position on the map, without its own motion
        VKMATRIX3 moved;      // `placement` with the piece's own motion
    };

    VKMATRIX3 PlacementOf(const LkoTreeNode& node) const;
    void SimpleUpdate();  // places the pieces without any motion
    void RandomBrightTime();
    void Draw(VKCOLOR colour) override;

    std::vector<LkoTreeNode> nodes_;  // begins with the trunk
    std::vector<LkoEle> elements_;    // in the order of drawing
    bool isDay_ = false;
};

}  // namespace Vendrake
