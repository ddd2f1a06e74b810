#include "game/JavaEntries.h"

#include "game/Game.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/JavaText.h"
#include "platform/Application.h"
#include "platform/CrashDumps.h"
#include "platform/Director.h"
#include "platform/GlContext.h"
#include "platform/Guard.h"
#include "platform/InputMethod.h"
#include "platform/JavaBridge.h"
#include "platform/Log.h"

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*) {
    platform::setJavaVM(vm);
    return JNI_VERSION_1_4;
}

void Java_com_kestrom_orvel_dravel_GameApp_setUpBreakpad(JNIEnv* environment, jclass,
                                                         jstring directory) {
    platform::writeCrashDumps(js2c(environment, directory));
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(JNIEnv*, jclass, jint code) {
    const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
    if (callbacks.onLogined)
        platform::guarded("a login", [&] { callbacks.onLogined(callbacks.context, code); });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered(JNIEnv*, jclass, jint code) {
    const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
    if (callbacks.onGuestRegistered)
        platform::guarded("a registration",
                          [&] { callbacks.onGuestRegistered(callbacks.context, code); });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(JNIEnv*, jclass) {
    const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
    if (callbacks.onLogout)
        platform::guarded("a logout", [&] { callbacks.onLogout(callbacks.context); });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetMAC(JNIEnv* environment, jclass,
                                                         jstring address) {
    const std::string text = js2c(environment, address);
    platform::log(platform::LogPriority::Debug, "main", "nativeSetMAC %s", text.c_str());
    SetMacAddress(text);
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
    platform::guarded("a purchase", [&] {
        OnPurchaseSuccess(order, package, product, js2c(environment, purchaseToken));
    });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetPostWeiboSuccess(JNIEnv*, jclass) {
    platform::log(platform::LogPriority::Debug, "main", "nativeSetPostWeiboSuccess");
    platform::guarded("a post", [] { sendWbAwardsAndroid(); });
}

void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetScreenShotCompleted(JNIEnv*, jclass) {
    platform::log(platform::LogPriority::Debug, "main", "nativeSetScreenShotCompleted");
    GetGameApplication()->setScreenShotCompleted();
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(JNIEnv*, jclass, jint width,
                                                           jint height) {
    platform::Director& director = platform::Director::instance();
    if (!director.openGLView()) {
        platform::GlView::shared()->setFrameSize(float(width), float(height));
        RunGameApplication(MakeGame());
        return;
    }
    platform::contextLost();
    platform::guarded("a new context", [&] { OnContextRestored(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeRender(JNIEnv*, jclass) {
    platform::Director::instance().drawFrame();
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(JNIEnv*, jclass, jint action,
                                                            jint finger, jfloat x, jfloat y) {
    platform::GlView& view = *platform::GlView::shared();
    switch (action) {
        case TouchDown:
        case TouchOtherDown:
            view.touchBegan(finger, x, y);
            break;
        case TouchUp:
        case TouchOtherUp:
            view.touchEnded(finger, x, y);
            break;
        case TouchMove:
            view.touchMoved(finger, x, y);
            break;
        case TouchCancel:
            view.touchCancelled(finger, x, y);
            break;
    }
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeInsertText(JNIEnv* environment, jclass,
                                                                 jstring text) {
    platform::guarded("typed text", [&] {
        platform::InputMethod::instance().insertText(js2c(environment, text));
    });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(JNIEnv*, jclass) {
    platform::guarded("typed text", [&] { platform::InputMethod::instance().deleteBackward(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativePause(JNIEnv*, jclass) {
    if (auto application = platform::Application::current())
        platform::guarded("going to the background",
                          [&] { application->applicationDidEnterBackground(); });
}

void Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(JNIEnv*, jclass) {
    if (auto application = platform::Application::current())
        platform::guarded("coming to the foreground",
                          [&] { application->applicationWillEnterForeground(); });
}
