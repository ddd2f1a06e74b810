/*
 * Turns names into effects, choosing the subclass by the beginning of the name. Composite effects
 * lead back here, since a clip calls CreateEffect() for its part, and two counters bound this
 * recursion. Descriptions of composites are shared through weak pointers, so they live as long as
 * somebody holds them. Effects that cannot be deleted at once wait here for the next OnTick().
 */
#include "engine/effects/EffectManager.h"

#include <utility>

#include "engine/effects/GEffect.h"
#include "engine/effects/ListEffect.h"
#include "engine/effects/ParticleEffect.h"
#include "engine/effects/VpkEffect.h"
#include "engine/render/Renderer.h"
#include "pfs/xml/CFileReader.h"
#include "platform/Flaws.h"
#include "util/BeginsWith.h"
#include "util/StringCover.h"

namespace Vendrake {
namespace {

// Returns null when there is no such particle system.
std::unique_ptr<ParticleEffect> createParticles(EngineBase& engine, const std::wstring& name,
                                                const PSParameter& parameter) {
    // The particle manager adds this folder itself, so it is cut off here.
    constexpr std::wstring_view Folder = L"particle/psl/";
    IParticleManager* particles = engine.GetRenderer()->GetParticleManager();
    if (!particles) return nullptr;
    const bool isWithFolder = name.find(Folder) != std::wstring::npos;
    // The folder has 13 characters, so "particle/psl/fire" becomes "fire".
    auto effect = std::make_unique<ParticleEffect>(
        engine, *particles, isWithFolder ? name.substr(Folder.size()) : name, parameter);
    // The explicit move is needed, as a conditional expression does not move a local variable by
    // itself.
    return effect->IsValid() ? std::move(effect) : nullptr;
}

}  // namespace

std::unique_ptr<Effect> EffectManager::CreateEffect(const std::wstring& name, bool loop) {
    std::unique_ptr<Effect> effect;
    if (StringCover::beginsWith(name, L"ani")) {
        effect = std::make_unique<VpkEffect>(engine_, name);
    } else if (StringCover::beginsWith(name, L"par")) {
        effect = createParticles(engine_, name, {});
    } else if (StringCover::beginsWith(name, L"geffect") ||
               StringCover::beginsWith(name, L"character")) {
        effect = CreateComposite(name);
    } else {
        // Empty names from CreateListEffect() end here too, without a report.
        return nullptr;  // an unknown type, such as a sound
    }
    if (!effect) {
        platform::reportFlaw("there is no effect " + ws2s(name));
        return nullptr;
    }
    effect->SetName(name);
    effect->SetLoopNum(loop ? -1 : 1);
    return effect;
}

// Because of faulty files, composite effects could contain each other without end. So their nesting
// depth and their number are limited.
std::unique_ptr<Effect> EffectManager::CreateComposite(const std::wstring& name) {
    constexpr int Deepest = 16;
    constexpr int Most = 1000;
    // At depth 0 this is an outermost effect, so the count starts afresh; nested ones add to it.
    if (depth_ == 0) composites_ = 0;
    // The 17th nested level is refused, and so is the 1001st composite within one outermost
    // effect. CreateEffect() reports the null, and a clip that asked for it returns
    // CLIP_NO_SUCH_EFFECT.
    if (depth_ == Deepest || composites_ == Most) return nullptr;
    ++depth_;
    ++composites_;
    auto effect = std::make_unique<GEffect>(engine_);
    const bool isLoaded =
        !(effect->LoadEffect(name) & (GEffect::FILE_UNREADABLE | GEffect::FILE_BROKEN));
    // Must run after success and failure alike: a depth left too high would keep composites_ from
    // being reset.
    --depth_;
    return isLoaded ? std::move(effect) : nullptr;
}

std::shared_ptr<const XMLIO::CFileReader> EffectManager::OpenDescription(const std::wstring& path) {
    // A new path gets an empty entry here. lock() yields null for it, and also for a file whose
    // last user is gone; in both cases the file is read below.
    auto& known = descriptions_[path];
    if (auto held = known.lock()) return held;
    const auto file = std::make_shared<XMLIO::CFileReader>();
    file->OpenFile(path);
    known = file;
    return file;
}

std::unique_ptr<Effect> EffectManager::CreateLinkedEffect(const std::wstring& name,
                                                          const CPOINT& from, const CPOINT& to,
                                                          float life) {
    if (!StringCover::beginsWith(name, L"par")) return nullptr;
    PSParameter parameter;
    parameter.linked = true;
    parameter.createdLink[0] = parameter.link[0] = toFloat(from);
    parameter.createdLink[1] = parameter.link[1] = toFloat(to);
    auto effect = createParticles(engine_, name, parameter);
    if (!effect) return nullptr;
    effect->SetName(name);
    // Just the sign of `life` matters here; 0 counts as endless.
    effect->SetCycleMode(life < 0 ? CYCLE_LIFE : CYCLE_ENDLESS);
    return effect;
}

std::unique_ptr<Effect> EffectManager::CreateListEffect(const std::wstring& first,
                                                        const std::wstring& middle,
                                                        const std::wstring& last,
                                                        int totalMilliseconds, bool loop,
                                                        bool async) {
    auto list = std::make_unique<ListEffect>(
        engine_,
        ListEffect::Parts{CreateEffect(first, false), CreateEffect(middle, false),
                          CreateEffect(last, false)},
        totalMilliseconds);
    // Set before AssureResource(), which may already start the list.
    list->SetLoopNum(loop ? -1 : 1);
    // EFFECT_LOADING is no failure: the list is returned, and its listeners hear of the result
    // later.
    return list->AssureResource(async) == EFFECT_MISSING ? nullptr : std::move(list);
}

// Empties the list first, since the listeners of a deleted effect may call DeleteLater() again.
void EffectManager::OnTick() {
    // The effects die at the end of this method, when deleted_ is a fresh vector, so additions by
    // their listeners wait for the next tick.
    const auto deleted = std::exchange(deleted_, {});
}

}  // namespace Vendrake
