#include "pfs/zip/CArrangeZip.h"

#include <algorithm>
#include <utility>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "pfs/meta/CMetaFile.h"

namespace PFS::helper {

using ZIPFILE::CFileCentral;
using ZIPFILE::CFileWriter;
using ZIPFILE::CZipWriteError;

namespace {

constexpr int CommitLevel = 1;
constexpr uint64_t UselessGap = 32;  // gaps up to this size in bytes are not used
constexpr uint64_t DescriptorSize =
    4 + ZIPFILE::CFileHeaderDataDescriptor::DataSize;  // with its signature

COutLog& Log() {
    return *CEnv::GetOutLogInstance();
}

// Copies an entry from another package without decompressing it.
void WriteStored(CFileWriter& writer, const CImageData& package, const CFileCentral& record) {
    const CImageData stored = ZIPFILE::GetOrgImage(package, record.GetData());
    if (!stored) throw CZipWriteError();
    writer.WriteStored(record, stored);
}

bool HasSameBytes(const CImageData& one, const CImageData& other) {
    return std::equal(one.GetData(), one.GetData() + one.GetSize(), other.GetData(),
                      other.GetData() + other.GetSize());
}

}  // namespace

std::vector<const CArrangeZip::Entry*> CArrangeZip::GetUnchanged() const {
    std::vector<const Entry*> entries;
    for (const auto& [name, entry] : m_mount.m_reader.GetFileCentralMap())
        if (!entry.IsFileDeleted() && !entry.IsFileModified()) entries.push_back(&entry);
    return entries;
}

std::vector<const CArrangeZip::Entry*> CArrangeZip::GetChanged(bool isDotted) const {
    std::vector<const Entry*> entries;
    for (const auto& [name, entry] : m_mount.m_reader.GetFileCentralMap())
        if (entry.IsFileModified() && !entry.IsDirectory() && (name[0] == L'.') == isDotted)
            entries.push_back(&entry);
    return entries;
}

CFileWriter CArrangeZip::MakeWriter(CBaseFile& file) const {
    return {file, HasOwnFormat() ? ZIPFILE::OwnSignatures : ZIPFILE::ZipSignatures};
}

void CArrangeZip::WriteModify(CFileWriter& writer, const Entry& entry) const {
    CFileCentral central;
    central.name = entry.name;
    central.method = entry.method;
    const std::unique_ptr<CBaseFile> content = m_mount.OpenForReading(entry);
    if (HasOwnFormat() && L'/' + central.name != CPFSBase::GetMetaFileName()) {
        if (WriteCoded(writer, central.name, *content)) return;
        central.method = ZIPFILE::METHOD_STORED;
    }
    writer.SetZipLevel(CommitLevel);
    writer.WriteNextCentral(central);
    uint8_t chunk[0x10000];
    while (const uint32_t count = content->Read(chunk, sizeof chunk)) {
        if (count == FileIOError) throw CZipWriteError();
        writer.WriteFileData(chunk, count);
    }
}

bool CArrangeZip::WriteCoded(CFileWriter& writer, const std::wstring& name,
                             CBaseFile& content) const {
    CMetaInfo info;
    if (m_mount.GetFileMetaInfo(L'/' + name, info) != 0 || info.tsid != MakeTSID("ZPD "))
        return false;
    const CImageData stored = content.GetImage();
    if (!stored) throw CZipWriteError();
    CFileCentral central;
    central.name = name;
    central.compressedSize = static_cast<uint32_t>(stored.GetSize());
    central.originalSize = static_cast<uint32_t>(info.fileSize);
    const CImageData plain = ZIPFILE::GetImage(
        stored, {0, central.compressedSize, central.originalSize, central.method});
    if (plain.GetSize() == 0) return false;
    central.crc32 = ZIPFILE::helper::crc32_nn(0, plain.GetData(), plain.GetSize());
    writer.WriteNextCentral(central);
    writer.WriteDeflateData(stored.GetData(), stored.GetSize());
    return true;
}

bool CArrangeZip::HasOwnFormat() const {
    constexpr unsigned Both = MOUNT_WRITABLE | MOUNT_OWN_SIGNATURES;
    return (m_mount.GetFlags() & Both) == Both;
}

void CArrangeZipCompact::Arrange() {
    Log().Print(L"INFO: Compact BEGIN\n");
    if (m_mount.GetParent() && !CFileIO::IsFileExisting(m_mount.GetNativeDevicePath()))
        ReplaceInParent();
    else
        ReplaceOnDisk();
    Log().Print(L"INFO: Compact END\n");
}

void CArrangeZipCompact::ReplaceOnDisk() {
    const std::wstring& path = m_mount.GetNativeDevicePath();
    PFSX::CReplacingFile file;
    if (!file.Open(path)) {
        const int error = CEnv::GetFailure();
        Log().Print(L"ERROR: - create tempfile %s failed(%d).\n", path.c_str(), error);
        throw CFileIOException(error);
    }
    Log().Print(L"ERROR: - create tempfile %s for %s done.\n", file.GetFileName().c_str(),
                path.c_str());
    WritePackage(file);
    const WritersTurn turn(PFSX::CStringHelper::Wstring2String(path));
    // Fails if the package file has changed since it was read, because those changes would be lost.
    // If the file was deleted, it is written again.
    const CFileIO::CStamp stamp = CFileIO::GetStamp(path);
    if (stamp != m_mount.m_stamp && stamp != CFileIO::CStamp())
        throw CFileIOException(ERROR_COMMIT);
    if (!file.Replace()) throw CFileIOException(CEnv::GetFailure());
}

void CArrangeZipCompact::ReplaceInParent() {
    std::unique_ptr<CBaseFile> current;
    if (m_mount.OpenPackage(FILE_OPEN_EXISTING, FILE_ACCESS_READ, current) == 0 &&
        !HasSameBytes(current->GetImage(), m_mount.m_package))
        throw CFileIOException(ERROR_COMMIT);
    current.reset();
    CMemFile file;
    WritePackage(file);
    if (const int error = m_mount.GetParent()->ReplaceFile(m_mount.m_pathInParent, file))
        throw CFileIOException(error);
}

void CArrangeZipCompact::WritePackage(CBaseFile& file) {
    CFileWriter writer = MakeWriter(file);
    WriteNoModify(writer);
    for (const bool isDotted : {false, true}) {
        const std::vector<const Entry*> changed = GetChanged(isDotted);
        Log().Print(L"INFO: %u modified files is committing.\n",
                    static_cast<unsigned>(changed.size()));
        for (const Entry* entry : changed) WriteModify(writer, *entry);
    }
    writer.CloseFile();
}

void CArrangeZipCompact::WriteNoModify(CFileWriter& writer) const {
    for (const Entry* entry : GetUnchanged()) WriteStored(writer, m_mount.m_package, *entry);
}

void CArrangeZipUnCompact::Arrange() {
    Log().Print(L"INFO: UnCompact BEGIN\n");
    std::unique_ptr<CBaseFile> file;
    if (const int error = m_mount.OpenPackage(FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE, file))
        throw CFileIOException(error);
    CFileWriter writer = MakeWriter(*file);
    KeepUnchanged(writer);
    for (const bool isDotted : {false, true})
        for (const Entry* entry : GetChanged(isDotted)) WriteOneModify(writer, *entry);
    if (!writer.SetOffset(m_appendOffset)) throw CZipWriteError();
    writer.CloseFile();
    Log().Print(L"INFO: UnCompact END\n");
}

void CArrangeZipUnCompact::KeepUnchanged(CFileWriter& writer) {
    std::vector<const Entry*> entries = GetUnchanged();
    std::sort(entries.begin(), entries.end(), [](const Entry* one, const Entry* other) {
        return one->headerOffset < other->headerOffset;
    });
    for (const Entry* entry : entries) {
        const CFileCentral& record = writer.AddFileCentral(*entry);
        AddEmptyBlock(m_appendOffset, record.headerOffset);
        const uint64_t end = record.GetData().dataOffset + record.compressedSize +
                             (record.IsHasDataDescriptor() ? DescriptorSize : 0);
        m_appendOffset = std::max(m_appendOffset, end);
    }
}

// Writes the entry, and the directories above it, into a package in memory first. The exact sizes
// there tell how much free room each of them needs in the package file.
void CArrangeZipUnCompact::WriteOneModify(CFileWriter& writer, const Entry& entry) {
    CDataFile draft;
    CFileWriter draftWriter = MakeWriter(draft);
    WriteModify(draftWriter, entry);
    draftWriter.CloseCentral();
    for (const auto& [name, record] : draftWriter.GetFileCentralMap()) {
        if (writer.GetFileCentral(name)) continue;
        const uint64_t length = uint64_t{record.GetHeaderSize()} + record.compressedSize;
        if (!writer.SetOffset(TakeRoom(length))) throw CZipWriteError();
        WriteStored(writer, draft.GetImage(), record);
    }
}

void CArrangeZipUnCompact::AddEmptyBlock(uint64_t start, uint64_t end) {
    if (end > start + UselessGap) m_emptyBlocks.emplace(end - start, start);
}

uint64_t CArrangeZipUnCompact::TakeRoom(uint64_t length) {
    const auto block = m_emptyBlocks.lower_bound(length);
    if (block == m_emptyBlocks.end()) return std::exchange(m_appendOffset, m_appendOffset + length);
    const auto [room, start] = *block;
    m_emptyBlocks.erase(block);
    AddEmptyBlock(start + length, start + room);
    return start;
}

}  // namespace PFS::helper
