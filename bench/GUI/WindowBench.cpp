// Measures the user interface's work when a dialog is redrawn, moved, touched, opened or closed.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/include/XMLIOParser.h"
#include "tests/GUI/RecordingRenderer.h"
#include "tests/platform/Allocations.h"

namespace GUI {
namespace {

// Each benchmark builds its own Interface, which starts the GUI system on a recording renderer and
// registers one window type whose windows are drawn by Drawing. openDialog generates a layout as
// text, hands it to OneDocument and runs the normal layout loading on it. Three benchmarks open a
// dialog of 1 + 100 * 6 = 601 windows before their timed loops. loadLayout and closeDialog open 1
// + 33 * 6 = 199 windows in each iteration and time opposite halves of the same cycle.
constexpr int Rows = 100, WindowsInRow = 5;  // besides the row itself

// Draws ten images, as many as a window with a border and an icon has.
class Drawing : public WindowRenderer {
public:
    explicit Drawing(const String& name) : WindowRenderer(name, "Window") {}
    void render() override {
        Window& window = *getWindow();
        const ColourRect colours(colour(1, 1, 1, window.getEffectiveAlpha()));
        for (int i = 0; i < 10; ++i)
            d_image.draw(window.getGeometryBuffer(), Vector2(i, 0), nullptr, colours);
    }

private:
    // The image is looked up once, when the renderer is constructed, so the imageset and this
    // image must be defined before the first window of the type is created.
    const Image& d_image = ImagesetManager::getSingleton().get("component").getImage("CommonBack");
};

// Parses the same document for every file.
struct OneDocument : XMLIOParser {
    void parseXMLFile(XMLHandler& handler, const String&, const String&, const String&) override {
        parseXMLContent(handler, document);
    }
    String document;
};

struct Interface {
    Interface() {
        System::create(renderer, nullptr, &parser, nullptr, nullptr, "", "");
        ImagesetManager::getSingleton()
            .create("component", renderer.createTexture(Size(16, 16)))
            .defineImage("CommonBack", Rect(0, 0, 16, 16), {});
        WindowRendererManager::getSingleton().addFactory<Drawing>("Drawing");
        // A Bench/Window becomes a DefaultWindow with the look and the renderer of these names.
        // The look registered next has no content of its own, so what is drawn comes from Drawing.
        WindowFactoryManager::getSingleton().addSkinWindowMapping("Bench/Window", "DefaultWindow",
                                                                  "Bench/Window", "Drawing");
        WidgetLookManager::getSingleton().addWidgetLook(WidgetLookFeel("Bench/Window"));
        sheet = WindowManager::getSingleton().createWindow("DefaultWindow", "sheet");
        sheet->setArea({{0, 0}, {0, 0}, {1, 0}, {1, 0}});
        System::getSingleton().setGUISheet(sheet);
    }
    // This body runs before the members are destroyed, so the system shuts down while the renderer
    // and the parser it points to still exist.
    ~Interface() { System::destroy(); }

    // Returns the element of one window, with the finished elements of its children in inside. The
    // window is as wide as its parent and 20 pixels high: a top of 5 gives
    // {{0,0},{0,5},{1,0},{0,25}}. Names are inserted without escaping, so they must not contain
    // quotes or markup.
    static std::string window(const std::string& name, int top, const std::string& inside) {
        return "<Window Type='Bench/Window' Name='" + name +
               "'><Property Name='UnifiedAreaRect' Value='{{0,0},{0," + std::to_string(top) +
               "},{1,0},{0," + std::to_string(top + 20) + "}}'/><Property Name='Text' Value='" +
               name +
               "'/><Property Name='Tooltip' Value='A hint'/><Property Name='Alpha' Value='0.9'/>"
               "<Property Name='MousePassThroughEnabled' Value='False'/>" +
               inside + "</Window>";
    }
    // Builds the text from the inside out: cells, then rows, then the root. Rows start 5 pixels
    // apart but are 20 high, so row 3 covers 15 to 35 and overlaps its neighbours. The callers all
    // use the default prefix, so a second dialog opened beside the first would have the same
    // window names.
    Window* openDialog(int rows, const String& prefix = "dialog") {
        std::string all;
        for (int row = 0; row < rows; ++row) {
            std::string cells;
            for (int cell = 0; cell < WindowsInRow; ++cell)
                cells +=
                    window("cell" + std::to_string(row) + "_" + std::to_string(cell), cell, "");
            all += window("row" + std::to_string(row), row * 5, cells);
        }
        std::string layout = "<GUILayout>" + window("root", 0, all) + "</GUILayout>";
        std::replace(layout.begin(), layout.end(), '\'', '"');
        // The parser must hold the text before loading starts, because it ignores the file name
        // passed below.
        parser.document = layout;
        return WindowManager::getSingleton().loadWindowLayout("dialog.layout", prefix);
    }

