// Tests binary records, and reading files directly and in the background.
#include <gmock/gmock.h>

#include <thread>

#include "engine/core/FileHelpers.h"
#include "engine/core/FileIOManager.h"
#include "engine/core/PObject.h"
#include "engine/core/Types.h"
#include "platform/Clock.h"
#include "platform/Flaws.h"
#include "tests/engine/ResourceRoot.h"
#include "tests/pfs/Sandbox.h"

namespace Vendrake {
namespace {

// Checks that a record survives the way into bytes and back, that damaged bytes are refused, and
// that files arrive whole from packages, native files and the background thread. A Route with its
// list of Stop is compared with the fixed bytes of RouteFile, which other tests cut, alter or
// store as a file. FileIOTest mounts a few files and adds tasks that report into one shared text.
// These tasks execute on a thread of the FileIOManager but complete within OnUpdate on the main
// thread, so the text and its count need no lock.
struct Stop {
    uint8_t kind = 0;
    CPOINT place;
    template <class Archive> void fields(Archive& a) { a(kind, place); }
};

struct Route : PObject {
    std::wstring name;
    float length = 0;
    std::vector<Stop> stops;

    // The bytes carry no names or types, so unmarshal must read the fields in exactly this order.
    void marshal(XOStream& to) const override { to << name << length << stops; }
    void unmarshal(const XIStream& from) override { from >> name >> length >> stops; }
};

// The name has 2 units of 2 bytes each, and f8 8b is U+8BF8 with its low byte first. One stop
// follows the length 1.0: a byte for its kind, then 1 and -1 in 4 bytes each, without padding. The
// size 4+4+4+4+9 = 25 must be given, because the text would otherwise end at its first zero byte.
const std::string RouteFile(
    "\2\0\0\0a\0\xf8\x8b"  // the name
    "\0\0\x80\x3f"         // the length
    "\1\0\0\0\7\1\0\0\0\xff\xff\xff\xff",
    25);

std::string text(const XBuffer& bytes) {
    return {bytes.constbegin(), bytes.constend()};
}

TEST(PObject, RecordsAreLittleEndianWithCountedTextsAndLists) {
    Route route;
    route.name = L"a\u8bf8";
    route.length = 1;
    route.stops = {{7, {1, -1}}};
    XBuffer written;
    ASSERT_TRUE(route.SaveToMem(written));
    EXPECT_EQ(text(written), RouteFile);

    Route read;
    ASSERT_TRUE(read.LoadFromMem(written));
    EXPECT_EQ(read.name, route.name);
    EXPECT_EQ(read.length, 1);
    ASSERT_EQ(read.stops.size(), 1u);
    EXPECT_EQ(read.stops[0].place, (CPOINT{1, -1}));
}

TEST(PObject, RefusesWhatTheBytesCannotHold) {
    // Each cut from 0 to 24 bytes must fail, even one that falls exactly between two fields.
    for (size_t length = 0; length < RouteFile.size(); ++length)
        EXPECT_FALSE(Route().LoadFromMem(RouteFile.data(), length)) << length;
    // First changes the length of the name, so that its size in bytes overflows 32 bits. Then
    // changes the number of stops to far more than the file holds.
    for (const auto& [at, count] : {std::pair(0, "\1\0\0\x80"), {12, "\xff\xff\xff\xff"}}) {
        std::string broken = RouteFile;
        // The count 0x80000001 times 2 bytes is 0x100000002, which is only 2 in 32 bits and would
        // seem to fit. Offset 12 is the number of stops, after 8 bytes of name and 4 of length.
        broken.replace(at, 4, count, 4);
        EXPECT_FALSE(Route().LoadFromMem(broken.data(), broken.size())) << at;
    }
}

TEST(PObject, IsSavedToAnOpenFileAndReadFromItsBeginning) {
    Route route;
    route.length = 2.5f;
    // The stops take 9000 bytes, and the different last one shows that the end of the list arrives
    // too.
    route.stops.assign(1000, {7, {1, -1}});
    route.stops.back() = {9, {3, 4}};
    std::FILE* const file = std::tmpfile();
    ASSERT_TRUE(file);
    EXPECT_TRUE(route.Save(file));
    Route read;
    EXPECT_FALSE(read.Load(static_cast<std::FILE*>(nullptr)));
    // Nothing rewinds the file after Save, so Load itself has to go back to the beginning.
    EXPECT_TRUE(read.Load(file));
    std::fclose(file);
    EXPECT_EQ(read.length, 2.5f);
    ASSERT_EQ(read.stops.size(), 1000u);
    EXPECT_EQ(read.stops.back().place, (CPOINT{3, 4}));
}

TEST(PObject, IsReadFromTheDocumentDirectory) {
    const ResourceRoot root;
    root.write("saved/route", RouteFile);
    Route read;
    EXPECT_TRUE(read.LoadFromNativePath(L"saved/route"));
    EXPECT_EQ(read.stops.size(), 1u);
    EXPECT_FALSE(read.LoadFromNativePath(L"saved/none"));
    // On Linux a directory can be opened for reading and only the read fails, so a successful open
    // is not enough.
    EXPECT_FALSE(read.LoadFromNativePath(L"saved")) << "a directory";
}

TEST(XBuffer, WhatIsInsertedStaysOutOfItsCopies) {
    XBuffer buffer;
    buffer.insert(buffer.constend(), "ad", 2);
    const XBuffer copy = buffer;
    // The copy already exists here, so an insertion into storage shared by both would show up in
    // it.
    buffer.insert(buffer.constbegin() + 1, "bc", 2);
    EXPECT_EQ(text(buffer), "abcd");
    EXPECT_EQ(text(copy), "ad");
}

TEST(FileHelpers, PathsAreRewritten) {
    // The new text contains the pattern, so the search must continue behind it or it would never
    // end.
    EXPECT_EQ(replace(L"a.a", L"a", L"aa"), L"aa.aa");
    EXPECT_EQ(replace(L"a", L"", L"b"), L"a");
    for (const auto& [given, path] : {std::pair(L"3d\\a\\b", L"/3d/a/b"),
                                      {L"Effect", L"/3d/Effect"},
                                      {L"sHader", L"/config/sHader"},
                                      {L"sound", L"/sound"},
                                      {L"s", L""},
                                      {L"", L""},
                                      {L"x", L""}})
        EXPECT_EQ(FileIOManager::Translate3DPathToVKPath(given), path);
}

class FileIOTest : public PFS::Sandbox {
protected:
    struct Read : FileIOManager::AsyncReadTask {
        Read(FileIOTest& test, const std::wstring& path, int priority = 0)
            : AsyncReadTask(path, priority), test(test) {}
        void Execute() override {
            // The background thread waits here while a test holds the gate, so tasks can be added
            // and cancelled before one is read.
            const std::lock_guard hold(test.gate);
            AsyncReadTask::Execute();
        }
        void OnReady() override { done(text(buffer_)); }
        void OnDiscard() override { done("discarded"); }
        void done(const std::string& what) {
            EXPECT_EQ(std::this_thread::get_id(), test.mainThread);
            test.heard += what + ' ';
            ++test.count;
        }
        FileIOTest& test;
    };

