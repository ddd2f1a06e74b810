#include "game/shell/CGameApplication.h"

#include "engine/IEngine.h"
#include "game/shell/CResolutionAdapter.h"
#include "platform/Application.h"
#include "platform/Audio.h"
#include "platform/Director.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "protocols/ProtocolDef.h"

namespace {

constexpr int StartUpSteps = 8;

}  // namespace

CGameApplication* GetGameApplication() {
    static CGameApplication application;
    return &application;
}

bool RunGameApplication() {
    g_adapter.init();
    Vendrake::EngineParameter parameter;
    parameter.width = g_adapter.GetLogicWidth();
    parameter.height = g_adapter.GetLogicHeight();
    parameter.asyncRead = true;
    parameter.applicationStepCount = StartUpSteps;
    parameter.application = GetGameApplication();

    Vendrake::GetEngine()->SetAdapter(&g_adapter);
    if (Vendrake::GetEngine()->Run(parameter)) return true;
    platform::log(platform::LogPriority::Error, "main", "the engine does not start");
    return false;
}

void OnContextRestored() {
    platform::NotificationCenter::instance().post("event_come_to_foreground");
    platform::Director::instance().setGLDefaults();
}

int CGameApplication::OnInit(int step) {
    if (step == 0) platform::Audio::instance();
    if (step == 1) ProtocolDef::RegisterProtocols();
    return 1;
}

void CGameApplication::OnExit() {
    ProtocolDef::UnregisterProtocols();
    platform::Audio::instance().end();
}

void CGameApplication::SetFps(int fps) {
    if (fps > 0) platform::Application::current()->setAnimationInterval(1.0 / fps);
}

void CGameApplication::SetMacAddress(const std::string& address) {
    platform::log(platform::LogPriority::Debug, "main", "SetMacAddress %s", address.c_str());
    m_strMacAddress = address;
}
