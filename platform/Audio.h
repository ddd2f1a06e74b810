// One music track and any number of short effects. Without a sound device it stays silent, and
// everything else works as usual. Main thread only.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace platform {

class Audio {
public:
    // The bytes of a sound file, none when there is no such file. Handed in by the game, so that
    // sounds come out of its packages.
    using Reader = std::function<std::vector<uint8_t>(const std::string& path)>;

    static Audio& instance();

    void setReader(Reader reader);

    // Reads the file now, so that it starts at once later.
    void preloadBackgroundMusic(const std::string& path);
    void playBackgroundMusic(const std::string& path, bool loop = false);
    void stopBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;

    void preloadEffect(const std::string& path);
    // The id of this playing, which stopEffect takes; 0 when the effect cannot be played.
    unsigned playEffect(const std::string& path, bool loop = false);
    void stopEffect(unsigned id);
    void stopAllEffects();

    // From 0, silent, to 1.
    void setBackgroundMusicVolume(float volume);
    void setEffectsVolume(float volume);
    float backgroundMusicVolume() const;
    float effectsVolume() const;

    // Stops everything and frees what was loaded. The next call begins anew.
    void end();

private:
    Audio();
    ~Audio();

    struct Sounds;
    std::unique_ptr<Sounds> sounds_;
};

}  // namespace platform
