// Measures how long it takes to draw 600 windows anew.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/FontFiles.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Sets up a sheet with many small windows that share one look, then times frames in which the
// whole sheet is drawn again. framedText builds the look from a frame and a centred text, and
// LookRenderer draws the look's imagery for a window. The setup is linked by names: the look, its
// section, its state and the window renderer are all found by the strings given here. These
// strings must therefore agree between the places that define them and the places that use them.
constexpr int Windows = 600;

// Asks the window's look for the state named "Normal", which is the one state that framedText
// defines.
class LookRenderer : public WindowRenderer {
public:
    explicit LookRenderer(const String& name) : WindowRenderer(name, "Window") {}
    void render() override { getLookNFeel().getStateImagery("Normal").render(*getWindow()); }
};

// Left and top are zero, and width and height are the full size of the window. For a window of 100
// by 20 pixels the area is 100 by 20 as well.
ComponentArea wholeArea() {
    const UnifiedDim none({0, 0}, DimensionType::Width), width({1, 0}, DimensionType::Width),
        height({1, 0}, DimensionType::Height);
    ComponentArea area;
    area.d_leftDim = Dimension(none, DimensionType::LeftEdge);
    area.d_topDim = Dimension(none, DimensionType::TopEdge);
    area.d_rightOrWidthDim = Dimension(width, DimensionType::Width);
    area.d_bottomOrHeightDim = Dimension(height, DimensionType::Height);
    return area;
}

// A frame of nine images around the window's text.
WidgetLookFeel framedText(const Image& image) {
    FrameComponent frame;
    frame.setComponentArea(wholeArea());
    // All parts of the frame show the same image, so one small image in the imageset is enough.
    for (int part = 0; part < FrameImageCount; ++part)
        frame.setImage(static_cast<FrameImageComponent>(part), &image);
    TextComponent text;
    text.setComponentArea(wholeArea());
    text.setHorizontalFormatting(HorizontalTextFormatting::CentreAligned);
    text.setVerticalFormatting(VerticalTextFormatting::CentreAligned);
    ImagerySection section("main");
    section.addFrameComponent(frame);
    section.addTextComponent(text);

    LayerSpecification layer(0);
    // The layer refers to the section by the name of the look and the name of the section. Both
    // must match the look created below and the section above.
    layer.addSectionSpecification(SectionSpecification("Bench/Text", "main", ""));
    StateImagery state("Normal");
    state.addLayer(layer);
    WidgetLookFeel look("Bench/Text");
    look.addImagerySection(section);
    look.addStateSpecification(state);
    return look;
}

void rebuildLooks(benchmark::State& state) {
    // The process id keeps the folders of benchmarks that run at the same time apart.
    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("LookBench-" + std::to_string(getpid()));
    {
        // The inner block makes the fonts and the renderer end before the folder is removed.
        const FontFiles fontFiles(root);
        RecordingRenderer renderer;
        System& system = System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
        system.setDefaultFont(&FontFiles::create());
        Imageset& art =
            ImagesetManager::getSingleton().create("art", renderer.createTexture(Size(16, 16)));
        art.defineImage("edge", Rect(0, 0, 4, 4), Vector2());
        WidgetLookManager::getSingleton().addWidgetLook(framedText(art.getImage("edge")));
        // The factory has to be registered before a window asks for "LookRenderer" by name.
        WindowRendererManager::getSingleton().addFactory<LookRenderer>("LookRenderer");

        Window* const sheet = WindowManager::getSingleton().createWindow("DefaultWindow", "sheet");
        sheet->setArea({{0, 0}, {0, 0}, {1, 0}, {1, 0}});
        system.setGUISheet(sheet);
        for (int i = 0; i < Windows; ++i) {
            Window* const window = WindowManager::getSingleton().createWindow("DefaultWindow");
            window->setWindowRenderer("LookRenderer");
            window->setLookNFeel("Bench/Text");
            // The last two pairs are the right and bottom edges. Window 5 reaches from y = 5 to y
            // = 25, so the windows are 20 pixels high, lie one pixel lower each time and overlap
            // heavily.
            window->setArea({{0, 0}, {0, float(i)}, {0, 100}, {0, float(i + 20)}});
            // The labels repeat after 100 windows, so six windows share each text.
            window->setText("Level " + std::to_string(i % 100));
            sheet->addChildWindow(window);
        }
        for (auto _ : state) {
            // Marks the sheet as changed before each frame, because the benchmark is about drawing
            // the windows again and not about showing an unchanged frame.
            sheet->invalidate();
            system.renderGUI();
        }
        // The system was given the renderer by reference, so it is destroyed while the renderer
        // still exists.
        System::destroy();
    }
    std::filesystem::remove_all(root);
}
BENCHMARK(rebuildLooks)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
