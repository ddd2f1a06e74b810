#pragma once

#include <filesystem>
#include <stdexcept>

#include "platform/DesktopJava.h"

namespace GUI {

// Puts Debian's Droid font, which has Latin and Chinese characters, among the client's fonts.
class DroidFont {
public:
    static constexpr const char* File = "DroidSansFallbackFull.ttf";

    // The directory stands for the one that the Java side unpacks the resources to.
    explicit DroidFont(const std::filesystem::path& root) {
        d_java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                   [root] { return root.string(); });
        std::filesystem::create_directories(root);
        std::filesystem::create_directory_symlink(findFolder(), root / "fonts");
    }

private:
    static std::filesystem::path findFolder() {
        for (const auto& file : std::filesystem::recursive_directory_iterator("/usr/share/fonts"))
            if (file.path().filename() == File) return file.path().parent_path();
        throw std::runtime_error("the package fonts-droid-fallback is missing");
    }

    platform::DesktopJava d_java;
};

}  // namespace GUI
