/*
 * Draws the parts of one frame in ascending order, so later ones cover earlier ones, and notes
 * their places in the world if there is a canvas.
 */
#include "engine/sprites/AniDrawing.h"

#include "engine/render/Renderer.h"
#include "util/WholeNumber.h"

namespace Vendrake {

void AniDrawing::Draw(Renderer& renderer, const XAni& ani, int direction, int frame) const {
    const bool isMirrored = ani.IsMirrored(direction);
    for (int part = 0; part < ani.parts; ++part) {
        const XAni::XPic* picture = ani.GetPic(direction, frame, part);
        if (!picture || picture->GetHandle() == 0) continue;
        // The picture's area, relative to the object's location on the screen.
        FRECT area{float(picture->place.left) * scale, float(picture->place.top) * scale,
                   float(picture->place.right) * scale, float(picture->place.bottom) * scale};
        // The sides are negated but not exchanged, so -10 to 30 becomes 10 to -30, and the
        // renderer gets a reversed area. The canvas needs ordered sides, hence the swap further
        // down.
        if (isMirrored) area = {-area.left, area.top, -area.right, area.bottom};

        const FRECT destination{place.x + area.left, place.y + area.top - lift,
                                place.x + area.right, place.y + area.bottom - lift};
        DrawPictureParam param;
        param.picture = picture->GetHandle();
        param.destination = &destination;
        // In a frame with a single part, that part gets the front colour.
        param.colours = part == ani.parts - 1 ? &frontColour : &colour;
        param.colourCount = 1;
        param.blend = blend;
        renderer.DrawPicture(param);

        if (!canvas) continue;
        if (isMirrored) std::swap(area.left, area.right);
        // Dividing by the world scale turns screen pixels into map pixels. The lift is left out,
        // so the canvas gets the unlifted place.
        const auto toWorld = [this](int at, float off) { return toWhole(at + off / worldScale); };
        canvas->push_back({object,
                           {toWorld(location.x, area.left), toWorld(location.y, area.top),
                            toWorld(location.x, area.right), toWorld(location.y, area.bottom)}});
    }
}

}  // namespace Vendrake
