/*
 * Tests how pictures are decoded and how queued tasks are served. Small files built in memory go
 * straight to the codec, or through a disk file and a picture request that finishes in the
 * background. The task tests let each task append its letter to a shared string, so the string
 * shows which tasks ran and in what order.
 */
#include <gtest/gtest.h>

#include <future>
#include <limits>
#include <thread>

#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/TGAImageCodec.h"
#include "GUI/src/RendererModules/Engine2D/TextureLoading.h"
#include "tests/GUI/Fonts.h"

namespace GUI {
namespace {

// A compressed picture of 4 x 4 pixels.
std::string dds(const char* kind) {
    // 128 bytes of header, then one block of 16 bytes, which is what DXT5 needs for 4 x 4 pixels.
    std::string file(128 + 16, 0);
    // The fifth byte, 0x7C, is 124: the header's size without the four letters before it.
    file.replace(0, 5, "DDS \x7C");
    file[12] = file[16] = 4;  // height and width in pixels
    file[76] = 32;            // the size of the pixel format's description
    file[80] = 4;             // a flag: the kind of compression follows
    // `kind` must have four characters, or the data after it would shift.
    return file.replace(84, 4, kind);
}

// If the codec cannot read a file, it logs the reason: the `refusal` in the table.
TEST(TGAImageCodec, TakesPicturesAndTheBlocksOfCompressedTextures) {
    const struct {
        std::string file;
        const char* refusal;
        platform::PixelFormat format = platform::PixelFormat::Rgba8888;
    } cases[] = {
        {tga(2, 1, {0x80FF0000, 0xFFFFFFFF}), ""},
        {dds("DXT5"), "", platform::PixelFormat::Dxt5},
        {dds("DXT1"), "Invalid dds format"},
        {tga(2, 1, {0}), "Invalid image header"},
        {"\x89PNG and more than the eighteen bytes of a header", "Invalid image header"},
        {"", "Invalid image header"},
    };
    for (const auto& c : cases) {
        LogLines log;
        const auto picture =
            TGAImageCodec().load(PFS::CImageData(PFS::CDataBlock(c.file.data(), c.file.size())));
        const bool refused = *c.refusal != 0;
        EXPECT_EQ(picture.has_value(), !refused) << c.refusal;
        // A refused file yields no picture, so a default one stands in, and its format must equal
        // the table's default, Rgba8888.
        EXPECT_EQ(picture.value_or(platform::Picture()).format, c.format) << c.refusal;
        EXPECT_EQ(log.countOf("TGAImageCodec::load - " + std::string(c.refusal)), size_t(refused))
            << c.refusal;
    }
}

TEST_F(Fonts, APictureThatTheDriverCannotReadIsDecompressed) {
    WriteDisk("a.dds", dds("DXT5"));
    using platform::PixelFormat;
    // With no bit set in `forms` the blocks must be unpacked; with all bits set they stay as they
    // are.
    for (const auto& [forms, format] :
         {std::pair(0u, PixelFormat::Rgba8888), {~0u, PixelFormat::Dxt5}}) {
        const auto request = requestPicture("a.dds", "", {}, 0, forms);
        while (!request->done) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_TRUE(request->picture && request->picture->format == format);
    }
}

class Note : public ITask {
public:
    // The task keeps a reference, so the string must outlive its run.
    Note(std::string& notes, char note) : d_notes(notes), d_note(note) {}
    void Run() override { d_notes += d_note; }

private:
    std::string& d_notes;
    char d_note;
};

TEST(CGUITaskManager, ServesWhatIsImmediateAndThenByPriority) {
    CGUITaskManager tasks;
    std::string notes;
    const auto note = [&notes](char text) { return std::make_unique<Note>(notes, text); };
    // The letters give the expected order, not the order of queueing: 100 goes before 300, and 'c'
    // before 'd' because equal priorities keep their order.
    tasks.QueueTask(note('e'), 300);
    tasks.QueueTask(note('c'), 100);
    tasks.QueueTask(note('d'), 100);
    // NaN compares false with every number, yet it must get a fixed place: after the immediate
    // task and before 100.
    tasks.QueueTask(note('b'), std::numeric_limits<float>::quiet_NaN());
    tasks.QueueTask(note('a'));
    while (const std::unique_ptr<ITask> task = tasks.GetTask()) task->Run();
    EXPECT_EQ(notes, "abcde");
}

// A task that throws does not end the thread. Tasks that still wait when the thread ends are
// dropped.
TEST(CGUILoadResThread, EndsWithTheTaskThatRuns) {
    struct Failing : ITask {
        void Run() override { throw std::runtime_error("a task that fails"); }
    };
    struct Waiting : ITask {
        Waiting(std::promise<void>& running, std::future<void> go)
            : d_running(running), d_go(std::move(go)) {}
        void Run() override {
            d_running.set_value();
            d_go.wait();
        }
        std::promise<void>& d_running;
        std::future<void> d_go;
    };
    std::string notes;
    std::promise<void> running, go;
    {
        CGUILoadResThread thread;
        CGUITaskManager& tasks = CGUITaskManager::getSingleton();
        tasks.QueueTask(std::make_unique<Failing>());
        tasks.QueueTask(std::make_unique<Waiting>(running, go.get_future()));
        // Once this returns, the thread is held inside `Waiting`, so the next task cannot start
        // yet.
        running.get_future().wait();
        tasks.QueueTask(std::make_unique<Note>(notes, 'x'));
        // Stop must come before `go`; otherwise the freed thread could still take 'x'.
        tasks.Stop();
        go.set_value();
    }
    EXPECT_EQ(notes, "");
}

}  // namespace
}  // namespace GUI
