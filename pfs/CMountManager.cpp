/*
 * Turns a mount list into calls of CEnv: a child of the root element is a mount, an option or
 * something to skip. Successful mount points are collected in order, and Unmount() walks them
 * backwards. Return values carry error codes, while the message goes to m_failure, where a later
 * failure overwrites it.
 */
#include "pfs/CMountManager.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "pfs/PackagePath.h"

namespace PFSX {

using namespace PFS;

int CMountManager::MountDevicesFromXML(const std::wstring& path) {
    XMLIO::CFileReader reader;
    // A leading slash marks a package path; another name, such as data/mounts.xml, is opened as a
    // native file.
    const bool isPackagePath = !path.empty() && path[0] == L'/';
    if (const int error = isPackagePath ? reader.OpenFile(path) : reader.OpenNativeFile(path)) {
        m_failure = path + L" is missing or damaged";
        return error;
    }
    m_list = path;
    int result = 0;
    for (const XMLIO::CINode& node : reader.GetRootNode().GetChildren())
        if (const int error = ParseOneXMLElement(node)) result = error;
    return result;
}

int CMountManager::ParseOneXMLElement(const XMLIO::CINode& node) {
    if (node.GetType() != XMLIO::NODE_ELEMENT) return 0;
    const std::wstring element = node.GetName();
    if (EqualsIgnoringCase(element, L"mount"))
        return ParseMountElement(node.GetAttribute(L"dir"), node.GetAttribute(L"device"),
                                 node.GetAttribute(L"filter"),
                                 static_cast<unsigned>(node.GetAttributeInteger(L"mt")));
    if (!EqualsIgnoringCase(element, L"option")) return 0;

    const std::wstring name = node.GetAttribute(L"name");
    const std::wstring value = node.GetAttribute(L"value");
    const int error = ParseOptionElement(node.GetAttributeInteger(L"group"), name, value);
    if (error == 0) return 0;
    // A failed option is an error unless ignorable is 1 or true in any case; then it only leaves a
    // warning in the log.
    const std::wstring ignorable = node.GetAttribute(L"ignorable");
    if (ignorable != L"1" && !EqualsIgnoringCase(ignorable, L"true")) {
        m_failure = m_list + L" has a wrong option: \"" + name + L"\"";
        return error;
    }
    CEnv::GetOutLogInstance()->Print(
        L"WARN: invalid option: group=\"%s\" name=\"%s\" value=\"%s\".\n",
        node.GetAttribute(L"group").c_str(), name.c_str(), value.c_str());
    return 0;
}

int CMountManager::ParseMountElement(const std::wstring& mountPoint, const std::wstring& device,
                                     const std::wstring& filter, unsigned flags) {
    const std::wstring package = device + L".pfs";
    const FS_TYPE packageType = flags & MOUNT_WRITABLE ? FS_ZIP : FS_RUN_ZIP;
    // A package that exists but cannot be mounted is a failure; the directory of the same name is
    // not tried then.
    const bool isMounted = CEnv::IsFileExisting(package)
                               ? CEnv::Mount(mountPoint, package, packageType, flags)
                               : CEnv::Mount(mountPoint, device, FS_NATIVE, flags);
    if (!isMounted) {
        const int error = CEnv::GetFailure();
        // An ignorable failure leaves no message and no entry in m_mounted, so Unmount() does not
        // touch this mount point.
        if (flags & MOUNT_FAILURE_IGNORABLE) return 0;
        // These two errors put the blame on the list, the others on the device.
        const bool isDeviceWrong = error != ERROR_DIRECTORY_NAME && error != ERROR_ALREADY_MOUNTED;
        m_failure = isDeviceWrong ? device + L" is missing or damaged"
                                  : m_list + L" has a wrong mount point, or has it twice: \"" +
                                        mountPoint + L"\"";
        CEnv::GetOutLogInstance()->Print(L"ERROR: Mount %s to %s failed!\n", device.c_str(),
                                         mountPoint.c_str());
        return error;
    }
    // Recorded before the filter is set, since a failed filter leaves the device mounted and it
    // must still be unmounted.
    m_mounted.push_back(mountPoint);
    if (!filter.empty() && !CEnv::SetBaseFilter(mountPoint, filter))
        CEnv::GetOutLogInstance()->Print(L"WARN: set base filter for %s as %s failed!\n",
                                         mountPoint.c_str(), filter.c_str());
    return 0;
}

int CMountManager::ParseOptionElement(int group, const std::wstring& name,
                                      const std::wstring& value) {
    return CEnv::SetOption(group, name, value) ? 0 : CEnv::GetFailure();
}

// Later mounts can lie inside earlier ones, so the last goes first. Those that fail stay in their
// former order for another call: with a, b, c mounted and both b and a failing, left becomes b,
// then a, b.
bool CMountManager::Unmount() {
    std::vector<std::wstring> left;
    for (auto mountPoint = m_mounted.rbegin(); mountPoint != m_mounted.rend(); ++mountPoint)
        if (!CEnv::Unmount(*mountPoint, true)) left.insert(left.begin(), *mountPoint);
    m_mounted.swap(left);
    return m_mounted.empty();
}

}  // namespace PFSX
