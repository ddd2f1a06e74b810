// Changes files so that a failure, a killed process or another writer does not leave a damaged
// file. Only Otherwise::WriteInPlace takes that risk.
#pragma once

#include <string>

// A new file that replaces another one once it is complete. Until then the old file stays as it
// was. The new file usually lies beside the old one, under a name of its own, so several writers do
// not disturb each other: the file of the last one remains. If a writer is killed, the next writer
// removes its unfinished file.
class FileReplacement {
public:
    // What Open() does when the directory allows no new file, although the old one may be written.
    // WriteInPlace makes the new file elsewhere, and Replace() copies its content into the old one.
    // If the disk is full or the process is killed during the copy, the old file may hold a mixture
    // of old and new content. If the copy makes the file shorter, programs that have mapped it may
    // crash.
    enum class Otherwise { Fail, WriteInPlace };

    FileReplacement() = default;
    ~FileReplacement() { GiveUp(); }
    FileReplacement(const FileReplacement&) = delete;
    FileReplacement& operator=(const FileReplacement&) = delete;

    // Opens the new file with the given access, such as O_RDWR; the caller closes it. Follows
    // symbolic links. Takes over the permissions of the old file, and its owner if that is allowed.
    // Returns -1 and sets errno when the new file cannot be made, or the old one may not be
    // written.
    int Open(const std::string& path, int access, Otherwise otherwise = Otherwise::Fail);
    // Puts the new file in the place of the old one. Call fsync() on it first. Returns false and
    // sets errno on failure.
    bool Replace();
    // Removes the new file, unless it has replaced the old one. Call this before you close the
    // file.
    void GiveUp();
    // The path of the new file; empty when there is no new file beside the old one.
    const std::string& GetName() const { return m_name; }
    // After Replace(): whether it had to copy the content into the old file, instead of putting the
    // new file in its place.
    bool IsInPlace() const { return m_isInPlace; }

private:
    std::string m_target;
    std::string m_name;    // path of the new file beside the old one; empty when there is none
    int m_elsewhere = -1;  // new file in the system's temporary directory; the caller closes it
    bool m_mayStayInPlace = false;
    bool m_isInPlace = false;
};

// Locks the directory of a file while the object lives. Meanwhile, another writer that creates a
// WritersTurn for the same directory waits. If the directory cannot be opened, nothing is locked.
class WritersTurn {
public:
    explicit WritersTurn(const std::string& path);
    ~WritersTurn();
    WritersTurn(const WritersTurn&) = delete;
    WritersTurn& operator=(const WritersTurn&) = delete;

private:
    const int m_directory;
};