    RecordingRenderer renderer;
    OneDocument parser;
    Window* sheet = nullptr;
};

// Redraws all visible windows in each frame.
void rebuildDialog(benchmark::State& state) {
    Interface gui;
    Window* const dialog = gui.openDialog(Rows);
    gui.sheet->addChildWindow(dialog);
    const auto frame = [&] {
        System::getSingleton().injectTimePulse(0.016f);
        dialog->invalidate();
        System::getSingleton().renderGUI();
    };
    // Buffers that grow during the first frames are filled here, so that the count below covers
    // repeated frames only.
    for (int i = 0; i < 3; ++i) frame();
    const size_t before = countAllocations();
    for (auto _ : state) frame();
    // This is the total over all iterations, not the number per frame.
    state.counters["allocations"] = double(countAllocations() - before);
    state.counters["quads"] = double(gui.renderer.getQuads().size());
}
BENCHMARK(rebuildDialog)->Unit(benchmark::kMicrosecond);

void moveDialog(benchmark::State& state) {
    Interface gui;
    Window* const dialog = gui.openDialog(Rows);
    gui.sheet->addChildWindow(dialog);
    float x = 0;
    const size_t before = countAllocations();
    // x alternates between 1 and 0, so each call is a real change of position. No frame is drawn,
    // so the loop times only the move itself.
    for (auto _ : state) dialog->setXPosition({0, x = 1 - x});
    state.counters["allocations"] = double(countAllocations() - before);
}
BENCHMARK(moveDialog)->Unit(benchmark::kMicrosecond);

void touchDialog(benchmark::State& state) {
    Interface gui;
    gui.sheet->addChildWindow(gui.openDialog(Rows));
    float y = 0;
    // y alternates between 300 and 0, so the pointer moves in each iteration. The root's own
    // rectangle covers 0 to 20, so one position is inside it and the other below.
    for (auto _ : state) System::getSingleton().injectMousePosition(5, y = 300 - y);
}
BENCHMARK(touchDialog)->Unit(benchmark::kMicrosecond);

// Loads a dialog of about 200 windows and adds it to the screen.
void loadLayout(benchmark::State& state) {
    Interface gui;
    for (auto _ : state) {
        Window* const dialog = gui.openDialog(33);
        gui.sheet->addChildWindow(dialog);
        // The dialog has to go before the next iteration opens one with the same names. The frame
        // drawn here also keeps any work that closing leaves for later out of the measured time.
        state.PauseTiming();
        WindowManager::getSingleton().destroyWindow(dialog);
        System::getSingleton().renderGUI();
        state.ResumeTiming();
    }
}
BENCHMARK(loadLayout)->Unit(benchmark::kMicrosecond);

void closeDialog(benchmark::State& state) {
    Interface gui;
    for (auto _ : state) {
        state.PauseTiming();
        Window* const dialog = gui.openDialog(33);
        gui.sheet->addChildWindow(dialog);
        state.ResumeTiming();
        // The frame after the destruction is timed too, so that work put off until the next frame
        // counts as part of closing.
        WindowManager::getSingleton().destroyWindow(dialog);
        System::getSingleton().renderGUI();
    }
}
BENCHMARK(closeDialog)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
