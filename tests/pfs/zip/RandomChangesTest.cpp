// Makes random changes to a directory and to a package, with commits and new mounts in between, and
// compares the files with those in a plain map.
#include <gtest/gtest.h>

#include <random>

#include "tests/pfs/Sandbox.h"

namespace PFS {
namespace {

// Runs each change both on the mounted files and on a map, for the file system type given as
// parameter. The random choices come from one generator, so adding or moving a call of Pick
// changes what follows for every seed.
class RandomChanges : public Sandbox, public testing::WithParamInterface<FS_TYPE> {
protected:
    // Returns 0 to count - 1; count must not be zero.
    size_t Pick(size_t count) { return m_random() % count; }
    std::wstring Name() {
        // "da" begins like the folder "d" without lying in it, and "d/e/a" lies one folder deeper
        // than "d/a".
        static const wchar_t* const Names[] = {L"a", L"b", L"d/a", L"d/e/a", L"da", L".a"};
        return std::wstring(L"/m/") + Names[Pick(std::size(Names))];
    }
    // Returns random content: sometimes none, sometimes more than 100,000 bytes.
    std::string Content() {
        // Up to 3 times 49 bytes in four of five cases, otherwise up to 3 times 49,999.
        std::string content(Pick(4) * Pick(Pick(5) ? 50 : 50000), 'x');
        for (char& letter : content)
            if (Pick(2)) letter = static_cast<char>(Pick(256));
        return content;
    }

    void Remount() {
        // The result is not checked, since nothing is mounted yet at the first call.
        CEnv::Unmount(L"/m", true);
        ASSERT_TRUE(Mount(L"/m", Native("files"), MOUNT_WRITABLE, GetParam()));
    }

    void WriteInside(const std::wstring& name, std::string& known) {
        CFile file;
        ASSERT_TRUE(file.Open(name, FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE));
        // Half the time this is the start; otherwise it may be any place up to the end, where
        // writing appends.
        const size_t place = Pick(2) * Pick(known.size() + 1);
        const std::string text = Content();
        if (place > 0) {
            ASSERT_EQ(file.Seek(static_cast<int64_t>(place), FILE_SEEK_BEGIN), place);
        }
        ASSERT_EQ(file.Write(text.data(), static_cast<uint32_t>(text.size())), text.size());
        // Writing inside a file does not shorten it. With 10 known bytes, 3 bytes written at place
        // 2 leave 10; SetEnd then cuts the file to 5.
        known.resize(std::max(known.size(), place + text.size()));
        known.replace(place, text.size(), text);
        if (Pick(2)) return;
        ASSERT_TRUE(file.SetEnd());
        known.resize(place + text.size());
    }

    std::mt19937 m_random;
};

TEST_P(RandomChanges, KeepWhatAMapKeeps) {
    for (unsigned seed = 0; seed < 8; ++seed) {
        SCOPED_TRACE(seed);
        m_random.seed(seed);
        std::map<std::wstring, std::string> files;
        Remount();
        // A failed ASSERT in a helper leaves just that helper, so the loop has to ask for it.
        for (int step = 0; step < 60 && !HasFatalFailure(); ++step) {
            const std::wstring name = Name();
            const bool isKnown = files.count(name) > 0;
            const size_t change = Pick(10);
            if (change < 4) {
                ASSERT_TRUE(Write(name, files[name] = Content()));
            } else if (change < 6) {
                if (isKnown) WriteInside(name, files[name]);
            } else if (change < 7) {
                EXPECT_EQ(CEnv::RemoveFile(name), isKnown);
                files.erase(name);
            } else if (change < 8) {
                const std::wstring copy = Name();
                // The copy may already exist or even be the file itself; copying must succeed all
                // the same.
                EXPECT_EQ(CEnv::FileCopy(name, copy, false), isKnown);
                if (isKnown) files[copy] = std::string(files[name]);
            } else if (change < 9) {
                EXPECT_TRUE(CEnv::Commit(L"/m"));
            } else {
                Remount();
            }
        }
        for (const auto& [name, content] : files) EXPECT_EQ(Read(name), content);
        Remount();
        for (const auto& [name, content] : files) {
            EXPECT_EQ(Read(name), content);
            // The files outlast a mount, while the next seed starts with an empty map.
            EXPECT_TRUE(CEnv::RemoveFile(name));
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, RandomChanges, testing::Values(FS_NATIVE, FS_ZIP));

}  // namespace
}  // namespace PFS
