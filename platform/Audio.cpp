/*
 * Plays sounds through SDL_mixer from two caches: the undecoded bytes of music files and the
 * decoded chunks of effects. Volumes and the requested track are recorded even while no device is
 * open. closeDevice() saves the music's position, and openDevice() applies the recorded state to
 * the new device and leaves the track paused there until resumeBackgroundMusic().
 */
#include "platform/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "platform/Flaws.h"
#include "platform/Log.h"

namespace platform {
namespace {

constexpr int ChannelCount = 32;

// Always opens the device with the same sample format, so that the effects that are already loaded
// still fit when it is opened again.
bool openMixer() {
    SDL_SetMainReady();  // SDL otherwise fails on phones, where it expects its own main().
    if (Mix_OpenAudioDevice(44100, MIX_DEFAULT_FORMAT, 2, 1024, nullptr, 0) == 0) {
        Mix_AllocateChannels(ChannelCount);
        return true;
    }
    log(LogPriority::Warn, "audio", "no sound: %s", SDL_GetError());
    return false;
}

// The stream refers to the bytes without copying them. For an empty vector SDL returns null, so a
// missing file ends as a failed load.
SDL_RWops* streamOf(const std::vector<uint8_t>& bytes) {
    return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
}

// Scales to the mixer's range of 0 to 128, so 0.5 gives 64. Negative volumes become 0, because the
// mixer takes a negative number as a query and changes nothing.
int mixerVolume(float volume) {
    return volume > 0 ? static_cast<int>(std::lround(std::min(volume, 1.0f) * MIX_MAX_VOLUME)) : 0;
}

void logUnplayable(const std::string& path) {
    reportFlaw("the sound " + path + " cannot be played: " + Mix_GetError());
}

}  // namespace

Audio& Audio::instance() {
    static Audio& audio = *new Audio;
    return audio;
}

Audio::Audio() : channels_(ChannelCount) {
    openDevice();
}

void Audio::preloadBackgroundMusic(const std::string& path) {
    if (hasDevice_ && reader_ && !tracks_.count(path)) tracks_[path] = reader_(path);
}

void Audio::playBackgroundMusic(const std::string& path, bool loop, double position) {
    stopBackgroundMusic();
    track_ = path;
    loops_ = loop;
    // Set after stopBackgroundMusic(), which resets it, and before the device test, so that
    // openDevice() can start a track requested meanwhile.
    position_ = position;
    if (!hasDevice_) return;
    preloadBackgroundMusic(path);
    // The mixer decodes the music while it plays, so the file's bytes have to stay in tracks_.
    music_ = Mix_LoadMUS_RW(streamOf(tracks_[path]), 1);
    if (!music_ || Mix_FadeInMusicPos(music_, loop ? -1 : 1, 0, position) != 0) logUnplayable(path);
}

void Audio::stopBackgroundMusic() {
    if (music_) Mix_FreeMusic(music_);
    music_ = nullptr;
    position_ = -1;
}

void Audio::pauseBackgroundMusic() {
    if (hasDevice_) Mix_PauseMusic();
}

void Audio::resumeBackgroundMusic() {
    if (hasDevice_) Mix_ResumeMusic();
}

bool Audio::isBackgroundMusicPlaying() const {
    return hasDevice_ && Mix_PlayingMusic() && !Mix_PausedMusic();
}

Mix_Chunk* Audio::effect(const std::string& path) {
    const auto found = effects_.find(path);
    if (found != effects_.end()) return found->second;
    const std::vector<uint8_t> bytes = reader_ ? reader_(path) : std::vector<uint8_t>();
    Mix_Chunk* chunk = Mix_LoadWAV_RW(streamOf(bytes), 1);
    if (!chunk) logUnplayable(path);
    // A failed load is stored too, as null, so the file is not read and reported again at the next
    // call.
    return effects_[path] = chunk;
}

void Audio::preloadEffect(const std::string& path) {
    if (hasDevice_) effect(path);
}

unsigned Audio::playEffect(const std::string& path, bool loop) {
    Mix_Chunk* chunk = hasDevice_ ? effect(path) : nullptr;
    // Here the number counts repetitions, so 0 plays once; the music call above counts whole
    // plays.
    const int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    // A reused channel gets a new id, so stopEffect() with the old one does not stop the newer
    // effect.
    return channels_[channel] = ++lastId_;
}

void Audio::stopEffect(unsigned id) {
    const auto channel = std::find(channels_.begin(), channels_.end(), id);
    if (id != 0 && channel != channels_.end())
        Mix_HaltChannel(static_cast<int>(channel - channels_.begin()));
}

void Audio::setBackgroundMusicVolume(float volume) {
    musicVolume_ = volume;
    if (hasDevice_) Mix_VolumeMusic(mixerVolume(volume));
}

void Audio::setEffectsVolume(float volume) {
    effectsVolume_ = volume;
    if (hasDevice_) Mix_Volume(-1, mixerVolume(volume));
}

void Audio::end() {
    stopBackgroundMusic();
    // Comes after the music is freed, since the mixer reads from these bytes.
    tracks_.clear();
    if (hasDevice_) Mix_HaltChannel(-1);
    for (const auto& [path, chunk] : effects_)
        if (chunk) Mix_FreeChunk(chunk);
    effects_.clear();
}

void Audio::closeDevice() {
    if (!hasDevice_) return;
    // Paused music also counts as playing, so it is kept. An unknown position is negative and
    // becomes 0, which restarts the track.
    const double position = Mix_PlayingMusic() ? std::max(Mix_GetMusicPosition(music_), 0.0) : -1;
    stopBackgroundMusic();
    position_ = position;
    channels_.assign(ChannelCount, 0);
    Mix_CloseAudio();
    hasDevice_ = false;
}

bool Audio::openDevice() {
    if (hasDevice_ || !(hasDevice_ = openMixer())) return hasDevice_;
    setBackgroundMusicVolume(musicVolume_);
    setEffectsVolume(effectsVolume_);
    if (position_ < 0) return true;
    // The position is passed by value, so it survives the reset in stopBackgroundMusic().
    playBackgroundMusic(track_, loops_, position_);
    pauseBackgroundMusic();
    return true;
}

}  // namespace platform
