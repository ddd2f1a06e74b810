#pragma once

#include <cstdio>
#include <string>

#include "engine/core/XIStream.h"
#include "engine/core/XOStream.h"

namespace PFS {
class CBaseFile;
}

namespace Vendrake {

// A record that is a whole file. False means that there is no such file, or that it is not such a
// record; what was read until then is worth nothing.
class PObject : public XMarshal {
public:
    bool Load(const std::wstring& path);  // a package path
    bool Load(PFS::CBaseFile* file);
    bool Load(std::FILE* file);
    bool LoadFromNativePath(const std::wstring& path);  // below the document directory
    bool LoadFromMem(const XBuffer& bytes);
    bool LoadFromMem(const void* bytes, size_t count) { return LoadFromMem(XBuffer(bytes, count)); }

    bool Save(std::FILE* file) const;
    bool SaveToMem(XBuffer& bytes) const;  // when it fails, the bytes stay as they were
};

}  // namespace Vendrake
