#pragma once

#include <memory>

namespace GUI {

class Window;

// A pointer to a window that becomes null when the window is destroyed.
template <class T = Window> class WindowRef {
public:
    WindowRef() = default;
    WindowRef(T* window) {
        if (window) d_window = window->getReference();
    }

    T* get() const { return *this ? static_cast<T*>(*d_window) : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return d_window && *d_window; }

private:
    std::shared_ptr<Window*> d_window;
};

}  // namespace GUI
