#pragma once

#include <jni.h>

// Actions of Android's MotionEvent.
enum TouchAction : jint {
    TouchDown = 0,
    TouchUp = 1,
    TouchMove = 2,
    TouchCancel = 3,
    TouchOtherDown = 5,  // while another finger is down
    TouchOtherUp = 6,
};

// The functions that Java calls. JniProxy and GameApp are classes of the Android application,
// GameRenderer draws its surface.
extern "C" {

// To be called when the application starts. From then on, a crash writes a dump into `directory`,
// which has to exist.
JNIEXPORT void Java_com_kestrom_orvel_dravel_GameApp_setUpBreakpad(JNIEnv*, jclass,
                                                                   jstring directory);

// --- Results. Java may report them on any thread; the game handles them in its next frame. Java
// must not queue them for the GL thread: such a queue is lost with its view, and a purchase with
// it.

// For nativeOnLogined, `code` is 0 after a successful login, or 0x100 if the login also lets the
// game connect to its server at once. 3: only the account's name has changed. Other codes from 1 to
// 255 are failures.
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(JNIEnv*, jclass, jint code);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered(JNIEnv*, jclass,
                                                                              jint code);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetMAC(JNIEnv*, jclass,
                                                                   jstring address);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnPurchaseSuccess(
    JNIEnv*, jclass, jstring orderId, jstring packageName, jstring productId,
    jstring purchaseToken);

// To be called when the player's micro-blog post is published.
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetPostWeiboSuccess(JNIEnv*, jclass);
// To be called when the screenshot that the game has requested is taken.
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetScreenShotCompleted(JNIEnv*, jclass);

// --- The surface. These calls come on the GL thread, with a context of OpenGL ES 2.

// The first call starts the game; each later one reports a new surface or a new size. In a new GL
// context this call comes first: no GL object may be created before it.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(JNIEnv*, jclass, jint width,
                                                                     jint height);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeRender(JNIEnv*, jclass);
// x and y are pixels from the upper left corner.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(JNIEnv*, jclass, jint action,
                                                                      jint finger, jfloat x,
                                                                      jfloat y);
// "\n" is the return key.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeInsertText(JNIEnv*, jclass,
                                                                           jstring text);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(JNIEnv*, jclass);
// Between a pause and the next resume the game stands still, and each frame is black.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativePause(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(JNIEnv*, jclass);

}  // extern "C"
