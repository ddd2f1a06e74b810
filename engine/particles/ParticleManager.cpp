/*
 * Keeps the running particle systems under their numbers and passes the calls of the game on to
 * them. Creating a system loads its description, whose kind decides which class is made. Updating
 * and drawing first check that the system is known and shown, and afterwards tell its listeners
 * about an end or a new cycle. Listeners may change the table of systems, so pointers into it must
 * not be used after such a call. Most requests for an unknown number write a line to the log and
 * return a neutral value.
 */
#include "engine/particles/ParticleManager.h"

#include <algorithm>
#include <ctime>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "util/StringCover.h"

namespace Vendrake {
namespace {

constexpr std::wstring_view Extension = L".psl";

// The comparison is exact: "fire" becomes "fire.psl", "fire.psl" stays, and "fire.PSL" becomes
// "fire.PSL.psl". Systems and descriptions go by this key.
std::wstring toKey(const std::wstring& name) {
    const bool hasExtension =
        name.size() > Extension.size() &&
        name.compare(name.size() - Extension.size(), Extension.npos, Extension) == 0;
    return hasExtension ? name : name + std::wstring(Extension);
}

std::tm localTime() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return local;
}

// For example, "ParticleManager::SetStopFlag(7)--Failed".
std::wstring failureLine(const char* caller, int system, size_t dashes = 2) {
    return L"ParticleManager::" + s2ws(caller) + L"(" + std::to_wstring(system) + L")" +
           std::wstring(dashes, L'-') + L"Failed\n";
}

std::wstring vertexLine(const std::wstring& system, const wchar_t* step, bool areOnScreen) {
    return system + L"---" + step + L": m_bVertexRHWflag: " +
           (areOnScreen ? L"true\n" : L"false\n");
}

}  // namespace

ParticleManager::ParticleManager(Renderer& renderer, FileIOManager& files)
    : renderer_(renderer), files_(files) {
    const XDisplayMode mode = renderer.GetDisplayMode();
    viewport_ = {0, 0, mode.width, mode.height};
}

// An empty path becomes "/".
void ParticleManager::SetParticlePath(const std::wstring& path) {
    path_ = path;
    if (path_.empty() || path_.back() != L'/') path_ += L'/';
}

// --- Particle systems

int ParticleManager::CreateParticleSystem(const std::wstring& name, const PSParameter& parameter,
                                          bool ensureNow, bool) {
    const std::wstring key = toKey(name);
    const XHardRef<PSL> psl = LoadDescription(key);
    if (!psl) return 0;
    std::unique_ptr<CParticleSystem> particles;
    if (psl->kind == PSL::KIND_SHAPES)
        particles = std::make_unique<CSpecialParticleSystem>(psl, parameter, viewport_, renderer_);
    else
        particles = std::make_unique<CGeneralParticleSystem>(psl, parameter, viewport_, renderer_);
    // The counter advances only at the end, so a number whose system failed to get its resources
    // is given out again.
    const int system = nextSystem_;
    // Read now, because `particles` is null after the move below.
    const bool hasScreenVertices = particles->Parameter().screenVertices;
    systems_[system] = {key, std::move(particles), {}};
    // The system must already be in the table, since it is passed by its number. Any result but 0
    // counts as failure and removes it again.
    if (ensureNow && EnsureParticleSystemResouce(system, false, nullptr) != 0) {
        systems_.erase(system);
        return 0;
    }
    if (!log_.empty()) {
        Log(L"-----------------------------------------------\n");
        Log(vertexLine(key, L"Create", hasScreenVertices));
    }
    return nextSystem_++;
}

CParticleSystem* ParticleManager::GetParticleSysByHandle(int system) const {
    const auto found = systems_.find(system);
    return found == systems_.end() ? nullptr : found->second.particles.get();
}

// Without a caller's name, an unknown system is not logged. Methods with their own wording for the
// log use this.
CParticleSystem* ParticleManager::Find(int system, const char* caller) const {
    CParticleSystem* found = GetParticleSysByHandle(system);
    if (!found && caller) Log(failureLine(caller, system));
    return found;
}

// Destroys the system and its list of listeners, but not the listeners themselves, and does not
// tell them.
bool ParticleManager::DeleteParticleSystem(int system) {
    StopWaiting(system);
    return systems_.erase(system) > 0;
}

bool ParticleManager::ResetParticleSystem(int system) {
    CParticleSystem* found = Find(system);
    if (found) found->Reset();
    return found;
}

bool ParticleManager::ReleaseParticleSystemRes(int system) {
    auto* found = Find<CGeneralParticleSystem>(system);
    if (found) found->ReleaseResource();
    return found;
}

