#pragma once

#include <filesystem>
#include <stdexcept>

#include "GUI/include/FontManager.h"
#include "platform/DesktopJava.h"

namespace GUI {

// Makes two of Debian's fonts available to the user interface.
class FontFiles {
public:
    static constexpr const char* Latin = "DejaVuSans.ttf";
    static constexpr const char* Chinese = "DroidSansFallbackFull.ttf";  // it has no Latin letters

    // Makes `root` the resource folder. Font files are read from its folder "fonts".
    explicit FontFiles(const std::filesystem::path& root) {
        d_java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                   [root] { return root.string(); });
        std::filesystem::create_directories(root / "fonts");
        for (const char* file : {Latin, Chinese})
            std::filesystem::create_symlink(find(file), root / "fonts" / file);
    }

    // Creates a font that has both Latin and Chinese characters.
    static Font& create(const String& name = "text", float size = 12) {
        FontManager& fonts = FontManager::getSingleton();
        Font& latin = fonts.createFreeTypeFont(name + "-latin", size, true, Latin);
        Font& font = fonts.createFreeTypeFont(name, size, true, Chinese);
        font.SetNumberFont(latin.getName());
        return font;
    }

private:
    static std::filesystem::path find(const std::string& name) {
        for (const auto& file : std::filesystem::recursive_directory_iterator("/usr/share/fonts"))
            if (file.path().filename() == name) return file.path();
        throw std::runtime_error("no package has brought the font " + name);
    }

    platform::DesktopJava d_java;
};

}  // namespace GUI
