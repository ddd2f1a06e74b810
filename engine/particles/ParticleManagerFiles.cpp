// Loads the files and pictures of particle systems, and frees them again.
#include <algorithm>

#include "engine/particles/ParticleManager.h"
#include "engine/render/PictureFile.h"
#include "platform/Clock.h"
#include "util/StringCover.h"
#include "util/WideText.h"

namespace Vendrake {
namespace {

constexpr float Megabyte = 1 << 20;

// Works on a copy, so that map keys keep their spelling and only the path changes: backslashes
// become slashes, and other characters go through tolower_x().
std::wstring toFileName(std::wstring name) {
    for (wchar_t& unit : name) unit = unit == L'\\' ? L'/' : tolower_x(unit);
    return name;
}

uint32_t nowInSeconds() {
    return uint32_t(platform::Clock::seconds());
}

// Takes the pointer by reference, because a copy would raise the count that is logged.
template <class Shared> std::wstring usersLine(const std::wstring& kind, const Shared& shared) {
    return L"ParticleManager::Destroy()--" + kind + L"HardRef: " +
           std::to_wstring(shared.use_count()) + L"\n";
}

}  // namespace

// Carries one picture from the background to OnPictureRead(). The path is fixed on creation, while
// the name stays as the description spells it, since reading_ and pictures_ are keyed by it. The
// manager must outlive the task, which refers to it.
class ParticleManager::ParticleSysResourceReadTask : public PictureReadTask {
public:
    ParticleSysResourceReadTask(ParticleManager& manager, const std::wstring& name)
        : PictureReadTask(manager.renderer_, manager.PicturePath(name)),
          manager_(manager),
          name_(name) {}

private:
    void OnReady() override { manager_.OnPictureRead(name_, file_); }

