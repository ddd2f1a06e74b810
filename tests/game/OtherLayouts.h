#pragma once
// Changed copies of the demo's layouts. Tests use them to check that dialogs also work with other
// layouts.
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <string>

#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "pfs/CEnv.h"
#include "tests/TemporaryFolder.h"

// Whether windows of this type have the property. Ask this before adding a property to a layout: an
// unknown one is logged as an error, which fails the test.
inline bool HasProperty(const std::string& type, const std::string& property) {
    static std::map<std::pair<std::string, std::string>, bool> known;
    const auto [found, isNew] = known.insert({{type, property}, false});
    if (isNew) {
        GUI::WindowManager& windows = GUI::WindowManager::getSingleton();
        GUI::Window* const window = windows.createWindow(type, "sample");
        found->second = window->isPropertyPresent(property);
        windows.destroyWindow(window);
    }
    return found->second;
}

class OtherLayouts {
public:
    using Texts = std::map<std::string, std::string>;  // by file name

    // Copies the demo's layouts, changed by the given function.
    explicit OtherLayouts(const std::function<void(Texts&)>& change) {
        Texts texts;
        for (const auto& file :
             std::filesystem::directory_iterator(BINARY_DIR "/demo/artres/layouts"))
            texts[file.path().filename()] = bytesOf(file.path());
        change(texts);
        for (const auto& [file, text] : texts) std::ofstream(folder_.path / file) << text;
        PFS::CEnv::Mount(place_, folder_.path.wstring(), PFS::FS_NATIVE, 0);
    }
    ~OtherLayouts() { PFS::CEnv::Unmount(place_, false); }

    // Dialogs that open from now on have these layouts, until useOurs() is called or a role of
    // another camp enters.
    void use() const { lookIn(place_ + L"/"); }
    static void useOurs() { lookIn(L"/ui/layouts1/"); }

private:
    static void lookIn(const std::wstring& place) {
        GUI::System::getSingleton().getResourceProvider()->setResourceGroupDirectory("layouts",
                                                                                     place);
    }

    static inline int count_ = 0;

    TemporaryFolder folder_;
    const std::wstring place_ =
        L"/other" + std::to_wstring(++count_);  // new each time, since the game caches files
};
