// The effects of the battle. The engine's world does not contain them, so the battle updates and
// draws them itself.
#pragma once

#include <list>
#include <memory>
#include <string>

#include "engine/effects/IEffect.h"
#include "game/role/battle/CPicture.h"

namespace Vendrake {
class Effect;
}

// Plays one effect of the engine. Does nothing when there is no effect, as when files are missing.
class CEffect {
public:
    CEffect();
    explicit CEffect(const std::wstring& name);
    CEffect(const CEffect&) = delete;
    CEffect& operator=(const CEffect&) = delete;
    ~CEffect();

    // Loads the effect and plays it.
    void Load(const std::wstring& name, bool asynchronous = false);
    // Keeps the effect's animations loaded while this object lives, for other effects of the same
    // name.
    void Hold();
    bool IsLoading() const;

    void Play();  // once, from the beginning, if it is stopped
    void Stop();
    void Restart();
    Vendrake::VKEffectState GetPlayState() const;
    void SetLoopNumber(int passes);

    void SetLocation(const SLocation& location);
    SLocation GetLocation() const { return m_location; }
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float x, float y);
    void SetRotateRadian(float angle);
    void SetRotateDegree(float angle);

    // A dynamic effect moves along its path for its life time and is invisible afterwards.
    void SetDynamic(bool dynamic) { m_dynamic = dynamic; }
    void SetPath(const SLocation& from, const SLocation& to);
    void SetLife(int milliseconds) { m_life = milliseconds; }

    // A mark that the effect's owner sets and reads. The effect itself ignores it.
    bool IsPlaying() const { return m_playing; }
    void SetPlaying(bool playing) { m_playing = playing; }

    void Update(int delta);
    void Render();

private:
    void Release();

    std::unique_ptr<Vendrake::Effect> m_effect;
    bool m_playing = false;
    bool m_dynamic = false;
    SLocation m_from, m_to, m_location;
    int m_life = 0;
    int64_t m_elapsed = 0;
};

// A number without its sign, as one effect for each digit.
class CNumberEffect {
public:
    static std::wstring DigitEffect(int digit);

    void SetNumber(int value);
    void SetLocation(int x, int y);  // roughly the middle of the number
    void SetScale(float x, float y);
    void Play();

    void Tick(int now, int delta);
    void Render();
    void Render(int x, int y);

private:
    std::list<CEffect> m_digits;  // from left to right
};

// Draws one particle system. Nothing uses this class yet.
class CParticle {
public:
    CParticle() = default;
    CParticle(const CParticle&) = delete;
    CParticle& operator=(const CParticle&) = delete;
    ~CParticle();

    bool Create();
    void Tick(int now, int delta);
    void Draw();

private:
    int m_system = 0;
};
