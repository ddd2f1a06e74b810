// Measures how long it takes to redraw a dialog of 600 widgets.
#include <benchmark/benchmark.h>

#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PixmapFont.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRendererModule.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Fills a sheet with widgets of one type and times how long a complete redraw takes, for static
// texts, buttons and item cells. makeLook produces a single look with enough states and areas for
// all three window renderers, so the cases differ in their widget type and not in their artwork.
// Dialog registers art, font, factories and look before it creates the widgets. redraw then
// invalidates the sheet and renders it in each pass.
constexpr int Widgets = 600;

// In each state the look draws one image over the whole window. Each named area is the whole window
// too.
WidgetLookFeel makeLook(const String& name, std::initializer_list<const char*> states,
                        std::initializer_list<const char*> areas) {
    ComponentArea whole;
    // The left and top dimensions are left at their defaults, and the scale of 1 stretches the
    // area to the full width and height.
    whole.d_rightOrWidthDim =
        Dimension(UnifiedDim({1, 0}, DimensionType::Width), DimensionType::Width);
    whole.d_bottomOrHeightDim =
        Dimension(UnifiedDim({1, 0}, DimensionType::Height), DimensionType::Height);
    ImageryComponent picture;
    picture.setComponentArea(whole);
    picture.setImage("art", "a");
    picture.setVerticalFormatting(VerticalFormatting::Stretched);
    picture.setHorizontalFormatting(HorizontalFormatting::Stretched);
    ImagerySection section("section");
    section.addImageryComponent(picture);
    LayerSpecification layer(0);
    // The section is looked up by the name of a look, so this must be the same name that the look
    // gets below.
    layer.addSectionSpecification({name, "section", ""});

    WidgetLookFeel look(name);
    look.addImagerySection(section);
    // The states differ in name alone: each of them gets the same layer and therefore draws the
    // same picture.
    for (const char* stateName : states) {
        StateImagery state(stateName);
        state.addLayer(layer);
        look.addStateSpecification(state);
    }
    for (const char* areaName : areas) {
        NamedArea area(areaName);
        area.setArea(whole);
        look.addNamedArea(area);
    }
    return look;
}

// Owns the renderer and the interface system. The destructor ends the system in its body, before
// the renderer member is destroyed. The sheet belongs to the system, so the pointer is not deleted
// here.
struct Dialog {
    Dialog(const String& type, const String& windowRenderer) {
        System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
        Imageset& art =
            ImagesetManager::getSingleton().create("art", renderer.createTexture({64, 64}));
        // The image is 20 pixels high and its offset is -20, so as a letter it stands above the
        // line on which it is drawn.
        art.defineImage("a", Rect(0, 0, 10, 20), {0, -20});
        // Code point 97 is the letter "a", which is mapped to the image of that name. This is why
        // the texts of the widgets consist of that letter.
        FontManager::getSingleton()
            .createPixmapFont("font", "art", "*")
            .setProperty("Mapping", "97,10,a");
        getWindowRendererModule().registerAllFactories();
        // The list joins the state and area names for all the widget types, so one look can be
        // given to any of them.
        WidgetLookManager::getSingleton().addWidgetLook(makeLook(
            "look",
            {"Normal", "Enabled", "ItemInCell", "EnabledFrame", "WithFrameEnabledBackground"},
            {"WithFrameTextRenderArea", "ItemCellRenderingArea"}));

        WindowManager& windows = WindowManager::getSingleton();
        sheet = windows.createWindow("DefaultWindow", "sheet");
        sheet->setArea({{0, 0}, {0, 0}, {1, 0}, {1, 0}});
        System::getSingleton().setGUISheet(sheet);
        for (int i = 0; i < Widgets; ++i) {
            // The number at the end makes each window name unique.
            Window* const widget =
                windows.createWindow(type, "a dialog of many widgets/widget" + std::to_string(i));
            widget->setWindowRenderer(windowRenderer);
            widget->setLookNFeel("look");
            // All widgets lie on top of each other at the same place, so none of them is left out
            // for being off the screen.
            widget->setArea({{0, 0}, {0, 0}, {0, 100}, {0, 40}});
            widget->setText("aaaaaaaa");
            // The cast gives null for texts and buttons, so they skip the image and the unit text
            // that only a cell has.
            if (auto* const cell = dynamic_cast<ItemCell*>(widget)) {
                cell->SetImage("art", "a");
                cell->SetTextUnit("aa", 1, 0xFFFFFFFF);
            }
            // Asking first lets the same constructor serve widgets without a frame property.
            if (widget->isPropertyPresent("FrameEnabled")) {
                widget->setProperty("FrameEnabled", "True");
                widget->setProperty("BackgroundEnabled", "True");
            }
            sheet->addChildWindow(widget);
        }
    }
    ~Dialog() { System::destroy(); }

    RecordingRenderer renderer;
    Window* sheet;
};

// Runs one case. The type and window renderer come from the registrations below, where the second
// argument is the label shown in the results.
void redraw(benchmark::State& state, const char* type, const char* windowRenderer) {
    Dialog dialog(type, windowRenderer);
    const auto frame = [&] {
        dialog.sheet->invalidate();
        System::getSingleton().renderGUI();
    };
    // Three frames are drawn before the timing starts, so that work done once at the first drawing
    // does not distort the result.
    for (int i = 0; i < 3; ++i) frame();
    for (auto _ : state) frame();
    state.counters["quads"] = double(dialog.renderer.getQuads().size());
}
BENCHMARK_CAPTURE(redraw, texts, "DefaultWindow", "Skin/StaticText")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(redraw, buttons, "GUI/PushButton", "Skin/Button")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(redraw, cells, "GUI/ItemCell", "Skin/ItemCell")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
