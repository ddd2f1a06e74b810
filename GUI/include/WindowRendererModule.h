#pragma once

#include <vector>

#include "GUI/include/WindowRenderer.h"

namespace GUI {

// A list of renderer classes. A scheme chooses which of them windows can use.
class WindowRendererModule {
public:
    struct Renderer {
        const char* name;
        WindowRendererManager::Maker maker;
    };
    template <class T> static Renderer of(const char* name) {
        return {name, [](const String& type) -> std::unique_ptr<WindowRenderer> {
                    return std::make_unique<T>(type);
                }};
    }

    explicit WindowRendererModule(std::vector<Renderer> renderers)
        : d_renderers(std::move(renderers)) {}

    void registerFactory(const String& name) const;  // throws for an unknown name
    size_t registerAllFactories() const;             // returns their number
    void unregisterFactory(const String& name) const;
    size_t unregisterAllFactories() const;  // returns their number

private:
    std::vector<Renderer> d_renderers;
};

// The library exports this function under its plain name.
extern "C" const WindowRendererModule& getWindowRendererModule();

}  // namespace GUI