    ParticleManager& manager_;
    const std::wstring name_;
};

// --- Particle descriptions

XHardRef<PSL> ParticleManager::LoadDescription(const std::wstring& key) {
    const auto known = descriptions_.find(key);
    if (known != descriptions_.end()) return known->second;

    // The description enters the map only when its path or shapes are read too, so a failed load
    // leaves no partial entry and the next request tries the files again.
    const auto psl = std::make_shared<PSL>();
    if (!LoadPSLFromFile(key, *psl)) {
        // LoadPSLFromFile() only logs, so the error is set here; the two loaders below set their
        // own.
        Fail(NO_DESCRIPTION, L"CreateParticleSystem()-- LoadPSLFromFile()", key + L"\n");
        return nullptr;
    }
    if (psl->positionType == PSL::POS_PATH && !LoadPathFromFile(*psl)) return nullptr;
    if (psl->kind == PSL::KIND_SHAPES && !LoadShapeListFromFile(*psl)) return nullptr;
    return descriptions_[key] = psl;
}

bool ParticleManager::ReadFile(const wchar_t* reader, const std::wstring& path,
                               XBuffer& file) const {
    if (FileIOManager::GetFileImage(path, file)) return true;
    Log(L"ParticleManager::" + std::wstring(reader) + L"()--ReadPFSFile failed, fileName: " + path +
        L"\n");
    return false;
}

bool ParticleManager::LoadPSLFromFile(const std::wstring& name, PSL& psl) {
    const std::wstring path = path_ + L"psl/" + toFileName(name);
    XBuffer file;
    if (!ReadFile(L"LoadPSLFromFile", path, file)) return false;
    if (LoadPSLFromMem(file, psl)) return true;
    FileIOManager::ReportDamaged(path);
    Log(L"ParticleManager::LoadPSLFromFile()--LoadPSLFromMem failed, fileName: " + path + L"\n");
    return false;
}

bool ParticleManager::LoadPSLFromMem(const XBuffer& file, PSL& psl) {
    // The qualified name picks the free function; without it the method would call itself. The
    // version is logged even if the rest could not be read.
    const bool isRead = Vendrake::LoadPSLFromMem(file, psl);
    if (psl.version != 0)
        Log(L"ParticleManager::LoadPSLFromMem()--" + std::to_wstring(psl.version) + L".00 \n");
    if (!isRead) Log(L"ParticleManager::LoadPSLFromMem()--\n");
    return isRead;
}

// If the description states the number of path points, a curve is divided into more points than
// otherwise. The speeds are meant for the stated number, so they are converted to the real one.
bool ParticleManager::LoadPathFromFile(PSL& psl) {
    XBuffer bytes;
    CPslPathObject file;
    if (!ReadFile(L"LoadPathFromFile", path_ + L"path/" + toFileName(psl.pathFile), bytes) ||
        !file.LoadFromMem(bytes))
        return Fail(NO_PATH, L"CreateParticleSystem()-- LoadPathFromFile()", psl.pathFile);
    // -1 stands for no stated number. A 0 also gets the finer step, but is kept out of the
    // division below.
    const bool isFine = psl.pathPointCount != -1;
    std::vector<CPOINT> points = file.Sample(isFine ? 3 : 8);
    if (file.IsCurve() && psl.pathPointCount > 0) {
        // Example: 50 stated points and 125 sampled ones give 2.5, so an emitter speed of 10
        // becomes 25 and the whole path takes as long as before.
        const float growth = float(points.size()) / float(psl.pathPointCount);
        psl.emitterSpeed = toWhole(float(psl.emitterSpeed) * growth);
        if (psl.movesOnPath) psl.speed = {psl.speed.min * growth, psl.speed.max * growth};
        psl.pathPointCount = int(points.size());
    }
    // The points take their final places first, since the angles are computed from them.
    TransformPoint(points, psl.pathZoom, psl.pathSpin, psl.pathMirror);
    psl.path = ComputePathAngle(points);
    return true;
}

bool ParticleManager::LoadShapeListFromFile(PSL& psl) {
    XBuffer bytes;
    PSVertexsObject file;
    if (!ReadFile(L"LoadShapeListFromFile", path_ + L"vertex/" + toFileName(psl.shapeFile),
                  bytes) ||
        !file.LoadFromMem(bytes))
        return Fail(NO_SHAPES, L"CreateParticleSystem()-- LoadShapeListFromFile()", psl.shapeFile);
    psl.shapes = std::move(file.shapes);
    return true;
}

// The result is always false, so that a caller can record an error and return in one statement.
bool ParticleManager::Fail(Error error, const std::wstring& step, const std::wstring& file) {
    lastError_ = error;
    Log(L"ParticleManager::" + step + L"-FAILED, fileName: " + file + L"\n");
    return false;
}

// --- Pictures of particles

int ParticleManager::EnsureParticleSystemResouce(int system, bool async,
                                                 ParticleLoadingNotify* notify) {
    enum { READY, LOADING, FAILED };
    CParticleSystem* found = Find(system, "EnsureParticleSystemResouce");
    if (!found) return FAILED;
    auto* general = dynamic_cast<CGeneralParticleSystem*>(found);
    if (!general || general->GetLoadedResFlag()) return READY;

    const PSL& psl = general->Description();
    // Pictures that are still on their way are read again here; AddPicture() later ignores the
    // second copy.
    if (!async) return ReadPictures(psl) && AttachLayout(*general) ? READY : FAILED;
    // insert() reports false for a name that is already requested, so a picture has one background
    // read under way at most.
    for (const std::wstring& name : psl.textures)
        if (pictures_.count(name) == 0 && reading_.insert(name).second)
            files_.AsyncReadFile(std::make_shared<ParticleSysResourceReadTask>(*this, name));
    // With no read left to wait for, the return value is the answer and `notify` is not called.
    if (!IsReading(psl)) return AttachLayout(*general) ? READY : FAILED;
    StopWaiting(system);
    waiting_.push_back({system, notify});
    return LOADING;
}

std::wstring ParticleManager::PicturePath(const std::wstring& name) const {
    return path_ + L"texture/" + toFileName(name);
}

bool ParticleManager::AddPicture(const std::wstring& name, const PictureFile& file) {
    if (pictures_.count(name) > 0) return true;
    const int picture = renderer_.LoadPictureFile(file);
    // Empty bytes are taken as a file that could not be read, which is not reported as damage.
    if (picture == 0 && !file.bytes.empty()) FileIOManager::ReportDamaged(PicturePath(name));
    if (picture == 0)
        return Fail(NO_PICTURE, L"EnsureParticleSystemResouce()-- LoadTextureFromFile()", name);
    // The size is that of the file, not of the decoded picture: 524288 bytes count as 0.5.
    pictures_[name] = std::make_shared<PSPICHANDLESTRUCT>(renderer_, picture,
                                                          float(file.bytes.size()) / Megabyte);
    return true;
}

bool ParticleManager::ReadPictures(const PSL& psl) {
    for (const std::wstring& name : psl.textures) {
        if (pictures_.count(name) > 0) continue;
        XBuffer file;
        // The result is not tested, because AddPicture() decides whether the file is usable.
        // Pictures added before a failure stay for the next attempt.
        FileIOManager::GetFileImage(PicturePath(name), file);
        if (!AddPicture(name, {file, renderer_.GetDriverForms()})) return false;
    }
    return true;
}

// Failed pictures do not count, since OnPictureRead() removes their names too.
bool ParticleManager::IsReading(const PSL& psl) const {
    return std::any_of(psl.textures.begin(), psl.textures.end(),
                       [this](const std::wstring& name) { return reading_.count(name) > 0; });
}

// Returns false when a picture is missing, or when no layout can be made from the pictures.
bool ParticleManager::AttachLayout(CGeneralParticleSystem& system) {
    PSL& psl = system.Description();
    // The layout is stored in the shared description, so the first system builds it and later ones
    // take it over.
    if (!psl.layout) {
        PSTEXTUREINFOSTRUCT::Pictures pictures;
        for (const std::wstring& name : psl.textures) {
            const auto found = pictures_.find(name);
            if (found == pictures_.end()) return false;
            found->second->lastUse = nowInSeconds();
            pictures.push_back(found->second);
        }
        // From VersionWithFrames on, a description is limited to one picture; earlier versions may
        // combine several.
        if (pictures.size() > 1 && psl.version >= PSL::VersionWithFrames) {
            Log(L"ParticleManager::InsertPslTexture(textureNum:" +
                std::to_wstring(pictures.size()) + L", nVesion:" + std::to_wstring(psl.version) +
                L")--Failed\n");
            return false;
        }
        psl.layout = PSTEXTUREINFOSTRUCT::Make(renderer_, psl, std::move(pictures));
        if (!psl.layout) {
            lastError_ = NO_PICTURE;
            Log(L"ParticleManager::EnsureParticleSystemResouce()-- GenPSTextureInfo()-FAILED \n");
            return false;
        }
    }
    psl.layout->lastUse = nowInSeconds();
    system.SetParticleSysResouce(psl.layout);
    return true;
}

void ParticleManager::OnPictureRead(const std::wstring& name, const PictureFile& file) {
    // The name is removed first, and even after a failure, or else its systems would wait forever.
    // A picture that failed makes AttachLayout() return false, which the listener is told.
    reading_.erase(name);
    AddPicture(name, file);
    const auto isDone = [this](const Waiting& waiting) {
        return !IsReading(Find(waiting.system)->Description());
    };
    // Listeners may delete systems or request more pictures, so the search starts again each time.
    for (;;) {
        const auto done = std::find_if(waiting_.begin(), waiting_.end(), isDone);
        if (done == waiting_.end()) return;
        // The entry is copied, as erasing makes `done` invalid, and is removed before the call so
        // that the listener can request the system again.
        const auto [system, notify] = *done;
        waiting_.erase(done);
        const bool isReady = AttachLayout(*Find<CGeneralParticleSystem>(system));
        if (notify) notify->OnReady(isReady);
    }
}

// Reads under way go on; only the answer to this system is dropped.
void ParticleManager::StopWaiting(int system) {
    waiting_.erase(std::remove_if(waiting_.begin(), waiting_.end(),
                                  [=](const Waiting& one) { return one.system == system; }),
                   waiting_.end());
}

// Goes through the descriptions rather than the systems, so a shared layout is drawn once.
void ParticleManager::OnResetDevice() {
    for (const auto& [key, psl] : descriptions_)
        if (psl->layout) psl->layout->DrawAtlas();
}

void ParticleManager::ClearAllResouce() {
    // Systems go first, and descriptions before pictures, so that each logged count leaves out the
    // references these held. A count above 1 shows a holder elsewhere.
    systems_.clear();
    waiting_.clear();
    for (const auto& [key, psl] : descriptions_) Log(usersLine(L"PSL-", psl));
    for (const auto& [key, psl] : descriptions_)
        if (psl->layout) Log(usersLine(L"TEXTURESTRUCT--", psl->layout));
    descriptions_.clear();
    for (const auto& [name, picture] : pictures_) Log(usersLine(L"PSPICHANDLESTRUCT--", picture));
    pictures_.clear();
    nextSystem_ = 1;
}

// --- Garbage collection of pictures and descriptions

void ParticleManager::SetGCParam(float megabytes, float minutes) {
    collectionMegabytes_ = megabytes;
    collectionMinutes_ = minutes;
}

float ParticleManager::MemoryInUse() const {
    float megabytes = 0;
    for (const auto& [key, psl] : descriptions_) {
        // This is an estimate: it leaves out the systems themselves, and the text of strings such
        // as texture names.
        megabytes += float(sizeof(PSL) + psl->path.size() * sizeof(PSL::PathPoint) +
                           psl->shapes.size() * sizeof(SHAPE)) /
                     Megabyte;
        if (psl->layout) megabytes += psl->layout->size;
    }
    for (const auto& [name, picture] : pictures_) megabytes += picture->size;
    return megabytes;
}

void ParticleManager::GarbageCollect() {
    if (MemoryInUse() < collectionMegabytes_) return;
    Log(L"ParticleManager::GarbageCollect()\n");
    // A count of 1 leaves only the owner. With 3 minutes, a picture last used at second 1000 stays
    // at 1180 and may go from 1181.
    const auto isLeft = [&](const auto& shared) {
        const float age = float(nowInSeconds() - shared->lastUse);
        return shared.use_count() == 1 && age > collectionMinutes_ * 60;
    };
    for (auto entry = descriptions_.begin(); entry != descriptions_.end();) {
        const XHardRef<PSL>& psl = entry->second;
        // A layout that no system holds goes first, which can also free its description in the
        // same pass.
        if (psl->layout && isLeft(psl->layout)) psl->layout = nullptr;
        // Descriptions have no age test of their own: without other users and without a layout,
        // one goes at once.
        const bool isUsed = psl.use_count() > 1 || psl->layout;
        entry = isUsed ? std::next(entry) : descriptions_.erase(entry);
    }
    // Pictures come last, so that any held by a layout just freed can go too.
    for (auto entry = pictures_.begin(); entry != pictures_.end();)
        entry = isLeft(entry->second) ? pictures_.erase(entry) : std::next(entry);
}

}  // namespace Vendrake
