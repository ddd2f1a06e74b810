// Files of the operating system: descriptors, mappings, and what is done to names on the disk.
// Failures are thrown here; the file classes above turn them into codes.
#pragma once

#include <array>
#include <exception>
#include <functional>
#include <string>

#include "pfs/CBaseFile.h"

namespace PFS {

class CFileIOException : public std::exception {
public:
    explicit CFileIOException(int code) : m_code(code) {}
    int GetCode() const { return m_code; }
    const char* what() const noexcept override { return "file error"; }

private:
    int m_code;  // of the operating system, or one of ERROR_CODE
};

// One open file of the disk.
class CFileIO : public CUncopyableObject {
public:
    // A mode that may create the file also creates the directories above it. When the opening
    // fails, the file is as it was.
    CFileIO(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    explicit CFileIO(int handle) : m_handle(handle) {}  // takes it over
    ~CFileIO() override;

    // A file that did not exist before; links are not followed. EEXIST when there is one.
    static std::unique_ptr<CFileIO> CreateNew(const std::wstring& path);

    uint32_t Read(void* buffer, uint32_t length);
    uint32_t Write(const void* buffer, uint32_t length);
    // The same at any place, which leaves the position as it is.
    uint32_t ReadAt(uint64_t offset, void* buffer, uint32_t length);
    uint32_t WriteAt(uint64_t offset, const void* buffer, uint32_t length);
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method);
    uint64_t GetPos() { return Seek(0, FILE_SEEK_CURRENT); }
    uint64_t GetSize() const;
    void SetSize(uint64_t size);
    void Flush();  // returns when the content is on the disk
    int GetHandle() const { return m_handle; }

    // Differs when another file has taken the name, or the file another content. Zeros when there
    // is none.
    using CStamp = std::array<int64_t, 5>;
    static CStamp GetStamp(const std::wstring& path);

    // True for any kind of entry.
    static bool IsFileExisting(const std::wstring& path);
    static bool IsDirectoryExisting(const std::wstring& path) { return IsFileExisting(path); }
    static bool CheckCreateDirectory(const std::wstring& path);
    static bool CheckCreateParentDirectory(const std::wstring& path);

    // 0, or the error number of the operating system.
    static int DeleteFile(const std::wstring& path);
    static int DeleteFileW(const std::wstring& path) { return DeleteFile(path); }
    // Without onlyIfEmpty everything below goes too. Links are removed, not followed.
    static int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty);
    static int RemoveDirectoryW(const std::wstring& path, bool onlyIfEmpty) {
        return RemoveDirectory(path, onlyIfEmpty);
    }

private:
    int m_handle;
};

// Bytes of a file, mapped into memory. The mapping outlives the file object. No bytes at all, or
// bytes that the file does not have, cannot be mapped.
class CFileMapping : public CUncopyableObject {
public:
    CFileMapping(const CFileIO& file, uint64_t offset, uint64_t size, FILE_ACCESS access);
    ~CFileMapping() override;

    uint8_t* GetData() const { return m_pages + m_skipped; }
    uint64_t GetSize() const { return m_size; }

private:
    uint8_t* m_pages;
    size_t m_skipped;  // a mapping begins at a page of the file
    size_t m_size;
};

// A window of a file, for reading.
class CPieceFileImage : public CAbstactImageImplement {
public:
    CPieceFileImage(const CFileIO& file, uint64_t offset, uint64_t size)
        : m_mapping(file, offset, size, FILE_ACCESS_READ) {}

    const uint8_t* GetData() const override { return m_mapping.GetData(); }
    uint64_t GetSize() const override { return m_mapping.GetSize(); }

private:
    CFileMapping m_mapping;
};

// A whole file, for reading.
struct CFileImage : CPieceFileImage {
    explicit CFileImage(const CFileIO& file) : CPieceFileImage(file, 0, file.GetSize()) {}
};

// A whole file that is open for reading and writing: what is written here is written to it.
struct CFileWritableImage : CFileMapping {
    explicit CFileWritableImage(const CFileIO& file)
        : CFileMapping(file, 0, file.GetSize(), FILE_ACCESS_READ_WRITE) {}
};

// Calls back for every file below the directory, with its path from there, which begins with "/",
// and its name on the disk. Links are followed; directories below that cannot be opened are passed
// over. 0, or the error number of the operating system when the directory itself cannot be read to
// its end.
int FindFiles(const std::wstring& directory,
              const std::function<void(const std::wstring& path, const std::wstring& name)>& found);

}  // namespace PFS
