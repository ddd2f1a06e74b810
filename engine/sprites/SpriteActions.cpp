#include "engine/sprites/SpriteActions.h"

#include <algorithm>

namespace Vendrake {
namespace {

// Returns the last frame that has begun. `part` is the elapsed part of the duration.
int frameAt(const Action& action, float part) {
    for (int frame = int(action.frames.size()) - 1; frame > 0; --frame)
        if (action.frames[frame].start < part) return frame;
    return 0;
}

}  // namespace

void SpriteActions::Clear() {
    default_ = played_ = {};
    Restart();
}

void SpriteActions::SetDefault(Playing action, bool holdAtEnd) {
    default_ = std::move(action);
    holdsAtEnd_ = holdAtEnd;
    played_.duration = default_.duration;
    Restart();
}

void SpriteActions::Play(Playing action) {
    played_ = std::move(action);
    Restart();
}

void SpriteActions::StopPlaying() {
    if (played_.action) Play({});
}

// The frame may no longer exist, since an editor may have shortened the action after the last
// update.
int SpriteActions::GetFrame() const {
    const XModel::NamedAction* action = GetCurrent().action;
    return action && frame_ < int(action->second.frames.size()) ? frame_ : 0;
}

void SpriteActions::Restart() {
    start_ = engine_.GetTick();
    frame_ = 0;
    notifiedFrame_ = -1;
}

void SpriteActions::Update() {
    if (!GetCurrent().action) return;
    const auto elapsed = [this] { return engine_.GetTick() - start_; };
    const bool isHeld = holdsAtEnd_ && !played_.action;
    if (!isHeld && elapsed() > GetCurrent().duration) EndCycle();

    // EndCycle() calls the game, which may have set another action.
    const Playing& current = GetCurrent();
    if (!current.action) return;
    const float duration = float(std::max(1u, current.duration));
    frame_ = frameAt(current.action->second, float(elapsed()) / duration);
    if (frame_ != notifiedFrame_) NotifyFrame();
}

void SpriteActions::EndCycle() {
    const bool wasPlayed = played_.action;
    played_ = {};
    Restart();
    if (IApp* game = engine_.GetApp())
        game->OnUpdateSpriteAction(&owner_, wasPlayed ? USA_ACTION_END : USA_DEFAULT_CYCLE_END);
}

// A called listener may remove others. So each one is looked for again before it is called.
void SpriteActions::NotifyFrame() {
    notifiedFrame_ = frame_;
    std::vector<FrameNotify> told;
    for (const FrameNotify& notify : notifies_)
        if (notify.frame == frame_ && notify.action == GetCurrent().name) told.push_back(notify);
    for (const FrameNotify& notify : told)
        if (std::find(notifies_.begin(), notifies_.end(), notify) != notifies_.end())
            notify.notify->OnPlayFrame(&owner_, notify.action, notify.frame);
}

void SpriteActions::RegisterFrameNotify(SpriteNotify* notify, const std::wstring& action,
                                        int frame) {
    DeregisterFrameNotify(notify, action, frame);
    notifies_.push_back({action, frame, notify});
}

void SpriteActions::DeregisterFrameNotify(SpriteNotify* notify, const std::wstring& action,
                                          int frame) {
    const auto known =
        std::find(notifies_.begin(), notifies_.end(), FrameNotify{action, frame, notify});
    if (known != notifies_.end()) notifies_.erase(known);
}

}  // namespace Vendrake
