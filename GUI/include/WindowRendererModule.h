#pragma once

#include <vector>

#include "GUI/include/WindowRenderer.h"

namespace GUI {

// The renderer classes that there are. A scheme says which of them windows may use.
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

    void registerFactory(const String& name) const;  // throws for a name that it does not have
    size_t registerAllFactories() const;             // answers how many it has
    void unregisterFactory(const String& name) const;
    size_t unregisterAllFactories() const;  // likewise

private:
    std::vector<Renderer> d_renderers;
};

const WindowRendererModule& getWindowRendererModule();

}  // namespace GUI
