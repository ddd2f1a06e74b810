/*
 * Draws one animation at a list of places, each limited by a cell of a shared mask. The places
 * stay until ClearRects(), so a caller whose places change must clear them before adding new ones.
 * Update() only adds up time, from which Render() finds the frame.
 */
#include "engine/world/VpkBatch.h"

#include "engine/core/EngineBase.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

bool VpkBatch::SetAni(const std::wstring& name) {
    // The same name does not restart the animation, so this can be called repeatedly.
    if (name == name_) return true;
    AniRef animation(L"/effect/" + name + L".vpk");
    if (animation.Get(*engine_->GetAniManager())->GetState() == XAni::ANI_EMPTY) return false;
    name_ = name;
    animation_ = std::move(animation);
    elapsed_ = 0;
    return true;
}

void VpkBatch::PushARect(const FRECT& place, int cell) {
    constexpr int CellsInRow = 4;
    // Cell 6 is column 2, row 1, which covers 0.5 to 0.75 across and 0.25 to 0.5 down the mask.
    constexpr float Side = 1.f / CellsInRow;
    const int column = cell % CellsInRow, row = cell / CellsInRow;
    const float left = float(column) * Side, top = float(row) * Side;
    places_.push_back({place, {left, top, left + Side, top + Side}});
}

void VpkBatch::Render() {
    if (name_.empty() || places_.empty()) return;
    const XHardRef<XAni> ani = animation_.Get(*engine_->GetAniManager());
    engine_->GetAniManager()->SyncLoadAni(*ani);
    const int frame = ani->FrameAt(elapsed_, ani->FrameTime());
    DrawPictureParam param;
    param.blend = ani->drawMode;
    param.mask = mask_;
    for (int part = 0; part < ani->parts; ++part) {
        const XAni::XPic* picture = ani->GetPic(DIR_UP, frame, part);
        if (!picture || picture->GetHandle() == 0) continue;
        param.picture = picture->GetHandle();
        // Each part is drawn at all places before the next part, so where places overlap, a later
        // part covers the earlier parts of both.
        for (const Place& place : places_) {
            param.destination = &place.onScreen;
            param.maskSource = &place.inMask;
            engine_->GetRenderer()->DrawPicture(param);
        }
    }
}

}  // namespace Vendrake
