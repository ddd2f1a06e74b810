#include "engine/core/FileIOManager.h"

#include "engine/core/PObject.h"
#include "pfs/CBaseFile.h"
#include "platform/Flaws.h"
#include "platform/Log.h"
#include "util/CFileUtil.h"

namespace Vendrake {

using platform::log;
using platform::LogPriority;

bool FileIOManager::Init() {
    const std::string root = CFileUtil::GetRootDir() + "/artres";
    log(LogPriority::Debug, "main", "fileio init %s\n", root.c_str());
    if (mounts_.ParseMountElement(L"/knrp", s2ws(root), L"", 0) != 0) {
        log(LogPriority::Debug, "main", "mount root error.\n");
        return false;
    }
    if (mounts_.MountDevicesFromXML(L"/knrp/cfg/mount_ios.xml") != 0) {
        log(LogPriority::Debug, "main", "mount xml android err.\n");
        return false;
    }
    log(LogPriority::Debug, "main", "fileio init succ.\n");
    return true;
}

bool FileIOManager::GetFileImage(const std::wstring& path, XBuffer& file) {
    PFS::CFile opened;
    if (!opened.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ)) {
        platform::reportFlaw("there is no file " + ws2s(path));
        return false;
    }
    XBuffer image(opened.GetImage());
    if (image.empty()) return false;
    file = std::move(image);
    return true;
}

bool FileIOManager::LoadPObject(const std::wstring& path, PObject& object) {
    XBuffer file;
    return GetFileImage(path, file) && object.LoadFromMem(file);
}

}  // namespace Vendrake
