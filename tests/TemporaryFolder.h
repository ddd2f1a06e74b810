// A folder of its own for a test, which goes with it.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

class TemporaryFolder {
public:
    ~TemporaryFolder() { std::filesystem::remove_all(path); }

    const std::filesystem::path path = []() -> std::filesystem::path {
        std::string name = std::filesystem::temp_directory_path() / "dravel-XXXXXX";
        return mkdtemp(name.data());
    }();
};
