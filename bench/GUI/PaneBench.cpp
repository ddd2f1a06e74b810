// Measures how long it takes to fill the list panel of a dialog with rows, and to scroll them.
#include <benchmark/benchmark.h>

#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRendererModule.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Creates a scrollable pane with its own minimal looks and fills it with rows of small windows.
// One benchmark times the filling, with a new interface for each pass, and the other fills the
// pane once and times frames while the scroll position moves. Interface registers images,
// factories, looks and window types before it creates the first window, since the windows are made
// from those names. Both benchmarks add their rows through the same method.
constexpr float Width = 400, Height = 600, RowHeight = 80;
constexpr int WindowsInRow = 5;

// Draws one icon and nothing else. The image is looked up when the object is constructed, so the
// imageset "component" and its icon must be defined before any window gets this renderer.
class Drawing : public WindowRenderer {
public:
    explicit Drawing(const String& name) : WindowRenderer(name, "Window") {}
    void render() override { d_image.draw(getWindow()->getGeometryBuffer(), Vector2(), nullptr); }

private:
    const Image& d_image = ImagesetManager::getSingleton().get("component").getImage("icon");
};

struct Interface {
    Interface() {
        System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
        ImagesetManager::getSingleton()
            .create("component", renderer.createTexture(Size(16, 16)))
            .defineImage("icon", Rect(0, 0, 16, 16), {});
        getWindowRendererModule().registerAllFactories();
        WindowRendererManager::getSingleton().addFactory<Drawing>("Drawing");

        // The bar look consists of a thumb and two buttons, and the pane look of two bars. The
        // pane look names the type "Bench/Scrollbar", which is registered further down but before
        // the pane is created.
        WidgetLookFeel barLook("Bench/Scrollbar"), paneLook("Bench/Pane");
        barLook.addWidgetComponent({"GUI/Thumb", "", "__auto_thumb__", ""});
        barLook.addWidgetComponent({"GUI/PushButton", "", "__auto_incbtn__", ""});
        barLook.addWidgetComponent({"GUI/PushButton", "", "__auto_decbtn__", ""});
        for (const char* bar : {"__auto_vscrollbar__", "__auto_hscrollbar__"})
            paneLook.addWidgetComponent({"Bench/Scrollbar", "", bar, ""});
        // The viewable area takes the full width and height of the pane, so no room is set aside
        // for the scrollbars.
        NamedArea view("ViewableArea");
        ComponentArea whole;
        whole.d_rightOrWidthDim =
            Dimension(UnifiedDim({1, 0}, DimensionType::Width), DimensionType::Width);
        whole.d_bottomOrHeightDim =
            Dimension(UnifiedDim({1, 0}, DimensionType::Height), DimensionType::Height);
        view.setArea(whole);
        paneLook.addNamedArea(view);
        WidgetLookManager::getSingleton().addWidgetLook(std::move(barLook));
        WidgetLookManager::getSingleton().addWidgetLook(std::move(paneLook));
        WindowFactoryManager& types = WindowFactoryManager::getSingleton();
        // Ties a new type name to a base type, a look and a window renderer, so that createWindow
        // can make the finished combination from one name.
        types.addSkinWindowMapping("Bench/Scrollbar", "GUI/Scrollbar", "Bench/Scrollbar",
                                   "Skin/Scrollbar");
        types.addSkinWindowMapping("Bench/Pane", "GUI/ScrollablePane", "Bench/Pane",
                                   "Skin/ScrollablePane");

        sheet = make("DefaultWindow", nullptr, Rect(0, 0, 1024, 768));
        System::getSingleton().setGUISheet(sheet);
        pane = static_cast<ScrollablePane*>(make("Bench/Pane", sheet, Rect(0, 0, Width, Height)));
    }
    ~Interface() { System::destroy(); }

    // Takes an area in pixels and passes it on as position and size. Rect(50, 0, 100, 80) becomes
    // a window at (50, 0) that is 50 wide and 80 high. Without a parent the window stays
    // unattached, and the caller has to add it.
    static Window* make(const String& type, Window* parent, const Rect& area) {
        Window* const window = WindowManager::getSingleton().createWindow(type);
        window->setArea({{0, area.d_left}, {0, area.d_top}},
                        {{0, area.getWidth()}, {0, area.getHeight()}});
        if (parent) parent->addChildWindow(window);
        return window;
    }
    // Creates each row with a few windows, adds it, and only then moves it to its place, as many
    // dialogs do.
    void addRows(int count) {
        for (int i = 0; i < count; ++i) {
            Window* const row = make("DefaultWindow", nullptr, Rect(0, 0, Width, RowHeight));
            // The five parts are 50 pixels wide and stand side by side, so they take up 250 of the
            // row's 400 pixels.
            for (int part = 0; part < WindowsInRow; ++part)
                make("DefaultWindow", row, Rect(part * 50, 0, part * 50 + 50, RowHeight))
                    ->setWindowRenderer("Drawing");
            pane->addChildWindow(row);
            // Row 3 goes to y = 240. With 500 rows the content is 40000 pixels high, of which the
            // pane can show 600.
            row->setPosition({{0, 0}, {0, i * RowHeight}});
        }
    }

    RecordingRenderer renderer;
    Window* sheet = nullptr;
    ScrollablePane* pane = nullptr;
};

void fillPane(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // Each pass needs an empty pane, because rows left from the pass before would make the
        // next one slower. Building the interface is kept out of the time.
        auto gui = std::make_unique<Interface>();
        state.ResumeTiming();
        gui->addRows(state.range(0));
        state.PauseTiming();
        // The interface is destroyed while the clock is stopped, so that removing the rows does
        // not count as filling.
        gui.reset();
        state.ResumeTiming();
    }
    // Reports rows per second, which makes the results for different numbers of rows comparable.
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(fillPane)->Arg(125)->Arg(500)->Arg(2000)->Unit(benchmark::kMicrosecond);

void scrollPane(benchmark::State& state) {
    Interface gui;
    gui.addRows(state.range(0));
    Scrollbar& bar = *gui.pane->getVertScrollbar();
    float position = 0;
    for (auto _ : state) {
        // The position goes up in steps of 7 until it reaches 1001, the first value above 1000,
        // and then starts again at 0. It therefore changes in every frame.
        bar.setScrollPosition(position = position > 1000 ? 0 : position + 7);
        // Advances the interface's clock by 16 milliseconds, about one frame at 60 frames a
        // second.
        System::getSingleton().injectTimePulse(0.016f);
        System::getSingleton().renderGUI();
    }
    state.counters["quads"] = double(gui.renderer.getQuads().size());
}
BENCHMARK(scrollPane)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
