#pragma once
// The user interface without a screen, but with fonts.
#include "GUI/include/System.h"
#include "tests/GUI/Files.h"
#include "tests/GUI/FontFiles.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {

class Fonts : public Files {
protected:
    explicit Fonts(const Size& display = Size(640, 480)) : renderer(display) {
        System::create(renderer, &provider, nullptr, nullptr, nullptr, "", "");
    }
    ~Fonts() override { System::destroy(); }

    static FontManager& fonts() { return FontManager::getSingleton(); }
    static Font& makeFont(const String& name, float size = 12,
                          const String& file = FontFiles::Latin) {
        return fonts().createFreeTypeFont(name, size, true, file);
    }

    // Returns the quads that the function adds to a geometry buffer.
    template <class Function> std::vector<RecordingRenderer::Quad> draw(Function function) {
        GeometryBuffer& buffer = renderer.createGeometryBuffer();
        function(buffer);
        renderer.beginRendering();
        buffer.draw();
        renderer.destroyGeometryBuffer(buffer);
        return renderer.getQuads();
    }

    const FontFiles fontFiles{root};
    RecordingRenderer renderer;
};

}  // namespace GUI
