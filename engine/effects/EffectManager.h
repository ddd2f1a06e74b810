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

// Creates all effects, by their names. The caller owns them. Main thread only.
class EffectManager {
public:
    explicit EffectManager(EngineBase& engine) : engine_(engine) {}

    // The beginning of a name tells the type of the effect: "ani" is an animation, "par" particles,
    // "geffect" and "character" a composite effect. Returns null when there is no such effect,
    // except for an animation, whose file is read later. AssureResource() starts to play the
    // effect.
    std::unique_ptr<Effect> CreateEffect(const std::wstring& name, bool loop);
    // Endless particles between two points of the world. If `life` is negative, the system starts
    // again after each pass; otherwise it simply goes on.
    std::unique_ptr<Effect> CreateLinkedEffect(const std::wstring& name, const CPOINT& from,
                                               const CPOINT& to, float life);
    // Three effects, one after another. The middle one is repeated to fill the total time. One or
    // two of the names may be empty. The list starts to play as soon as its files are loaded.
    std::unique_ptr<Effect> CreateListEffect(const std::wstring& first, const std::wstring& middle,
                                             const std::wstring& last, int totalMilliseconds,
                                             bool loop, bool async);

    // For effects that cannot be deleted at once, such as one that is still calling its listeners.
    // The next OnTick() deletes them.
    void DeleteLater(std::unique_ptr<Effect> effect) { deleted_.push_back(std::move(effect)); }
    void OnTick();

    // Returns the file of a composite effect. It is not read again while somebody keeps the
    // pointer. If it cannot be read, it has no root node.
    std::shared_ptr<const XMLIO::CFileReader> OpenDescription(const std::wstring& path);

    SebindManager& GetSebindManager() { return bindings_; }

private:
    std::unique_ptr<Effect> CreateComposite(const std::wstring& name);

    EngineBase& engine_;
    int depth_ = 0;       // nesting depth of the composite effect that is being created
    int composites_ = 0;  // composite effects created so far for the outermost one, including it
    SebindManager bindings_;
    std::map<std::wstring, std::weak_ptr<const XMLIO::CFileReader>> descriptions_;
    std::vector<std::unique_ptr<Effect>> deleted_;
};

}  // namespace Vendrake
