#pragma once

#include <string>
#include <vector>

#include "pfs/xml/CFileReader.h"

namespace PFSX {

// Mounts everything that a mount list names. The destructor unmounts it in the opposite order. The
// list is an XML document:
//
//   <mounts>
//     <option group="0" name="base-filter" value="true" ignorable="true"/>
//     <mount dir="/ui" device="/knrp/ui" filter="/patch/ui" mt="16"/>
//   </mounts>
//
// If there is a file with the package path `device`.pfs, it is mounted as a package; otherwise the
// directory `device` is mounted. `mt` holds the MOUNT_FLAGS.
class CMountManager {
public:
    CMountManager() = default;
    ~CMountManager() { Unmount(); }
    CMountManager(const CMountManager&) = delete;
    CMountManager& operator=(const CMountManager&) = delete;

    // Continues after a failed element. Returns the error code of the last failure, or 0.
    int MountDevicesFromXML(const std::wstring& path);
    bool Unmount();
    // A message about the last failure, such as "/knrp/ui is missing or damaged".
    const std::wstring& GetFailure() const { return m_failure; }

    int ParseOneXMLElement(const XMLIO::CINode& node);
    int ParseMountElement(const std::wstring& mountPoint, const std::wstring& device,
                          const std::wstring& filter, unsigned flags);
    int ParseOptionElement(int group, const std::wstring& name, const std::wstring& value);

private:
    std::vector<std::wstring> m_mounted;
    std::wstring m_list;
    std::wstring m_failure;
};

}  // namespace PFSX
