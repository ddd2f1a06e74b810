#pragma once

#include <vector>

#include "GUI/include/Window.h"

namespace GUI {

// Walks over the children that a window had when the walk began. Handlers that are called on the
// way may add, move and destroy windows. A child that has left meanwhile is skipped, and a new one
// waits for the next walk. All current walks share one stack, so a walk allocates no memory once
// the stack has grown.
class WindowWalk {
public:
    WindowWalk(const Window& parent, const std::vector<Window*>& children)
        : d_parent(parent), d_begin(d_stack.size()), d_end(d_begin + children.size()) {
        d_stack.insert(d_stack.end(), children.begin(), children.end());
    }
    ~WindowWalk() { d_stack.resize(d_begin); }
    WindowWalk(const WindowWalk&) = delete;
    WindowWalk& operator=(const WindowWalk&) = delete;

    Window* next() {
        while (d_next < d_end) {
            Window* const child = d_stack[d_next++];
            if (child->getParent() == &d_parent) return child;
        }
        return nullptr;
    }

private:
    static inline std::vector<Window*> d_stack;

    const Window& d_parent;
    size_t d_begin;
    size_t d_end;
    size_t d_next = d_begin;
};

}  // namespace GUI
