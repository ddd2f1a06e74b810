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
// its surface. All calls come on the GL thread.
extern "C" {

JNIEXPORT void Java_com_kestrom_orvel_dravel_GameApp_setUpBreakpad(JNIEnv*, jclass,
                                                                   jstring directory);

// Results of the account and purchase kit.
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

// The first call starts the game; a later one says that the GL context was lost and made anew,
// perhaps for a surface of another size.
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeInit(JNIEnv*, jclass, jint width,
                                                                     jint height);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeRender(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(JNIEnv*, jclass, jint action,
                                                                      jint finger, jfloat x,
                                                                      jfloat y);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeInsertText(JNIEnv*, jclass,
                                                                           jstring text);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativePause(JNIEnv*, jclass);
JNIEXPORT void Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(JNIEnv*, jclass);

}  // extern "C"
