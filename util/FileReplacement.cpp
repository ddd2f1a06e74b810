#include "util/FileReplacement.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <ctime>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// A new file has the name of the old one, followed by this mark and a number, until it is complete.
// Its writer holds a lock on it, which ends with the writer's process. So an unlocked file counts
// as abandoned.
constexpr const char* UnfinishedMark = ".unfinished-";

// Follows symbolic links from `path` to the file itself, and returns its path. The file need not
// exist.
std::string FollowLinks(fs::path path) {
    constexpr int MostLinks = 40;  // as many as the system follows
    std::error_code error;
    for (int links = 0; links < MostLinks; ++links) {
        const fs::path next = fs::read_symlink(path, error);
        if (error) break;
        path = path.parent_path() / next;
    }
    return path.string();
}

fs::path DirectoryOf(const fs::path& path) {
    return path.has_parent_path() ? path.parent_path() : ".";
}

bool BearsName(int file, const char* name) {
    struct stat opened, named;
    return fstat(file, &opened) == 0 && lstat(name, &named) == 0 && opened.st_dev == named.st_dev &&
           opened.st_ino == named.st_ino;
}

void RemoveIfAbandoned(const char* name) {
    const int file = open(name, O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) return;
    if (flock(file, LOCK_EX | LOCK_NB) == 0 && BearsName(file, name)) unlink(name);
    close(file);
}

void RemoveAbandoned(const fs::path& target) {
    const std::string beginning = target.filename().string() + UnfinishedMark;
    std::error_code error;
    fs::directory_iterator entry(DirectoryOf(target), error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error))
        if (entry->path().filename().string().compare(0, beginning.size(), beginning) == 0)
            RemoveIfAbandoned(entry->path().c_str());
}

int OpenUnfinished(const std::string& target, int access, std::string& name) {
    static std::atomic<uint32_t> counter{static_cast<uint32_t>(std::time(nullptr))};
    for (;;) {
        const std::string fresh = target + UnfinishedMark + std::to_string(counter++);
        const int file = open(fresh.c_str(), access | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
        if (file < 0 && errno == EEXIST) continue;
        if (file < 0) return file;
        flock(file, LOCK_EX);
        if (BearsName(file, fresh.c_str())) {
            name = fresh;
            return file;
        }
        close(file);  // another writer took it for abandoned and removed it before it was locked
    }
}

// Gives the new file the owner, group and permissions of the old one. A process that may not change
// the owner changes only the group, if it may do that.
void TakeOver(int file, const struct stat& old) {
    static_cast<void>(fchown(file, old.st_uid, old.st_gid) == 0 ||
                      fchown(file, static_cast<uid_t>(-1), old.st_gid) == 0);
    fchmod(file, old.st_mode & 0777);
}

// Whether the error means that no new file can take the place of the old one, although the old one
// may be written. Possible reasons: the directory is protected, the old file is a mount point, or
// its name leaves no room for a longer one.
bool MustStayInPlace(int error) {
    return error == EACCES || error == EPERM || error == EBUSY || error == ENAMETOOLONG;
}

int OpenElsewhere() {
    std::FILE* const file = std::tmpfile();
    if (!file) return -1;
    const int copy = fcntl(fileno(file), F_DUPFD_CLOEXEC, 0);
    std::fclose(file);
    return copy;
}

// Overwrites the old file first, and shortens it last. So its disk space stays reserved for the
// copy, even on a full disk.
bool CopyInto(const std::string& target, int source) {
    const int file = open(target.c_str(), O_WRONLY | O_CLOEXEC);
    if (file < 0) return false;
    constexpr size_t Piece = 1 << 20;
    off_t done = 0;
    ssize_t count = 1;
    while (count > 0 || (count < 0 && errno == EINTR)) count = sendfile(file, source, &done, Piece);
    const bool isCopied = count == 0 && ftruncate(file, done) == 0 && fsync(file) == 0;
    const int error = errno;
    close(file);
    errno = error;
    return isCopied;
}

}  // namespace

int FileReplacement::Open(const std::string& path, int access, Otherwise otherwise) {
    GiveUp();
    m_mayStayInPlace = otherwise == Otherwise::WriteInPlace;
    m_target = FollowLinks(path);
    struct stat old;
    const bool isThere = stat(m_target.c_str(), &old) == 0;
    if (isThere ? ::access(m_target.c_str(), W_OK) != 0 : errno != ENOENT) return -1;
    if (isThere && !S_ISREG(old.st_mode)) {
        errno = S_ISDIR(old.st_mode) ? EISDIR : EINVAL;
        return -1;
    }
    RemoveAbandoned(m_target);
    const int file = OpenUnfinished(m_target, access, m_name);
    if (file >= 0 && isThere) TakeOver(file, old);
    if (file >= 0 || !isThere || !m_mayStayInPlace || !MustStayInPlace(errno)) return file;
    m_isInPlace = true;
    return m_elsewhere = OpenElsewhere();
}

bool FileReplacement::Replace() {
    if (m_isInPlace) return CopyInto(m_target, m_elsewhere);
    if (rename(m_name.c_str(), m_target.c_str()) == 0) {
        m_name.clear();
        return true;
    }
    if (!m_mayStayInPlace || !MustStayInPlace(errno)) return false;
    m_isInPlace = true;
    const int source = open(m_name.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isCopied = source >= 0 && CopyInto(m_target, source);
    if (source >= 0) close(source);
    return isCopied;
}

void FileReplacement::GiveUp() {
    if (!m_name.empty()) unlink(m_name.c_str());
    m_name.clear();
    m_isInPlace = false;
}

WritersTurn::WritersTurn(const std::string& path)
    : m_directory(open(DirectoryOf(FollowLinks(path)).c_str(), O_RDONLY | O_CLOEXEC)) {
    flock(m_directory, LOCK_EX);
}

WritersTurn::~WritersTurn() {
    if (m_directory >= 0) close(m_directory);
}
