/*
 * Draws a sprite's body as a stack of layers, each wearing one component of the model, while the
 * current action decides the frame, the layer order and the animation files. SetModel() has to
 * come first, since it sizes layers_, which SetComponent() then fills. A request for an action
 * becomes a SpriteActions::Playing, which goes to actions_ and whose isAsync tells whether drawing
 * loads files at once or in the background. RenderSprite() picks one pose for all layers and
 * passes those to be drawn one by one to RenderALayer().
 */
#include "engine/sprites/ComponentSprite.h"

#include <algorithm>
#include <optional>

#include "engine/render/PictureBlend.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// Whether effect layers are drawn behind the sprite: when it looks straight up or to the left.
bool isEffectBehind(int direction) {
    // Directions are numbered clockwise from DIR_UP, so the values above DIR_DOWN are the three
    // that point left.
    return direction == DIR_UP || direction > DIR_DOWN;
}

// Returns the first direction that the action has. The action must have at least one.
int firstDirection(const Action& action) {
    // The lowest set bit is the direction: a mask of 0b10100 gives 2. The builtin is undefined for
    // 0, hence the precondition.
    return __builtin_ctz(action.directions);
}

bool hasFirstFrame(const XAni& ani, int direction) {
    for (int part = 0; const XAni::XPic* picture = ani.GetPic(direction, 0, part); ++part)
        if (picture->GetHandle() == 0) return false;
    return true;
}

}  // namespace

bool ComponentSprite::SetModel(const std::wstring& name) {
    const XModel* model = engine_.GetSpriteManager()->GetModel(name);
    if (!model && !name.empty()) return false;
    if (model == model_) return true;  // nothing changes, and the current action continues
    if (!model_) madeAt_ = engine_.GetTick();
    model_ = model;
    // Layers and actions point into the old model, and held animations were chosen by it, so all
    // are dropped together. Callers have to set components and actions again.
    held_.clear();
    actions_.Clear();
    layers_.clear();
    if (model) layers_.resize(model->layers.size());
    // The height depends on the model, so it is looked up again for the name kept from before.
    SetRideName(rideName_);
    return true;
}

void ComponentSprite::SetRideName(const std::wstring& name) {
    rideName_ = name;
    rideHeight_ = model_ ? model_->GetHorseHeight(name) : 0;
}

CPOINT ComponentSprite::GetEffectPos() const {
    constexpr int AboveSaddle = 25;
    // y grows downwards, so a ride height of 60 puts the effect at y = -85.
    return model_ && !rideName_.empty() ? CPOINT{0, -rideHeight_ - AboveSaddle} : CPOINT{};
}

bool ComponentSprite::SetComponent(int layer, const std::wstring& name, VKCOLOR colour) {
    if (layer < 0 || layer >= int(layers_.size())) return false;
    const auto& components = model_->layers[layer].components;
    const auto component = components.find(name);
    if (component == components.end() && !name.empty()) return false;
    // This also forgets the AniRefs of the old component, which GetAni() would otherwise go on
    // returning.
    layers_[layer] = {};
    if (!name.empty()) layers_[layer].component = &*component;
    layers_[layer].colour = colour | 0xFF000000;
    // Each new list is built before it replaces the old one, so the unchanged animations of other
    // layers stay held throughout.
    for (auto& [action, animations] : held_) animations = LoadAnimations(action);
    for (const SpriteActions::Playing* playing : {&actions_.GetDefault(), &actions_.GetPlayed()})
        if (playing->isAsync) PrefetchAction(playing->name);
    return true;
}

bool ComponentSprite::GetComponent(int layer, std::wstring& name) const {
    if (layer < 0 || layer >= int(layers_.size()) || !layers_[layer].component) return false;
    name = layers_[layer].component->first;
    return true;
}

bool ComponentSprite::GetComponentColor(int layer, VKCOLOR& colour) const {
    std::wstring name;
    if (!GetComponent(layer, name)) return false;
    colour = layers_[layer].colour;
    return true;
}

bool ComponentSprite::SetDefaultAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                                       float speed, bool holdAtEnd) {
    const SpriteActions::Playing action = Prepare(name, type, speed);
    if (!action.action) return false;
    actions_.SetDefault(action, holdAtEnd);
    if (action.isAsync) PrefetchAction(name);
    return true;
}

