#include "game/JavaEntries.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>

#include "engine/core/IRunnable.h"
#include "engine/IEngine.h"
#include "game/Game.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/JavaText.h"
#include "platform/Application.h"
#include "platform/AtEnd.h"
#include "platform/CrashDumps.h"
#include "platform/Director.h"
#include "platform/GlContext.h"
#include "platform/Guard.h"
#include "platform/InputMethod.h"
#include "platform/JavaBridge.h"
#include "platform/Log.h"

namespace {

// The lock that is held while the game handles a frame or an input.
std::recursive_timed_mutex& turn() {
    static auto& mutex = *new std::recursive_timed_mutex;
    return mutex;
}

// When Java ends the process, GL is destroyed while the GL thread may still draw. So the process
// waits up to a second for the current frame, and only once, however often this is called and even
// if a second thread ends the process too. If the frame ends in time, the lock is kept, and no
// further frame or input is handled.
void stopAtExit() {
    platform::atEnd([] {
        static std::atomic<bool> hasWaited{false};
        if (!hasWaited.exchange(true)) turn().try_lock_for(std::chrono::seconds(1));
    });
}

// To be called after each frame. GL drivers register their own end while they draw, and at its end,
// the process first runs what was registered last. So the wait is registered again after frames 1,
// 2, 4, 8 and so on, and after each 256th.
void renewStopAtExit() {
    static unsigned frames = 0;
    ++frames;
    if ((frames & (frames - 1)) == 0 || frames % 256 == 0) stopAtExit();
}

class Report : public Vendrake::IRunnable {
public:
    explicit Report(std::function<void()> take) : m_take(std::move(take)) {}
    void Run() override { m_take(); }

private:
    const std::function<void()> m_take;
};

// Handles a report from Java in the game's next frame. While another Android page covers the game,
// the report waits: it may need the GL context, which is missing then, or start music.
void inNextFrame(std::function<void()> take) {
    Vendrake::GetEngine()->PutTask(std::make_unique<Report>(std::move(take)));
}

// Handles an input at once. If another Android page covers the game, the input waits until the game
// is shown again: it may be the end of a touch, which must not be lost. Inputs that follow it wait
// too, so that their order stays.
void onceUncovered(const char* what, const std::function<void()>& input) {
    static auto& waiting = *new std::weak_ptr<bool>;  // alive while any input waits
    const std::lock_guard lock(turn());
    std::shared_ptr<bool> mark = waiting.lock();
    if (!mark && platform::Director::instance().isAnimating()) {
        platform::guarded(what, input);
        return;
    }
    if (!mark) waiting = mark = std::make_shared<bool>();
    inNextFrame([input, mark] { input(); });
}

}  // namespace

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*) {
    platform::setJavaVM(vm);
    return JNI_VERSION_1_4;
}

void Java_com_kestrom_orvel_dravel_GameApp_setUpBreakpad(JNIEnv* environment, jclass,
                                                         jstring directory) {
    platform::writeCrashDumps(js2c(environment, directory));
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(JNIEnv*, jclass, jint code) {
    inNextFrame([code] {
        const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
        if (callbacks.onLogined) callbacks.onLogined(callbacks.context, code);
    });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered(JNIEnv*, jclass, jint code) {
    inNextFrame([code] {
        const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
        if (callbacks.onGuestRegistered) callbacks.onGuestRegistered(callbacks.context, code);
    });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(JNIEnv*, jclass) {
    inNextFrame([] {
        const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
        if (callbacks.onLogout) callbacks.onLogout(callbacks.context);
    });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetMAC(JNIEnv* environment, jclass,
                                                         jstring address) {
    const std::string text = js2c(environment, address);
    platform::log(platform::LogPriority::Debug, "main", "nativeSetMAC %s", text.c_str());
    inNextFrame([text] { SetMacAddress(text); });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnPurchaseSuccess(JNIEnv* environment, jclass,
                                                                    jstring orderId,
                                                                    jstring packageName,
                                                                    jstring productId,
                                                                    jstring purchaseToken) {
    const std::string order = js2c(environment, orderId);
    const std::string package = js2c(environment, packageName);
    const std::string product = js2c(environment, productId);
    platform::log(platform::LogPriority::Debug, "main", "PackageName is %s", package.c_str());
    platform::log(platform::LogPriority::Debug, "main", "ProductID is %s", product.c_str());
    inNextFrame([order, package, product, token = js2c(environment, purchaseToken)] {
        OnPurchaseSuccess(order, package, product, token);
    });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetPostWeiboSuccess(JNIEnv*, jclass) {
    platform::log(platform::LogPriority::Debug, "main", "nativeSetPostWeiboSuccess");
    inNextFrame(sendWbAwardsAndroid);
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetScreenShotCompleted(JNIEnv*, jclass) {
    platform::log(platform::LogPriority::Debug, "main", "nativeSetScreenShotCompleted");
    inNextFrame([] { GetGameApplication()->setScreenShotCompleted(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(JNIEnv*, jclass, jint width,
                                                           jint height) {
    const std::lock_guard lock(turn());
    platform::GlView::shared()->setFrameSize(float(width), float(height));
    const bool isContextNew = platform::isContextNew();
    if (isContextNew) platform::contextLost();
    if (!platform::Director::instance().openGLView()) {
        RunGameApplication(MakeGame());
        stopAtExit();
        return;
    }
    platform::guarded("a new surface", OnSurfaceChanged);
    if (isContextNew) platform::guarded("a new context", OnContextRestored);
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeRender(JNIEnv*, jclass) {
    const std::lock_guard lock(turn());
    platform::Director::instance().drawFrame();
    renewStopAtExit();
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(JNIEnv*, jclass, jint action,
                                                            jint finger, jfloat x, jfloat y) {
    onceUncovered("a touch", [=] {
        platform::GlView& view = *platform::GlView::shared();
        switch (action) {
            case TouchDown:
            case TouchOtherDown:
                return view.touchBegan(finger, x, y);
            case TouchUp:
            case TouchOtherUp:
                return view.touchEnded(finger, x, y);
            case TouchMove:
                return view.touchMoved(finger, x, y);
            case TouchCancel:
                return view.touchCancelled(finger, x, y);
        }
    });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeInsertText(JNIEnv* environment, jclass,
                                                                 jstring text) {
    onceUncovered("typed text", [typed = js2c(environment, text)] {
        platform::InputMethod::instance().insertText(typed);
    });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(JNIEnv*, jclass) {
    onceUncovered("typed text", [] { platform::InputMethod::instance().deleteBackward(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativePause(JNIEnv*, jclass) {
    const std::lock_guard lock(turn());
    if (auto application = platform::Application::current())
        platform::guarded("going to the background",
                          [&] { application->applicationDidEnterBackground(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(JNIEnv*, jclass) {
    const std::lock_guard lock(turn());
    if (auto application = platform::Application::current())
        platform::guarded("coming to the foreground",
                          [&] { application->applicationWillEnterForeground(); });
}
