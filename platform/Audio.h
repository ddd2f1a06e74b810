// Plays one music track and up to 32 short effects at a time. Without a sound device it is silent,
// and callers need no special case. Main thread only.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

struct Mix_Chunk;
struct _Mix_Music;  // SDL_mixer's name for the struct behind Mix_Music

namespace platform {

class Audio {
public:
    // Returns the bytes of a sound file, none when the file is missing. The game supplies this
    // function, so that sounds can come from its packages.
    using Reader = std::function<std::vector<uint8_t>(const std::string& path)>;

    // Never destroyed, since the sound device's thread reads from it.
    static Audio& instance();

    void setReader(Reader reader) { reader_ = std::move(reader); }

    // Loads the file's bytes, so that the track later starts without delay.
    void preloadBackgroundMusic(const std::string& path);
    // Starts at `position`, in seconds.
    void playBackgroundMusic(const std::string& path, bool loop = false, double position = 0);
    void stopBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;
    const std::string& backgroundMusic() const { return track_; }  // path of the last track

    void preloadEffect(const std::string& path);  // so that it later starts without delay
    // Returns an id for stopEffect(), or 0 when the effect cannot be played.
    unsigned playEffect(const std::string& path, bool loop = false);
    void stopEffect(unsigned id);

    // Volumes go from 0 (silent) to 1.
    void setBackgroundMusicVolume(float volume);
    void setEffectsVolume(float volume);

    // Stops all sounds and frees the loaded files. The volumes are kept, and sounds can be played
    // again afterwards.
    void end();

    // An open sound device uses power even in silence, so it is closed while the game is in the
    // background. closeDevice() ends the effects and pauses the music. After openDevice(),
    // resumeBackgroundMusic() continues the music, or starts the track that was requested
    // meanwhile.
    void closeDevice();
    bool openDevice();  // true when the device is open afterwards

private:
    Audio();

    Mix_Chunk* effect(const std::string& path);

    Reader reader_;
    bool hasDevice_ = false;
    float musicVolume_ = 1;
    float effectsVolume_ = 1;
    std::map<std::string, std::vector<uint8_t>> tracks_;
    _Mix_Music* music_ = nullptr;
    std::string track_;
    bool loops_ = false;
    // openDevice() loads the track, paused at this position in seconds; -1: no music.
    double position_ = -1;
    std::map<std::string, Mix_Chunk*> effects_;
    // For each mixer channel, the id of the last effect that it played; 0: none.
    std::vector<unsigned> channels_;
    unsigned lastId_ = 0;
};

}  // namespace platform
