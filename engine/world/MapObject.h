#pragma once

#include <vector>

#include "engine/core/ConfigManager.h"
#include "engine/core/EngineBase.h"
#include "engine/render/Shapes.h"
#include "engine/sprites/Renderable.h"
#include "engine/world/MapElements.h"
#include "engine/world/PicResrc.h"
#include "util/WholeNumber.h"

namespace Vendrake {

// An image that is cut into pieces, with the picture of each piece.
struct LoadingPicResrc {
    PImg form;
    std::vector<PicResrc*> pictures;
};

// The colour with its alpha multiplied by `alpha`.
inline VKCOLOR Translucent(VKCOLOR colour, float alpha) {
    return (colour & 0xFFFFFF) | uint32_t(toWhole<uint8_t>(float(colour >> 24) * alpha)) << 24;
}

// A moving object of a map: a plant or lantern, a waving picture, or an effect. The map owns it.
class MapObject : public Renderable {
public:
    explicit MapObject(const CRECT& place) : place(place) {}

    // Where the object stands. In the layers that are sorted together with the sprites, this
    // decides the order of drawing.
    virtual SortBaseRectType GetBase() const = 0;
    // The map calls this only while the object is near the view.
    virtual void Update(unsigned delta) = 0;
    virtual void AddPictures(std::vector<PicResrc*>&) const {}

    const CRECT place;  // on the map
};

// An object that is drawn with pictures of the map.
class PictureObject : public MapObject {
public:
    PictureObject(EngineBase& engine, const CRECT& place, VKCOLOR colour,
                  const SortBaseRectType& base)
        : MapObject(place), engine_(engine), colour_(colour), base_(base) {}

    SortBaseRectType GetBase() const final { return base_; }
    void Render(Canvas*) final { Draw(colour_); }
    void RenderBeforeMid() final { Draw(colour_); }
    void RenderMid(Canvas*) final {
        Draw(Translucent(colour_, engine_.GetConfigManager()->GetMaskAlpha()));
    }

protected:
    virtual void Draw(VKCOLOR colour) = 0;

    EngineBase& engine_;

private:
    const VKCOLOR colour_;
    const SortBaseRectType base_;
};

}  // namespace Vendrake
