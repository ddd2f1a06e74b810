/*
 * Gives access to native files through CBaseFile and turns the exceptions of CFileIO into return
 * values plus the last error. The derived classes differ in how they fill m_file and in what
 * closing leaves behind: a temporary file is deleted, and a replacing file is discarded unless
 * Replace() came first. Opening closes the former file, so an object can be used again.
 */
#include "pfs/CNativeFile.h"

#include <fcntl.h>

#include <atomic>
#include <cerrno>
#include <filesystem>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "util/CFileUtil.h"

namespace PFSX {

using namespace PFS;

namespace {

// Runs the operation on the file and returns its result. If the file is not open or the operation
// throws, sets the last error and returns `failed`.
template <class Result, class Operation>
Result Guarded(const std::unique_ptr<CFileIO>& file, Result failed, Operation operation) {
    try {
        if (file) return operation(*file);
        CEnv::SetLastError(ERROR_FILE_NOT_OPEN);
    } catch (const CFileIOException& error) {
        CEnv::SetLastError(error.GetCode());
    }
    return failed;
}

// The application's temporary directory, or the system's if no application directory is set.
const std::wstring& TempDirectory() {
    // Decided at the first call and then kept, so the root directory has to be set before the
    // first temporary file is opened.
    static const std::wstring Directory = CStringHelper::String2Wstring(
        CFileUtil::GetRootDir().empty() ? std::filesystem::temp_directory_path().string()
                                        : CFileUtil::GetTempDir());
    return Directory;
}

}  // namespace

bool CNativeFile::Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    Close();
    try {
        m_file = std::make_unique<CFileIO>(path, mode, access);
        return true;
    } catch (const CFileIOException& error) {
        CEnv::GetOutLogInstance()->Print(
            L"ERROR: CNativeFile::Open(name:%s, mode:%d,access:%d)(%d)\n", path.c_str(), mode,
            access, error.GetCode());
        CEnv::SetLastError(error.GetCode());
        return false;
    }
}

uint32_t CNativeFile::Read(void* buffer, uint32_t length) {
    return Guarded(m_file, FileIOError, [&](CFileIO& file) { return file.Read(buffer, length); });
}

uint32_t CNativeFile::Write(const void* buffer, uint32_t length) {
    return Guarded(m_file, FileIOError, [&](CFileIO& file) { return file.Write(buffer, length); });
}

uint64_t CNativeFile::GetSize() {
    return Guarded(m_file, FilePositionError, [](CFileIO& file) { return file.GetSize(); });
}

uint64_t CNativeFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    return Guarded(m_file, FilePositionError,
                   [&](CFileIO& file) { return file.Seek(offset, method); });
}

bool CNativeFile::SetEnd() {
    return Guarded(m_file, false, [](CFileIO& file) {
        // The current position becomes the size: after a seek to 100, the file has 100 bytes.
        file.SetSize(file.GetPos());
        return true;
    });
}

CImageData CNativeFile::GetImage() {
    if (!m_file) return {};
    try {
        return CImageData(std::make_shared<CFileImage>(*m_file));
    } catch (const CFileIOException&) {
        return BaseFileToImageData(*this);
    }
}

bool CNativeFile::ReadAll(void* buffer, uint64_t bufferSize) {
    return Guarded(m_file, false, [&](CFileIO& file) {
        // An empty file gives false, and so does a read that returns fewer bytes than the size.
        // Reading at offset 0 makes the result independent of the current position.
        const uint64_t size = file.GetSize();
        return size != 0 && CheckReadAllSize(size, bufferSize) &&
               file.ReadAt(0, buffer, static_cast<uint32_t>(size)) == size;
    });
}

bool CTempFile::Open() {
    static std::atomic<unsigned> last{0};
    Close();
    for (;;) {
        // The counter is shared by all threads. A name that exists already, perhaps from another
        // process, only costs another turn: if pfs1 is taken, pfs2 is tried. Other errors could
        // repeat without end, so they leave the loop.
        const std::wstring name = TempDirectory() + L"/pfs" + std::to_wstring(++last);
        try {
            m_file = CFileIO::CreateNew(name);
            // Set only after the creation has succeeded, so that Close() cannot delete a file that
            // this object did not create.
            m_name = name;
            return true;
        } catch (const CFileIOException& error) {
            if (error.GetCode() == EEXIST) continue;
            CEnv::SetLastError(error.GetCode());
            return false;
        }
    }
}

bool CTempFile::OpenNameless() {
    Close();
    CFileIO::CheckCreateDirectory(TempDirectory());
    // O_TMPFILE takes the path of a directory, not of a file. As m_name stays empty, Close() has
    // nothing to delete.
    const int handle = open(CStringHelper::Wstring2String(TempDirectory()).c_str(),
                            O_TMPFILE | O_RDWR | O_CLOEXEC, 0600);
    if (handle >= 0) {
        m_file = std::make_unique<CFileIO>(handle);
        return true;
    }
    // Some file systems do not support files without a name. There, a file with a name is created,
    // and its name is removed at once.
    if (!Open()) return false;
    RemoveName();
    return true;
}

void CTempFile::Close() {
    CNativeFile::Close();
    RemoveName();
}

void CTempFile::RemoveName() {
    if (m_name.empty()) return;
    if (const int error = CFileIO::DeleteFile(m_name)) CEnv::SetLastError(error);
    // Cleared even if the deletion failed, so a second Close() does not try again.
    m_name.clear();
}

bool CReplacingFile::Open(const std::wstring& path, Otherwise otherwise) {
    Close();
    CFileIO::CheckCreateParentDirectory(path);
    const int handle = m_replacement.Open(CStringHelper::Wstring2String(path), O_RDWR, otherwise);
    if (handle < 0) {
        CEnv::SetLastError(errno);
        return false;
    }
    m_file = std::make_unique<CFileIO>(handle);
    return true;
}

bool CReplacingFile::Replace() {
    const bool isReplaced = Guarded(m_file, false, [this](CFileIO& file) {
        // The written bytes must be in the new file before it takes the place of the old one.
        file.Flush();
        // Thrown so that Guarded() stores the code as the last error and returns false.
        if (!m_replacement.Replace()) throw CFileIOException(errno);
        return true;
    });
    // After a failure the file stays open until Close() or the destructor discards it.
    if (isReplaced) Close();
    return isReplaced;
}

void CReplacingFile::Close() {
    m_replacement.GiveUp();
    CNativeFile::Close();
}

std::wstring CReplacingFile::GetFileName() const {
    return CStringHelper::String2Wstring(m_replacement.GetName());
}

int ReplaceFile(const std::wstring& path, CBaseFile& content) {
    CReplacingFile file;
    if (!file.Open(path, CReplacingFile::Otherwise::WriteInPlace)) return CEnv::GetFailure();
    // Returning here skips Replace(), so the destructor discards the partly written file.
    if (const int error = CopyWholeFile(content, file)) return error;
    return file.Replace() ? 0 : CEnv::GetFailure();
}

}  // namespace PFSX
