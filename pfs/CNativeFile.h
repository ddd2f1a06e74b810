#pragma once

#include <memory>
#include <string>

#include "pfs/CFileIO.h"
#include "util/FileReplacement.h"

namespace PFSX {

// A file of the operating system, opened by its native path.
class CNativeFile : public PFS::CBaseFile {
public:
    bool Open(const std::wstring& path, unsigned mode, PFS::FILE_ACCESS access);
    virtual void Close() { m_file.reset(); }
    PFS::CFileIO* GetRawFileIO() const { return m_file.get(); }

    uint32_t Read(void* buffer, uint32_t length) override;
    uint32_t Write(const void* buffer, uint32_t length) override;
    uint64_t GetSize() override;
    uint64_t Seek(int64_t offset, PFS::FILE_SEEK_METHOD method) override;
    uint64_t GetPos() override { return Seek(0, PFS::FILE_SEEK_CURRENT); }
    bool SetEnd() override;
    PFS::CImageData GetImage() override;  // mapped, not copied, where that is possible
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

protected:
    std::unique_ptr<PFS::CFileIO> m_file;
};

// A new file in the temporary directory. It is deleted when it is closed.
class CTempFile : public CNativeFile {
public:
    ~CTempFile() override { CTempFile::Close(); }
    bool Open();
    // Opens a file without a name. The system deletes such a file even if the process is killed.
    bool OpenNameless();
    void Close() override;
    const std::wstring& GetFileName() const { return m_name; }

private:
    void RemoveName();

    std::wstring m_name;
};

// Writes the new content of a file. The file keeps its old content until Replace() is called.
class CReplacingFile : public CNativeFile {
public:
    using Otherwise = FileReplacement::Otherwise;

    ~CReplacingFile() override { CReplacingFile::Close(); }
    bool Open(const std::wstring& path, Otherwise otherwise = Otherwise::Fail);
    bool Replace();         // replaces the old content, and closes the file
    void Close() override;  // without Replace(), discards the new file
    std::wstring GetFileName() const;

private:
    FileReplacement m_replacement;
};

// Replaces the content of the file at this native path, or creates the file. If no new file can
// take the place of the old one, as in a write-protected directory, the old file is overwritten.
// Returns 0 or an error code.
int ReplaceFile(const std::wstring& path, PFS::CBaseFile& content);

}  // namespace PFSX
