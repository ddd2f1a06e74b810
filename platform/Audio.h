// One music track and any number of short effects. Without a sound device it stays silent, and
// everything else works as usual. Main thread only.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

struct Mix_Chunk;
struct _Mix_Music;  // the mixer calls it so

namespace platform {

class Audio {
public:
    // The bytes of a sound file, none when there is no such file. Handed in by the game, so that
    // sounds come out of its packages.
    using Reader = std::function<std::vector<uint8_t>(const std::string& path)>;

    // Lives as long as the process: the sound device reads from it in its own thread.
    static Audio& instance();

    void setReader(Reader reader) { reader_ = std::move(reader); }

    // Keeps the file's bytes, so that the track starts at once later.
    void preloadBackgroundMusic(const std::string& path);
    // The position is in seconds.
    void playBackgroundMusic(const std::string& path, bool loop = false, double position = 0);
    void stopBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;
    const std::string& backgroundMusic() const { return track_; }  // the last that was played

    void preloadEffect(const std::string& path);  // so that it starts at once later
    // The id of this playing, for stopEffect; 0 when it cannot be played.
    unsigned playEffect(const std::string& path, bool loop = false);
    void stopEffect(unsigned id);

    // From 0, silent, to 1.
    void setBackgroundMusicVolume(float volume);
    void setEffectsVolume(float volume);

    // Stops everything and frees what was loaded. Volumes stay, and the next call begins anew.
    void end();

    // An open sound device works without a pause, so it is closed while nobody listens. That ends
    // the effects and pauses the music; opened again, it can be resumed where it was. So can what
    // was to be played meanwhile.
    void closeDevice();
    bool openDevice();  // whether it is open now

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
    double position_ = -1;  // from where the next device plays it; -1 for no music
    std::map<std::string, Mix_Chunk*> effects_;
    // The id that each of the device's channels played last.
    std::vector<unsigned> channels_;
    unsigned lastId_ = 0;
};

}  // namespace platform