bool ComponentSprite::PlayAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                                 float speed) {
    if (type != ACTION_LOAD_NOW) {
        // An empty name ends the played action, so it is the default one that has to be ready.
        const int missing = PrefetchAction(name.empty() ? actions_.GetDefault().name : name);
        // A 2 refuses any background request, a 1 only ACTION_LOAD_FIRST. Otherwise the action
        // starts while pictures are still arriving, and ChoosePose() shows the first frame
        // meanwhile.
        if (missing == 2 || (missing == 1 && type == ACTION_LOAD_FIRST)) {
            if (!name.empty() && actions_.GetPlayed().action) actions_.Restart();
            return false;
        }
    }
    if (name.empty()) {
        actions_.StopPlaying();
        return true;
    }
    const SpriteActions::Playing action = Prepare(name, type, speed);
    if (action.action) actions_.Play(action);
    return action.action;
}

// The speed is a factor on the duration, so larger is slower: 600 ms at 1.5 become 900 ms. An
// unknown action gives a null `action`, which callers test.
SpriteActions::Playing ComponentSprite::Prepare(const std::wstring& name,
                                                VKSPRITE_ACTION_LOAD_TYPE type, float speed) const {
    const XModel::NamedAction* action = GetAction(name);
    if (!action) return {};
    return {name, action, toWhole<uint32_t>(float(action->second.duration) * speed),
            type != ACTION_LOAD_NOW};
}

// Returns 2 if the action is unknown or a file is still being read, 1 if only pictures are
// arriving, else 0. An animation that failed to load counts as 0, so it does not block the action.
int ComponentSprite::PrefetchAction(const std::wstring& name) {
    if (!GetAction(name)) return 2;
    int missing = 0;
    for (const XHardRef<XAni>& ani : LoadAnimations(name)) {
        if (ani->GetState() == XAni::ANI_ARRIVING) missing = std::max(missing, 1);
        if (ani->GetState() == XAni::ANI_READING) missing = 2;
    }
    return missing;
}

bool ComponentSprite::GetActionTimeByName(const std::wstring& name, float& seconds) const {
    const XModel::NamedAction* action = GetAction(name);
    if (action) seconds = float(action->second.duration) / 1000;
    return action;
}

uint16_t ComponentSprite::GetCurrentActionType() const {
    return engine_.GetSpriteManager()->GetActionType(actions_.GetCurrent().name);
}

// Returns the animations that an action shows, and starts to load them in the background.
std::vector<XHardRef<XAni>> ComponentSprite::LoadAnimations(const std::wstring& name) {
    std::vector<XHardRef<XAni>> animations;
    const XModel::NamedAction* action = GetAction(name);
    if (!action) return animations;
    AniManager& manager = *engine_.GetAniManager();
    const auto load = [&](Layer& layer, const std::wstring& animation) {
        animations.push_back(layer.GetAni(animation).Get(manager, true));
        manager.AsyncLoadAni(animations.back());
    };
    for (size_t i = 0; i < layers_.size(); ++i) {
        if (!IsDrawn(i, action->second)) continue;
        // Without links, the animation has the action's own name. With links, each frame may
        // borrow from another animation, and one that several links share is listed once for each.
        if (!action->second.hasLinks) load(layers_[i], action->first);
        for (int frame = 0; const Action::Link* link = action->second.GetLink(frame); ++frame)
            load(layers_[i], link->name.empty() ? action->first : link->name);
    }
    return animations;
}

// The layer must have a component, whose value is the start of the path: "/a/b_" and "run" give
// "/a/b_run.vpk". Map entries do not move, so the returned reference outlives later insertions.
AniRef& ComponentSprite::Layer::GetAni(const std::wstring& animation) {
    const auto known = animations.find(animation);
    if (known != animations.end()) return known->second;
    return animations.emplace(animation, AniRef(component->second + animation + L".vpk"))
        .first->second;
}

CRECT ComponentSprite::GetBox() const {
    const XModel::NamedAction* action = actions_.GetCurrent().action;
    return action ? action->second.boxes[owner_.GetDirection()] : CRECT{};
}

// Needs a current action. Asking the AniRef again on each drawing also marks the animation as
// used, which keeps its pictures from being released.
XHardRef<XAni> ComponentSprite::AnimationOf(size_t layer, int frame) {
    const SpriteActions::Playing& playing = actions_.GetCurrent();
    const auto& [name, action] = *playing.action;
    const Action::Link* link = action.GetLink(frame);
    AniManager& manager = *engine_.GetAniManager();
    XHardRef<XAni> ani = layers_[layer]
                             .GetAni(link && !link->name.empty() ? link->name : name)
                             .Get(manager, playing.isAsync);
    if (playing.isAsync)
        manager.AsyncLoadAni(ani);
    else
        manager.SyncLoadAni(*ani);
    return ani;
}

