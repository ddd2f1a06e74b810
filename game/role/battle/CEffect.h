// The effects of the battle. They belong to no world: their owners advance and draw them.
#pragma once

#include <list>
#include <memory>
#include <string>

#include "engine/effects/IEffect.h"
#include "game/role/battle/CPicture.h"

namespace Vendrake {
class Effect;
}

// Plays one effect of the engine once. Without one, as when its files are missing, it does nothing.
class CEffect {
public:
    CEffect();
    explicit CEffect(const std::wstring& name);
    CEffect(const CEffect&) = delete;
    CEffect& operator=(const CEffect&) = delete;
    ~CEffect();

    void Load(const std::wstring& name, bool asynchronous = false);  // it then plays
    void Hold();  // while it lives, others of its name are made without reading a file
    bool IsLoading() const;

    void Play();  // from the start, when it is stopped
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

    // A dynamic effect goes along its path during its life, and is not seen after it.
    void SetDynamic(bool dynamic) { m_dynamic = dynamic; }
    void SetPath(const SLocation& from, const SLocation& to);
    void SetLife(int milliseconds) { m_life = milliseconds; }

    // A mark for its owner.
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

// A number without its sign, with an effect for each digit.
class CNumberEffect {
public:
    static std::wstring DigitEffect(int digit);

    void SetNumber(int value);
    void SetLocation(int x, int y);  // of its middle, roughly
    void SetScale(float x, float y);
    void Play();

    void Tick(int now, int delta);
    void Render();
    void Render(int x, int y);

private:
    std::list<CEffect> m_digits;  // as they are read
};

// A heart of particles.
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
