#pragma once

#include <string>
#include <vector>

#include "pfs/xml/CFileReader.h"

namespace PFSX {

// Mounts what a mount list names, and unmounts it again, last first, when it goes. The list is an
// XML document:
//
//   <mounts>
//     <option group="0" name="base-filter" value="true" ignorable="true"/>
//     <mount dir="/ui" device="/knrp/ui" filter="/patch/ui" mt="16"/>
//   </mounts>
//
// A device is the package that bears its name with ".pfs", or else the directory itself; mt holds
// the mount flags.
class CMountManager {
public:
    CMountManager() = default;
    ~CMountManager() { Unmount(); }
    CMountManager(const CMountManager&) = delete;
    CMountManager& operator=(const CMountManager&) = delete;

    // Handles every element; the code is that of the last one that failed, or 0.
    int MountDevicesFromXML(const std::wstring& path);
    bool Unmount();
    // What was wrong with the device, or the list, that failed last: "/knrp/ui is missing or
    // damaged".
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
