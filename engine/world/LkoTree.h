#pragma once

#include "engine/world/MapFile.h"
#include "engine/world/MapObject.h"

namespace Vendrake {

// A plant or lantern: a trunk, and pieces that hang from it, each of which sways in its own way.
class LkoTree final : public PictureObject {
public:
    // An image for each piece; pieces without one are left out, but the main one must have it.
    LkoTree(EngineBase& engine, const SubMap::ObjInfo& record, const PLinkedObject& object,
            const std::vector<const LoadingPicResrc*>& images);

    void Update(unsigned delta) override;
    void AddPictures(std::vector<PicResrc*>& pictures) const override;

private:
    struct LkoEle {
        PicResrc* picture;
        FRECT place;  // within the object
        size_t node;
    };
    struct LkoTreeNode {
        VKMATRIX3 Move(float seconds);
        bool IsShown(uint32_t time) const;

        Sway sway;
        CPOINT size;
        FPOINT centre;  // within the object, about which it moves
        FPOINT offset;  // of the trunk on the map, or of a piece that hangs from the trunk

        float angle = 0;
        float stretch = 0;
        FPOINT shift;
        uint32_t brightStart = 0;  // when a lantern is lit, in the game's time
        uint32_t brightEnd = 0;
        VKMATRIX3 placement;  // on the map
        VKMATRIX3 moved;      // the same, after its own motion
    };

    VKMATRIX3 PlacementOf(const LkoTreeNode& node) const;
    void SimpleUpdate();  // puts all pieces at rest
    void RandomBrightTime();
    void Draw(VKCOLOR colour) override;

    std::vector<LkoTreeNode> nodes_;  // the trunk first
    std::vector<LkoEle> elements_;    // from behind
    bool isDay_ = false;
};

}  // namespace Vendrake
