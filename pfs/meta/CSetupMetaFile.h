// Lists of files with their hashes and flags, stored in small XML files for an updater.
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
    uint64_t hash2 = 0;  // 0: unknown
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
    // Usually keeps the old file until the new one is complete.
    static bool DoWrite(const std::wstring& path, const SetupMetaVector& list);

    static bool Load(PFS::CBaseFile& file, SetupMetaVector& list);
    static bool Load(PFS::CBaseFile& file, std::vector<std::wstring>& names);
    template <class List> static bool DoRead(PFS::CBaseFile& file, List& list) {
        return Load(file, list);
    }
    static bool DoRead(const std::wstring& path, SetupMetaVector& list);
    static bool DoRead(const std::wstring& path, std::vector<std::wstring>& names);
};

// Copies all entries of `from` into `into`, where they replace entries of the same name.
void MergeSetupMeta(const SetupMetaVector& from, SetupMetaVector& into);
// These find the entries of `a` whose names are not in `b`. DiffSetupMeta stores them in `out`,
// PurgeSetupMeta in `a`. Both lists must be sorted by name.
void DiffSetupMeta(const SetupMetaVector& a, const SetupMetaVector& b, SetupMetaVector& out);
void PurgeSetupMeta(SetupMetaVector& a, const SetupMetaVector& b);
// Sets `out` to the entries of `a` that are missing in `b` or differ there. The lists may have any
// order.
void SubtractSetupMeta(SetupMetaVector a, SetupMetaVector b, SetupMetaVector& out);

}  // namespace PFSX
