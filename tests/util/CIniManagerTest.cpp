/*
 * Runs CIniManager against a real file in a directory of its own and compares the file's text,
 * mode, owner and inode after different kinds of write. The fixture registers a Java answer that
 * names this directory, so the settings land in file_ whatever name the constructor of ini_ gets.
 * Tests put text in with SetContent, change it through ini_, and look at the outcome either raw
 * with Content or through the manager with Read. Some tests fork, so that a second process or
 * another user works on the same file.
 */
#include "util/CIniManager.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "platform/DesktopJava.h"
#include "tests/util/Interruption.h"

namespace {

class IniManager : public ::testing::Test {
protected:
    IniManager() {
        std::filesystem::remove_all(directory_);
        std::filesystem::create_directory(directory_);
        java_.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                  [this] { return directory_; });
    }
    ~IniManager() override { std::filesystem::remove_all(directory_); }

    std::string Content() const {
        std::ostringstream text;
        text << std::ifstream(file_).rdbuf();
        return text.str();
    }
    void SetContent(const std::string& text) const { std::ofstream(file_) << text; }
    // Appends "?" when the lookup fails, so that one string shows both the result and what became
    // of the output value: "unchanged?" means it was not touched, as with a missing file, and "?"
    // alone that it was emptied, as with a missing name.
    std::string Read(const std::string& section, const std::string& name) {
        std::string value = "unchanged";
        return ini_.GetValueByName(section, name, value) ? value : value + "?";
    }

    // The process id keeps test processes that run side by side apart. file_ is built from this
    // field, so it has to be declared after it.
    const std::string directory_ = ::testing::TempDir() + "ini" + std::to_string(getpid());
    const std::string file_ = directory_ + "/LastServerAccount.ini";
    platform::DesktopJava java_;
    CIniManager ini_{"ignored.ini"};
};

