#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/effects/Sebind.h"

namespace XMLIO {
class CFileReader;
}

namespace Vendrake {

// Makes every effect, by its name; whoever asks for one owns it. Main thread only.
class EffectManager {
public:
    explicit EffectManager(EngineBase& engine) : engine_(engine) {}

    // The beginning of a name says what it is: "ani" an animation, "par" particles, "geffect" and
    // "character" a composite. Null when there is no such effect. AssureResource makes it play.
    std::unique_ptr<Effect> CreateEffect(const std::wstring& name, bool loop);
    // Particles from one point of the world to another. With a life of 0 or more they never end.
    std::unique_ptr<Effect> CreateLinkedEffect(const std::wstring& name, const CPOINT& from,
                                               const CPOINT& to, float life);
    // Three effects in turn, the middle one as often as fills the total time. Any name may be
    // empty. It plays already, or will as soon as the files are there.
    std::unique_ptr<Effect> CreateListEffect(const std::wstring& first, const std::wstring& middle,
                                             const std::wstring& last, int totalMilliseconds,
                                             bool loop, bool async);

    // Takes an effect that cannot be deleted at once, as when it is just calling its listener.
    void DeleteLater(std::unique_ptr<Effect> effect) { deleted_.push_back(std::move(effect)); }
    void OnTick();  // first in every frame

    // A composite's file, which is not read again while somebody holds it. Without a root when it
    // cannot be had.
    std::shared_ptr<const XMLIO::CFileReader> OpenDescription(const std::wstring& path);

    SebindManager& GetSebindManager() { return bindings_; }

private:
    std::unique_ptr<Effect> CreateComposite(const std::wstring& name);

    EngineBase& engine_;
    int depth_ = 0;       // of composites that are being made
    int composites_ = 0;  // in the outermost of them
    SebindManager bindings_;
    std::map<std::wstring, std::weak_ptr<const XMLIO::CFileReader>> descriptions_;
    std::vector<std::unique_ptr<Effect>> deleted_;
};

}  // namespace Vendrake
