// Calls from the library to static methods of the Java side, and the texts that pass.
//
//     JavaMethod<bool()> isWifiEnabled("com/kestrom/orvel/dravel/SystemUIUtil", "isWifiEnabled");
//     if (!isWifiEnabled) ...      // Java has no such method
//     if (isWifiEnabled()) ...
//
// The signature that Java looks for comes from the C++ type: void, bool, int, float and
// std::string (UTF-8) are V, Z, I, F and Ljava/lang/String;. Calling a method that is missing is
// no error: it answers false, 0 or an empty text. So does one that throws, which the log tells.
//
// Only the main thread and others that Java has started may call. A thread of the library's own is
// attached when needed, but on a phone it does not see the application's classes: to it, all of
// their methods are missing.
#pragma once

#include <jni.h>

#include <string>
#include <type_traits>
#include <variant>
#include <vector>

namespace platform {

// The Java virtual machine that loaded the library; JNI_OnLoad hands it in.
void setJavaVM(JavaVM* vm);
// The calling thread's environment, or null without a virtual machine.
JNIEnv* javaEnvironment();

// The local references made in its life go with it.
class LocalFrame {
public:
    explicit LocalFrame(JNIEnv* environment);
    ~LocalFrame();
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;

private:
    JNIEnv* const environment_;
};

// Whether the last call threw, which is then forgotten: Java allows no other call before.
bool threw(JNIEnv* environment);

// What goes to Java is a local reference; null when it has no memory left.
std::string bytesFromJava(JNIEnv* environment, jbyteArray bytes);
jbyteArray bytesToJava(JNIEnv* environment, const std::string& bytes);
std::string textFromJava(JNIEnv* environment, jstring text);
jstring textToJava(JNIEnv* environment, const std::string& text);

// What passes between the two sides; nothing stands for void.
using JavaValue = std::variant<std::monostate, bool, int32_t, float, std::string>;

template <class T> std::string javaTypeName() {
    if constexpr (std::is_void_v<T>) return "V";
    if constexpr (std::is_same_v<T, bool>) return "Z";
    if constexpr (std::is_same_v<T, int32_t>) return "I";
    if constexpr (std::is_same_v<T, float>) return "F";
    if constexpr (std::is_same_v<T, std::string>) return "Ljava/lang/String;";
}

template <class Result, class... Arguments> std::string javaSignature() {
    return "(" + (std::string() + ... + javaTypeName<Arguments>()) + ")" + javaTypeName<Result>();
}

template <class Result> Result fromJavaValue(const JavaValue& value) {
    if constexpr (!std::is_void_v<Result>) {
        const Result* result = std::get_if<Result>(&value);
        return result ? *result : Result();
    }
}

// A static method as it was found at construction. For one thread, and not to be kept: it holds
// a local reference to the class.
class JavaStaticMethod {
public:
    JavaStaticMethod(const char* className, const char* name, const std::string& signature);
    ~JavaStaticMethod();
    JavaStaticMethod(const JavaStaticMethod&) = delete;
    JavaStaticMethod& operator=(const JavaStaticMethod&) = delete;

    explicit operator bool() const { return method_ != nullptr; }
    JavaValue call(const std::vector<JavaValue>& arguments) const;

private:
    JNIEnv* environment_;
    jclass class_ = nullptr;
    jmethodID method_ = nullptr;
    char result_;
};

template <class Function> class JavaMethod;

template <class Result, class... Arguments> class JavaMethod<Result(Arguments...)>
    : public JavaStaticMethod {
public:
    JavaMethod(const char* className, const char* name)
        : JavaStaticMethod(className, name, javaSignature<Result, Arguments...>()) {}

    Result operator()(const Arguments&... arguments) const {
        return fromJavaValue<Result>(call({JavaValue(arguments)...}));
    }
};

}  // namespace platform
