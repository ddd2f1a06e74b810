#pragma once

#include <string>

#include "engine/IApp.h"

// The game as the engine calls it. One instance for the life of the process; main thread only.
class CGameApplication : public Vendrake::IApp {
public:
    int OnInit(int step) override;
    void OnExit() override;
    void OnTick(int, int) override {}
    void OnRenderUI(int) override {}
    void OnRenderInit(int, int, int) override {}
    void applicationEnterForeground() override {}
    void applicationDidEnterBackground() override {}

    void SetFps(int fps);

    // The device's address, which Java tells at start-up.
    void SetMacAddress(const std::string& address);
    const std::string& GetMacAddress() const { return m_strMacAddress; }

private:
    std::string m_strMacAddress;
};

CGameApplication* GetGameApplication();

// Starts the engine with the game; false when it cannot run.
bool RunGameApplication();

// To be called when a lost GL context has been made anew, with all that was in it.
void OnContextRestored();
