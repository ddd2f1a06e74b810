// Measures the sound that the mixer sends to the sound device.
#include "platform/Audio.h"

#include <gtest/gtest.h>
#include <SDL_mixer.h>

#include <atomic>
#include <chrono>
#include <cstring>
#include <thread>

namespace platform {
namespace {

// Selects SDL's dummy sound device, which needs no speakers, before the mixer opens a device.
const int withoutSpeakers = setenv("SDL_AUDIODRIVER", "dummy", 1);

// Written by the mixer's callback while the test thread reads it, hence atomic. It holds the
// loudest sample of the latest buffer, not of all so far, and so falls again when a sound stops.
std::atomic<int> peak{0};

void measure(void*, uint8_t* stream, int length) {
    int loudest = 0;
    // Reads signed 16-bit samples. The bound leaves out an odd last byte, and abs works on an int
    // because 32768 does not fit into int16_t.
    for (int at = 0; at + 1 < length; at += 2) {
        int16_t sample;
        std::memcpy(&sample, stream + at, 2);
        loudest = std::max(loudest, std::abs(int(sample)));
    }
    peak = loudest;
}

// Waits up to a second until the loudness lies between the two values. False when it never does.
bool soundsBetween(int low, int high) {
    for (int tries = 0; tries < 200; ++tries) {
        if (peak >= low && peak <= high) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return false;
}

// A WAV file that plays each of these levels for a second.
std::vector<uint8_t> wave(std::initializer_list<int16_t> levels) {
    constexpr uint32_t Second = 44100;
    const auto samples = uint32_t(levels.size() * Second);
    std::vector<uint8_t> file;
    // Appends a value in the byte order of the machine, which has to be little-endian as WAV files
    // are. The type of the value decides how many bytes are written, so the casts below set the
    // widths of the header fields.
    const auto put = [&file](auto value) {
        const auto bytes = reinterpret_cast<const uint8_t*>(&value);
        file.insert(file.end(), bytes, bytes + sizeof value);
    };
    const auto name = [&file](const char* text) { file.insert(file.end(), text, text + 4); };
    // The size leaves out the first 8 of the 44 header bytes: one level gives 88,200 bytes of
    // sound and 88,236 here.
    name("RIFF"), put(uint32_t(36 + samples * 2)), name("WAVE");
    name("fmt "), put(uint32_t(16)), put(uint16_t(1)), put(uint16_t(1)), put(Second);
    put(Second * 2), put(uint16_t(2)), put(uint16_t(16));
    name("data"), put(uint32_t(samples * 2));
    for (const int16_t level : levels)
        for (uint32_t i = 0; i < Second; ++i) put(level);
    return file;
}

class AudioTest : public testing::Test {
protected:
    // Audio is a single object shared by all tests, so each test sets the reader and the meter
    // anew, and the destructor ends what is still playing.
    AudioTest() {
        audio.setReader([](const std::string& path) {
            if (path == "loud") return wave({16000});
            if (path == "soft") return wave({4000});
            if (path == "soft, then loud") return wave({4000, 16000});
            return std::vector<uint8_t>(path == "broken" ? 100 : 0);
        });
        Mix_SetPostMix(measure, nullptr);
    }
    ~AudioTest() override { audio.end(); }

    Audio& audio = Audio::instance();
};

TEST_F(AudioTest, MixesMusicAndEffectsEachAtItsVolume) {
    audio.setBackgroundMusicVolume(0.5f);
    audio.setEffectsVolume(1);
    audio.playBackgroundMusic("loud", true);
    // 16000 at half volume gives 8000. The effect adds its 4000 below, which makes 12000, as both
    // waves are constant and positive; the 100 on either side leaves room for rounding.
    EXPECT_TRUE(soundsBetween(7900, 8100));
    const unsigned effect = audio.playEffect("soft", true);
    EXPECT_TRUE(soundsBetween(11900, 12100));

    audio.pauseBackgroundMusic();
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    EXPECT_TRUE(soundsBetween(3900, 4100));
    audio.stopEffect(effect);
    EXPECT_TRUE(soundsBetween(0, 0));
    audio.resumeBackgroundMusic();
    EXPECT_TRUE(soundsBetween(7900, 8100));
    audio.setBackgroundMusicVolume(-1);
    EXPECT_TRUE(soundsBetween(0, 0));
}

TEST_F(AudioTest, WorksAgainAfterItsEnd) {
    audio.setBackgroundMusicVolume(1);
    audio.playBackgroundMusic("loud", true);
    audio.playEffect("soft", true);
    audio.end();
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    EXPECT_TRUE(soundsBetween(0, 0));
    audio.playBackgroundMusic("soft", true);
    // The volume of 1 must outlast the end, or "soft" would not reach 4000.
    EXPECT_TRUE(soundsBetween(3900, 4100));
}

TEST_F(AudioTest, AClosedDeviceIsStillAndTheMusicGoesOnWhereItWas) {
    audio.setBackgroundMusicVolume(0.5f);
    audio.setEffectsVolume(0.25f);
    // Starts one second in, where the level is 16000; from the beginning it would be 4000, or 2000
    // at this volume.
    audio.playBackgroundMusic("soft, then loud", true, 1);
    EXPECT_TRUE(soundsBetween(7900, 8100));
    const unsigned effect = audio.playEffect("soft", true);
    audio.closeDevice();
    // No buffer is mixed while the device is closed, so the old value would stay and pass for new
    // sound later.
    peak = 0;
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0);
    EXPECT_EQ(audio.playEffect("soft"), 0u);
    audio.stopEffect(effect);

    audio.openDevice();
    Mix_SetPostMix(measure, nullptr);
    EXPECT_FALSE(audio.isBackgroundMusicPlaying()) << "until it is resumed";
    audio.resumeBackgroundMusic();
    // Waits for the first sound of any loudness and then looks at its level. Waiting for 8000
    // directly would also succeed if the music had started over and reached its loud part a second
    // later. A surviving effect would add 1000.
    EXPECT_TRUE(soundsBetween(1, 20000));
    EXPECT_NEAR(peak, 8000, 100);
    audio.stopBackgroundMusic();
    audio.playEffect("soft", true);
    EXPECT_TRUE(soundsBetween(900, 1100));

    audio.closeDevice();
    audio.playBackgroundMusic("loud", true);
    // Closing twice in a row must not lose the music chosen in between.
    audio.closeDevice();
    audio.openDevice();
    Mix_SetPostMix(measure, nullptr);
    audio.resumeBackgroundMusic();
    EXPECT_TRUE(soundsBetween(7900, 8100)) << "what the game has turned to meanwhile";
    audio.closeDevice();
    // Ending while the device is closed must also drop the music that waits to be resumed.
    audio.end();
    audio.openDevice();
    audio.resumeBackgroundMusic();
    EXPECT_FALSE(audio.isBackgroundMusicPlaying()) << "the game has ended meanwhile";
}

TEST_F(AudioTest, MissingAndBrokenFilesAreSilent) {
    for (const char* path : {"missing", "broken"}) {
        EXPECT_EQ(audio.playEffect(path), 0u);
        audio.playBackgroundMusic(path);
        EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    }
    // 0 is what playEffect returns on failure, so a caller may well pass it on.
    audio.stopEffect(0);
}

TEST(AudioDeathTest, WorksWithoutASoundDevice) {
    // This style starts the test program afresh for the child process, so no earlier test has
    // already opened a device there.
    testing::GTEST_FLAG(death_test_style) = "threadsafe";
    const auto play = [] {
        setenv("SDL_AUDIODRIVER", "none of that name", 1);
        Audio& audio = Audio::instance();
        // The sound itself is valid, so silence can come only from the device.
        audio.setReader([](const std::string&) { return wave({100}); });
        audio.playBackgroundMusic("music");
        audio.setEffectsVolume(1);
        const unsigned effect = audio.playEffect("effect");
        audio.stopEffect(effect);
        audio.end();
        std::exit(effect == 0 && !audio.isBackgroundMusicPlaying() ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "no sound");
}

}  // namespace
}  // namespace platform
