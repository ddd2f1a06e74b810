// The directories the client works in. The Java side unpacks the resources and says where; it is
// asked at every call, so keep the answer where it is needed often.
#pragma once

#include <string>

#include "util/StringCover.h"

// Where the resources lie, as UTF-8; empty without a Java side that knows.
std::string getAssetsOutDirJNI();

class CFileUtil {
public:
    static std::string GetRootDir() { return getAssetsOutDirJNI(); }
    static std::string GetDocDir() { return GetRootDir(); }
    static std::string GetCacheDir() { return GetRootDir() + "/cache"; }
    static std::string GetTempDir() { return GetRootDir() + "/temp"; }

    // Both parts with one slash between them; nothing without a first part.
    static std::string MakePath(const char* directory, const char* name);
};

namespace BWLD_UTILS {
inline std::wstring GetRootDir() {
    return s2ws(CFileUtil::GetRootDir());
}
}  // namespace BWLD_UTILS