// Returns false for an unknown or hidden system as well as for one that has ended.
bool ParticleManager::UpdateParticleSystem(int system, float seconds) {
    CParticleSystem* found = Find(system, "UpdateParticleSystem");
    if (!found || !IsShown(*found)) return false;
    constexpr float BetweenCollections = 600;
    // Adds up the time of all systems updated here, not the time on the clock. Twenty systems
    // updated by 0.05 seconds each add 1 second per round, so the collection comes after about 600
    // rounds, or 30 seconds.
    sinceCollection_ += seconds;
    if (sinceCollection_ > BetweenCollections) {
        sinceCollection_ = 0;
        GarbageCollect();
    }
    // The result is kept before the listeners are told, because one of them may delete the system
    // and leave `found` dangling.
    const bool goesOn = found->Update(seconds, viewport_);
    TellEvent(system);
    return goesOn;
}

// With `alreadyUpdated`, the system is only drawn. Otherwise it first advances by the clock, and
// is not drawn if that ends it.
bool ParticleManager::RenderParticleSystem(int system, bool alreadyUpdated, bool drawNow) {
    CParticleSystem* found = Find(system);
    if (!found || !IsShown(*found)) return false;
    if (!alreadyUpdated) {
        const bool goesOn = found->UpdateByClock(viewport_);
        TellEvent(system);
        if (!goesOn) return false;
        // Looked up again, as a listener may have deleted the system just now.
        found = Find(system);
    }
    return found && found->Render(drawNow);
}

void ParticleManager::RenderParticleSystemByLayer(int layer) {
    // The numbers are collected first, because drawing also updates and tells listeners, which may
    // remove systems and so break a loop over the table. A number deleted meanwhile is simply not
    // found.
    std::vector<int> drawn;
    for (const auto& [number, system] : systems_) {
        const PSParameter& parameter = system.particles->Parameter();
        if (parameter.drawnByLayer && parameter.layer == layer) drawn.push_back(number);
    }
    for (int system : drawn) RenderParticleSystem(system, false, true);
}

// Listeners may delete the system, or remove each other. So the system and the listener are looked
// up again before each call.
void ParticleManager::TellEvent(int system) {
    const CParticleSystem::Event event = systems_.at(system).particles->TakeEvent();
    if (event == CParticleSystem::NO_EVENT) return;
    // A copy, because the list may change during the calls. A listener added meanwhile is not told
    // about this event.
    const std::vector<IParticleNotify*> told = systems_.at(system).notifies;
    for (IParticleNotify* notify : told) {
        const auto found = systems_.find(system);
        if (found == systems_.end()) return;
        const auto& left = found->second.notifies;
        // Compares addresses only. A listener that was removed may already be destroyed, so
        // `notify` must not be used before this test.
        if (std::find(left.begin(), left.end(), notify) == left.end()) continue;
        if (event == CParticleSystem::ENDED)
            notify->OnParticleSystemEnd();
        else
            notify->OnParticleSystemCycle();
    }
}

CParticleSystem* ParticleManager::FindToModify(int system) const {
    CParticleSystem* found = GetParticleSysByHandle(system);
    if (!found)
        Log(L"ParticleManager::ModifyParticleSystem()--ParticleSystemHandle " +
            std::to_wstring(system) + L"\n");
    return found;
}

bool ParticleManager::ModifyParticleSystem(int system, const PSParameter& parameter) {
    CParticleSystem* found = FindToModify(system);
    if (!found) return false;
    const bool before = found->Parameter().screenVertices;
    found->Modify(parameter, viewport_);
    // Logged only if the flag has changed; the line shows the value from before the change.
    if (found->Parameter().screenVertices != before)
        Log(vertexLine(systems_.at(system).name, L"Modify", before));
    return true;
}

// PSModifyParam has no screenVertices, so there is no change of the flag to log here.
bool ParticleManager::ModifyParticleSystem(int system, const PSModifyParam& parameter) {
    CParticleSystem* found = FindToModify(system);
    if (found) found->Modify(parameter, viewport_);
    return found;
}

void ParticleManager::SetStopFlag(int system, bool stop) {
    if (CParticleSystem* found = Find(system, "SetStopFlag")) found->SetStopFlag(stop);
}

bool ParticleManager::SetKeyPointIndex(int system, int index) {
    auto* found = Find<CGeneralParticleSystem>(system, "SetKeyPointIndex");
    return found && found->SetKeyPointIndex(index);
}

// The manager stores the bare pointer and calls it later, so `notify` must not be null and must
// live until it is removed or the system is deleted. A listener added twice is told twice.
bool ParticleManager::InsertParticleNotify(int system, IParticleNotify* notify) {
    if (!Find(system, "InsertParticleNotify")) return false;
    // operator[] would add an entry without particles for an unknown number. The check above
    // prevents this.
    systems_[system].notifies.push_back(notify);
    return true;
}

// Removes one entry per call, so a listener added twice must be removed twice. The result tells
// only whether the system exists: it is true even if the listener was not in the list.
bool ParticleManager::RemoveParticleNotify(int system, IParticleNotify* notify) {
    if (!Find(system, "RemoveParticleNotify")) return false;
    std::vector<IParticleNotify*>& notifies = systems_[system].notifies;
    const auto found = std::find(notifies.begin(), notifies.end(), notify);
    if (found != notifies.end()) notifies.erase(found);
    return true;
}

