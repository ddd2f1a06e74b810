// The library that a real Java virtual machine loads in JavaBridgeTest.cpp.
#include <future>

#include "platform/JavaBridge.h"

using platform::JavaMethod;

// The virtual machine runs this while it loads the library, so the pointer is stored before Java
// can call Java_Bridge_callBack.
extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* vm, void*) {
    platform::setJavaVM(vm);
    return JNI_VERSION_1_4;
}

extern "C" JNIEXPORT jstring Java_Bridge_callBack(JNIEnv* environment, jclass, jstring text) {
    std::string result = platform::textFromJava(environment, text);
    result += JavaMethod<bool()>("Bridge", "isReady")() ? " ready " : " not ready ";
    result += JavaMethod<std::string()>("Bridge", "fail")();
    result += JavaMethod<std::string()>("Bridge", "missing")();
    result += JavaMethod<std::string()>("Missing", "missing")();
    // U+1F600 does not fit into 16 bits, so Java holds it as two code units.
    const auto join = [] {
        return JavaMethod<std::string(std::string, int, float)>("Bridge", "join")("\U0001F600", -3,
                                                                                  1.5f);
    };
    // std::launch::async makes the second call on a thread that Java did not start.
    result += join() + " " + std::async(std::launch::async, join).get();
    return platform::textToJava(environment, result);
}
