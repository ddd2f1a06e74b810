#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "pfs/CDataBlock.h"
#include "pfs/CImageData.h"

namespace PFS {

enum FILE_SEEK_METHOD { FILE_SEEK_BEGIN = 0, FILE_SEEK_CURRENT = 1, FILE_SEEK_END = 2 };
enum FILE_ACCESS { FILE_ACCESS_READ = 1, FILE_ACCESS_WRITE = 2, FILE_ACCESS_READ_WRITE = 3 };

// How a file is opened. Packages that are only read take FILE_OPEN_EXISTING alone.
enum FILE_OPEN_MODE : unsigned {
    FILE_OPEN_EXISTING = 1,
    FILE_OPEN_ALWAYS = 2,
    FILE_OPEN_TRUNCATE = 4,
    FILE_CREATE_ALWAYS = 6
};

constexpr uint32_t FileIOError = 0xFFFFFFFF;          // of Read and Write
constexpr uint64_t FilePositionError = ~uint64_t{0};  // of GetSize, Seek and GetPos

class CUncopyableObject {
public:
    CUncopyableObject() = default;
    CUncopyableObject(const CUncopyableObject&) = delete;
    CUncopyableObject& operator=(const CUncopyableObject&) = delete;
    virtual ~CUncopyableObject() = default;
};

// An open file, wherever its bytes lie. Whoever opened it closes it: CEnv::CloseFile or Delete.
class CBaseFile : public CUncopyableObject {
public:
    virtual uint32_t Read(void* buffer, uint32_t length) = 0;  // 0 at the end
    virtual uint32_t Write(const void* buffer, uint32_t length) = 0;
    virtual uint64_t GetSize() = 0;
    virtual uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) = 0;  // the new position
    virtual uint64_t GetPos() = 0;
    virtual bool SetEnd() = 0;  // cuts or extends the file to the position
    virtual CImageData GetImage() = 0;
    virtual bool ReadAll(void* buffer, uint64_t bufferSize) = 0;
    void Delete() { delete this; }
};

// The whole file read into memory; empty when that fails.
CImageData BaseFileToImageData(CBaseFile& file);

// Copies what lies between the source's position and its end.
bool CopyFileData(CBaseFile& source, CBaseFile& target, uint32_t piece = 40960);
// Copies all of the source into an empty target: 0 or an error code.
int CopyWholeFile(CBaseFile& source, CBaseFile& target);

// For those who write a file class: the position that a seek asks for, if it is one, and whether a
// whole file fits the buffer given to ReadAll (the last error says why not).
std::optional<uint64_t> SeekTarget(int64_t offset, FILE_SEEK_METHOD method, uint64_t position,
                                   uint64_t size);
bool CheckReadAllSize(uint64_t size, uint64_t bufferSize);

// A file by package path, which begins with "/". Closes itself.
class CFile : public CBaseFile {
public:
    CFile() = default;
    ~CFile() override;

    virtual bool Open(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    virtual bool Close();
    void AttackBaseFile(CBaseFile* file);  // takes it over
    CBaseFile* DetackBaseFile();           // gives it up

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

// A read-only file over an image.
class CImageFile : public CBaseFile {
public:
    CImageFile() = default;
    explicit CImageFile(CImageData image) : m_image(std::move(image)) {}
    bool Open(const CImageData& image);
    bool Open(const CDataBlock& block);

    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void*, uint32_t) override { return FileIOError; }
    uint64_t GetSize() override { return m_image.GetSize(); }
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method) override;  // refuses to leave the image
    uint64_t GetPos() override { return m_position; }
    bool SetEnd() override { return false; }
    CImageData GetImage() override { return m_image; }
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

private:
    CImageData m_image;
    uint64_t m_position = 0;
};

// A file in memory that is only written.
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

// A file in memory that can be read as well.
class CMemFile : public CDataFile {
public:
    uint32_t Read(void* buffer, uint32_t length) override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;
};

}  // namespace PFS
