// Reading an entry of a package piece by piece. Both keep the package's image alive, and say
// ERROR_INFLATE of data that is damaged or has another size than its record.
#pragma once

#include "pfs/zip/CZipStream.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// An entry's data from front to back. Reads answer their count, 0 at the end, or FileIOError.
class CFileCentralRead {
public:
    CFileCentralRead(PFS::CImageData package, const CFileCentralBase& entry)
        : m_package(std::move(package)), m_entry(entry) {}

    // The next bytes as they lie in the package.
    uint32_t ReadOrg(void* buffer, uint32_t length);
    uint32_t ReadOrg(PFS::CDataBlock& block, uint32_t length);
    // What the next bytes of the package, up to so many at a time, decode to.
    uint32_t Read(PFS::CDataBlock& block, uint32_t length);
    void Reset();

    // All of it decoded, wherever the reading is.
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

// An entry as a file that is only read. It is decoded as far as it is read, and whole by the first
// seek that leaves the piece at hand.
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
