#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "pfs/CDataBlock.h"
#include "pfs/CImageData.h"

namespace PFS {

enum FILE_SEEK_METHOD { FILE_SEEK_BEGIN = 0, FILE_SEEK_CURRENT = 1, FILE_SEEK_END = 2 };
enum FILE_ACCESS { FILE_ACCESS_READ = 1, FILE_ACCESS_WRITE = 2, FILE_ACCESS_READ_WRITE = 3 };

// How a file is opened. Read-only packages accept only FILE_OPEN_EXISTING.
enum FILE_OPEN_MODE : unsigned {
    FILE_OPEN_EXISTING = 1,
    FILE_OPEN_ALWAYS = 2,
    FILE_OPEN_TRUNCATE = 4,
    FILE_CREATE_ALWAYS = 6
};

constexpr uint32_t FileIOError = 0xFFFFFFFF;          // result of a Read or Write that failed
constexpr uint64_t FilePositionError = ~uint64_t{0};  // result of a failed GetSize, Seek or GetPos

class CUncopyableObject {
public:
    CUncopyableObject() = default;
    CUncopyableObject(const CUncopyableObject&) = delete;
    CUncopyableObject& operator=(const CUncopyableObject&) = delete;
    virtual ~CUncopyableObject() = default;
};

// An open file, on the disk, in a package or in memory. Close a file from CEnv::OpenFile() with
// CEnv::CloseFile() or Delete().
class CBaseFile : public CUncopyableObject {
public:
    virtual uint32_t Read(void* buffer, uint32_t length) = 0;  // 0 at the end of the file
    virtual uint32_t Write(const void* buffer, uint32_t length) = 0;
    virtual uint64_t GetSize() = 0;
    virtual uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) = 0;  // returns the new position
    virtual uint64_t GetPos() = 0;
    virtual bool SetEnd() = 0;  // cuts or extends the file so that it ends at the position
    virtual CImageData GetImage() = 0;
    virtual bool ReadAll(void* buffer, uint64_t bufferSize) = 0;
    void Delete() { delete this; }
};

// Reads the whole file into memory. The result is empty when that fails.
CImageData BaseFileToImageData(CBaseFile& file);

// Copies the bytes from the source's position to its end, `piece` bytes at a time.
bool CopyFileData(CBaseFile& source, CBaseFile& target, uint32_t piece = 40960);
// Copies the whole source into an empty target. Returns 0 or an error code.
int CopyWholeFile(CBaseFile& source, CBaseFile& target);

// Two helpers for classes that implement CBaseFile. SeekTarget returns the position that a seek
// asks for, or nothing when it is invalid. CheckReadAllSize returns whether ReadAll can read a file
// of this size into its buffer. If the buffer is too small, or the file has 4 GB or more, it sets
// the last error and returns false.
std::optional<uint64_t> SeekTarget(int64_t offset, FILE_SEEK_METHOD method, uint64_t position,
                                   uint64_t size);
bool CheckReadAllSize(uint64_t size, uint64_t bufferSize);

// A file that is opened by its package path, which begins with "/". The destructor closes it.
class CFile : public CBaseFile {
public:
    CFile() = default;
    ~CFile() override;

    virtual bool Open(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    virtual bool Close();
    void AttackBaseFile(CBaseFile* file);  // takes ownership of the file
    CBaseFile* DetackBaseFile();           // hands ownership to the caller

    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void* buffer, uint32_t length) override;
    uint64_t GetSize() override;
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) override;
    uint64_t GetPos() override;
    bool SetEnd() override;
    CImageData GetImage() override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

    static bool IsFileExisting(const std::wstring& path);
    static bool RemoveFile(const std::wstring& path);
    static bool CopyFile(const std::wstring& source, const std::wstring& target, bool failIfExists);
    static bool CopyFileW(const std::wstring& source, const std::wstring& target,
                          bool failIfExists) {
        return CopyFile(source, target, failIfExists);
    }

private:
    CBaseFile* m_file = nullptr;
};

// Reads the bytes of a CImageData like a file.
class CImageFile : public CBaseFile {
public:
    CImageFile() = default;
    explicit CImageFile(CImageData image) : m_image(std::move(image)) {}
    bool Open(const CImageData& image);
    bool Open(const CDataBlock& block);

    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void*, uint32_t) override { return FileIOError; }
    uint64_t GetSize() override { return m_image.GetSize(); }
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) override;  // fails beyond the end
    uint64_t GetPos() override { return m_position; }
    bool SetEnd() override { return false; }
    CImageData GetImage() override { return m_image; }
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

private:
    CImageData m_image;
    uint64_t m_position = 0;
};

// A file in memory that can only be written. GetBlock() returns its bytes.
class CDataFile : public CBaseFile {
public:
    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void* buffer, uint32_t length) override;
    uint64_t GetSize() override { return m_data.GetSize(); }
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) override;
    uint64_t GetPos() override { return m_position; }
    bool SetEnd() override;
    CImageData GetImage() override { return CImageData(m_data); }
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

    const CDataBlock& GetBlock() const { return m_data; }

protected:
    CDataBlock m_data;
    uint32_t m_position = 0;
};

// A file in memory that can be written and read.
class CMemFile : public CDataFile {
public:
    uint32_t Read(void* buffer, uint32_t length) override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;
};

}  // namespace PFS
