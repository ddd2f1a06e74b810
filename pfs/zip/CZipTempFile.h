// Stores the new content of changed package entries until the package is written. The content lies
// in temporary files on the disk, which several entries can share.
#pragma once

#include <atomic>
#include <map>
#include <memory>

#include "pfs/CNativeFile.h"

namespace PFS {

class CZipTempFileContainer {
public:
    bool Open() { return m_file.OpenNameless(); }
    CFileIO& GetFile() const { return *m_file.GetRawFileIO(); }
    bool TakesMore() const { return !isGrowing && GetFile().GetSize() < MostBytes; }

    // Whether the last content in the file is still being written. No other content can be added
    // meanwhile, since the last one may grow.
    std::atomic<bool> isGrowing{false};

private:
    static constexpr uint64_t MostBytes = 300 << 20;

    PFSX::CTempFile m_file;
};

// The part of a temporary file that holds one entry's content. It is kept as long as the entry or
// an open file uses it.
struct CZipTempRegion {
    std::shared_ptr<CZipTempFileContainer> container;
    uint64_t base = 0;
    uint64_t size = 0;
};

// One entry's content as an open file, with its own position.
class CZipTempFile : public CBaseFile {
public:
    explicit CZipTempFile(std::shared_ptr<CZipTempRegion> region, bool isWritten = false)
        : m_region(std::move(region)), m_isWritten(isWritten) {}
    ~CZipTempFile() override {
        if (m_isWritten) m_region->container->isGrowing = false;
    }

    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void* buffer, uint32_t length) override;
    uint64_t GetSize() override { return m_region->size; }
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) override;
    uint64_t GetPos() override { return m_position; }
    bool SetEnd() override;
    CImageData GetImage() override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

private:
    std::shared_ptr<CZipTempRegion> m_region;
    bool m_isWritten;
    uint64_t m_position = 0;
};

// The changed contents of one package, by the names of their entries.
class CZipTempFileManager {
public:
    // Creates new content for the entry, either a copy of `source` or empty, and opens it for
    // writing at its start. Files that are open keep the old content. Returns 0 or an error code.
    // On failure, the entry keeps its old content.
    int CreateTempFile(const std::wstring& name, CBaseFile* source,
                       std::unique_ptr<CBaseFile>& file);
    // Opens the changed content of the entry for reading. Returns null when it has none.
    std::unique_ptr<CBaseFile> GetTempFile(const std::wstring& name) const;

private:
    bool AddContainer();

    std::shared_ptr<CZipTempFileContainer> m_current;
    std::map<std::wstring, std::shared_ptr<CZipTempRegion>> m_regions;
};

}  // namespace PFS
