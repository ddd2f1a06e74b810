#pragma once
// The user interface without a screen, with Debian's Droid font among its fonts.
#include "GUI/include/FontManager.h"
#include "GUI/include/RecordingRenderer.h"
#include "GUI/include/System.h"
#include "platform/DesktopJava.h"
#include "tests/GUI/Files.h"

namespace GUI {

// The font's folder, wherever the distribution keeps it.
inline std::filesystem::path droidFolder() {
    for (const auto& file : std::filesystem::recursive_directory_iterator("/usr/share/fonts"))
        if (file.path().filename() == "DroidSansFallbackFull.ttf") return file.path().parent_path();
    throw std::runtime_error("the package fonts-droid-fallback is missing");
}

class Fonts : public Files {
protected:
    static constexpr const char* Droid = "DroidSansFallbackFull.ttf";

    explicit Fonts(const Size& display = Size(640, 480)) : renderer(display) {
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [this] { return root.string(); });
        std::filesystem::create_directory_symlink(droidFolder(), root / "fonts");
        System::create(renderer, &provider, nullptr, nullptr, "", "");
    }
    ~Fonts() override { System::destroy(); }

    static FontManager& fonts() { return FontManager::getSingleton(); }
    Font& droid(const String& name = "droid", float size = 12) {
        return fonts().createFreeTypeFont(name, size, true, Droid);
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

    platform::DesktopJava java;
    RecordingRenderer renderer;
};

}  // namespace GUI
