// Two classes that read an entry of a package piece by piece. They share ownership of the package's
// image. Reading fails with ERROR_INFLATE when the data cannot be decompressed, or has another size
// than the entry's record says. The CRC is not checked.
#pragma once

#include "pfs/zip/CZipStream.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// Reads an entry from front to back. Read and ReadOrg return the number of bytes, 0 at the end, or
// FileIOError.
class CFileCentralRead {
public:
    CFileCentralRead(PFS::CImageData package, const CFileCentralBase& entry)
        : m_package(std::move(package)), m_entry(entry) {}

    // Read the next bytes as they are stored in the package, without decompressing them.
    uint32_t ReadOrg(void* buffer, uint32_t length);
    uint32_t ReadOrg(PFS::CDataBlock& block, uint32_t length);
    // Decompresses the next bytes, reading up to `length` bytes of the package at a time.
    uint32_t Read(PFS::CDataBlock& block, uint32_t length);
    void Reset();

    // ReadAll and GetImage decompress the whole entry, whatever the current position is.
    bool ReadAll(void* buffer, uint64_t bufferSize) const;
    PFS::CImageData GetImage() const { return ZIPFILE::GetImage(m_package, m_entry); }
    uint32_t GetSize() const { return m_entry.originalSize; }

private:
    uint32_t Inflate(PFS::CDataBlock& block, uint32_t length);

    const PFS::CImageData m_package;
    const CFileCentralBase m_entry;
    uint32_t m_position = 0;  // in the stored bytes
    uint64_t m_inflated = 0;
    helper::CZipStreamInflate m_inflate;
};

// A package entry as a read-only file. Reading decompresses one piece after the other. A seek to a
// position outside of the current piece decompresses the whole entry.
class CZipSystemReadFile : public PFS::CBaseFile {
public:
    CZipSystemReadFile(PFS::CImageData package, const CFileCentralBase& entry)
        : m_reader(std::move(package), entry) {}

    uint32_t Read(void* buffer, uint32_t length) override;
    uint64_t Seek(int64_t offset, PFS::FILE_SEEK_METHOD method) override;
    uint64_t GetPos() override { return m_pieceStart + m_piece.GetPos(); }
    uint64_t GetSize() override { return m_reader.GetSize(); }
    PFS::CImageData GetImage() override { return m_reader.GetImage(); }
    bool ReadAll(void* buffer, uint64_t bufferSize) override {
        return m_reader.ReadAll(buffer, bufferSize);
    }

    uint32_t Write(const void*, uint32_t) override { return PFS::FileIOError; }
    bool SetEnd() override { return false; }

private:
    CFileCentralRead m_reader;
    PFS::CImageFile m_piece;
    uint64_t m_pieceStart = 0;
};

}  // namespace ZIPFILE