TEST_F(IniManager, NewValuesComeFirstInTheirSection) {
    EXPECT_EQ(Read("Account", "LastAccount"), "unchanged?");
    EXPECT_TRUE(ini_.WriteValueByName("Account", "LastAccount", "abc"));
    EXPECT_EQ(Content(), "[Account]\nLastAccount=abc\n");
    ini_.WriteValueByName("Account", "LastPassword", "p");
    ini_.WriteValueByName("Account", "LastAccount", "x=y");
    ini_.WriteValueByName(L"Server", L"server", L"\u5251");
    // A rewritten name moves to the front: LastPassword stood before LastAccount until the third
    // write. A new section goes to the end of the file. The first "=" ends the name, so "x=y" is
    // kept as a whole value.
    EXPECT_EQ(Content(), "[Account]\nLastAccount=x=y\nLastPassword=p\n[Server]\nserver=\u5251\n");
    EXPECT_EQ(Read("Account", "LastAccount"), "x=y");
    EXPECT_EQ(Read("Account", "server"), "?");
    std::wstring wide;
    EXPECT_TRUE(ini_.GetValueByName(L"Server", L"server", wide));
    EXPECT_EQ(wide, L"\u5251");

    struct stat status;
    ASSERT_EQ(stat(file_.c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
}

TEST_F(IniManager, NamesAndSectionsMatchWhole) {
    // Last is also a part of OldLast and LastAccount, and "[A]" occurs inside a value, so a plain
    // search for the text would hit the wrong place. The write drops the empty line, while the
    // other lines keep their order.
    SetContent("[A]\nOldLast=1\nLastAccount=2\n\n[AB]\nLast=3\nnote=[A]x\nLast2=4\n");
    EXPECT_EQ(Read("A", "Last"), "?");
    EXPECT_EQ(Read("AB", "Last2"), "4");
    EXPECT_TRUE(ini_.WriteValueByName("A", "Last", "5"));
    EXPECT_EQ(Content(),
              "[A]\nLast=5\nOldLast=1\nLastAccount=2\n[AB]\nLast=3\nnote=[A]x\nLast2=4\n");
}

TEST_F(IniManager, KeepsEveryLineAndRefusesWhatIsNoLine) {
    std::string text = "[A]\n";
    for (int i = 0; i < 500; ++i) text += "n" + std::to_string(i) + "=v\n";
    SetContent(text);
    EXPECT_TRUE(ini_.WriteValueByName("B", "x", "1"));
    EXPECT_EQ(Content(), text + "[B]\nx=1\n");
    // Each of these would read back as something else: the line break would start another section,
    // "[x=1]" would look like a section's head, and "x=y=1" would be the name x with the value
    // "y=1".
    EXPECT_FALSE(ini_.WriteValueByName("B", "x", "1\n[A]\nn0=w"));
    EXPECT_FALSE(ini_.WriteValueByName("B", "[x", "1]"));
    EXPECT_FALSE(ini_.WriteValueByName("B", "x=y", "1"));
    EXPECT_EQ(Content(), text + "[B]\nx=1\n");
}

TEST_F(IniManager, AFailedWriteIsReportedAndLeavesTheFile) {
    SetContent("[A]\nx=1\n");
    ::testing::internal::CaptureStderr();
    // The comma operator keeps the temporary FullDisk alive until the whole expression is done, so
    // the limit of 1000 bytes covers the write and is lifted again before the next statement.
    EXPECT_FALSE((FullDisk(1000), ini_.WriteValueByName("A", "x", std::string(2000, '2'))));
    EXPECT_EQ(::testing::internal::GetCapturedStderr(),
              "W/main: the setting A/x is not saved: File too large\n");
    EXPECT_EQ(Read("A", "x"), "1");
    // A single entry in the directory means that the failed write left no second file behind.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(directory_), {}), 1);
}

TEST_F(IniManager, AnotherUsersFileStaysHisAndIsNotWrittenAgainstItsRights) {
    constexpr uid_t Other = 65534;
    SetContent("[A]\nx=1\n");
    // Everyone may create and replace files in the directory, so only the rights of the file
    // itself can keep the child from writing.
    std::filesystem::permissions(directory_, std::filesystem::perms::all);
    std::filesystem::permissions(file_, std::filesystem::perms(0444));
    if (chown(file_.c_str(), Other, Other) != 0) GTEST_SKIP() << "only root gives files away";
    const pid_t child = fork();
    // A changed user can't be changed back, so the attempt runs in a child whose exit code carries
    // the outcome. _exit ends the child here; otherwise it would go on to the fixture's destructor
    // and delete the directory under the parent.
    if (child == 0) _exit(setuid(Other) == 0 && !ini_.WriteValueByName("A", "x", "2") ? 0 : 1);
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Content(), "[A]\nx=1\n");

    // Root is not bound by the file's mode, so this write succeeds, and the owner and the mode
    // must survive it.
    EXPECT_TRUE(ini_.WriteValueByName("A", "x", "3"));
    struct stat status;
    ASSERT_EQ(stat(file_.c_str(), &status), 0);
    EXPECT_EQ(status.st_uid, Other);
    EXPECT_EQ(status.st_mode & 0777, 0444u);
}

TEST_F(IniManager, APlayersFileInAFolderOfOthersIsWritten) {
    constexpr uid_t Player = 65534;
    // The old value is much longer than the new one, so a write in place that didn't shorten the
    // file would leave old bytes after "x=2".
    SetContent("[A]\nx=" + std::string(1000, '1') + "\n");
    if (chown(file_.c_str(), Player, Player) != 0) GTEST_SKIP() << "only root gives files away";
    // The player owns the file but can't create another one beside it, so a write that depends on
    // a new file in this directory would fail.
    std::filesystem::permissions(directory_, std::filesystem::perms(0755));
    const pid_t child = fork();
    if (child == 0) _exit(setuid(Player) == 0 && ini_.WriteValueByName("A", "x", "2") ? 0 : 1);
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Content(), "[A]\nx=2\n");
}

TEST_F(IniManager, WhatIsThereAlreadyIsNotWrittenAgain) {
    EXPECT_TRUE(ini_.WriteValueByName("A", "x", "1"));
    struct stat before, after;
    ASSERT_EQ(stat(file_.c_str(), &before), 0);
    EXPECT_TRUE(ini_.WriteValueByName("A", "x", "1"));
    ASSERT_EQ(stat(file_.c_str(), &after), 0);
    // Replacing the file by a new one would change its inode number.
    EXPECT_EQ(after.st_ino, before.st_ino);
}

TEST_F(IniManager, AFileThatCannotBeReadIsNotReplaced) {
    // This link can be opened, but reading from its start fails. If that passed for an empty file,
    // the write would put a new file in the link's place.
    std::filesystem::create_symlink("/proc/self/mem", file_);
    EXPECT_FALSE(ini_.WriteValueByName("A", "x", "1"));
    EXPECT_TRUE(std::filesystem::is_symlink(file_));
}

TEST_F(IniManager, TwoProcessesLoseNothingOfEachOther) {
    constexpr int Count = 20;
    // The child inherits directory_ as computed before the fork, so both processes write the same
    // file. If one of them wrote back a state it had read before the other's last write, that
    // entry would be lost and fewer than 40 lines with "=" would remain.
    const pid_t child = fork();
    for (int i = 0; i < Count; ++i)
        ini_.WriteValueByName(child == 0 ? "Child" : "Parent", std::to_string(i), "x");
    if (child == 0) _exit(0);
    waitpid(child, nullptr, 0);
    const std::string content = Content();
    EXPECT_EQ(std::count(content.begin(), content.end(), '='), 2 * Count);
}

}  // namespace
