// What the game keeps from one start to the next: encrypted secrets and the settings of the sound.
#include <gtest/gtest.h>
#include <SDL_mixer.h>

#include <set>

#include "game/shell/CSoundManager.h"
#include "game/shell/login/StoredSecret.h"
#include "pfs/CMountManager.h"
#include "platform/Audio.h"
#include "platform/DesktopJava.h"
#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"
#include "util/CIniManager.h"
#include "util/StringCover.h"

namespace {

// Gives each test a fresh folder, which the game takes for its own because Java answers with it.
// secret.key appears there, so no test meets the key of another.
class SettingsTest : public testing::Test {
protected:
    SettingsTest() {
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [this] { return folder.path.string(); });
    }
    // The audio is one instance for the whole process, so a device or track left open would reach
    // into the next test.
    ~SettingsTest() override { platform::Audio::instance().end(); }

    // Declared before java and so destroyed after it: the function given to java reads this path.
    const TemporaryFolder folder;
    platform::DesktopJava java;
};

using StoredSecretTest = SettingsTest;

// Reading and writing for the owner, nothing for the group or others.
constexpr auto OwnerAlone = std::filesystem::perms(0600);

TEST_F(StoredSecretTest, OnlyThisInstallationReadsIt) {
    const std::string stored = EncryptSecret("session");
    EXPECT_EQ(stored.find("session"), std::string::npos);
    // Both calls use the same key, so something in the result has to vary from call to call.
    // Stored secrets therefore can't be compared to find out whether the texts are equal.
    EXPECT_NE(EncryptSecret("session"), stored) << "equal secrets do not look equal";
    EXPECT_EQ(DecryptSecret(stored), "session");

    std::string changed = stored;
    // The new last character differs from the old one in any case: '0' becomes '1', anything else
    // becomes '0'.
    changed.back() = changed.back() == '0' ? '1' : '0';
    // One altered, one cut short, two never encrypted and one empty: each gives an empty string,
    // which is how DecryptSecret reports a failure.
    for (const std::string& other : {changed, stored.substr(0, 60), std::string("a plain session"),
                                     std::string("0123456789abcdef"), std::string()})
        EXPECT_EQ(DecryptSecret(other), "") << other;

    const std::filesystem::path key = folder.path / "secret.key";
    EXPECT_EQ(std::filesystem::status(key).permissions(), OwnerAlone);
    std::filesystem::remove(key);
    EXPECT_EQ(DecryptSecret(stored), "") << "made with another key";
}

TEST_F(StoredSecretTest, EveryInstallationHasAKeyOfItsOwn) {
    std::set<std::string> keys;
    for (size_t installation = 1; installation <= 3; ++installation) {
        const std::filesystem::path file = folder.path / "secret.key";
        // Without its file the next EncryptSecret has to make a new key.
        std::filesystem::remove(file);
        EncryptSecret("session");
        keys.insert(bytesOf(file));
        // The set grows just when the key differs from all before it. A key that came again in
        // round 3 would leave the size at 2.
        EXPECT_EQ(keys.size(), installation);
    }
}

TEST_F(StoredSecretTest, TheKeyInPlaceOfADamagedOneIsForItsOwnerAlone) {
    const std::filesystem::path key = folder.path / "secret.key";
    // The temporary stream closes at the end of this statement, so the text is on the disk before
    // the key is used.
    std::ofstream(key) << "damaged";
    // Readable by everybody at first, so the last check fails if the new key merely takes over the
    // permissions of the old file.
    std::filesystem::permissions(key, std::filesystem::perms(0644));
    EXPECT_EQ(DecryptSecret(EncryptSecret("session")), "session");
    EXPECT_EQ(std::filesystem::status(key).permissions(), OwnerAlone);
}

// A secret is made here with the key in the file, then handed to a Java program that runs in the
// same folder. Its first line of output shows that the old secret can still be read there;
// afterwards the file has to be gone.
TEST_F(StoredSecretTest, ThePhonesKeyStoreOfARealJavaVirtualMachineKeepsTheKey) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "a Java virtual machine loads no library that is built with sanitizers";
#endif
    if (std::system("command -v javac >/dev/null") != 0) GTEST_SKIP() << "no Java here";
    const std::string stored = EncryptSecret("old session");
    ASSERT_TRUE(std::filesystem::exists(folder.path / "secret.key"));
    // The cd comes first because javac writes its classes to the current folder and java looks for
    // them there. With -Xcheck:jni the virtual machine also checks the calls that the library
    // makes into it.
    EXPECT_EQ(
        platform::outputOf("cd '" + folder.path.string() +
                           "' && find '" SOURCE_DIR "/tests/game/java' -name '*.java' "
                           "-exec javac -d . {} + && java -Xcheck:jni StoredSecret '" BINARY_DIR
                           "/libstoredsecret.so' " +
                           stored),
        "before: old session\n"
        "kept: session\n"
        "again: another, session\n"
        "refused: \n"
        "lost: \n"
        "anew: session\n");
    EXPECT_FALSE(std::filesystem::exists(folder.path / "secret.key")) << "it opens nothing more";
}

