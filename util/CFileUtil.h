// The directories that the client works in. The Java side knows where they are. Each Get function
// asks the Java side again, so store the result where you need it often.
#pragma once

#include <string>

#include "util/StringCover.h"

// The resource folder, as UTF-8. Empty when there is no Java side, or it lacks the method.
std::string getAssetsOutDirJNI();

class CFileUtil {
public:
    static std::string GetRootDir() { return getAssetsOutDirJNI(); }
    static std::string GetDocDir() { return GetRootDir(); }
    static std::string GetCacheDir() { return GetRootDir() + "/cache"; }
    static std::string GetTempDir() { return GetRootDir() + "/temp"; }

    // Joins the directory and the name with one slash, whether they already have one or not. Empty
    // when the directory is empty.
    static std::string MakePath(const char* directory, const char* name);
};

namespace BWLD_UTILS {
inline std::wstring GetRootDir() {
    return s2ws(CFileUtil::GetRootDir());
}
}  // namespace BWLD_UTILS
