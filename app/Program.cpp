#include "app/Program.h"

#include <thread>

#include "app/GameWindows.h"
#include "engine/core/FileIOManager.h"
#include "engine/IEngine.h"
#include "game/JavaEntries.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "GUI/include/Logger.h"
#include "platform/Director.h"
#include "platform/GlState.h"
#include "platform/Picture.h"

namespace app {
namespace {

using platform::Director;
using platform::GlWindow;
using platform::javaEnvironment;

// The game seeds random numbers from its clock, so a fixed start time makes them the same in each
// run.
constexpr double HeadlessStartSeconds = 1000;

}  // namespace

// The user interface's log, reduced to warnings, errors and loaded layouts. It thus lacks the long
// lists of windows that are written whenever a window comes to the front.
class Program::LoadingLog : public GUI::DefaultLogger {
public:
    explicit LoadingLog(const char* file) { setLogFilename(GUI::fromUtf8(file), true); }

    void logEvent(const GUI::String& line, uint32_t level) override {
        if (level <= GUI::Warnings || line.find("loading of GUI layout") != GUI::String::npos)
            DefaultLogger::logEvent(line, level);
    }
};

Program::Program(Options options) {
    if (options.headless) {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        // Lets Ctrl-C end the process at once. SDL's signal handlers would only report that the
        // window was closed.
        setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);
        clock_.emplace();
        clock_->advance(HeadlessStartSeconds - platform::Clock::seconds());
    }
    startMilliseconds_ = platform::Clock::milliseconds();
    if (const char* file = std::getenv("DRAVEL_GUI_LOG"))
        guiLog_ = std::make_unique<LoadingLog>(file);
    openWindow(options);
    if (!options.ownServer.empty()) {
        server_.emplace(options.ownServer, options.delay);
        options.resources = resources_.emplace(options.resources, server_->port()).folder();
        flaws_.emplace();
    }
    java_.emplace(options, *this);
    initialise();
    endOnAlert();
}

Program::~Program() {
    window_->makeCurrent(true);  // the game may be in the background, where no context is current
    Vendrake::GetEngine()->Exit();
    Director::instance().runWithScene(nullptr);
    Director::instance().setOpenGLView(nullptr);
}

void Program::openWindow(const Options& options) {
    std::optional<ScreenSize> size = options.screen;
    if (!options.headless) {
        const std::optional<GlWindow::Room> room = GlWindow::roomOnDisplay();
        if (!room)
            throw std::runtime_error("There is no display; --headless plays a script without one.");
        if (!size) size = screenWithin(room->width, room->height);
    }
    width_ = size.value_or(FullScreenSize).width;
    height_ = size.value_or(FullScreenSize).height;
    const std::string player = options.account.empty() ? "guest" : options.account;
    window_ = GlWindow::create("Dravel - " + player, width_, height_,
                               options.headless ? GlWindow::Hidden : GlWindow::Visible);
    if (!window_) throw std::runtime_error("This machine has no OpenGL ES 2 to draw with.");
}

void Program::initialise() {
    Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(javaEnvironment(), nullptr, width_,
                                                          height_);
}

void Program::endOnAlert() const {
    if (!java_->alert().empty()) throw std::runtime_error(java_->alert());
}

void Program::run() {
    while (!isClosed_) frame();
}

void Program::frame() {
    drawFrame(!clock_);
    showFrame();
}

bool Program::saveFrame(const std::string& file) {
    drawFrame(true);
    const bool isSaved = Director::instance().isAnimating() && saveScreen(file);
    showFrame();
    return isSaved;
}

void Program::drawFrame(bool isWatched) {
    if (isClosed_) throw ScriptError("the window was closed");
    waitForNextFrame();
    isClosed_ = !platform::handleWindowEvents(*this);
    // The game limits the user interface's log to errors, so the level is raised again before each
    // frame.
    if (guiLog_) guiLog_->setLoggingLevel(GUI::Standard);
    java_->deliverResults();
    if (clock_ || server_) settle();
    render(isWatched);
    endOnAlert();
}

void Program::showFrame() {
    if (!clock_ && Director::instance().isAnimating()) window_->swap();
    if (flaws_) windows::reportFlawsOfTexts();
}

// Without a screen, this waits only while the game expects an answer from a server with a clock of
// its own.
void Program::waitForNextFrame() {
    const double interval = java_->frameInterval();
    if (clock_) clock_->advance(interval);
    if (clock_ && (isInLockstep() || !GetGameApplication()->IsWaiting())) return;
    const auto now = std::chrono::steady_clock::now();
    std::this_thread::sleep_until(nextFrame_);
    nextFrame_ =
        std::max(nextFrame_, now) + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                        std::chrono::duration<double>(interval));
}

void Program::settle() {
    if (server_) server_->stepTo(platform::Clock::milliseconds() - startMilliseconds_);
    if (auto* files = Vendrake::GetEngine()->GetFileIOManager()) files->WaitUntilIdle();
    windows::waitForPictures();
}

