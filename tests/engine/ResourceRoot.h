// Creates a temporary resource directory, whose path the game gets from the Java side.
#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/DesktopJava.h"

namespace Vendrake {

// Makes a fresh directory, gives its path to callers of the registered Java method through a
// callback that holds this object's address, and deletes it with all its content when the object
// ends.
class ResourceRoot {
public:
    ResourceRoot() {
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [this] { return path.string(); });
        write("artres/cfg/mount_ios.xml", "<mounts/>");
    }
    ~ResourceRoot() { std::filesystem::remove_all(path); }

    void write(const std::string& name, const std::string& content) const {
        std::filesystem::create_directories((path / name).parent_path());
        // The temporary stream closes at the end of this statement, so the file is complete on
        // return.
        std::ofstream(path / name, std::ios::binary) << content;
    }

    const std::filesystem::path path = makeFolder();
    platform::DesktopJava java;

private:
    static std::string makeFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "root-XXXXXX").string();
        return mkdtemp(name.data());
    }
};

}  // namespace Vendrake
