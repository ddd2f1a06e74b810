#pragma once

#include <cstdint>
#include <cstdio>
#include <string>
#include <vector>

namespace PFS {
class CBaseFile;
}

// Small functions for reading and writing files, and for replacing text. Any thread may call them.
namespace Vendrake {

// These return false unless all bytes were transferred.
bool FRead(std::FILE* file, void* bytes, size_t count);
bool FWrite(std::FILE* file, const void* bytes, size_t count);
bool FRead(PFS::CBaseFile* file, void* bytes, size_t count);
bool FWrite(PFS::CBaseFile* file, const void* bytes, size_t count);

// Reads a whole file. `path` is a path of the operating system, not a package path. The buffer is
// empty when reading fails.
class FileBuffer {
public:
    explicit FileBuffer(const char* path);

    const uint8_t* data() const { return bytes_.data(); }
    size_t size() const { return bytes_.size(); }

private:
    std::vector<uint8_t> bytes_;
};

// Replaces every occurrence of `from`, from left to right. The inserted text is not searched again.
std::wstring replace(std::wstring text, const std::wstring& from, const std::wstring& to);

}  // namespace Vendrake