void Program::render(bool isWatched) {
    platform::gl::setScreenWatched(isWatched);
    Java_com_kestrom_orvel_engine_GameRenderer_nativeRender(javaEnvironment(), nullptr);
    platform::gl::setScreenWatched(true);
}

void Program::delay(double seconds) {
    if (clock_)
        clock_->advance(seconds);
    else
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

std::vector<std::string> Program::takeFlaws() {
    std::vector<std::string> texts;
    if (flaws_)
        for (platform::Flaw& flaw : flaws_->take()) texts.push_back(std::move(flaw.text));
    return texts;
}

std::vector<Program::Window> Program::visibleWindows() {
    return windows::visible();
}

std::optional<std::string> Program::property(const std::string& window, const std::string& name) {
    return windows::property(window, name);
}

void Program::scrollIntoView(const std::string& window) {
    windows::scrollIntoView(window);
}

std::string Program::obstacle(const std::string& window) {
    return windows::obstacle(window);
}

void Program::touch(Finger finger, float x, float y, int id) {
    const auto point = [](float logic, int start, int size, int logicSize) {
        return (float(start) + logic * float(size) / float(logicSize)) /
               Director::instance().contentScaleFactor();
    };
    touchScreen(finger,
                point(x, g_adapter.GetDisplayOffsetX(), g_adapter.GetDisplayWidth(),
                      g_adapter.GetLogicWidth()),
                point(y, g_adapter.GetDisplayOffsetY(), g_adapter.GetDisplayHeight(),
                      g_adapter.GetLogicHeight()),
                id);
}

void Program::touchScreen(Finger finger, float x, float y, int id) {
    constexpr TouchAction First[] = {TouchDown, TouchMove, TouchUp, TouchCancel};
    constexpr TouchAction Other[] = {TouchOtherDown, TouchMove, TouchOtherUp, TouchCancel};
    const TouchAction action = (id == 0 ? First : Other)[static_cast<int>(finger)];
    Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(javaEnvironment(), nullptr, action, id,
                                                           x, y);
}

// Scrolls the game's windows directly, since the library has no entry for a mouse wheel.
void Program::turnWheel(float notches, float x, float y) {
    const float scale = Director::instance().contentScaleFactor();
    const auto logic = [scale](float point, int start, int size, int logicSize) {
        return (point * scale - float(start)) * float(logicSize) / float(size);
    };
    windows::turnWheel(notches,
                       logic(x, g_adapter.GetDisplayOffsetX(), g_adapter.GetDisplayWidth(),
                             g_adapter.GetLogicWidth()),
                       logic(y, g_adapter.GetDisplayOffsetY(), g_adapter.GetDisplayHeight(),
                             g_adapter.GetLogicHeight()));
}

void Program::type(const std::string& text) {
    Java_com_kestrom_orvel_engine_GameRenderer_nativeInsertText(javaEnvironment(), nullptr,
                                                                JavaString(text));
}

void Program::deleteBackward() {
    Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(javaEnvironment(), nullptr);
}

// Draws the frame again, since a frame that was shown cannot be read back. Repeats that while
// pictures are still loading, up to MostRounds times. Without a screen, no time passes meanwhile.
bool Program::savePicture(const std::string& file) {
    constexpr int FewestRounds = 3;  // to request a picture, to receive it, to draw it
    constexpr int MostRounds = 20;
    if (!Director::instance().isAnimating()) return false;
    const auto* files = Vendrake::GetEngine()->GetFileIOManager();
    const auto lacksPictures = [files] {
        return windows::lackPictures() || (files && files->GetFinishedCount() > 0);
    };
    for (int i = 0; i < FewestRounds || (i < MostRounds && lacksPictures()); ++i) {
        settle();
        render(false);
    }
    settle();
    render(true);
    return saveScreen(file);
}

bool Program::saveScreen(const std::string& file) const {
    return platform::savePng(platform::gl::captureScreen({0, 0, width_, height_}), file);
}

void Program::enterBackground() {
    Java_com_kestrom_orvel_engine_GameRenderer_nativePause(javaEnvironment(), nullptr);
    window_->makeCurrent(false);
    closeKeyboard();
}

// As on a phone, the game is told of the player's return before it has its surface again.
void Program::enterForeground() {
    Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(javaEnvironment(), nullptr);
    if (isSurfaceLost_)
        renewSurface();
    else
        window_->makeCurrent(true);
}

bool Program::loseContext() {
    isContextLost_ = true;
    return changeSurface(width_, height_);
}

bool Program::changeSurface(int width, int height) {
    width_ = width;
    height_ = height;
    isSurfaceLost_ = true;
    return !Director::instance().isAnimating() || renewSurface();
}

bool Program::renewSurface() {
    isSurfaceLost_ = false;
    if (!window_->replaceWindow(width_, height_)) return false;
    if (std::exchange(isContextLost_, false) && !window_->replaceContext()) return false;
    initialise();
    return true;
}

void Program::exit(int code) {
    std::thread([code] { std::exit(code); }).detach();
    for (;;) frame();
}

bool Program::loseConnection() {
    KNRP::CNetConnection* connection = GetNetConnection();
    if (connection) connection->Drop();
    return connection;
}

}  // namespace app
