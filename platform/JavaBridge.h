// Calls static methods of the Java side, and converts texts between Java and C++.
//
//     JavaMethod<bool()> isWifiEnabled("com/kestrom/orvel/dravel/SystemUIUtil", "isWifiEnabled");
//     if (!isWifiEnabled) ...      // Java has no such method
//     if (isWifiEnabled()) ...
//
// The Java signature follows from the C++ type: void, bool, int, float and std::string (UTF-8) are
// V, Z, I, F and Ljava/lang/String;. A call of a missing method is no error; it returns false, 0 or
// an empty text. So does a call of a method that throws, and the exception is logged.
//
// Call Java only from the main thread and from other threads that Java has started. A thread that
// the library has started is attached when needed, but on a phone it does not find the
// application's classes, so all their methods are missing there.
#pragma once

#include <jni.h>

#include <string>
#include <type_traits>
#include <variant>
#include <vector>

namespace platform {

// Sets Java's virtual machine: the one that has loaded the library, or that of a DesktopJava.
void setJavaVM(JavaVM* vm);
// The calling thread's environment, or null when Java cannot be called.
JNIEnv* javaEnvironment();

// Frees the local references that were made during its lifetime.
class LocalFrame {
public:
    explicit LocalFrame(JNIEnv* environment);
    ~LocalFrame();
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;

private:
    JNIEnv* const environment_;
};

// Whether the last call threw an exception. Clears the exception, since Java allows hardly any call
// while one is pending.
bool threw(JNIEnv* environment);

// bytesToJava() and textToJava() return a local reference, or null when Java is out of memory.
std::string bytesFromJava(JNIEnv* environment, jbyteArray bytes);
jbyteArray bytesToJava(JNIEnv* environment, const std::string& bytes);
std::string textFromJava(JNIEnv* environment, jstring text);
jstring textToJava(JNIEnv* environment, const std::string& text);

// An argument or a result. std::monostate: the method returned nothing, or the call failed.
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

// A static Java method, which the constructor looks up. Use it on the same thread and do not store
// it, since it holds a local reference to the class.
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
