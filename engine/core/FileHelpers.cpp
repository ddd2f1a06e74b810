/*
 * Reads and writes exact numbers of bytes, loads whole files and replaces text. Both overloads for
 * package files go through moveAll(), while those for C files rely on a single call of the C
 * library.
 */
#include "engine/core/FileHelpers.h"

#include <algorithm>
#include <filesystem>

#include "pfs/CBaseFile.h"

namespace Vendrake {
namespace {

// Repeats `move` until all bytes are transferred, since a package file may transfer fewer than
// requested. Fails when `move` returns 0, or more than requested, which stands for an error.
template <class Byte, class Move> bool moveAll(Byte* bytes, size_t count, Move move) {
    constexpr size_t LargestPiece = 8192;
    while (count > 0) {
        // A request for 20000 bytes is asked for as 8192, 8192 and 3616 if each piece is
        // transferred in full.
        const auto asked = uint32_t(std::min(count, LargestPiece));
        const uint32_t moved = move(bytes, asked);
        if (moved == 0 || moved > asked) return false;
        bytes += moved;
        count -= moved;
    }
    return true;
}

}  // namespace

bool FRead(std::FILE* file, void* bytes, size_t count) {
    // Zero bytes succeed even without a file. The overloads for package files need a file in any
    // case.
    return count == 0 || (file && std::fread(bytes, 1, count, file) == count);
}

bool FWrite(std::FILE* file, const void* bytes, size_t count) {
    return count == 0 || (file && std::fwrite(bytes, 1, count, file) == count);
}

bool FRead(PFS::CBaseFile* file, void* bytes, size_t count) {
    return file && moveAll(static_cast<uint8_t*>(bytes), count,
                           [file](uint8_t* to, uint32_t size) { return file->Read(to, size); });
}

bool FWrite(PFS::CBaseFile* file, const void* bytes, size_t count) {
    return file &&
           moveAll(static_cast<const uint8_t*>(bytes), count,
                   [file](const uint8_t* from, uint32_t size) { return file->Write(from, size); });
}

FileBuffer::FileBuffer(const char* path) {
    std::error_code failure;
    const uintmax_t size = std::filesystem::file_size(path, failure);
    if (failure) return;
    bytes_.resize(size);
    std::FILE* file = std::fopen(path, "rb");
    // A file that cannot be opened or is cut short leaves the buffer empty, not partly filled.
    if (!FRead(file, bytes_.data(), bytes_.size())) bytes_ = {};
    if (file) std::fclose(file);
}

std::wstring replace(std::wstring text, const std::wstring& from, const std::wstring& to) {
    // An empty text is found at every position, so the loop would not end.
    if (from.empty()) return text;
    // Searching on behind the inserted text lets `to` contain `from`: replacing "a" by "aa" turns
    // "aba" into "aabaa".
    for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
    return text;
}

}  // namespace Vendrake
