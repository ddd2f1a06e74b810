#pragma once

#include <cstdint>
#include <cstdio>
#include <string>
#include <vector>

namespace PFS {
class CBaseFile;
}

// Small things for those who read and write files, and make their paths. Any thread.
namespace Vendrake {

// False unless all of the bytes were moved.
bool FRead(std::FILE* file, void* bytes, size_t count);
bool FWrite(std::FILE* file, const void* bytes, size_t count);
bool FRead(PFS::CBaseFile* file, void* bytes, size_t count);
bool FWrite(PFS::CBaseFile* file, const void* bytes, size_t count);

// A whole file of the machine's own file system; empty when it cannot be read.
class FileBuffer {
public:
    explicit FileBuffer(const char* path);

    const uint8_t* data() const { return bytes_.data(); }
    size_t size() const { return bytes_.size(); }

private:
    std::vector<uint8_t> bytes_;
};

// Every occurrence, from left to right; what was put in is not looked at again.
std::wstring replace(std::wstring text, const std::wstring& from, const std::wstring& to);

}  // namespace Vendrake