int ParticleManager::GetTotalNumActiveParticles() const {
    int total = 0;
    for (const auto& [number, system] : systems_)
        total += system.particles->GetNumActiveParticles();
    return total;
}

// An unknown system gives -1, which differs from a system that has no particles at the moment.
int ParticleManager::GetNumActiveParticles(int system) const {
    const CParticleSystem* found = Find(system, "GetNumActiveParticles");
    return found ? found->GetNumActiveParticles() : -1;
}

PSINFO ParticleManager::GetParticleSystemInfo(int system) const {
    CParticleSystem* found = Find(system, "GetParticleSystemInfo");
    if (!found) return {};
    constexpr CRECT Everywhere{-1000, -1000, 1000, 1000};
    const PSL& psl = found->Description();
    // Particles that move over the screen may leave the box of the description, so a wide fixed
    // one is reported. The values must follow the order of the fields in PSINFO.
    return {psl.moveType == PSL::MOVE_OVER_SCREEN ? Everywhere : psl.box,
            found->Parameter().emitter,
            psl.moveType,
            psl.positionType,
            psl.systemLevel,
            found->Parameter().cycle};
}

// The pointer leads into the system itself and is valid only until the system is deleted. Changes
// made through it do not pass through Modify().
PSModifyParam* ParticleManager::GetParticleSystemParameter(int system) {
    CParticleSystem* found = Find(system, "GetParticleSystemParameter");
    return found ? &found->Parameter() : nullptr;
}

// 0 stands for an unknown system here, and in the next two methods.
float ParticleManager::GetSysLife(int system) const {
    const CParticleSystem* found = Find(system, "GetSysLife");
    return found ? found->Life() : 0;
}

float ParticleManager::GetParticleMaxLife(int system) const {
    const CParticleSystem* found = Find(system, "GetParticleMaxLife");
    return found ? found->Description().particleLife.max : 0;
}

int ParticleManager::GetEffectBindType(int system) const {
    const CParticleSystem* found = Find(system, "GetEffectBindType");
    return found ? found->Description().effectBindType : 0;
}

bool ParticleManager::SetSpecialPsTexture(int system, int picture, float uExtent, float vExtent) {
    auto* found = Find<CSpecialParticleSystem>(system, "SetShapePsTexture");
    return found && found->SetShapePsTexture(picture, uExtent, vExtent);
}

// 0 can mean that the system is unknown or of the wrong kind, but also that no picture was set
// yet.
int ParticleManager::GetSpecialPSTextureHandle(int system) const {
    const auto* found = Find<CSpecialParticleSystem>(system);
    if (!found) Log(failureLine("GetShapePSTextureHandle", system));
    return found ? found->GetSpecialPSTextureHandle() : 0;
}

bool ParticleManager::SetSpecialPsScale(int system, float x, float y) {
    auto* found = Find<CSpecialParticleSystem>(system, "SetShapeScale");
    if (found) found->SetShapePsScale(x, y);
    return found;
}

bool ParticleManager::SetSilentTime(int system, float seconds) {
    auto* found = Find<CSpecialParticleSystem>(system);
    if (found) found->SetSilentTime(seconds);
    // The line in the log has three dashes for a system of the wrong kind, and four for an unknown
    // one.
    if (!found) Log(failureLine("SetSilentTime", system, Find(system) ? 3 : 4));
    return found;
}

void ParticleManager::SetSpecialPsVertexs(int system, const std::vector<SHAPE>& shapes) {
    if (auto* found = Find<CSpecialParticleSystem>(system, "SetSpecialPsVertexs"))
        found->SetShapePsVertexs(shapes);
}

// --- The log

// Adds a backslash before the file name, unless the folder ends with one. A slash does not count.
void ParticleManager::SetLogPath(const std::wstring& folder) {
    // An empty folder switches the log off, as Log() writes nothing without a file name.
    log_.clear();
    if (folder.empty()) return;
    // The date is put into the name now. Lines written on later days still go to the same file,
    // until this method is called again.
    const std::tm now = localTime();
    std::ostringstream name;
    name << ws2s(folder) << (folder.back() == L'\\' ? "" : "\\")
         << std::put_time(&now, "psParamInfo_%Y-%m-%d.log");
    log_ = name.str();
}

// `text` must bring its own newline, or the next entry continues the same line. The file is opened
// and closed for every entry, so each one is on disk when the call returns. If it cannot be
// opened, the entry is lost without an error.
void ParticleManager::Log(const std::wstring& text) const {
    if (log_.empty()) return;
    const std::tm now = localTime();
    std::ofstream(log_, std::ios::app)
        << std::put_time(&now, "0, %Y-%m-%d %H:%M:%S:\t") << ws2s(text);
}

}  // namespace Vendrake
