#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "config/CBeanCache.h"
#include "config/Table.h"
#include "pfs/xml/CFileReader.h"
#include "platform/Flaws.h"

namespace XMLCONFIG {

// One scalar field, from the attribute of its name. Numbers are as the node reads them.
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, int& value);
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, double& value);
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, std::wstring& value);

// One list field, from the "int" or "string" children of the element of its name; the last such
// element counts.
void ContainerBeanFromXML(std::vector<int>& list, const XMLIO::CINode& node);
void ContainerBeanFromXML(std::vector<std::wstring>& list, const XMLIO::CINode& node);
template <class Item> void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name,
                                              std::vector<Item>& list) {
    for (const XMLIO::CINode& child : node.GetChildren())
        if (child.Name() == name) ContainerBeanFromXML(list, child);
}

using NodeProcedure = std::function<void(const XMLIO::CINode& record)>;

// Hands over each record element of one file, and the name of the file that continues the table.
// 0, -2999 when the document has no root, or the code of the reader.
int LoadBeanFromXMLFileForOneFile(const std::wstring& path, const NodeProcedure& procedure,
                                  std::wstring& nextName);

// The same for the whole chain of files that begins with fileName. It ends early, with all that was
// read so far, at a file that fails, that was read before, or that lies outside the directory.
int LoadBeanFromXMLFile(const std::wstring& directory, const std::wstring& fileName,
                        const NodeProcedure& procedure);

// A table while it is being filled.
class CTableFiller {
public:
    virtual void Insert(const XMLIO::CINode& record) = 0;
    virtual void KeepInMemory() = 0;  // and forget the records so far

protected:
    ~CTableFiller() = default;
};

// Knows where the files of the tables lie, and fills the tables from them.
class CConfigManager {
public:
    explicit CConfigManager(std::wstring directory) : m_directory(std::move(directory)) {}

    // For the tables that are made from now on; empty for none.
    void SetCachePath(const std::wstring& directory) { m_cacheDirectory = directory; }

    // A new native file for a table's records, or null when the table is to keep them in memory.
    std::unique_ptr<PFS::CBaseFile> TryGetCacheFile();

    template <class Record> std::unique_ptr<CBeanCache<Record>> CreateBeanCacheInstance() {
        if (auto file = TryGetCacheFile())
            return std::make_unique<CBeanCacheFile<Record>>(std::move(file));
        return std::make_unique<CBeanCacheMemory<Record>>();
    }

    // Fills the table of that name. One whose cache file takes no more starts again in memory.
    void MakeTableValues(const std::wstring& name, CTableFiller& table) const;

private:
    std::wstring m_directory;
    std::wstring m_cacheDirectory;
};

// Reports a flaw when a table is asked for a record that it lacks. Two questions are none: for an
// id below 1, which means nothing, and for the id after the last one found, which asks whether the
// table goes on.
class CLookUpWatch {
public:
    void Note(const char* table, int id, bool found);

private:
    std::atomic<int> m_lastFound{0};
};

// The implementation of one table, with the cache that holds its records.
template <class Record> class CTableImplement final : public CTable<Record>, public CTableFiller {
public:
    CTableImplement() { KeepInMemory(); }
    explicit CTableImplement(CConfigManager& manager, const char* name = nullptr)
        : m_cache(manager.CreateBeanCacheInstance<Record>()), m_name(name) {}

    void getAllID(std::vector<int>& ids) const override { m_cache->GetAllID(ids); }
    bool hasRecorder(int id) const override { return m_cache->HasBean(id); }
    const Record& getRecorder(int id) const override {
        const Record& bean = m_cache->GetBean(id);
        if (platform::flawsAreWatched()) m_lookUps.Note(m_name, id, bean.id == id);
        return bean;
    }

    void Insert(const XMLIO::CINode& node) override {
        Record bean;
        BeanFromXML(bean, node);
        m_cache->InsertBean(bean);
    }
    void KeepInMemory() override { m_cache = std::make_unique<CBeanCacheMemory<Record>>(); }

private:
    std::unique_ptr<CBeanCache<Record>> m_cache;
    const char* m_name = nullptr;  // by which its missing records are reported
    mutable CLookUpWatch m_lookUps;
};

}  // namespace XMLCONFIG
