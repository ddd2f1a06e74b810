#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "pfs/CFileStream.h"

namespace XMLCONFIG {

// Maps the ids of a table's records to their places, which count up from 0 in the order of
// insertion. When several records have the same id, only the first one counts.
class CBeanIndex {
public:
    static constexpr size_t npos = ~size_t{0};

    bool Insert(int id) { return m_places.try_emplace(id, m_places.size()).second; }
    size_t Find(int id) const {
        const auto found = m_places.find(id);
        return found == m_places.end() || id == -1 ? npos : found->second;
    }
    void GetAllID(std::vector<int>& ids) const {  // ascending
        ids.clear();
        ids.reserve(m_places.size());
        for (const auto& place : m_places) ids.push_back(place.first);
        std::sort(ids.begin(), ids.end());
    }

private:
    std::unordered_map<int, size_t> m_places;
};

// Stores the records of one table. GetBean() returns an empty record with the id -1 for a missing
// id.
template <class Record> class CBeanCache {
public:
    virtual ~CBeanCache() = default;
    virtual void InsertBean(const Record& bean) = 0;
    virtual const Record& GetBean(int id) const = 0;
    bool HasBean(int id) const { return m_index.Find(id) != CBeanIndex::npos; }
    void GetAllID(std::vector<int>& ids) const { m_index.GetAllID(ids); }

protected:
    static Record Missing() {
        Record bean;
        bean.id = -1;
        return bean;
    }

    CBeanIndex m_index;
};

template <class Record> class CBeanCacheMemory final : public CBeanCache<Record> {
public:
    void InsertBean(const Record& bean) override {
        if (this->m_index.Insert(bean.id)) m_beans.push_back(bean);
    }

    const Record& GetBean(int id) const override {
        const size_t place = this->m_index.Find(id);
        return place == CBeanIndex::npos ? m_missing : m_beans[place];
    }

private:
    std::vector<Record> m_beans;
    const Record m_missing = this->Missing();
};

// Keeps the records in a file, and their ids and offsets in memory. Only one thread may look
// records up at a time, and a record is valid until the next look-up. InsertBean() throws
// PFS::CFileStreamException when the file can hold no more records.
template <class Record> class CBeanCacheFile final : public CBeanCache<Record> {
public:
    explicit CBeanCacheFile(std::unique_ptr<PFS::CBaseFile> file) : m_file(std::move(file)) {}

    void InsertBean(const Record& bean) override {
        const uint64_t offset = m_file->GetPos();
        PFS::CDataFile bytes;
        PFS::CFileStream record(bytes);
        record << bean;
        PFS::CFileStream(*m_file).push_byte(bytes.GetBlock().GetData(), bytes.GetBlock().GetSize());
        if (this->m_index.Insert(bean.id)) m_offsets.push_back(offset);
    }

    const Record& GetBean(int id) const override {
        const size_t place = this->m_index.Find(id);
        if (place == CBeanIndex::npos || !Read(m_offsets[place])) m_current = this->Missing();
        return m_current;
    }

private:
    bool Read(uint64_t offset) const {
        try {
            PFS::CFileStream stream(*m_file);
            stream.Seek(static_cast<int64_t>(offset), PFS::FILE_SEEK_BEGIN);
            stream >> m_current;
            return true;
        } catch (const PFS::CFileStreamException&) {
            return false;
        }
    }

    std::vector<uint64_t> m_offsets;
    std::unique_ptr<PFS::CBaseFile> m_file;
    mutable Record m_current;
};

}  // namespace XMLCONFIG
