#include "pfs/meta/CSetupMetaFile.h"

#include <algorithm>
#include <iterator>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "pfs/xml/CFileReader.h"
#include "pfs/xml/SlimXml.h"

namespace PFSX {

using namespace PFS;

namespace {

using XMLIO::SLIM_XML::CSlimXmlNode;
using XMLIO::SLIM_XML::CSlimXmlWriter;

const std::wstring Version = L"1.0";

void Log(const wchar_t* line) {
    CEnv::GetOutLogInstance()->Print(line);
}

void MakeDocument(CSlimXmlWriter& writer, const SetupMetaVector& list) {
    CSlimXmlNode root;
    writer.ConstructRootNode(L"data", root);
    root.SetAttribute(L"v", Version);
    if (list.IsOriginal()) root.SetAttribute(L"o", L"1");
    for (const SetupMetaInfo& info : list) {
        CSlimXmlNode file;
        root.CreateSubElement(L"f", file);
        file.SetAttribute(L"n", info.name);
        if (info.hash) file.SetAttribute(L"h", CStringHelper::Hash2String(info.hash));
        if (info.hash2) file.SetAttribute(L"h2", CStringHelper::Hash2String(info.hash2));
        if (info.flags) file.SetAttribute(L"l", CStringHelper::UInt2String(info.flags));
    }
}

template <class List> bool ReadPath(const std::wstring& path, List& list) {
    CFile file;
    return file.Open(path, FILE_OPEN_EXISTING, FILE_ACCESS_READ) &&
           CSetupMetaFile::Load(file, list);
}

}  // namespace

bool SetupMetaInfo::IsChanged(const SetupMetaInfo& other) const {
    return name != other.name || hash != other.hash || flags != other.flags ||
           (hash2 != 0 && other.hash2 != 0 && hash2 != other.hash2);
}

bool CSetupMetaFile::Save(CBaseFile& file, const SetupMetaVector& list) {
    CSlimXmlWriter writer;
    MakeDocument(writer, list);
    return writer.Save(file) == 0;
}

bool CSetupMetaFile::SaveAsData(CDataBlock& data, const SetupMetaVector& list) {
    CSlimXmlWriter writer;
    MakeDocument(writer, list);
    return writer.SaveTo(data) == 0;
}

bool CSetupMetaFile::DoWrite(const std::wstring& path, const SetupMetaVector& list) {
    CMemFile content;
    return Save(content, list) && CEnv::ReplaceFile(path, content);
}

bool CSetupMetaFile::Load(CBaseFile& file, SetupMetaVector& list) {
    XMLIO::CFileReader reader;
    if (reader.OpenFile(file) != 0) {
        Log(L"Error: .setup.meta/.master.meta - open failed.\n");
        return false;
    }
    const XMLIO::CINode root = reader.GetRootNode();
    std::wstring version, original;
    if (root.GetAttribute(L"v", version) && version != Version) {
        CEnv::GetOutLogInstance()->Print(
            L"Error: .setup.meta/.master.meta - invalid version value(%s).\n", version.c_str());
        CEnv::SetLastError(ERROR_META_INVALID);
        return false;
    }
    if (root.GetAttribute(L"o", original))
        list.SetOriginal(original == L"1" || original == L"true");
    for (const XMLIO::CINode& node : root.GetChildren()) {
        SetupMetaInfo info;
        if (!node.GetAttribute(L"n", info.name)) {
            Log(L"Warning: .setup.meta/.master.meta - missing attribute - n.\n");
            continue;
        }
        info.hash = CStringHelper::String2Hash(node.GetAttribute(L"h"));
        info.hash2 = CStringHelper::String2Hash(node.GetAttribute(L"h2"));
        info.flags = node.GetAttributeUnsignedInteger(L"l");
        list.push_back(info);
    }
    return true;
}

bool CSetupMetaFile::Load(CBaseFile& file, std::vector<std::wstring>& names) {
    XMLIO::CFileReader reader;
    if (reader.OpenFile(file) != 0) {
        Log(L"Error: .setup.meta - open failed.\n");
        return false;
    }
    std::wstring name;
    for (const XMLIO::CINode& node : reader.GetRootNode().GetChildren())
        if (node.GetAttribute(L"n", name)) names.push_back(name);
    return true;
}

bool CSetupMetaFile::DoRead(const std::wstring& path, SetupMetaVector& list) {
    return ReadPath(path, list);
}
bool CSetupMetaFile::DoRead(const std::wstring& path, std::vector<std::wstring>& names) {
    return ReadPath(path, names);
}

void MergeSetupMeta(const SetupMetaVector& from, SetupMetaVector& into) {
    for (const SetupMetaInfo& info : from) {
        const auto known = std::find(into.begin(), into.end(), info);
        if (known == into.end())
            into.push_back(info);
        else
            *known = info;
    }
}

void DiffSetupMeta(const SetupMetaVector& a, const SetupMetaVector& b, SetupMetaVector& out) {
    SetupMetaVector rest;
    std::set_difference(a.begin(), a.end(), b.begin(), b.end(), std::back_inserter(rest));
    out.swap(rest);
}

void PurgeSetupMeta(SetupMetaVector& a, const SetupMetaVector& b) {
    DiffSetupMeta(a, b, a);
}

void SubtractSetupMeta(SetupMetaVector a, SetupMetaVector b, SetupMetaVector& out) {
    std::sort(a.begin(), a.end());
    std::sort(b.begin(), b.end());
    out.clear();
    std::copy_if(a.begin(), a.end(), std::back_inserter(out), [&](const SetupMetaInfo& info) {
        const auto [known, end] = std::equal_range(b.begin(), b.end(), info);
        return known == end || info.IsChanged(*known);
    });
}

}  // namespace PFSX
