/*
 * Joins a sprite's movement, body and effects into one object that can be moved, sorted and drawn.
 * A tick first applies a running teleport, then updates the effects at the resulting place, and
 * then advances the movement. Drawing takes the location from the movement and puts the body
 * between the back and the front parts of the effects. Both sides share the teleport: the tick
 * moves the sprite and ends the teleport, while drawing records the trail and lets it fade.
 */
#include "engine/sprites/Sprite.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ConfigManager.h"
#include "engine/sprites/Directions.h"
#include "util/WholeNumber.h"

namespace Vendrake {

Sprite::Sprite(EngineBase& engine, const std::wstring& model)
    : EntitativeObj(engine), movement_(*this, engine), body_(*this, engine), effects_(engine) {
    // Runs after all the fields are built. The result is dropped, so callers learn from GetType()
    // whether there is a model.
    SetModel(model);
}

void Sprite::SetScreenCoord(bool onScreen) {
    effects_.isOnScreen = onScreen;
}

const std::wstring& Sprite::GetModelName() const {
    // Static, because the method returns a reference that must outlive the call.
    static const std::wstring None;
    return body_.GetModel() ? body_.GetModel()->name : None;
}

void Sprite::SetLocation(const CPOINT& location) {
    movement_.setLocation(toFloat(location));
}
CPOINT Sprite::GetLocation() const {
    return {toWhole(movement_.GetLocation().x), toWhole(movement_.GetLocation().y)};
}
void Sprite::SetDirection(VKDIRECTION direction) {
    movement_.setDirection(VectorOf(direction));
}
void Sprite::SetDirection(int x, int y) {
    const FPOINT& here = movement_.GetLocation();
    movement_.setDirection({float(x) - here.x, float(y) - here.y});
}
CPOINT Sprite::GetLogicLocation() const {
    const CPOINT here = GetLocation();
    return {toWhole(float(here.x) / WorldLogicCoord::N), here.y};
}

void Sprite::tick(int delta) {
    TickTeleport();
    Update(delta);
    movement_.tick(delta);
}

void Sprite::Update(int delta) {
    effects_.Update({GetLocation(), GetDirection(), GetCurrentFrame(), GetEffectPos()}, delta);
}

// Replaces a teleport that is still running, which then never reports USA_TELEPORT_END. The new
// one starts from wherever the sprite is now.
void Sprite::TeleportWithBlur(const CPOINT& target, int duration, int blurTime) {
    StopMove();
    teleport_ = {GetLocation(), target, engine_.GetTick(), duration, blurTime};
    blurTrail_.clear();
}

// With a duration of 200 and a rest of 300, the sprite is halfway after 100 ms, stays at the
// target from 200 on, and the first tick after 500 reports the end. A duration of 0 skips the
// division and goes straight to the target.
void Sprite::TickTeleport() {
    if (!teleport_) return;
    const auto [from, to, start, duration, rest] = *teleport_;
    const int64_t elapsed = engine_.GetTick() - start;
    if (elapsed < duration) {
        const float part = float(elapsed) / float(duration);
        const CPOINT way = to - from;
        return SetLocation(from +
                           CPOINT{toWhole(float(way.x) * part), toWhole(float(way.y) * part)});
    }
    SetLocation(to);
    if (elapsed <= int64_t{duration} + rest) return;
    // Reset before the report, so that the game can start the next teleport from its handler
    // without losing it.
    teleport_.reset();
    if (IApp* game = engine_.GetApp()) game->OnUpdateSpriteAction(this, USA_TELEPORT_END);
}

// Adds up the title position, the height of the ride and that of a title above: 90, 30 and 20 give
// 140.
int Sprite::GetBubbleItemOffset() const {
    const int title = IsTitleAbove() ? GetTitleHeight() : 0;
    return GetLocation().y - GetTitleLocation().y + title;
}

CPOINT Sprite::GetTitleLocation() const {
    const int height = body_.GetModel() ? body_.GetModel()->titlePos : 0;
    return GetLocation() - CPOINT{0, height + body_.GetRideHeight()};
}

void Sprite::DumpAllActionNames(std::vector<std::wstring>& names) const {
    names.clear();
    engine_.GetSpriteManager()->DumpAction(GetModelName(), names);
}

int Sprite::GetTotalFrame() const {
    const XModel::NamedAction* action = actions().GetCurrent().action;
    return action ? int(action->second.frames.size()) : 0;
}

bool Sprite::TestViewport(const CRECT& view) const {
    const CPOINT here = GetLocation();
    const CRECT box = body_.GetBox();
    return view.Contains(here) || IsRectCross(view, TitleArea()) ||
           IsRectCross(view, {here.x + box.left, here.y + box.top, here.x + box.right,
                              here.y + box.bottom});
}

// At (300, 200) without a model, the line reaches 10 to the left and right, and the area covers x
// 280 to 320 and y -300 to 300.
SortBaseRectType Sprite::GetBase() const {
    constexpr int Above = 500, Below = 100;
    const CPOINT here = GetLocation();
    const VKBase line = body_.GetModel() ? body_.GetModel()->base : VKBase{-10, 0, 10, 0};
    return {here,
            line,
            {here.x + 2 * line.left, here.y - Above, here.x + 2 * line.right, here.y + Below}};
}

void Sprite::RenderBeforeMid() {
    if (IsVisiable() && IsEntityVisible()) Draw(nullptr, false);
}
void Sprite::RenderSpriteOnly() {
    if (IsVisiable() && IsEntityVisible()) DrawBody(movement_.GetLocation(), nullptr, 1);
}

void Sprite::Draw(Canvas* canvas, bool isSolid) {
    CheckLocation();
    effects_.RenderEffectBack(canvas);
    if (teleport_ && engine_.GetConfigManager()->IsBlurForTeleport()) DrawBlur();
    DrawBody(movement_.GetLocation(), canvas,
             isSolid ? engine_.GetConfigManager()->GetMaskAlpha() : 1);
    effects_.RenderEffectFront(canvas);
}

// Draws the sprite again at the places where it was in the last frames, fading with time.
void Sprite::DrawBlur() {
    constexpr float Strongest = 0.8f;
    const uint32_t now = engine_.GetTick();
    const int blurTime = teleport_->rest;
    const auto isSeen = [&](const Blur& blur) { return int64_t{now - blur.tick} < blurTime; };
    // The oldest come first, so the faded pictures are all at the front. With a blurTime of 0 none
    // is kept, and the division below is not reached.
    blurTrail_.erase(blurTrail_.begin(),
                     std::find_if(blurTrail_.begin(), blurTrail_.end(), isSeen));
    for (const auto& [location, tick] : blurTrail_) {
        if (tick == now) return;  // this frame is being drawn a second time
        // When half of the time is gone, 0.5 cubed times 0.8 leaves an opacity of 0.1.
        const float left = 1 - float(now - tick) / float(blurTime);
        DrawBody(location, nullptr, left * left * left * Strongest);
    }
    blurTrail_.push_back({movement_.GetLocation(), now});
}

void Sprite::DrawBody(const FPOINT& here, Canvas* canvas, float opacity) {
    const bool isOnScreen = effects_.isOnScreen;
    const CRECT view = isOnScreen ? CRECT{} : engine_.GetViewport();
    AniDrawing drawing;
    drawing.object = this;
    drawing.canvas = canvas;
    drawing.location = GetLocation();
    drawing.worldScale = isOnScreen ? 1 : engine_.GetWorldScale();
    drawing.scale = GetScale();
    // Rounds to the nearest whole pixel after scaling: 100.4 in a view from 50 with a scale of 2
    // gives 100.8, so 101. Unlike a cast, floor() rounds negative places the same way.
    drawing.place = {std::floor((here.x - float(view.left)) * drawing.worldScale + 0.5f),
                     std::floor((here.y - float(view.top)) * drawing.worldScale + 0.5f)};
    body_.RenderSprite(drawing, toWhole<uint8_t>(float(alpha_) * opacity));
}

// Tells the game when the sprite is drawn outside of the map, but not again until it has been drawn
// on the map.
void Sprite::CheckLocation() {
    if (effects_.isOnScreen || !body_.GetModel()) return;
    unsigned depth = 0;
    const bool isOffMap = !engine_.GetWaterDepth(GetLocation(), depth);
    if (std::exchange(isOffMap_, isOffMap) || !isOffMap) return;
    if (IApp* game = engine_.GetApp()) game->OnSpriteLocationError(this);
}

}  // namespace Vendrake
