/*
 * Keeps the player's choices for sound apart from what the platform's audio is told. The switch,
 * the volume and the current track are remembered here even while sound is off, when calls to
 * play, pause or stop do not reach the audio. SetSoundEnable(true) then applies the remembered
 * volume and starts the remembered track. Init() reads the stored settings, and SaveSoundIni()
 * writes the present ones back.
 */
#include "game/shell/CSoundManager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/FileIOManager.h"
#include "platform/Audio.h"
#include "util/CIniManager.h"
#include "util/StringCover.h"

namespace {

// Indexed by EBackGroundMusic, so the order must match that enum. The empty entry belongs to
// MusicNone and is never played.
constexpr const char* TrackFiles[] = {"", "sound/normal.mp3", "sound/battle.mp3",
                                      "sound/login.mp3"};
constexpr int TrackCount = std::size(TrackFiles);

platform::Audio& Audio() {
    return platform::Audio::instance();
}

std::vector<uint8_t> ReadSound(const std::string& path) {
    Vendrake::XBuffer file;
    if (!Vendrake::FileIOManager::GetFileImage(L"/" + s2ws(path), file)) return {};
    return {file.constbegin(), file.constend()};
}

// Reads a number from the settings. If it is missing, stores and returns the default.
int ReadSetting(const std::wstring& name, const std::wstring& byDefault) {
    CIniManager settings;
    std::wstring value;
    if (!settings.GetValueByName(L"Sound", name, value)) {
        value = byDefault;
        settings.WriteValueByName(L"Sound", name, value);
    }
    return ScanNumber<int>(value);
}

}  // namespace

CSoundManager::CSoundManager() {
    Audio().setReader(ReadSound);
    for (int track = MusicWorld; track < TrackCount; ++track)
        Audio().preloadBackgroundMusic(TrackFiles[track]);
}

void CSoundManager::Init() {
    const bool enable = ReadSetting(L"SoundEnable", L"1") == 1;
    const int percent = ReadSetting(L"SoundVol", L"100");
    m_bHeadFlag = ReadSetting(L"HeadFlag", L"1") == 1;
    // SetSoundEnable() returns early when the flag does not change, and the flag starts as true.
    // With sound enabled in the settings, the first Init() therefore relies on this call to bring
    // the stored volume to the audio: 80 becomes 0.8.
    SetSoundVol(static_cast<float>(percent) / 100);
    SetSoundEnable(enable);
}

void CSoundManager::SaveSoundIni() {
    const auto write = [](const char* name, long value) {
        CIniManager().WriteValueByName("Sound", name, std::to_string(value));
    };
    // Rounds to a whole percent: 0.456 is stored as 46, which Init() turns into 0.46.
    write("SoundVol", std::lround(m_fSoundVol * 100));
    write("SoundEnable", m_bSoundEnable);
    write("HeadFlag", m_bHeadFlag);
}

void CSoundManager::SetSoundEnable(bool enable) {
    if (enable == m_bSoundEnable) return;
    m_bSoundEnable = enable;
    if (enable) Audio().end();
    Audio().setEffectsVolume(enable ? m_fSoundVol : 0);
    Audio().setBackgroundMusicVolume(enable ? m_fSoundVol : 0);
    enable ? StartMusic() : Audio().stopBackgroundMusic();
}

void CSoundManager::SetSoundVol(float volume) {
    m_fSoundVol = std::clamp(volume, 0.0f, 1.0f);
    if (!m_bSoundEnable) return;
    Audio().setEffectsVolume(m_fSoundVol);
    Audio().setBackgroundMusicVolume(m_fSoundVol);
}

// While sound is off, the track is only noted, and SetSoundEnable(true) starts it later. A number
// outside 1 to 3 leaves the current track as it is.
void CSoundManager::PlayBGMusic(int track) {
    if (track <= MusicNone || track >= TrackCount || track == m_eCurMusic) return;
    m_eCurMusic = track;
    if (m_bSoundEnable) StartMusic();
}

void CSoundManager::StopBGMusic() {
    m_eCurMusic = MusicNone;
    if (m_bSoundEnable) Audio().stopBackgroundMusic();
}

void CSoundManager::StartMusic() {
    if (m_eCurMusic != MusicNone) Audio().playBackgroundMusic(TrackFiles[m_eCurMusic], true);
}

void CSoundManager::PauseBackgroundMusic() {
    if (m_bSoundEnable) Audio().pauseBackgroundMusic();
}

void CSoundManager::ResumeBackgroundMusic() {
    if (m_bSoundEnable) Audio().resumeBackgroundMusic();
}

void CSoundManager::PreloadEffect(const std::string& file) {
    if (m_bSoundEnable) Audio().preloadEffect(file);
}

unsigned CSoundManager::PlayEffect(const std::string& file) {
    return m_bSoundEnable ? Audio().playEffect(file) : 0;
}

void CSoundManager::StopEffect(unsigned effect) {
    if (m_bSoundEnable) Audio().stopEffect(effect);
}
