// Gives each test a directory of its own. Removes the directory and the test's mounts afterwards.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"

namespace PFS {

inline std::string Text(const CImageData& image) {
    return {reinterpret_cast<const char*>(image.GetData()), size_t(image.GetSize())};
}

inline CImageData ImageOf(const std::string& text) {
    return CImageData(CDataBlock(text.data(), text.size()));
}

inline std::filesystem::path MakeDirectory() {
    std::string name = (std::filesystem::temp_directory_path() / "pfs-XXXXXX").string();
    return mkdtemp(name.data());
}

// Makes a directory for temporary files, and removes it when the program ends. Some tests kill a
// child process, which leaves its temporary files there.
struct TemporaryDirectory {
    TemporaryDirectory() : path(MakeDirectory()) { setenv("TMPDIR", path.c_str(), 1); }
    ~TemporaryDirectory() { std::filesystem::remove_all(path); }
    const std::filesystem::path path;
};
inline const TemporaryDirectory temporaryDirectory;

class Sandbox : public testing::Test {
protected:
    ~Sandbox() override {
        for (auto mount = mounts.rbegin(); mount != mounts.rend(); ++mount)
            CEnv::Unmount(*mount, false);
        std::filesystem::remove_all(root);
    }

    std::wstring Native(const std::string& path = "") const {
        return PFSX::CStringHelper::String2Wstring((root / path).string());
    }

    bool Mount(const std::wstring& mountPoint, const std::wstring& device, unsigned flags = 0,
               FS_TYPE type = FS_NATIVE) {
        mounts.push_back(mountPoint);
        return CEnv::Mount(mountPoint, device, type, flags);
    }

    void WriteDisk(const std::string& path, const std::string& content) const {
        std::filesystem::create_directories((root / path).parent_path());
        std::ofstream(root / path, std::ios::binary) << content;
    }
    std::string ReadDisk(const std::string& path) const {
        std::ifstream file(root / path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // Returns the content of the file, or the error code as a text when the file does not open.
    static std::string Read(const std::wstring& path) {
        CFile file;
        if (!file.Open(path, FILE_OPEN_EXISTING, FILE_ACCESS_READ))
            return std::to_string(CEnv::GetLastError());
        return Text(file.GetImage());
    }
    static bool Write(const std::wstring& path, const std::string& content) {
        CFile file;
        return file.Open(path, FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE) &&
               file.Write(content.data(), uint32_t(content.size())) == content.size();
    }

    const std::filesystem::path root = MakeDirectory();
    std::vector<std::wstring> mounts;
};

}  // namespace PFS
