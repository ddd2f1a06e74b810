/*
 * Fills tables from XML files. MakeTableValues() passes a table's Insert() to
 * LoadBeanFromXMLFile(), which follows a chain of files and calls it for the elements directly
 * below each root. The overloads of LoadAttributeValue() and ContainerBeanFromXML() turn
 * attributes and child elements into the fields of a record. If writing to a cache file fails on
 * the way, the filling starts again in memory.
 */
#include "config/CConfigManager.h"

#include <unordered_set>

#include "pfs/CNativeFile.h"
#include "pfs/PackagePath.h"
#include "util/ScanNumber.h"

namespace XMLCONFIG {

void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, int& value) {
    value = node.GetAttributeInteger(name);
}

void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, double& value) {
    value = node.GetAttributeFloat(name);
}

void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, std::wstring& value) {
    value = node.Attribute(name);
}

// Clears the list first, so a second element for the same field replaces the first instead of
// adding to it.
void ContainerBeanFromXML(std::vector<int>& list, const XMLIO::CINode& node) {
    list.clear();
    for (const XMLIO::CINode& item : node.GetChildren())
        if (item.Name() == L"int") list.push_back(ScanNumber<int>(item.GetSubText()));
}

void ContainerBeanFromXML(std::vector<std::wstring>& list, const XMLIO::CINode& node) {
    list.clear();
    for (const XMLIO::CINode& item : node.GetChildren())
        if (item.Name() == L"string") list.push_back(item.GetSubText());
}

int LoadBeanFromXMLFileForOneFile(const std::wstring& path, const NodeProcedure& procedure,
                                  std::wstring& nextName) {
    constexpr int NoRoot = -2999;
    XMLIO::CFileReader reader;
    if (const int error = reader.OpenFile(path)) return error;
    const XMLIO::CINode root = reader.GetRootNode();
    if (!root) return NoRoot;

    // Set only when the file has a root. After an error it keeps its old value, and the caller
    // stops without using it.
    nextName = root.Attribute(L"nextfile");
    const uint32_t count = root.GetChildrenCount();
    for (uint32_t i = 0; i < count; ++i) {
        const XMLIO::CINode child = root.GetChildAt(i);
        // Skips nodes that are not elements, since they hold no record.
        if (child && child.GetType() == XMLIO::NODE_ELEMENT) procedure(child);
    }
    return 0;
}

int LoadBeanFromXMLFile(const std::wstring& directory, const std::wstring& fileName,
                        const NodeProcedure& procedure) {
    // The names read so far. If a.xml continues in b.xml and b.xml names a.xml again, the loop
    // ends after b.xml.
    std::unordered_set<std::wstring> read;
    for (std::wstring name = fileName, next; !name.empty(); name = next) {
        // The name is appended to the directory, so only ".." could lead out of it.
        if (PFS::HasParentPart(name) || !read.insert(name).second) break;
        // An error ends the chain, but the records of the files before it have already been passed
        // on.
        if (const int error =
                LoadBeanFromXMLFileForOneFile(directory + L"/" + name, procedure, next))
            return error;
    }
    return 0;
}

std::unique_ptr<PFS::CBaseFile> CConfigManager::TryGetCacheFile() {
    // Shared by all managers, so that two tables never get the same file name. It also goes up
    // when a file cannot be created.
    static int count = 0;
    if (m_cacheDirectory.empty()) return nullptr;
    auto file = std::make_unique<PFSX::CNativeFile>();
    const std::wstring path =
        m_cacheDirectory + L"/cachefile_" + std::to_wstring(count++) + L".bin";
    if (!file->Open(path, PFS::FILE_CREATE_ALWAYS, PFS::FILE_ACCESS_READ_WRITE)) return nullptr;
    return file;
}

void CConfigManager::MakeTableValues(const std::wstring& name, CTableFiller& table) const {
    const auto insert = [&](const XMLIO::CINode& record) { table.Insert(record); };
    try {
        LoadBeanFromXMLFile(m_directory, name + L".xml", insert);
    } catch (const PFS::CFileStreamException&) {
        // The first pass stopped somewhere in the chain, so the records stored until then are
        // dropped and the chain is read again from its first file.
        table.KeepInMemory();
        LoadBeanFromXMLFile(m_directory, name + L".xml", insert);
    }
}

// After id 7 was found, a miss of 8 is not reported, but a miss of 9 is. Since the last found id
// starts at 0, a miss of 1 is not reported before the first find.
void CLookUpWatch::Note(const char* table, int id, bool found) {
    if (found)
        m_lastFound = id;
    else if (table && id > 0 && id - 1 != m_lastFound)
        platform::reportFlaw("there is no record " + std::to_string(id) + " in the table " + table);
}

}  // namespace XMLCONFIG
