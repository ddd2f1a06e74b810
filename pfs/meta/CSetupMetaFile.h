// Lists of files with their hashes and flags, as an installer keeps them in small XML files.
#pragma once

#include <string>
#include <vector>

#include "pfs/CBaseFile.h"

namespace PFSX {

constexpr const wchar_t* SetupMetaFile = L"/.setup.meta";
constexpr const wchar_t* MasterMetaFile = L"/.master.meta";

struct SetupMetaInfo {
    std::wstring name;
    uint64_t hash = 0;
    uint64_t hash2 = 0;  // 0 where it is not known
    uint32_t flags = 0;

    bool operator<(const SetupMetaInfo& other) const { return name < other.name; }
    bool operator==(const SetupMetaInfo& other) const { return name == other.name; }
    bool IsChanged(const SetupMetaInfo& other) const;
};

struct SetupMetaVector : std::vector<SetupMetaInfo> {
    bool IsOriginal() const { return m_isOriginal; }
    void SetOriginal(bool original) { m_isOriginal = original; }

    uint16_t version = 0x0100;

private:
    bool m_isOriginal = false;
};

class CSetupMetaFile {
public:
    static bool Save(PFS::CBaseFile& file, const SetupMetaVector& list);
    static bool SaveAsData(PFS::CDataBlock& data, const SetupMetaVector& list);
    static bool DoWrite(PFS::CBaseFile& file, const SetupMetaVector& list) {
        return Save(file, list);
    }
    static bool DoWrite(PFS::CDataBlock& data, const SetupMetaVector& list) {
        return SaveAsData(data, list);
    }
    // Replaces the file whole.
    static bool DoWrite(const std::wstring& path, const SetupMetaVector& list);

    static bool Load(PFS::CBaseFile& file, SetupMetaVector& list);
    static bool Load(PFS::CBaseFile& file, std::vector<std::wstring>& names);
    template <class List> static bool DoRead(PFS::CBaseFile& file, List& list) {
        return Load(file, list);
    }
    static bool DoRead(const std::wstring& path, SetupMetaVector& list);
    static bool DoRead(const std::wstring& path, std::vector<std::wstring>& names);
};

// Entries of the first take the place of those with the same name in the second, or join them.
void MergeSetupMeta(const SetupMetaVector& from, SetupMetaVector& into);
// The entries of a whose names b does not have. Both are sorted by name, and may be one list, or
// out.
void DiffSetupMeta(const SetupMetaVector& a, const SetupMetaVector& b, SetupMetaVector& out);
void PurgeSetupMeta(SetupMetaVector& a, const SetupMetaVector& b);
// The entries of a that b does not have, or has otherwise. In any order.
void SubtractSetupMeta(SetupMetaVector a, SetupMetaVector b, SetupMetaVector& out);

}  // namespace PFSX
