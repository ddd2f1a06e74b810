// An empty folder for a test. It is deleted with the object.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

class TemporaryFolder {
public:
    ~TemporaryFolder() { std::filesystem::remove_all(path); }

    const std::filesystem::path path = []() -> std::filesystem::path {
        std::string name = std::filesystem::temp_directory_path() / "dravel-XXXXXX";
        return mkdtemp(name.data());
    }();
};

inline std::string bytesOf(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}
