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

// By index, and holding the child: children come and go while they are called, and those that
// go leave a gap, so that the others keep their places.
template <class Call> void Node::toChildren(Call call) {
    for (size_t i = 0; i < children_.size(); ++i) {
        if (const auto child = children_[i]) call(*child);
    }
}

}  // namespace platform
