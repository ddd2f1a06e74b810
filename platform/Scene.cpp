#include "platform/Scene.h"

#include <algorithm>

namespace platform {

void Node::addChild(const std::shared_ptr<Node>& child) {
    children_.push_back(child);
    if (running_) child->enter();
}

void Node::removeChild(const Node& child) {
    const auto found = std::find_if(children_.begin(), children_.end(),
                                    [&child](const auto& held) { return held.get() == &child; });
    if (found == children_.end()) return;
    const auto held = std::move(*found);
    if (held->running_) held->exit();
}

void Node::runAction(std::shared_ptr<Action> action) {
    actions_.push_back(std::move(action));
}

void Node::enter() {
    running_ = true;
    onEnter();
    toChildren([](Node& child) {
        if (!child.running_) child.enter();
    });
}

void Node::exit() {
    toChildren([](Node& child) { child.exit(); });
    onExit();
    running_ = false;
}

void Node::step(float seconds) {
    children_.erase(std::remove(children_.begin(), children_.end(), nullptr), children_.end());
    for (size_t i = 0; i < actions_.size();) {
        const auto action = actions_[i];
        action->step(seconds);
        if (action->isDone())
            actions_.erase(actions_.begin() + i);
        else
            ++i;
    }
    toChildren([seconds](Node& child) { child.step(seconds); });
}

void Node::drawAll() {
    draw();
    toChildren([](Node& child) { child.drawAll(); });
}

// Children may be added and removed during the calls. So the loop goes by index, and keeps each
// child alive during its call. A removed child leaves a null in its place, so the others keep their
// indices.
template <class Call> void Node::toChildren(Call call) {
    for (size_t i = 0; i < children_.size(); ++i) {
        if (const auto child = children_[i]) call(*child);
    }
}

}  // namespace platform