    FileIOTest() {
        WriteDisk("a", "first");
        WriteDisk("b", "second");
        WriteDisk("empty", "");
        Mount(L"/test", Native());
    }
    auto read(const std::wstring& path, int priority = 0) {
        auto task = std::make_shared<Read>(*this, path, priority);
        EXPECT_TRUE(files.AsyncReadFile(task));
        return task;
    }
    // This loops until enough tasks have completed, so they must have been added and the gate must
    // be open, or it never returns.
    std::string wait(int expected) {
        while (count < expected) files.OnUpdate();
        return heard;
    }

    const std::thread::id mainThread = std::this_thread::get_id();
    std::mutex gate;
    std::string heard;
    int count = 0;
    // Declared last and so destroyed first, while the gate and the other members that its tasks
    // refer to still exist.
    FileIOManager files;
};

TEST_F(FileIOTest, MissingAndEmptyFilesLeaveTheBufferAsItIs) {
    XBuffer buffer;
    ASSERT_TRUE(FileIOManager::GetFileImage(L"/test/a", buffer));
    platform::FlawWatcher flaws;
    EXPECT_FALSE(FileIOManager::GetFileImage(L"/test/empty", buffer));
    EXPECT_EQ(flaws.take().at(0).text, "the file /test/empty is damaged");
    // The buffer was filled by a successful read before, so a failing read that cleared it would
    // be noticed.
    EXPECT_FALSE(FileIOManager::GetFileImage(L"/test/none", buffer));
    EXPECT_EQ(text(buffer), "first");
}

TEST_F(FileIOTest, RecordsAreReadFromPackages) {
    WriteDisk("route", RouteFile);
    // Without its first byte the count of the name reads as 0x61000000, far more than the 24 bytes
    // hold.
    WriteDisk("damaged", RouteFile.substr(1));
    Route one, other;
    EXPECT_TRUE(one.Load(L"/test/route"));
    EXPECT_TRUE(FileIOManager::LoadPObject(L"/test/route", other));
    for (const Route& route : {one, other}) EXPECT_EQ(route.stops.size(), 1u);
    EXPECT_FALSE(one.Load(L"/test/none"));
    EXPECT_FALSE(one.Load(L"/test/damaged"));
    platform::FlawWatcher flaws;
    for (const wchar_t* path : {L"/test/none", L"/test/damaged"})
        EXPECT_FALSE(FileIOManager::LoadPObject(path, other));
    std::string told;
    for (const platform::Flaw& flaw : flaws.take()) told += flaw.text + "; ";
    EXPECT_EQ(told, "there is no file /test/none; the file /test/damaged is damaged; ");
}

TEST_F(FileIOTest, ARunOfBytesIsReadWholeOrFails) {
    std::string content(20'000, 'x');
    // The different last byte shows that the read did not stop early or repeat an earlier part.
    content.back() = 'y';
    WriteDisk("long", content);
    PFS::CFile file;
    ASSERT_TRUE(file.Open(L"/test/long", PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ));
    std::string read(content.size(), 0);
    EXPECT_TRUE(FRead(&file, read.data(), read.size()));
    EXPECT_EQ(read, content);
    EXPECT_FALSE(FRead(&file, read.data(), 1)) << "at its end";
    EXPECT_FALSE(FWrite(&file, "z", 1)) << "opened for reading";

    std::FILE* const native = std::fopen((root / "long").c_str(), "rb");
    read.assign(content.size(), 0);
    EXPECT_TRUE(FRead(native, read.data(), read.size()));
    EXPECT_EQ(read, content);
    EXPECT_FALSE(FRead(native, read.data(), 1)) << "at its end";
    EXPECT_TRUE(FRead(native, read.data(), 0));
    EXPECT_FALSE(FWrite(native, "z", 1)) << "opened for reading";
    std::fclose(native);
}

TEST_F(FileIOTest, ReadsInTheBackgroundByPriorityAndCompletesOnTheMainThread) {
    std::unique_lock hold(gate);
    // Waiting tasks run in the order 2, 2, 0, 7: the default 0 comes between 2 and 7, and equal
    // priorities keep the order in which they were added.
    read(L"/test/none");
    read(L"/test/a", 7);
    const auto cancelled = read(L"/test/a", 2);
    read(L"/test/b", 2);
    files.OnUpdate();
    EXPECT_EQ(heard, "") << "nothing is read yet";
    cancelled->Cancel();
    // The thread cannot pass the gate before this, so waiting earlier would never end.
    hold.unlock();
    // The missing file adds only a space. The space comes first if the thread had begun to read
    // this file before the tasks of priority 2 were added, and otherwise after these tasks.
    const std::string all = wait(4);
    EXPECT_TRUE(all == " discarded second first " || all == "discarded second  first ") << all;
}

TEST_F(FileIOTest, SpreadsUploadsOverFrames) {
    platform::ManualClock clock;  // it stands still, so no frame ends early on a slow machine
    struct Upload : Read {
        Upload(FileIOTest& test, size_t size) : Read(test, L"/test/a"), size(size) {}
        size_t GetUpload() const override { return size; }
        const size_t size;
    };
    for (const size_t kilobytes : {100, 5000, 0, 600, 600, 600})
        files.AsyncReadFile(std::make_shared<Upload>(*this, kilobytes << 10));
    // All tasks are executed before the first frame, so the counts depend on the upload sizes and
    // not on the speed of reading.
    files.WaitUntilIdle();
    std::vector<int> frames;
    for (int before = 0; count < 6; before = count) {
        files.OnUpdate();
        frames.push_back(count - before);
    }
    // A frame goes on until its sum reaches the limit, and the upload that crosses it still
    // completes. The first frame takes 100 and 5000 kilobytes, the second 0, 600 and 600, the
    // third the last 600. The limit therefore lies above 600 and not above 1200 kilobytes.
    EXPECT_THAT(frames, testing::ElementsAre(2, 3, 1));
}

TEST_F(FileIOTest, ReleasesItsWorkAndTakesNoMoreOnceItIsDestroyed) {
    // Only a weak pointer is kept, so the manager is the sole owner and the pointer shows when it
    // lets go.
    const std::weak_ptr<Read> executed = read(L"/test/a");
    files.WaitUntilIdle();
    EXPECT_FALSE(executed.expired()) << "it waits to be completed";
    files.Destroy();
    EXPECT_TRUE(executed.expired());
    // Destroy drops a task that was read but not completed without calling OnReady or OnDiscard.
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(files.AsyncReadFile(std::make_shared<Read>(*this, L"/test/a")));
    EXPECT_FALSE(files.AddTask(nullptr));
}

}  // namespace
}  // namespace Vendrake