// Returns the direction and the frame to draw. While pictures are being loaded in the background,
// all layers show the first frame, whose pictures are loaded first. If those are missing for the
// sprite's direction, the sprite is drawn in the first direction of the action.
ComponentSprite::Pose ComponentSprite::ChoosePose() {
    const Pose wanted{owner_.GetDirection(), actions_.GetFrame()};
    if (!actions_.GetCurrent().isAsync) return wanted;
    const Action& action = actions_.GetCurrent().action->second;
    Pose pose = wanted;
    for (size_t layer = 0; layer < layers_.size(); ++layer) {
        if (!IsDrawn(layer, action)) continue;
        const XHardRef<XAni> ani = AnimationOf(layer, wanted.frame);
        // Only arriving pictures hold the pose back; a layer whose file is still being read does
        // not affect the others.
        if (ani->GetState() != XAni::ANI_ARRIVING) continue;
        // One late layer is enough: if the action is at frame 7, every layer goes back to frame 0,
        // so that body parts from different frames are not mixed.
        pose.frame = 0;
        if (!hasFirstFrame(*ani, wanted.direction)) pose.direction = firstDirection(action);
    }
    return pose;
}

void ComponentSprite::RenderSprite(const AniDrawing& drawing, uint8_t alpha) {
    const XModel::NamedAction* named = actions_.GetCurrent().action;
    // `directions` has one bit for each direction, so a sprite facing direction 2 is drawn only if
    // bit 2 is set.
    if (!named || named->second.frames.empty() ||
        !(named->second.directions >> owner_.GetDirection() & 1))
        return;
    const Pose pose = ChoosePose();
    const int direction = pose.direction;
    const Action::Frame& frame = named->second.frames[pose.frame];
    const auto forLayers = [&](bool isEffect, auto use) {
        for (size_t position = 0; position < layers_.size(); ++position) {
            // The drawing order can differ by frame and direction, so a position is first turned
            // into a layer index. Later positions cover earlier ones.
            const size_t layer = frame.GetLayer(direction, int(position));
            if (IsDrawn(layer, named->second) && model_->layers[layer].isEffect == isEffect)
                use(layer);
        }
    };
    const auto draw = [&](size_t layer) { RenderALayer(layer, pose, drawing, alpha); };
    if (isEffectBehind(direction)) forLayers(true, draw);
    forLayers(false, draw);
    if (isEffectBehind(direction)) return;

    // In front of the sprite, only the last effect layer is drawn.
    std::optional<size_t> last;
    forLayers(true, [&last](size_t layer) { last = layer; });
    if (last) draw(*last);
}

float ComponentSprite::GetGlow() const {
    constexpr uint32_t Period = 800;
    // The glow rises for 400 ms and falls for 400 ms. With limits 0.1 and 0.5, it is 0.3 at both
    // 200 and 600 ms.
    const uint32_t time = (engine_.GetTick() - madeAt_) % Period;
    const float part = float(std::min(time, Period - time)) / (Period / 2);
    return lowestGlow_ + (highestGlow_ - lowestGlow_) * part;
}

bool ComponentSprite::IsDrawn(size_t layer, const Action& action) const {
    return layer < layers_.size() && layers_[layer].component && (action.layers >> layer & 1);
}

// `drawing` is a copy, so the doubled scale and the blend mode of an effect layer do not carry
// over to the next layer.
void ComponentSprite::RenderALayer(size_t index, const Pose& pose, AniDrawing drawing,
                                   uint8_t alpha) {
    const XModel::Layer& layer = model_->layers[index];
    if (layer.isEffect) {
        drawing.scale *= 2;
        drawing.blend = BLEND_ADD_ALPHA;
        alpha = toWhole<uint8_t>(float(alpha) * GetGlow());
    } else if (owner_.IsHighlight()) {
        drawing.blend = BLEND_HIGHLIGHT;
    }
    // The rider is raised by the ride's height, while the ride itself stays on the ground: 60 at a
    // world scale of 0.5 lifts by 30.
    if (!layer.isRide) drawing.lift = float(rideHeight_) * drawing.worldScale;
    const VKCOLOR opacity = VKCOLOR{alpha} << 24;
    drawing.colour = opacity | 0xFFFFFF;
    // The opacity replaces the top byte of the layer's colour: alpha 0x80 and 0xFF102030 give
    // 0x80102030.
    drawing.frontColour = opacity | (layers_[index].colour & 0xFFFFFF);
    const Action::Link* link = actions_.GetCurrent().action->second.GetLink(pose.frame);
    drawing.Draw(*engine_.GetRenderer(), *AnimationOf(index, pose.frame), pose.direction,
                 link ? link->frame : pose.frame);
}

}  // namespace Vendrake
