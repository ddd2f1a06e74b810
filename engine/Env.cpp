/*
 * Passes each setting to the part of the engine that stores it: ConfigManager, the engine itself,
 * the world, or the renderer, file, animation and sprite managers. Env keeps no values of its own
 * and asks the engine for the part on each call, so it follows parts that are created or deleted
 * later. Where a part may be absent, the setter drops the value and the getter returns a fallback.
 */
#include "engine/Env.h"

#include "engine/Engine.h"

namespace Vendrake {

// The pointer is used without a check, so the engine must have its ConfigManager before any
// setting stored there is used.
ConfigManager& Env::Config() const {
    return *engine_.GetConfigManager();
}

XDisplayMode Env::GetDisplayMode() const {
    Renderer* renderer = engine_.GetRenderer();
    return renderer ? renderer->GetDisplayMode() : XDisplayMode{};
}

bool Env::EnableRenderDuringLoading(bool enable) {
    World* world = engine_.GetVKWorld();
    if (world) world->EnableRenderDuringLoading(enable);
    // Tells whether there was a world to take the setting, not whether rendering is now enabled.
    return world;
}

bool Env::IsRenderDuringLoading() const {
    const World* world = engine_.GetVKWorld();
    // Without a world the answer is true, even after a call that tried to disable it.
    return !world || world->IsRenderDuringLoading();
}

void Env::SetEnableWade(bool enable) {
    engine_.SetEnableWade(enable);
}

bool Env::IsEnableWade() const {
    return engine_.IsEnableWade();
}

void Env::SetConsoleInfo(uint32_t bits, bool on) {
    Config().SetConsoleInfo(bits, on);
}

bool Env::TestConsoleInfo(uint32_t bits) const {
    return Config().TestConsoleInfo(bits);
}

void Env::SetFrameStateInfo(unsigned type, bool on) {
    // The type is a bit number here, not a mask as in SetConsoleInfo(): type 3 switches the bit
    // with value 8.
    Config().SetFrameStateInfo(type, on);
}

bool Env::TestFrameStateInfo(unsigned type) const {
    return Config().TestFrameStateInfo(type);
}

void Env::SetFrameStateColor(unsigned type, VKCOLOR colour) {
    Config().SetFrameStateColor(type, colour);
}

VKCOLOR Env::GetFrameStateColor(unsigned type) const {
    return Config().GetFrameStateColor(type);
}

void Env::SetControlFPS(VKWINDOW_STATE state, int frames) {
    Config().SetControlFPS(state, frames);
}

int Env::GetControlFPS(VKWINDOW_STATE state) const {
    return Config().GetControlFPS(state);
}

void Env::ShowSpritePath(bool show) {
    Config().SetShowSpritePath(show);
}

bool Env::IsShowSpritePath() const {
    return Config().IsShowSpritePath();
}

void Env::ShowSpriteTrail(bool show) {
    Config().SetShowSpriteTrail(show);
}

bool Env::IsShowSpriteTrail() const {
    return Config().IsShowSpriteTrail();
}

void Env::ShowMapGrid(bool show) {
    // ConfigManager calls the map grid the maze grid; both names mean the same stored flag.
    Config().SetShowMazeGrid(show);
}

bool Env::IsShowMapGrid() const {
    return Config().IsShowMazeGrid();
}

void Env::SetMapMazeMask(uint32_t mask) {
    Config().SetMazeMask(mask);
}

uint32_t Env::GetMapMazeMask() const {
    return Config().GetMazeMask();
}

void Env::SetTaskExecuteTime(VKWINDOW_STATE state, int time) {
    engine_.SetTaskExecuteTime(state, time);
}

int Env::GetTaskExecuteTime(VKWINDOW_STATE state) const {
    return engine_.GetTaskExecuteTime(state);
}

void Env::SetIOUpdateExecuteTime(int time) {
    // The value is lost if there is no file manager yet, so it must be set again once there is
    // one.
    if (FileIOManager* files = engine_.GetFileIOManager()) files->updateExecuteTime = time;
}

int Env::GetIOUpdateExecuteTime() const {
    const FileIOManager* files = engine_.GetFileIOManager();
    return files ? files->updateExecuteTime : 0;
}

void Env::SetAniPicGCTime(int time) {
    if (AniManager* animations = engine_.GetAniManager()) animations->picturesKept = time;
}

int Env::GetAniPicGCTime() const {
    const AniManager* animations = engine_.GetAniManager();
    return animations ? animations->picturesKept : 0;
}

void Env::SetAniVpkGCTime(int time) {
    if (AniManager* animations = engine_.GetAniManager()) animations->packsKept = time;
}

int Env::GetAniVpkGCTime() const {
    const AniManager* animations = engine_.GetAniManager();
    return animations ? animations->packsKept : 0;
}

void Env::SetActionSoundType(const std::wstring& action, uint8_t type) {
    // The sprite manager must exist before this or the getter below is called.
    engine_.GetSpriteManager()->SetActionSoundType(action, type);
}

uint8_t Env::GetActionSoundType(const std::wstring& action) const {
    return engine_.GetSpriteManager()->GetActionSoundType(action);
}

}  // namespace Vendrake