using CSoundManagerTest = SettingsTest;

// The file holds whole percentages while SetSoundVol takes a fraction. No float is exactly 0.58 or
// 0.59, so a way back that cut off the decimals could save a number that is one too low.
TEST_F(CSoundManagerTest, TheVolumeIsStoredAsItWas) {
    for (const std::string value : {"0", "1", "35", "53", "58", "59", "100"}) {
        CIniManager().WriteValueByName("Sound", "SoundVol", value);
        CSoundManager sounds;
        sounds.Init();
        sounds.SaveSoundIni();
        std::string saved;
        CIniManager().GetValueByName("Sound", "SoundVol", saved);
        EXPECT_EQ(saved, value);
    }
}

TEST_F(CSoundManagerTest, TheSwitchForHeadsIsStored) {
    for (const bool shown : {false, true}) {
        CSoundManager sounds;
        sounds.SetHeadFlag(shown);
        sounds.SaveSoundIni();
        CSoundManager next;
        // The opposite value is set first, so the check passes only if Init really reads the
        // stored one.
        next.SetHeadFlag(!shown);
        next.Init();
        EXPECT_EQ(next.GetHeadFlag(), shown);
    }
}

TEST_F(CSoundManagerTest, SwitchedOnItHasTheVolumeThatWasChosenMeanwhile) {
    // SDL_mixer changes nothing when it is given -1 and returns the present volume.
    constexpr int Query = -1;
    platform::Audio::instance().openDevice();
    CSoundManager sounds;
    sounds.SetSoundVol(1);
    sounds.SetSoundEnable(false);
    // Chosen while the sound is off, this must stay unheard, so channel 0 is still at 0. Switching
    // on then brings a quarter of 128, which is 32, and not the full volume from before.
    sounds.SetSoundVol(0.25f);
    EXPECT_EQ(Mix_Volume(0, Query), 0);
    sounds.SetSoundEnable(true);
    EXPECT_EQ(Mix_VolumeMusic(Query), MIX_MAX_VOLUME / 4);
    EXPECT_EQ(Mix_Volume(0, Query), MIX_MAX_VOLUME / 4);
}

TEST_F(CSoundManagerTest, SwitchedOnTheTrackPlaysAgain) {
    PFSX::CMountManager packages;
    packages.ParseMountElement(L"/sound", s2ws(BINARY_DIR "/demo/artres/sound"), L"", 0);
    const platform::Audio& audio = platform::Audio::instance();
    {
        CSoundManager sounds;
        sounds.Init();
        sounds.PlayBGMusic(MusicLogin);
        EXPECT_TRUE(audio.isBackgroundMusicPlaying());
        EXPECT_NE(sounds.PlayEffect("sound/ui/btn.wav"), 0u);
        sounds.SetSoundEnable(false);
        EXPECT_FALSE(audio.isBackgroundMusicPlaying());
        // PlayEffect returns 0 when nothing is played.
        EXPECT_EQ(sounds.PlayEffect("sound/ui/btn.wav"), 0u);
        sounds.SetSoundEnable(true);
        EXPECT_TRUE(audio.isBackgroundMusicPlaying());
        sounds.SetSoundEnable(false);
        // Saved while switched off. The next manager reads this in Init, after the first one has
        // ended with its block.
        sounds.SaveSoundIni();
    }
    CSoundManager next;
    next.Init();
    // Nothing is heard, yet the track is remembered: switching on starts it without another call
    // of PlayBGMusic.
    next.PlayBGMusic(MusicWorld);
    EXPECT_FALSE(audio.isBackgroundMusicPlaying()) << "the player has switched it off";
    next.SetSoundEnable(true);
    EXPECT_TRUE(audio.isBackgroundMusicPlaying()) << "and on again, on the same page";
}

}  // namespace
