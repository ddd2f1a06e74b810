#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Rect.h"
#include "GUI/include/Singleton.h"
#include "GUI/include/String.h"

namespace GUI {

class Property;
class WidgetLookFeel;
class Window;
struct RenderingContext;

// Draws one window with the help of its look, and determines where the window's content lies. A
// window has the renderer's properties as long as the renderer is attached. The window owns the
// renderer.
class WindowRenderer {
public:
    explicit WindowRenderer(const String& name, const String& className = "Window")
        : d_name(name), d_class(className) {}
    virtual ~WindowRenderer() = default;
    WindowRenderer(const WindowRenderer&) = delete;
    WindowRenderer& operator=(const WindowRenderer&) = delete;

    const String& getName() const { return d_name; }
    // The widget class to which the window must belong.
    const String& getClass() const { return d_class; }
    Window* getWindow() const { return d_window; }
    const WidgetLookFeel& getLookNFeel() const;

    virtual void render() = 0;
    virtual Rect getUnclippedInnerRect() const;
    virtual void performChildWindowLayout() {}
    virtual void getRenderingContext(RenderingContext& context) const;
    virtual void update(float) {}

protected:
    friend class Window;

    void registerProperty(Property* property) { d_properties.push_back(property); }
    virtual void onAttach();  // adds the registered properties to the window
    virtual void onDetach();
    virtual void onLookNFeelAssigned() {}
    virtual void onLookNFeelUnassigned() {}

    Window* d_window = nullptr;

private:
    String d_name;
    String d_class;
    std::vector<Property*> d_properties;
};

// Creates renderers by name. Schemes register the renderer classes that windows can use.
class WindowRendererManager : public Singleton<WindowRendererManager> {
public:
    using Maker = std::unique_ptr<WindowRenderer> (*)(const String& name);

    WindowRendererManager();
    ~WindowRendererManager();

    void addFactory(const String& name, Maker maker);  // throws if the name is taken
    void removeFactory(const String& name);
    bool isFactoryPresent(const String& name) const { return d_makers.count(name) != 0; }
    Maker getFactory(const String& name) const;  // throws if there is none
    std::unique_ptr<WindowRenderer> createWindowRenderer(const String& name) const {
        return getFactory(name)(name);
    }

    template <class T> void addFactory(const String& name) {
        addFactory(name, [](const String& type) -> std::unique_ptr<WindowRenderer> {
            return std::make_unique<T>(type);
        });
    }

private:
    std::map<String, Maker, String::FastLessCompare> d_makers;
};

}  // namespace GUI
