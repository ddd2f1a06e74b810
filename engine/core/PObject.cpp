/*
 * Turns records into bytes and back through the marshal() and unmarshal() of the derived class.
 * Each way of loading ends in LoadFromMem(), and Save() goes through SaveToMem(). Those two turn
 * an XMarshal::Exception into false; other exceptions pass through to the caller.
 */
#include "engine/core/PObject.h"

#include <array>

#include "engine/core/FileHelpers.h"
#include "pfs/CBaseFile.h"
#include "util/CFileUtil.h"

namespace Vendrake {

bool PObject::Load(const std::wstring& path) {
    PFS::CFile file;
    return file.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ) && Load(&file);
}

bool PObject::Load(PFS::CBaseFile* file) {
    return file && LoadFromMem(XBuffer(file->GetImage()));
}

bool PObject::Load(std::FILE* file) {
    if (!file) return false;
    // Reads from the start wherever the file stood, and clears an old error, so that ferror()
    // below tells only of this reading.
    std::rewind(file);
    std::vector<uint8_t> bytes;
    std::array<uint8_t, 8192> part;
    while (const size_t count = std::fread(part.data(), 1, part.size(), file))
        bytes.insert(bytes.end(), part.begin(), part.begin() + count);
    // fread() returns 0 at the end of the file and also on an error, so only ferror() tells a
    // complete file from a broken one.
    return !std::ferror(file) && LoadFromMem(bytes.data(), bytes.size());
}

bool PObject::LoadFromNativePath(const std::wstring& path) {
    const std::string name =
        CFileUtil::MakePath(CFileUtil::GetDocDir().c_str(), ws2s(path).c_str());
    const FileBuffer file(name.c_str());
    return LoadFromMem(file.data(), file.size());
}

bool PObject::LoadFromMem(const XBuffer& bytes) try {
    unmarshal(XIStream(bytes));
    return true;
} catch (const XMarshal::Exception&) {
    return false;
}

bool PObject::Save(std::FILE* file) const {
    XBuffer bytes;
    return SaveToMem(bytes) && FWrite(file, bytes.constbegin(), bytes.size());
}

bool PObject::SaveToMem(XBuffer& bytes) const try {
    // A separate stream takes the output, because marshal() may throw halfway.
    XOStream to;
    marshal(to);
    bytes = to.buffer();
    return true;
} catch (const XMarshal::Exception&) {
    return false;
}

}  // namespace Vendrake
