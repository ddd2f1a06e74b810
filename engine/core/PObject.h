#pragma once

#include <cstdio>
#include <string>

#include "engine/core/XIStream.h"
#include "engine/core/XOStream.h"

namespace PFS {
class CBaseFile;
}

namespace Vendrake {

// A record that has a file of its own. The Load functions return false when the file is missing or
// invalid; the members may then have any values.
class PObject : public XMarshal {
public:
    bool Load(const std::wstring& path);  // takes a package path
    bool Load(PFS::CBaseFile* file);
    bool Load(std::FILE* file);
    bool LoadFromNativePath(const std::wstring& path);  // relative to the document directory
    bool LoadFromMem(const XBuffer& bytes);
    bool LoadFromMem(const void* bytes, size_t count) { return LoadFromMem(XBuffer(bytes, count)); }

    bool Save(std::FILE* file) const;
    bool SaveToMem(XBuffer& bytes) const;  // leaves `bytes` unchanged when it fails
};

}  // namespace Vendrake
