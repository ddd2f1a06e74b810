/*
 * Joins paths and asks the Java side for the assets folder.
 */
#include "util/CFileUtil.h"

#include "platform/JavaBridge.h"

std::string getAssetsOutDirJNI() {
    return platform::JavaMethod<std::string()>(
        "com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir")();
}

std::string CFileUtil::MakePath(const char* directory, const char* name) {
    std::string path = directory;
    if (path.empty()) return path;
    if (path.back() != '/') path += '/';
    // "a/" and "/b" give "a/b"; only one leading slash is dropped.
    return path + (name[0] == '/' ? name + 1 : name);
}
