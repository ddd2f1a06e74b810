#pragma once

#include <string>

#include "game/shell/CSingleton.h"

// The tracks of the background music.
enum EBackGroundMusic { MusicNone, MusicWorld, MusicBattle, MusicLogin };

// Plays the game's music and sounds, with the player's settings for them. A sound is named by its
// path in the game's resources, such as "sound/ui/btn.wav".
class CSoundManager : public CSingleton<CSoundManager> {
public:
    CSoundManager();

    void Init();  // applies the stored settings
    void SaveSoundIni();

    bool IsSoundEnable() const { return m_bSoundEnable; }
    void SetSoundEnable(bool enable);
    float GetSoundVol() const { return m_fSoundVol; }
    void SetSoundVol(float volume);  // from 0 to 1

    // Which picture the status bar shows. True: the head that stands for the role's camp; false:
    // the camp's sign. Stored with the settings for sound.
    bool GetHeadFlag() const { return m_bHeadFlag; }
    void SetHeadFlag(bool flag) { m_bHeadFlag = flag; }

    // Plays a track in a loop. A track that is playing already goes on; MusicNone changes nothing.
    void PlayBGMusic(int track);
    void StopBGMusic();
    void PauseBackgroundMusic();
    void ResumeBackgroundMusic();

    void PreloadEffect(const std::string& file);
    // Returns a number for StopEffect(), or 0 when nothing is played.
    unsigned PlayEffect(const std::string& file);
    void StopEffect(unsigned effect);

private:
    void StartMusic();

    bool m_bSoundEnable = true;
    bool m_bHeadFlag = true;
    float m_fSoundVol = 1;
    int m_eCurMusic = MusicNone;
};
