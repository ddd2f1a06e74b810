/*
 * Wraps the file calls of the operating system in descriptors, memory mappings and operations on
 * names. Opening turns mode and access into system flags, and an existing regular file that is to
 * be emptied is replaced by a new one where possible, so that mappings of its old content stay
 * usable. Reads and writes share one loop that completes partial transfers. Failures of open files
 * and mappings are thrown with the system's error number, while deleting and listing return it. As
 * errno is overwritten easily, it is saved before any cleanup or logging.
 */
#include "pfs/CFileIO.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "pfs/PackagePath.h"
#include "platform/Log.h"
#include "util/FileReplacement.h"

namespace PFS {

namespace {

// Offsets of 64 bits are cast to off_t below. A narrower type would cut them off and lead to the
// wrong place in the file.
static_assert(sizeof(off_t) == 8, "files may be larger than 2 GiB");

std::string NativeName(const std::wstring& path) {
    return PFSX::CStringHelper::Wstring2String(path);
}

constexpr mode_t FilePermissions = 0600;
constexpr mode_t DirectoryPermissions = 0755;

// The whole value is compared, not single bits. Modes 2, 3, 6 and 7 create a missing file, 3 to 7
// empty an existing one, and others open what is there unchanged.
int ModeFlags(unsigned mode) {
    switch (mode) {
        case 2:
            return O_CREAT;
        case 3:
        case 6:
        case 7:
            return O_CREAT | O_TRUNC;
        case 4:
        case 5:
            return O_TRUNC;
        default:
            return 0;
    }
}

int AccessFlags(FILE_ACCESS access) {
    switch (access) {
        case FILE_ACCESS_WRITE:
            return O_WRONLY;
        case FILE_ACCESS_READ_WRITE:
            return O_RDWR;
        default:
            return O_RDONLY;
    }
}

// Has to wrap the system call directly, because errno holds only until the next call that sets it.
int ErrorOf(int result) {
    return result == 0 ? 0 : errno;
}

// Opens an existing file and empties it. A mapped image of the old content may still be in use, and
// would break if the file were cut. So a new, empty file replaces the old one where that is
// possible.
int OpenEmptied(const std::string& name, int flags) {
    FileReplacement empty;
    // Only the access part of the flags is passed on, without O_TRUNC, so the old content is not
    // cut at this point.
    const int file = empty.Open(name, flags & O_ACCMODE, FileReplacement::Otherwise::WriteInPlace);
    // The handle now belongs to the file that has taken over the name. Mappings of the old file
    // keep the old content.
    if (file >= 0 && empty.Replace() && !empty.IsInPlace()) return file;
    // Both values are read before GiveUp and close, which may change them.
    const int error = errno;
    const bool isInPlace = empty.IsInPlace();
    empty.GiveUp();
    if (file >= 0) close(file);
    // No new file could take the place of the old one. Opening again with all flags, O_TRUNC among
    // them, cuts the old file itself.
    if (isInPlace) return open(name.c_str(), flags, FilePermissions);
    errno = error;
    return -1;
}

// Creates the directory whose path is the first `length` characters of `path`, and all missing
// directories above it.
bool CreateDirectories(const std::wstring& path, size_t length, const wchar_t* caller) {
    const std::wstring wanted = WithForwardSlashes(path.substr(0, length));
    if (CFileIO::IsDirectoryExisting(wanted)) return true;
    for (size_t end = 0; end != std::wstring::npos;) {
        // The search starts behind the previous slash, so the leading one never yields an empty
        // prefix. For "/a/b" the prefixes are "/a" and then, with `end` at npos, the whole path,
        // which ends the loop.
        end = wanted.find(L'/', end + 1);
        const std::wstring prefix = wanted.substr(0, end);
        if (mkdir(NativeName(prefix).c_str(), DirectoryPermissions) == 0) continue;
        const int error = errno;
        // mkdir also fails when the directory is already there, perhaps because another process
        // has just made it. That is no error.
        if (CFileIO::IsDirectoryExisting(prefix)) continue;
        CEnv::GetOutLogInstance()->Print(L"ERROR: %s(path:%s)(%d)\n", caller, prefix.c_str(),
                                         error);
        // Looking up the prefix and logging may have changed errno, so the reason from mkdir is
        // put back.
        errno = error;
        return false;
    }
    return true;
}

// Repeats a system call that may transfer only a part of the bytes, until all are transferred, the
// call returns 0, or it fails. `call` gets the number of bytes transferred so far.
template <class Call> uint32_t Transfer(uint32_t length, Call call) {
    uint32_t done = 0;
    while (done < length) {
        const ssize_t count = call(done);
        // A signal interrupted the call before it transferred anything, so it is repeated at the
        // same place.
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) throw CFileIOException(errno);
        // For a read this is the end of the file. With 6 bytes left and a length of 10, the calls
        // give 6 and then 0, and the result is 6.
        if (count == 0) break;
        done += static_cast<uint32_t>(count);
    }
    return done;
}

// Whether a link has led back to one of the `depth` directories above this one.
bool IsCircle(const std::filesystem::path& directory, int depth) {
    std::error_code error;
    std::filesystem::path above = directory;
    for (; depth > 0; --depth) {
        above = above.parent_path();
        // Compares the directories themselves and not their names, so a link is recognized
        // whatever it is called. If the comparison fails, the directory does not count as a
        // circle.
        if (std::filesystem::equivalent(above, directory, error)) return true;
    }
    return false;
}

}  // namespace

