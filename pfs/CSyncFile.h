#pragma once

#include "pfs/CBaseFile.h"

namespace PFSX {

// Holds the whole content of a file, which is opened by its package path and closed again at once.
class CSyncFile : public PFS::CImageFile {
public:
    using CImageFile::Open;
    bool Open(const std::wstring& path) {
        PFS::CFile file;
        if (!file.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ)) return false;
        const PFS::CImageData image = file.GetImage();
        return image && Open(image);
    }
};

}  // namespace PFSX
