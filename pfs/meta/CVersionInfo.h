#pragma once

#include <map>
#include <string>

#include "pfs/xml/CFileReader.h"
#include "pfs/xml/SlimXml.h"

namespace PFSX {

constexpr const wchar_t* VersionFile = L"/.version.meta";
constexpr const wchar_t* Version2File = L"/.version2.meta";

struct VersionUpdateInfo {
    int type = 0;
    std::wstring url;
    std::wstring network;
};

// Describes one version of the game's resources for an updater. Stored in a directory as
// "/.version.meta".
class CVersionInfo {
public:
    static constexpr int AllServers = -1;

    // With AllServers, all servers are written; otherwise only the server of type `serverType`,
    // which is then written as type 0.
    bool WriteNode(XMLIO::SLIM_XML::CSlimXmlWriter& writer, int serverType) const;
    bool WriteTo(PFS::CDataBlock& data, int serverType = AllServers) const;
    bool SaveTo(PFS::CBaseFile& file, int serverType = AllServers) const;
    bool ReadNode(const XMLIO::CINode& node);
    bool LoadFrom(PFS::CBaseFile& file);
    void Close();

    // Does nothing if there is a server of the same type already.
    void AddUpdateInfo(const VersionUpdateInfo& server) { m_servers.emplace(server.type, server); }
    const VersionUpdateInfo* GetUpdateInfoByType(int type) const;
    // Returns the server of type 0, or else that of the lowest type; null when there is none.
    const VersionUpdateInfo* GetFristUpdateInfo() const;
    const std::map<int, VersionUpdateInfo>& GetUpdateInfoMap() const { return m_servers; }
    bool IsValid() const { return isValid; }

    bool operator==(const CVersionInfo& other) const;
    bool operator!=(const CVersionInfo& other) const { return !(*this == other); }

    uint32_t version = 1;
    uint32_t lastVersion = 0;
    uint32_t luv = 0;
    int releaseDate = 0;
    std::wstring hash;
    std::wstring updateLog;
    double size = 0;
    double updateSize = 0;
    bool isValid = true;

private:
    std::map<int, VersionUpdateInfo> m_servers;
};

// A version is written as "major.minor.build". These parts have 8, 8 and 16 bits.
std::wstring Version2String(uint32_t version);
bool String2Version(const std::wstring& text, uint32_t& version);

inline bool CompareVersion(const CVersionInfo& one, const CVersionInfo& other) {
    return one == other;
}

bool ReadVersionMetaFile(const std::wstring& path, CVersionInfo& info);
bool WriteVersionMetaFile(const std::wstring& nativePath, const CVersionInfo& info, int serverType);
// These read the version file of a directory. GetNativeFileVersion takes the directory's path on
// the disk, GetLocalVersion its package path.
bool GetNativeFileVersion(const std::wstring& nativeDirectory, CVersionInfo& info);
bool GetLocalVersion(const std::wstring& directory, CVersionInfo& info);

}  // namespace PFSX
