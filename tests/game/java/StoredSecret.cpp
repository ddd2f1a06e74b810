// The library that a real Java virtual machine loads in the test of stored secrets.
#include "game/shell/login/StoredSecret.h"

#include "platform/JavaBridge.h"

using platform::textFromJava;
using platform::textToJava;

extern "C" JNIEXPORT jstring Java_StoredSecret_encrypt(JNIEnv* environment, jclass, jstring text) {
    return textToJava(environment, EncryptSecret(textFromJava(environment, text)));
}

extern "C" JNIEXPORT jstring Java_StoredSecret_decrypt(JNIEnv* environment, jclass, jstring text) {
    return textToJava(environment, DecryptSecret(textFromJava(environment, text)));
}
