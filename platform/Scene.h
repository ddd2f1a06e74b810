// The tree of what is on screen: a scene that the director runs, with its layers and their actions.
// Main thread only. Create nodes with std::make_shared. The director owns the running scene, and
// each node owns its children.
#pragma once

#include <memory>
#include <vector>

#include "platform/TouchDispatcher.h"

namespace platform {

// Work that a node does once a frame, until isDone().
class Action {
public:
    virtual ~Action() = default;
    virtual void step(float seconds) = 0;
    virtual bool isDone() const = 0;
};

class Node : public std::enable_shared_from_this<Node> {
public:
    virtual ~Node() = default;

    // Called when the node becomes part of the running scene, when it leaves the scene, and
    // whenever the scene is drawn.
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void draw() {}

    void addChild(const std::shared_ptr<Node>& child);
    void removeChild(const Node& child);

    // Steps the action once a frame until it is done, except while the node is outside the running
    // scene, or while the director is paused or its animation is stopped.
    void runAction(std::shared_ptr<Action> action);

    bool isRunning() const { return running_; }

private:
    friend class Director;

    void enter();
    void exit();
    void step(float seconds);
    void drawAll();
    template <class Call> void toChildren(Call call);

    // Null where a child was removed since the last step.
    std::vector<std::shared_ptr<Node>> children_;
    std::vector<std::shared_ptr<Action>> actions_;
    bool running_ = false;
};

class Scene : public Node {};

// A node that can take touches: register it with the director's touch dispatcher.
class Layer : public Node, public TouchDelegate {
public:
    virtual bool init() { return true; }
};

}  // namespace platform
