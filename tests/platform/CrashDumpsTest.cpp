// Tests crash dumps in child processes.
#include "platform/CrashDumps.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

// Forking gives the setting a process of its own, so whatever writeCrashDumps installs ends with
// the child and does not reach the other tests.
TEST(CrashDumps, WithoutADirectoryTheProgramGoesOn) {
    const pid_t child = fork();
    if (child == 0) {
        writeCrashDumps("");
        _exit(0);
    }
    // A status of -1 makes the test fail if waitpid itself fails, since 0 is expected.
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST(CrashDumps, ACrashLeavesADumpThatTheToolsRead) {
    const TemporaryFolder folder;
    const fs::path& directory = folder.path;

    const pid_t child = fork();
    if (child == 0) {
        std::freopen("/dev/null", "w", stdout);
        writeCrashDumps(directory);
        raise(SIGSEGV);
        // Reached only if the signal does not end the process. The child then exits normally and
        // WIFSIGNALED is false.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status)) << "a crash stays a crash";

    // This has to be an ASSERT, because the next line reads the first entry, which an empty folder
    // does not have.
    ASSERT_EQ(std::distance(fs::directory_iterator(directory), {}), 1);
    const fs::path dump = fs::directory_iterator(directory)->path();
    const std::string stacks =
        outputOf("'" SOURCE_DIR "/.deps/breakpad/bin/linux-x64/minidump_stackwalk' '" +
                 dump.string() + "' 2>/dev/null");
    EXPECT_NE(stacks.find("Crash reason:  SIGSEGV"), std::string::npos) << stacks.substr(0, 500);
    EXPECT_NE(stacks.find("test_platform"), std::string::npos);
}

}  // namespace
}  // namespace platform
