#include "pfs/meta/CVersionInfo.h"

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/CStringHelper.h"
#include "platform/Log.h"

namespace PFSX {

using namespace PFS;

namespace {

bool Fail(int error) {
    CEnv::SetLastError(error);
    return false;
}

void Log(const char* line) {
    platform::log(platform::LogPriority::Debug, "main", "%s", line);
}

}  // namespace

bool CVersionInfo::WriteNode(XMLIO::SLIM_XML::CSlimXmlWriter& writer, int serverType) const {
    XMLIO::SLIM_XML::CSlimXmlNode root;
    if (!writer.ConstructRootNode(L"data", root)) return false;
    root.SetAttribute(L"version", CStringHelper::UInt2String(version));
    root.SetAttribute(L"versionstring", Version2String(version));
    root.SetAttribute(L"lastversion", CStringHelper::UInt2String(lastVersion));
    root.SetAttribute(L"hash", hash);
    root.SetAttribute(L"release-date", CStringHelper::Int2String(releaseDate));
    root.SetAttribute(L"size", CStringHelper::Double2String(size));
    root.SetAttribute(L"updatesize", CStringHelper::Double2String(updateSize));
    if (luv != 0) root.SetAttribute(L"luv", CStringHelper::UInt2String(luv));
    if (!isValid) root.SetAttribute(L"valid", L"false");
    for (const auto& [type, server] : m_servers) {
        if (serverType != AllServers && serverType != type) continue;
        XMLIO::SLIM_XML::CSlimXmlNode node;
        root.CreateSubElement(L"server", node);
        node.SetAttribute(L"type", CStringHelper::Int2String(serverType == AllServers ? type : 0));
        node.SetAttribute(L"url", server.url);
        if (!server.network.empty()) node.SetAttribute(L"network", server.network);
    }
    return true;
}

bool CVersionInfo::WriteTo(CDataBlock& data, int serverType) const {
    XMLIO::SLIM_XML::CSlimXmlWriter writer;
    return WriteNode(writer, serverType) && writer.SaveTo(data) == 0;
}

bool CVersionInfo::SaveTo(CBaseFile& file, int serverType) const {
    // The file format has two byte order marks: this one, and that of the document.
    CDataBlock data("\xFF\xFE", 2), document;
    if (!WriteTo(document, serverType)) return false;
    data.Append(document);
    return file.Write(data.GetData(), data.GetSize()) == data.GetSize();
}

bool CVersionInfo::ReadNode(const XMLIO::CINode& node) {
    version = node.GetAttributeUnsignedInteger(L"version");
    lastVersion = node.GetAttributeUnsignedInteger(L"lastversion");
    luv = node.GetAttributeUnsignedInteger(L"luv");
    hash = node.GetAttribute(L"hash");
    releaseDate = node.GetAttributeInteger(L"release-date");
    size = node.GetAttributeFloat(L"size");
    updateSize = node.GetAttributeFloat(L"updatesize");
    const std::wstring valid = node.GetAttribute(L"valid");
    isValid = valid != L"false" && valid != L"0";
    for (const XMLIO::CINode& child : node.GetChildren()) {
        if (child.Name() == L"server")
            AddUpdateInfo({child.GetAttributeInteger(L"type"), child.GetAttribute(L"url"),
                           child.GetAttribute(L"network")});
        else if (child.Name() == L"updatelog")
            updateLog = child.GetSubText();
    }
    return true;
}

bool CVersionInfo::LoadFrom(CBaseFile& file) {
    XMLIO::CFileReader reader;
    if (reader.OpenFile(file) == 0) return ReadNode(reader.GetRootNode());
    Log("download file LoadFrom EC_SUCCESS failed");
    return Fail(ERROR_XML);
}

void CVersionInfo::Close() {
    *this = {};
    isValid = false;
}

const VersionUpdateInfo* CVersionInfo::GetUpdateInfoByType(int type) const {
    const auto found = m_servers.find(type);
    return found == m_servers.end() ? nullptr : &found->second;
}

const VersionUpdateInfo* CVersionInfo::GetFristUpdateInfo() const {
    if (const VersionUpdateInfo* const first = GetUpdateInfoByType(0)) return first;
    return m_servers.empty() ? nullptr : &m_servers.begin()->second;
}

bool CVersionInfo::operator==(const CVersionInfo& other) const {
    return version == other.version && releaseDate == other.releaseDate && hash == other.hash;
}

std::wstring Version2String(uint32_t version) {
    return std::to_wstring(version >> 24) + L'.' + std::to_wstring(version >> 16 & 0xFF) + L'.' +
           std::to_wstring(version & 0xFFFF);
}

bool String2Version(const std::wstring& text, uint32_t& version) {
    std::vector<std::wstring> parts;
    if (StringCover::split_string(text, {L"."}, parts) != 3) return false;
    const auto number = [&](int part) {
        return static_cast<uint32_t>(CStringHelper::String2Int(parts[part]));
    };
    version = (number(0) << 24) + ((number(1) & 0xFF) << 16) + number(2);
    return true;
}

bool ReadVersionMetaFile(const std::wstring& path, CVersionInfo& info) {
    if (path.empty()) return Fail(ERROR_EMPTY_PATH);
    CFile file;
    return file.Open(path, FILE_OPEN_EXISTING, FILE_ACCESS_READ) && info.LoadFrom(file);
}

bool WriteVersionMetaFile(const std::wstring& nativePath, const CVersionInfo& info,
                          int serverType) {
    CReplacingFile file;
    return file.Open(nativePath) && info.SaveTo(file, serverType) && file.Replace();
}

bool GetNativeFileVersion(const std::wstring& nativeDirectory, CVersionInfo& info) {
    if (nativeDirectory.empty()) {
        Log("download GetNativeFileVersion dir empty");
        return Fail(ERROR_EMPTY_PATH);
    }
    CNativeFile file;
    const bool isOpen =
        file.Open(nativeDirectory + VersionFile, FILE_OPEN_EXISTING, FILE_ACCESS_READ);
    if (isOpen && info.LoadFrom(file)) return true;
    Log(isOpen ? "download file LoadFrom failed" : "download file open failed");
    return false;
}

bool GetLocalVersion(const std::wstring& directory, CVersionInfo& info) {
    return ReadVersionMetaFile(directory.empty() ? directory : directory + VersionFile, info);
}

}  // namespace PFSX
