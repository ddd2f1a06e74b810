#pragma once
// The user interface without a screen, with a font to write in.
#include "GUI/include/FontManager.h"
#include "GUI/include/RecordingRenderer.h"
#include "GUI/include/System.h"
#include "tests/GUI/DroidFont.h"
#include "tests/GUI/Files.h"

namespace GUI {

class Fonts : public Files {
protected:
    explicit Fonts(const Size& display = Size(640, 480)) : renderer(display) {
        System::create(renderer, &provider, nullptr, nullptr, "", "");
    }
    ~Fonts() override { System::destroy(); }

    static FontManager& fonts() { return FontManager::getSingleton(); }
    static Font& droid(const String& name = "droid", float size = 12) {
        return fonts().createFreeTypeFont(name, size, true, DroidFont::File);
    }

    // The quads that the function puts into a buffer.
    template <class Function> std::vector<RecordingRenderer::Quad> draw(Function function) {
        GeometryBuffer& buffer = renderer.createGeometryBuffer();
        function(buffer);
        renderer.beginRendering();
        buffer.draw();
        renderer.destroyGeometryBuffer(buffer);
        return renderer.getQuads();
    }

    const DroidFont droidFont{root};
    RecordingRenderer renderer;
};

}  // namespace GUI
