#pragma once

#include <jni.h>

// The actions of Android's MotionEvent.
enum TouchAction : jint {
    TouchDown = 0,
    TouchUp = 1,
    TouchMove = 2,
    TouchCancel = 3,
    TouchOtherDown = 5,  // while another finger is down
    TouchOtherUp = 6,
};

// What the Java side calls: JniProxy and GameApp are classes of the application, GameRenderer draws
// its surface.
extern "C" {

// For Application.onCreate: from then on, a crash leaves a dump in that folder, which has to exist.
JNIEXPORT void Java_com_kestrom_orvel_dravel_GameApp_setUpBreakpad(JNIEnv*, jclass,
                                                                   jstring directory);

// --- Results. They may come on any thread, and reach the game with its next frame. Java is not to
// queue them for the GL thread: what waits for a view that goes away never runs, and a purchase
// would be lost.

// The code is 0 when the login has succeeded, and 0x100 when the game is to go on to its server at
// once; 3 says that only the account's name has changed. Any other is a failure.
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(JNIEnv*, jclass, jint code);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered(JNIEnv*, jclass,
                                                                              jint code);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetMAC(JNIEnv*, jclass,
                                                                   jstring address);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeOnPurchaseSuccess(
    JNIEnv*, jclass, jstring orderId, jstring packageName, jstring productId,
    jstring purchaseToken);

// What the player shares has been posted; the picture for it has been taken.
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetPostWeiboSuccess(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_dravel_JniProxy_nativeSetScreenShotCompleted(JNIEnv*, jclass);

// --- The surface. These calls come on the GL thread, with a context of OpenGL ES 2.

// The first call starts the game; each later one tells of another surface, or another size. In a
// new GL context nothing may be made before it.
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
// Between these two the game stands still, and each frame is black.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativePause(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(JNIEnv*, jclass);

}  // extern "C"
