#include <gtest/gtest.h>

#include <cstring>
#include <future>
#include <limits>

#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/TGAImageCodec.h"

namespace GUI {
namespace {

using platform::PixelFormat;

// A file of so many zeros, with some of its 32-bit words set.
PFS::CImageData file(size_t size, std::initializer_list<std::pair<size_t, uint32_t>> words) {
    PFS::CDataBlock block;
    block.Resize(size);
    for (const auto& [at, word] : words) std::memcpy(block.GetData() + at, &word, 4);
    return PFS::CImageData(block);
}

TEST(TGAImageCodec, KnowsTheContainersByTheirHeaders) {
    constexpr uint32_t Pvr = 0x21525650, Dds = 0x20534444, FourCC = 4;
    const auto dxt = [](char kind) { return 0x00545844u | uint32_t(kind) << 24; };
    const struct {
        const char* name;
        PFS::CImageData data;
        PixelFormat format;  // RGBA where there is to be no picture
        size_t pixels;
        size_t alpha = 0;
    } cases[] = {
        {"PVRTC 4", file(52 + 32, {{4, 8}, {8, 8}, {24, 4}, {44, Pvr}}), PixelFormat::Pvrtc4, 32},
        {"PVRTC 2", file(52 + 32, {{4, 8}, {8, 16}, {24, 2}, {44, Pvr}}), PixelFormat::Pvrtc2, 32},
        {"ETC", file(52 + 8, {{4, 4}, {8, 4}, {16, 0x36}, {44, Pvr}}), PixelFormat::Etc1, 8},
        {"ETC with alpha", file(52 + 8 + 16, {{4, 4}, {8, 4}, {16, 0x36}, {28, 16}, {44, Pvr}}),
         PixelFormat::Etc1, 8, 16},
        {"ATC", file(16 + 16, {{0, 0x11111111}, {4, 4}, {8, 4}}), PixelFormat::Atc, 16},
        {"DXT2", file(128 + 16, {{0, Dds}, {12, 4}, {16, 4}, {80, FourCC}, {84, dxt('2')}}),
         PixelFormat::Dxt3, 16},
        {"DXT5", file(128 + 16, {{0, Dds}, {12, 4}, {16, 4}, {80, FourCC}, {84, dxt('5')}}),
         PixelFormat::Dxt5, 16},
        {"DXT1", file(128 + 16, {{0, Dds}, {12, 4}, {16, 4}, {80, FourCC}, {84, dxt('1')}}), {}, 0},
        {"cut off",
         file(128 + 15, {{0, Dds}, {12, 4}, {16, 4}, {80, FourCC}, {84, dxt('5')}}),
         {},
         0},
        {"more alpha than file",
         file(60, {{4, 4}, {8, 4}, {16, 0x36}, {28, ~0u}, {44, Pvr}}),
         {},
         0},
        {"too large", file(16 + 16, {{0, 0x11111111}, {4, ~0u}, {8, ~0u}}), {}, 0},
        {"no header", file(17, {}), {}, 0},
        {"empty", PFS::CImageData(), {}, 0},
    };
    for (const auto& c : cases) {
        const std::optional<platform::Picture> picture = TGAImageCodec().load(c.data);
        ASSERT_EQ(picture.has_value(), c.pixels != 0) << c.name;
        if (!picture) continue;
        EXPECT_EQ(picture->format, c.format) << c.name;
        EXPECT_EQ(picture->pixels.size(), c.pixels) << c.name;
        EXPECT_EQ(picture->alpha.size(), c.alpha) << c.name;
    }
}

class Note : public ITask {
public:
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
    tasks.QueueTask(note('e'), 300);
    tasks.QueueTask(note('c'), 100);
    tasks.QueueTask(note('d'), 100);
    tasks.QueueTask(note('b'), std::numeric_limits<float>::quiet_NaN());
    tasks.QueueTask(note('a'));
    while (const std::unique_ptr<ITask> task = tasks.GetTask()) task->Run();
    EXPECT_EQ(notes, "abcde");
}

// A failing task ends nothing, and what still waits at the end is dropped.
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
        running.get_future().wait();
        tasks.QueueTask(std::make_unique<Note>(notes, 'x'));
        tasks.Stop();
        go.set_value();
    }
    EXPECT_EQ(notes, "");
}

}  // namespace
}  // namespace GUI