CFileIO::CFileIO(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    // The result is not tested: if a directory is still missing, opening the file fails below and
    // throws.
    if (mode & FILE_OPEN_ALWAYS) CheckCreateParentDirectory(path);
    const std::string name = NativeName(path);
    const int flags = ModeFlags(mode) | AccessFlags(access) | O_CLOEXEC;
    struct stat status;
    // Devices, pipes and missing files are opened directly, since only a regular file can be
    // replaced by an empty one.
    const bool isEmptied =
        flags & O_TRUNC && stat(name.c_str(), &status) == 0 && S_ISREG(status.st_mode);
    m_handle = isEmptied ? OpenEmptied(name, flags) : open(name.c_str(), flags, FilePermissions);
    if (m_handle < 0) throw CFileIOException(errno);
    if (fstat(m_handle, &status) != 0 || S_ISDIR(status.st_mode)) {
        // The destructor does not run when a constructor throws, so the handle must be closed
        // here. The test is needed because a directory can be opened for reading.
        close(m_handle);
        throw CFileIOException(EISDIR);
    }
    platform::log(platform::LogPriority::Verbose, "main",
                  "fileio:open filename %s , handle:%d size: %llu\n", name.c_str(), m_handle,
                  static_cast<unsigned long long>(status.st_size));
}

CFileIO::~CFileIO() {
    // An error of close is not reported. Call Flush first if the content must be on the disk.
    close(m_handle);
}

std::unique_ptr<CFileIO> CFileIO::CreateNew(const std::wstring& path) {
    CheckCreateParentDirectory(path);
    // O_EXCL makes the test for the name and the creation one step, so two callers can never both
    // create the same file.
    const int handle = open(NativeName(path).c_str(),
                            O_RDWR | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, FilePermissions);
    if (handle < 0) throw CFileIOException(errno);
    return std::make_unique<CFileIO>(handle);
}

uint32_t CFileIO::Read(void* buffer, uint32_t length) {
    return Transfer(length, [&](uint32_t done) {
        // The system moves the position after each partial read, so only the buffer advances here.
        // ReadAt must advance the offset as well.
        return read(m_handle, static_cast<char*>(buffer) + done, length - done);
    });
}

uint32_t CFileIO::Write(const void* buffer, uint32_t length) {
    return Transfer(length, [&](uint32_t done) {
        return write(m_handle, static_cast<const char*>(buffer) + done, length - done);
    });
}

uint32_t CFileIO::ReadAt(uint64_t offset, void* buffer, uint32_t length) {
    return Transfer(length, [&](uint32_t done) {
        return pread(m_handle, static_cast<char*>(buffer) + done, length - done,
                     static_cast<off_t>(offset + done));
    });
}

uint32_t CFileIO::WriteAt(uint64_t offset, const void* buffer, uint32_t length) {
    return Transfer(length, [&](uint32_t done) {
        return pwrite(m_handle, static_cast<const char*>(buffer) + done, length - done,
                      static_cast<off_t>(offset + done));
    });
}

uint64_t CFileIO::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    static_assert(SEEK_SET == FILE_SEEK_BEGIN && SEEK_CUR == FILE_SEEK_CURRENT &&
                  SEEK_END == FILE_SEEK_END);
    // An unknown method moves nothing and returns 0, without an exception.
    if (method > FILE_SEEK_END) return 0;
    const off_t position = lseek(m_handle, offset, method);
    if (position < 0) throw CFileIOException(errno);
    return static_cast<uint64_t>(position);
}

uint64_t CFileIO::GetSize() const {
    struct stat status;
    if (fstat(m_handle, &status) != 0) throw CFileIOException(errno);
    return static_cast<uint64_t>(status.st_size);
}

void CFileIO::SetSize(uint64_t size) {
    // Growing fills the new part with zeros. After shrinking, touching mapped pages beyond the new
    // end ends in a bus error.
    if (ftruncate(m_handle, static_cast<off_t>(size)) != 0) throw CFileIOException(errno);
}

void CFileIO::Flush() {
    if (fsync(m_handle) != 0) throw CFileIOException(errno);
}

