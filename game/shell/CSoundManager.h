#pragma once

#include <string>

#include "game/shell/CSingleton.h"

// The background music, by track.
enum EBackGroundMusic { MusicNone, MusicWorld, MusicBattle, MusicLogin };

// The game's one entry to sound, with the player's settings for it. Sounds are files of the
// packages, such as "sound/ui/click.wav".
class CSoundManager : public CSingleton<CSoundManager> {
public:
    CSoundManager();

    void Init();  // applies the stored settings
    void SaveSoundIni();

    bool IsSoundEnable() const { return m_bSoundEnable; }
    void SetSoundEnable(bool enable);
    float GetSoundVol() const { return m_fSoundVol; }
    void SetSoundVol(float volume);  // from 0 to 1

    // Whether the status bar shows the camp's head; stored with the settings for sound.
    bool GetHeadFlag() const { return m_bHeadFlag; }
    void SetHeadFlag(bool flag) { m_bHeadFlag = flag; }

    // Plays a track in a loop. A track that is playing already goes on; MusicNone changes nothing.
    void PlayBGMusic(int track);
    void StopBGMusic();
    void PauseBackgroundMusic();
    void ResumeBackgroundMusic();

    void PreloadEffect(const std::string& file);
    unsigned PlayEffect(const std::string& file);  // 0 when nothing plays
    void StopEffect(unsigned effect);

private:
    void StartMusic();

    bool m_bSoundEnable = true;
    bool m_bHeadFlag = true;
    float m_fSoundVol = 1;
    int m_eCurMusic = MusicNone;
};
