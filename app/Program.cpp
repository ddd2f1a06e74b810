#include "app/Program.h"

#include <thread>

#include "engine/core/IEngine.h"
#include "game/JavaEntries.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "platform/Application.h"
#include "platform/Director.h"
#include "platform/GlState.h"
#include "platform/InputMethod.h"
#include "platform/Picture.h"
#include "platform/WindowInput.h"

namespace app {
namespace {

void addVisible(const GUI::Window& window, int depth, std::vector<PlayedGame::Window>& windows) {
    if (!window.isVisible(true)) return;
    const GUI::Rect& area = window.getUnclippedOuterRect();
    windows.push_back({window.getName().c_str(), window.getType().c_str(), window.getText().c_str(),
                       area.d_left, area.d_top, area.getWidth(), area.getHeight(), depth});
    for (const GUI::Window* child : window.getChildren()) addVisible(*child, depth + 1, windows);
}

// For its server or for pictures, which take real time.
bool gameIsWaiting() {
    const GUI::System* system = GUI::System::getSingletonPtr();
    const auto* renderer =
        system ? dynamic_cast<const GUI::Engine2DRenderer*>(&system->getRenderer()) : nullptr;
    return GetGameApplication()->IsWaiting() || (renderer && renderer->isLoadingSeen());
}

}  // namespace

Program::Program(const Options& options) : java_(options) {
    using platform::GlWindow;
    if (options.headless) {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        clock_.emplace();
    }
    window_ = GlWindow::create("Dravel", options.width, options.height,
                               options.headless ? GlWindow::Hidden : GlWindow::Visible);
    if (!window_) throw std::runtime_error("This machine has no OpenGL ES 2 to draw with.");
    Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(platform::javaEnvironment(), nullptr,
                                                          options.width, options.height);
    if (!platform::Director::instance().openGLView())
        throw std::runtime_error("The game does not start; the log says why.");
}

Program::~Program() {
    Vendrake::GetEngine()->Exit();
    platform::Director::instance().runWithScene(nullptr);
    platform::Director::instance().setOpenGLView(nullptr);
}

void Program::run() {
    while (!isClosed_) frame();
}

void Program::frame() {
    if (isClosed_) throw ScriptError("the window was closed");
    waitForNextFrame();
    isClosed_ = !platform::handleWindowEvents();
    java_.deliverResults();
    if (platform::Director::instance().drawFrame()) window_->swap();
}

void Program::waitForNextFrame() {
    const double interval = platform::Director::instance().animationInterval();
    if (clock_) clock_->advance(interval);
    if (clock_ && !gameIsWaiting()) return;
    const auto now = std::chrono::steady_clock::now();
    std::this_thread::sleep_until(nextFrame_);
    nextFrame_ =
        std::max(nextFrame_, now) + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                        std::chrono::duration<double>(interval));
}

std::vector<Program::Window> Program::visibleWindows() {
    std::vector<Window> windows;
    const GUI::System* system = GUI::System::getSingletonPtr();
    if (system && system->getGUISheet()) addVisible(*system->getGUISheet(), 0, windows);
    return windows;
}

void Program::touch(Finger finger, float x, float y) {
    const auto pixel = [](float logic, int start, int size, int logicSize) {
        return static_cast<float>(start) +
               logic * static_cast<float>(size) / static_cast<float>(logicSize);
    };
    const float scale = platform::Director::instance().contentScaleFactor();
    const float viewX = pixel(x, g_adapter.GetDisplayOffsetX(), g_adapter.GetDisplayWidth(),
                              g_adapter.GetLogicWidth()) /
                        scale;
    const float viewY = pixel(y, g_adapter.GetDisplayOffsetY(), g_adapter.GetDisplayHeight(),
                              g_adapter.GetLogicHeight()) /
                        scale;
    platform::GlView& view = *platform::GlView::shared();
    switch (finger) {
        case Finger::Down:
            view.touchBegan(0, viewX, viewY);
            break;
        case Finger::Moved:
            view.touchMoved(0, viewX, viewY);
            break;
        case Finger::Up:
            view.touchEnded(0, viewX, viewY);
            break;
    }
}

void Program::type(const std::string& text) {
    platform::InputMethod::instance().insertText(text);
}

void Program::deleteBackward() {
    platform::InputMethod::instance().deleteBackward();
}

// Draws once more, since what was shown cannot be read back.
bool Program::savePicture(const std::string& file) {
    platform::Director& director = platform::Director::instance();
    if (!director.drawFrame()) return false;
    const platform::Size size = director.windowSizeInPixels();
    return platform::savePng(
        platform::gl::capture({0, 0, static_cast<int>(size.width), static_cast<int>(size.height)}),
        file);
}

void Program::enterBackground() {
    platform::Application::current()->applicationDidEnterBackground();
}

void Program::enterForeground() {
    platform::Application::current()->applicationWillEnterForeground();
}

bool Program::loseContext() {
    if (!window_->loseContext()) return false;
    OnContextRestored();
    return true;
}

bool Program::loseConnection() {
    KNRP::CNetConnection* connection = GetNetConnection();
    if (connection) connection->Drop();
    return connection;
}

}  // namespace app