CFileIO::CStamp CFileIO::GetStamp(const std::wstring& path) {
    struct stat status;
    if (stat(NativeName(path).c_str(), &status) != 0) return {};
    // Device and inode change when another file takes the name; size and time of change reveal
    // writing to the same file.
    return {static_cast<int64_t>(status.st_dev), static_cast<int64_t>(status.st_ino),
            status.st_size, status.st_mtim.tv_sec, status.st_mtim.tv_nsec};
}

bool CFileIO::IsFileExisting(const std::wstring& path) {
    struct stat status;
    return stat(NativeName(path).c_str(), &status) == 0;
}

bool CFileIO::CheckCreateDirectory(const std::wstring& path) {
    return CreateDirectories(path, path.size(), L"CheckCreateDirectory");
}

bool CFileIO::CheckCreateParentDirectory(const std::wstring& path) {
    const size_t end = path.find_last_of(L"/\\");
    // Without a slash the parent is the current directory, and for "/x" it is the root, so nothing
    // needs creating. For "/data/x" `end` is 5 and "/data" is created.
    return end == std::wstring::npos || end == 0 ||
           CreateDirectories(path, end, L"CheckCreateParentDirectory");
}

int CFileIO::DeleteFile(const std::wstring& path) {
    return ErrorOf(unlink(NativeName(path).c_str()));
}

int CFileIO::RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) {
    if (onlyIfEmpty) return ErrorOf(rmdir(NativeName(path).c_str()));
    std::filesystem::path directory = NativeName(path);
    // Removes "/" and "." from the end of the path. With them, a link would be followed, not
    // removed.
    while (directory.has_relative_path() &&
           (!directory.has_filename() || directory.filename() == "."))
        directory = directory.parent_path();
    // Refuses the root, an empty path and "..", which would remove a directory above the one
    // named.
    if (!directory.has_relative_path() || directory.filename() == "..") return EINVAL;
    std::error_code error;
    if (!std::filesystem::is_directory(directory, error)) return error ? error.value() : ENOTDIR;
    // A failure may come after a part of the content has already been removed.
    std::filesystem::remove_all(directory, error);
    return error.value();
}

CFileMapping::CFileMapping(const CFileIO& file, uint64_t offset, uint64_t size, FILE_ACCESS access)
    : m_skipped(static_cast<size_t>(offset % static_cast<uint64_t>(getpagesize()))),
      m_size(static_cast<size_t>(size)) {
    const uint64_t fileSize = file.GetSize();
    // The order of the tests matters: `fileSize - offset` cannot wrap once `offset` is known to be
    // no larger. In a file of 6000 bytes, offset 5000 allows a size of 1000 but not 1001.
    if (size == 0 || size > SIZE_MAX - m_skipped || offset > fileSize || size > fileSize - offset)
        throw CFileIOException(EINVAL);
    const bool isWritten = access & FILE_ACCESS_WRITE;
    // The offset must be a multiple of the page size. With pages of 4096 bytes, offset 5000 gives
    // `m_skipped` 904 and a mapping from 4096; GetData adds the 904 again.
    void* const pages =
        mmap(nullptr, m_skipped + m_size, isWritten ? PROT_READ | PROT_WRITE : PROT_READ,
             isWritten ? MAP_SHARED : MAP_PRIVATE, file.GetHandle(),
             static_cast<off_t>(offset - m_skipped));
    m_pages = static_cast<uint8_t*>(pages);
    if (pages != MAP_FAILED) return;
    const int error = errno;
    platform::log(platform::LogPriority::Debug, "main", "error mmap %d :%s", error,
                  std::strerror(error));
    throw CFileIOException(error);
}

CFileMapping::~CFileMapping() {
    // Unmapping needs the start of the pages and the full length, not the pointer that GetData
    // returns.
    munmap(m_pages, m_skipped + m_size);
}

int FindFiles(const std::wstring& directory,
              const std::function<void(const std::wstring&, const std::wstring&)>& found) {
    namespace fs = std::filesystem;
    std::error_code error;
    const auto options = fs::directory_options::skip_permission_denied |
                         fs::directory_options::follow_directory_symlink;
    const fs::path root = NativeName(directory);
    fs::recursive_directory_iterator entry(root, options, error);
    for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
        if (entry->is_directory(error)) {
            // An entry directly in the root has depth 0 but one directory above it, hence the 1.
            // If "r/a/link" leads back to "r", its depth is 1, and the second step upwards finds
            // "r".
            if (IsCircle(entry->path(), entry.depth() + 1)) entry.disable_recursion_pending();
            continue;
        }
        // Works on the text alone and does not resolve links: "/data/sub/x" under "/data" gives
        // "sub/x", reported as "/sub/x".
        const std::string path = entry->path().lexically_relative(root).string();
        found(L'/' + PFSX::CStringHelper::String2Wstring(path),
              PFSX::CStringHelper::String2Wstring(entry->path().string()));
    }
    // An error ends the walk early; files found before it have already been reported.
    return error.value();
}

}  // namespace PFS
