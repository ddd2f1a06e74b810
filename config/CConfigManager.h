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

// Reads a number or a text from the attribute with this name.
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, int& value);
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, double& value);
void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name, std::wstring& value);

// Reads a list from its element: numbers from the children named "int", texts from those named
// "string".
void ContainerBeanFromXML(std::vector<int>& list, const XMLIO::CINode& node);
void ContainerBeanFromXML(std::vector<std::wstring>& list, const XMLIO::CINode& node);
// Reads the list from the child element with this name. When there are several, the last one
// counts.
template <class Item> void LoadAttributeValue(const XMLIO::CINode& node, std::wstring_view name,
                                              std::vector<Item>& list) {
    for (const XMLIO::CINode& child : node.GetChildren())
        if (child.Name() == name) ContainerBeanFromXML(list, child);
}

using NodeProcedure = std::function<void(const XMLIO::CINode& record)>;

// Calls the procedure for each record in one file. Puts the name of the file that continues the
// table into `nextName`; empty: none. Returns 0, the error code of the reader, or -2999 when the
// document has no root.
int LoadBeanFromXMLFileForOneFile(const std::wstring& path, const NodeProcedure& procedure,
                                  std::wstring& nextName);

// Calls the procedure for each record in a chain of files that begins with `fileName`. Does not
// follow the chain to a file that was read before or lies outside the directory. Returns 0, or the
// error code of a file that cannot be read.
int LoadBeanFromXMLFile(const std::wstring& directory, const std::wstring& fileName,
                        const NodeProcedure& procedure);

// The functions with which a table is filled.
class CTableFiller {
public:
    virtual void Insert(const XMLIO::CINode& record) = 0;
    virtual void KeepInMemory() = 0;  // drops the records, and keeps new ones in memory

protected:
    ~CTableFiller() = default;
};

// Knows the directory with the files of the tables, and fills the tables from them.
class CConfigManager {
public:
    explicit CConfigManager(std::wstring directory) : m_directory(std::move(directory)) {}

    // Sets the directory for the cache files of new tables. Empty: new tables keep their records in
    // memory.
    void SetCachePath(const std::wstring& directory) { m_cacheDirectory = directory; }

    // Creates a cache file for a new table. Returns null when there is no cache directory, or the
    // file cannot be created.
    std::unique_ptr<PFS::CBaseFile> TryGetCacheFile();

    template <class Record> std::unique_ptr<CBeanCache<Record>> CreateBeanCacheInstance() {
        if (auto file = TryGetCacheFile())
            return std::make_unique<CBeanCacheFile<Record>>(std::move(file));
        return std::make_unique<CBeanCacheMemory<Record>>();
    }

    // Fills the table from the file "<name>.xml" and the files that continue it. If the table's
    // cache file cannot hold all records, the table is filled again in memory.
    void MakeTableValues(const std::wstring& name, CTableFiller& table) const;

private:
    std::wstring m_directory;
    std::wstring m_cacheDirectory;
};

// Reports a flaw when a look-up finds no record. It ignores ids below 1, which stand for no record,
// and the id after the last one found, since some loops look for a table's end that way.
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
    const char* m_name = nullptr;  // used in reports of missing records; null: no reports
    mutable CLookUpWatch m_lookUps;
};

}  // namespace XMLCONFIG
