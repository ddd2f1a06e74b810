// Files of the operating system: descriptors, mappings, and operations on file names. When opening,
// reading, writing or mapping a file fails, a CFileIOException is thrown.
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
    int m_code;  // an error number of the operating system, or one of ERROR_CODE
};

// An open file on the disk.
class CFileIO : public CUncopyableObject {
public:
    // If the mode may create the file, missing directories above it are created too. When opening
    // fails, the file is unchanged.
    CFileIO(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    explicit CFileIO(int handle) : m_handle(handle) {}  // takes ownership of the handle
    ~CFileIO() override;

    // Creates a new file. Throws a CFileIOException with EEXIST when the name is taken, even by a
    // link.
    static std::unique_ptr<CFileIO> CreateNew(const std::wstring& path);

    uint32_t Read(void* buffer, uint32_t length);
    uint32_t Write(const void* buffer, uint32_t length);
    // ReadAt and WriteAt neither use nor change the position.
    uint32_t ReadAt(uint64_t offset, void* buffer, uint32_t length);
    uint32_t WriteAt(uint64_t offset, const void* buffer, uint32_t length);
    uint64_t Seek(int64_t offset, FILE_SEEK_METHOD method);
    uint64_t GetPos() { return Seek(0, FILE_SEEK_CURRENT); }
    uint64_t GetSize() const;
    void SetSize(uint64_t size);
    void Flush();  // returns when the content is on the disk
    int GetHandle() const { return m_handle; }

    // Identifies the state of a file. Replacing or writing the file usually changes the stamp. All
    // zeros: the file was not found.
    using CStamp = std::array<int64_t, 5>;
    static CStamp GetStamp(const std::wstring& path);

    // IsFileExisting and IsDirectoryExisting return true for files and directories alike.
    static bool IsFileExisting(const std::wstring& path);
    static bool IsDirectoryExisting(const std::wstring& path) { return IsFileExisting(path); }
    static bool CheckCreateDirectory(const std::wstring& path);
    static bool CheckCreateParentDirectory(const std::wstring& path);

    // These return 0 or an error number of the operating system.
    static int DeleteFile(const std::wstring& path);
    static int DeleteFileW(const std::wstring& path) { return DeleteFile(path); }
    // Without `onlyIfEmpty`, removes everything in the directory too. Links in it are removed, not
    // followed.
    static int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty);
    static int RemoveDirectoryW(const std::wstring& path, bool onlyIfEmpty) {
        return RemoveDirectory(path, onlyIfEmpty);
    }

private:
    int m_handle;
};

// A part of a file, mapped into memory. The mapping stays valid when the file is closed. The
// constructor throws when the size is 0 or the part reaches beyond the end of the file.
class CFileMapping : public CUncopyableObject {
public:
    CFileMapping(const CFileIO& file, uint64_t offset, uint64_t size, FILE_ACCESS access);
    ~CFileMapping() override;

    uint8_t* GetData() const { return m_pages + m_skipped; }
    uint64_t GetSize() const { return m_size; }

private:
    uint8_t* m_pages;
    size_t m_skipped;  // mapped bytes before the part, since a mapping begins at a page boundary
    size_t m_size;
};

// A part of a file, mapped for reading.
class CPieceFileImage : public CAbstactImageImplement {
public:
    CPieceFileImage(const CFileIO& file, uint64_t offset, uint64_t size)
        : m_mapping(file, offset, size, FILE_ACCESS_READ) {}

    const uint8_t* GetData() const override { return m_mapping.GetData(); }
    uint64_t GetSize() const override { return m_mapping.GetSize(); }

private:
    CFileMapping m_mapping;
};

// A whole file, mapped for reading.
struct CFileImage : CPieceFileImage {
    explicit CFileImage(const CFileIO& file) : CPieceFileImage(file, 0, file.GetSize()) {}
};

// A whole file, mapped for reading and writing. The file must be open for both. Changes of the
// bytes go to the file.
struct CFileWritableImage : CFileMapping {
    explicit CFileWritableImage(const CFileIO& file)
        : CFileMapping(file, 0, file.GetSize(), FILE_ACCESS_READ_WRITE) {}
};

// Calls `found` for every file in the directory and the directories below it. `path` leads from the
// directory to the file, and begins with "/"; `name` is the path on the disk. Links are followed,
// but not in circles. Directories that the process may not read are skipped. Returns 0, or the
// error number of the operating system when the listing fails.
int FindFiles(const std::wstring& directory,
              const std::function<void(const std::wstring& path, const std::wstring& name)>& found);

}  // namespace PFS
