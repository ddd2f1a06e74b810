#pragma once

#include <vector>

#include "GUI/include/Window.h"

namespace GUI {

// The children of a window as they were when the walk began. What happens on the way may add, move
// and destroy windows: a child that has left meanwhile is skipped, a new one waits for the next
// walk. All walks under way share one stack, so none of them allocates once it has grown.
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
