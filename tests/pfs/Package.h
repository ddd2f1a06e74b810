#pragma once

#include <map>
#include <string>

#include "pfs/zip/CFileWriter.h"

namespace PFS {

// Returns the bytes of a package that contains these files.
inline std::string MakePackage(const std::map<std::wstring, std::string>& files,
                               uint16_t method = ZIPFILE::METHOD_DEFLATED,
                               const ZIPFILE::CSignatures& signatures = ZIPFILE::ZipSignatures) {
    CDataFile package;
    ZIPFILE::CFileWriter writer(package, signatures);
    for (const auto& [name, content] : files) {
        ZIPFILE::CFileCentral entry;
        entry.name = name;
        entry.method = method;
        writer.WriteNextCentral(entry);
        writer.WriteFileData(content.data(), uint32_t(content.size()));
    }
    writer.WriteEnd();
    const CDataBlock& bytes = package.GetBlock();
    return {reinterpret_cast<const char*>(bytes.GetData()), bytes.GetSize()};
}

}  // namespace PFS
