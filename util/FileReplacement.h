// Changing files so that neither a failure, a killed process nor another writer costs what was
// there before.
#pragma once

#include <string>

// A new file that takes the place of another when it is whole; until then the old one stays as it
// was. It lies beside the old one, under a name of its own, so that several writers never meet; of
// theirs the last stays. What a killed writer leaves there, the next one removes.
class FileReplacement {
public:
    // Where the directory takes no new file, though the old one may be written. In place, the new
    // one is made elsewhere and its content written into the old one at the end: a full disk or a
    // kill may leave some of both, and who has the old one mapped ends when it becomes shorter.
    enum class Otherwise { Fail, WriteInPlace };

    FileReplacement() = default;
    ~FileReplacement() { GiveUp(); }
    FileReplacement(const FileReplacement&) = delete;
    FileReplacement& operator=(const FileReplacement&) = delete;

    // Opens the new file with O_RDWR or the like; the caller closes it. Links are followed, and it
    // has the owner and the rights of the old one. -1 and errno when it cannot be made, or when the
    // old one may not be written.
    int Open(const std::string& path, int access, Otherwise otherwise = Otherwise::Fail);
    bool Replace();  // false and errno on failure; the content is on the disk before
    void GiveUp();   // before the file is closed; does nothing to one that has taken its place
    const std::string& GetName() const { return m_name; }  // empty for one that is made elsewhere
    bool IsInPlace() const { return m_isInPlace; }  // Replace() writes, or wrote, into the old file

private:
    std::string m_target;
    std::string m_name;    // empty when there is no new file
    int m_elsewhere = -1;  // the caller's
    bool m_mayStayInPlace = false;
    bool m_isInPlace = false;
};

// While it lives, other processes wait for their turn with the file and with those beside it.
class WritersTurn {
public:
    explicit WritersTurn(const std::string& path);
    ~WritersTurn();
    WritersTurn(const WritersTurn&) = delete;
    WritersTurn& operator=(const WritersTurn&) = delete;

private:
    const int m_directory;
};
